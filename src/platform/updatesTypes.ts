/** What the app runs on, as far as it is known. */
export interface RunningUpdate {
  updateId?: string | null;
  createdAt?: Date | null;
  runtimeVersion?: string | null;
  channel?: string | null;
}

export interface AppUpdates {
  isEnabled: boolean;
  running: RunningUpdate;
  isAvailable(): Promise<boolean>;
  download(): Promise<void>;
  /** Starts the app anew on what was downloaded. */
  restart(): Promise<void>;
}
