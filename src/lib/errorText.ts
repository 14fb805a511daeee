/** Name and message only, for log lines: other fields of an error can hold what must not be logged. */
export function errorText(error: unknown): string {
  return error instanceof Error ? `${error.name}: ${error.message}` : typeof error;
}
