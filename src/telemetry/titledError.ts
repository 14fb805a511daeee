/** An error under a title of our choice: crash reports group by it. */
export function titledError(title: string, message: string): Error {
  const error = new Error(message);
  error.name = title;
  return error;
}
