/** Opens the app's page in the system's settings; null where there is no such way. */
export type OpenSystemSettings = (() => void) | null;
