import type { ShareFile } from './shareFileTypes';

export const shareFile: ShareFile = async (uri, { mimeType, UTI }) => {
  const { isAvailableAsync, shareAsync } = await import('expo-sharing');
  if (!(await isAvailableAsync())) return false;
  await shareAsync(uri, { mimeType, UTI });
  return true;
};
