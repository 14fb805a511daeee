import { requireOptionalNativeModule } from 'expo';

/** What the phone can do and no library offers. */
export interface Device {
  /** Whether something accepts a TCP connection there within the time. */
  probe(host: string, port: number, timeoutMs: number): Promise<boolean>;
  /** Stores a cookie, written as in a Set-Cookie header, in the web view's store; false when it was refused. */
  setCookie(url: string, cookie: string): Promise<boolean>;
  /** Removes every cookie of the web view; false when there was none. */
  clearCookies(): Promise<boolean>;
}

/** `null` in a browser, in tests and in an app that was built without the module. */
export const device: Device | null = requireOptionalNativeModule<Device>('VelmarinDevice');
