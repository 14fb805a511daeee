/** Takes the press when it returns true; anything else passes it on to the listener before. */
export type BackListener = () => boolean | void;

/** Listens to the system's back button. Listeners are asked newest first. Returns the function that unsubscribes. */
export type AddBackListener = (listener: BackListener) => () => void;
