import type { ShareFile } from './shareFileTypes';

export const shareFile: ShareFile = async (uri, { name, type }) => {
  const { shareAsync } = await import('expo-sharing');
  await shareAsync(uri, { mimeType: type, dialogTitle: name });
};
