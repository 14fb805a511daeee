export interface AppUpdates {
  isEnabled: boolean;
  isAvailable(): Promise<boolean>;
  download(): Promise<void>;
  /** Starts the app anew on what was downloaded. */
  restart(): Promise<void>;
}
