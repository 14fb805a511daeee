/** What the browser's address bar says of the page that was open. A phone has none. */
export function forgetAddress(): void {}

/** Scheme, host and port of the page in which the app runs. */
export const PAGE_ORIGIN: string | null = null;
