let serialOnScreen: string | null = null;

/** The printer whose page the user looks at, or null. A message about it needs not lead there. */
export function setDashboardSerialOnScreen(serial: string | null): void {
  serialOnScreen = serial;
}

export function getDashboardSerialOnScreen(): string | null {
  return serialOnScreen;
}
