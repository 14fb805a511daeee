/** Tells when the user may have changed his mind outside of the app. Gives the function that ends it. */
export type WatchCameraAccess = (onChange: () => void) => () => void;
