/** The address names the page that was open, and with it a printer or a print. */
export function forgetAddress(): void {
  window.history.replaceState(window.history.state, '', '/');
}

export const PAGE_ORIGIN: string | null = window.location.origin;
