/** What a file is, for other apps: on Android and in browsers, and on iOS. */
interface SharedType {
  mimeType: string;
  UTI: string;
}

/**
 * Hands a file of the app to other apps, as the user chooses, and lasts as long as he does. False where nothing can be
 * shared.
 */
export type ShareFile = (uri: string, type: SharedType) => Promise<boolean>;
