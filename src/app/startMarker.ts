/** When the app started, for the start-up journey. Nothing is loaded before this module. */
(globalThis as { __tavoMobileJsStart?: number }).__tavoMobileJsStart = Date.now();

export {};
