import { File as PageFile } from './files.web';
import { gallery } from './gallery.web';
import type { ShareFile } from './shareFileTypes';

/** A browser that shares no files downloads them, and the user goes on from there. */
export const shareFile: ShareFile = async (uri, { mimeType }) => {
  const content = await (await fetch(uri)).blob();
  const files = [new File([content], new PageFile(uri).name, { type: mimeType })];
  try {
    if (navigator.canShare?.({ files })) await navigator.share({ files });
    else await gallery.add(uri);
  } catch (error) {
    const { name } = error as Error;
    // a press that lies too far back, since the file came late, opens no sheet
    if (name === 'NotAllowedError') await gallery.add(uri);
    // that the user closes the sheet is no failure
    else if (name !== 'AbortError') throw error;
  }
  return true;
};
