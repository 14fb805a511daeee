import { Asset, requestPermissionsAsync } from 'expo-media-library';
import { isAvailableAsync, shareAsync } from 'expo-sharing';

import type { Gallery, ShareFile } from './galleryTypes';

export const gallery: Gallery = {
  isOfPhone: true,
  async allowsAdding(kind) {
    const { granted } = await requestPermissionsAsync(true, [kind === 'video' ? 'video' : 'photo']);
    return granted;
  },
  async add(uri) {
    await Asset.create(uri);
  },
};

export const shareFile: ShareFile = async (uri, type) => {
  if (!(await isAvailableAsync())) return false;
  await shareAsync(uri, type);
  return true;
};
