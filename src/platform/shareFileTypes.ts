/** Hands a file of the app to other apps, as the user chooses. Fails when there is no way to do so. */
export type ShareFile = (uri: string, file: { name: string; type: string }) => Promise<void>;
