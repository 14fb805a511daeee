import { Linking } from 'react-native';

/** Hands the address to the browser, the mail client or the store. False when the system declined it. */
export async function openExternalUrl(url: string): Promise<boolean> {
  try {
    await Linking.openURL(url);
    return true;
  } catch {
    return false;
  }
}
