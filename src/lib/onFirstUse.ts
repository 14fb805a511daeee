/** Makes a value when it is first asked for. Tables that need large modules must not load them at the app's start. */
export function onFirstUse<Value>(make: () => Value): () => Value {
  let made: { value: Value } | null = null;
  return () => (made ??= { value: make() }).value;
}
