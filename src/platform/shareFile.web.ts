import type { ShareFile } from './shareFileTypes';

/** A browser saves it, and the user goes on from there. */
export const shareFile: ShareFile = async (uri, { name }) => {
  const link = document.createElement('a');
  link.href = uri;
  link.download = name;
  link.click();
};
