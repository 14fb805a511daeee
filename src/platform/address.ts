/** What the browser's address bar says of the page that was open. A phone has none. */
export function forgetAddress(): void {}
