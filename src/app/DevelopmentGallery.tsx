import type { ComponentType } from 'react';

const isBuiltIn = __DEV__ || process.env.EXPO_PUBLIC_WITH_GALLERY === 'true';
const shown = isBuiltIn ? new URLSearchParams(globalThis.location?.search).get('gallery') : null;

/**
 * The page of all components, at the address `/?gallery` of the development server and of the browser tests. No other
 * build has it.
 */
export const DevelopmentGallery: ComponentType | null =
  isBuiltIn && shown !== null
    ? () => {
        const { Gallery } = require('../screens/gallery/Gallery') as typeof import('../screens/gallery/Gallery');
        return <Gallery only={shown} />;
      }
    : null;
