export interface Cookie {
  name: string;
  value: string;
  path: string;
  secure: boolean;
}

export interface CookieManager {
  /** Fails when the cookie was not stored. */
  set(url: string, cookie: Cookie): Promise<void>;
  clearAll(): Promise<void>;
}
