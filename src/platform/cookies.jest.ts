/*
 * Gives null instead of a manager, so importing it loads no cookie library.
 */
import type { CookieManager } from './cookiesTypes';

export const cookieManager: CookieManager | null = null;
