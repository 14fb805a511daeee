/*
 * Adds files to the phone's media library through expo-media-library, and asks for the permission
 * separately, before the first add.
 */
import { Asset, requestPermissionsAsync } from 'expo-media-library';

import type { Gallery } from './galleryTypes';

export const gallery: Gallery = {
  isOfPhone: true,
  async allowsAdding(kind) {
    // True asks for the right to write only; the list narrows it to one kind, where 'image' is
    // called 'photo'.
    const { granted } = await requestPermissionsAsync(true, [kind === 'video' ? 'video' : 'photo']);
    return granted;
  },
  async add(uri) {
    await Asset.create(uri);
  },
};
