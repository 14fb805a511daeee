import { Asset } from 'expo-asset';

import type { LoadFonts } from './fontsTypes';

/** The browser's own interface: style sheets with the same faces would cost a layout of the page for each. */
export const loadFonts: LoadFonts = async (faces) => {
  const loading = Object.entries(faces).map(([name, file]) => {
    const face = new FontFace(name, `url(${JSON.stringify(Asset.fromModule(file).uri)})`);
    document.fonts.add(face);
    return face.load();
  });
  await Promise.all(loading);
};
