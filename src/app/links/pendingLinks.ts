/** Links that arrived before the signed-in screens existed, in their order. They open after the sign-in. */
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
