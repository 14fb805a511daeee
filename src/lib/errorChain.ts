/** The error, its cause, the cause of that and so on. It ends at the first value that is no error, and on a circle. */
export function errorChain(error: unknown): Error[] {
  const chain = new Set<Error>();
  for (let link = error; link instanceof Error && !chain.has(link); link = link.cause) {
    chain.add(link);
  }
  return [...chain];
}

export function errorChainHasName(error: unknown, names: ReadonlySet<string>): boolean {
  return errorChain(error).some(({ name }) => names.has(name));
}
