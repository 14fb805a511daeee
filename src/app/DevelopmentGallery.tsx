import type { ComponentType } from 'react';

/** The page of all components, at the address `/?gallery` of the development server. Left out of every build. */
export const DevelopmentGallery: ComponentType | null =
  __DEV__ && globalThis.location?.search === '?gallery'
    ? (require('../screens/gallery/Gallery') as typeof import('../screens/gallery/Gallery')).Gallery
    : null;
