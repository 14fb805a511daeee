/** Links that cannot open yet, in their order: nobody has signed in, or something lies over the screens. */
let pending: string[] = [];

export function setPendingDeepLink(link: string): void {
  pending.push(link);
}

export function peekPendingDeepLink(): string | null {
  return pending[0] ?? null;
}

export function consumePendingDeepLink(): string | null {
  return pending.shift() ?? null;
}

export function clearPendingDeepLinks(): void {
  pending = [];
}
