/** The operation's result, or what `late` gives or throws when the time is up first. The operation itself goes on. */
export async function inTime<T, Late>(
  operation: T | Promise<T>,
  ms: number,
  late: () => Late | Promise<Late>,
): Promise<T | Late> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeIsUp = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, ms);
  });
  try {
    return await Promise.race([operation, timeIsUp.then(late)]);
  } finally {
    clearTimeout(timer);
  }
}
