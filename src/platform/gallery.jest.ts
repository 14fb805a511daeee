/*
 * Replaces the gallery in tests with mocks that grant the permission and accept each uri without
 * storing anything.
 */
import type { Gallery } from './galleryTypes';

export const gallery = {
  isOfPhone: true,
  allowsAdding: jest.fn<ReturnType<Gallery['allowsAdding']>, Parameters<Gallery['allowsAdding']>>(async () => true),
  add: jest.fn<Promise<void>, [string]>(async () => {}),
};
