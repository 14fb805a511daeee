import { File as PageFile } from './files.web';
import type { Gallery, ShareFile } from './galleryTypes';

/** A browser keeps pictures and videos among its downloads. */
export const gallery: Gallery = {
  allowsAdding: async () => true,
  async add(uri) {
    const link = document.createElement('a');
    link.href = uri;
    link.download = new PageFile(uri).name;
    link.click();
  },
};

export const shareFile: ShareFile = async (uri, { mimeType }) => {
  const content = await (await fetch(uri)).blob();
  const files = [new File([content], new PageFile(uri).name, { type: mimeType })];
  if (!navigator.canShare?.({ files })) return false;
  try {
    await navigator.share({ files });
  } catch (error) {
    // that the user closes the sheet is no failure
    if (!(error instanceof Error && error.name === 'AbortError')) throw error;
  }
  return true;
};
