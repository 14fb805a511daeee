/** Handed to the platform's secure storage as it is. */
export interface SecureItemOptions {
  keychainAccessible?: number;
}

export interface SecureStore {
  isAvailableAsync(): Promise<boolean>;
  getItemAsync(key: string, options?: SecureItemOptions): Promise<string | null>;
  setItemAsync(key: string, value: string, options?: SecureItemOptions): Promise<void>;
  deleteItemAsync(key: string, options?: SecureItemOptions): Promise<void>;
}
