import type { Gallery, ShareFile } from './galleryTypes';

export const gallery = {
  isOfPhone: true,
  allowsAdding: jest.fn<ReturnType<Gallery['allowsAdding']>, Parameters<Gallery['allowsAdding']>>(async () => true),
  add: jest.fn<Promise<void>, [string]>(async () => {}),
};

export const shareFile = jest.fn<ReturnType<ShareFile>, Parameters<ShareFile>>(async () => true);
