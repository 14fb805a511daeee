import { File as PageFile } from './files.web';
import type { Gallery } from './galleryTypes';

/** A browser keeps pictures and videos among its downloads. */
export const gallery: Gallery = {
  isOfPhone: false,
  allowsAdding: async () => true,
  async add(uri) {
    const link = document.createElement('a');
    link.href = uri;
    link.download = new PageFile(uri).name;
    link.click();
  },
};
