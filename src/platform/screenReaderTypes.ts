/** The listener hears whether a screen reader is on: now, as soon as the system has said, and at each change. */
export type SubscribeScreenReader = (listener: (isOn: boolean) => void) => () => void;
