import { Asset } from 'expo-asset';
import { StyleSheet } from 'react-native';

import type { LoadFonts } from './fontsTypes';

/** Most are set in a medium weight, which the system's Japanese and Chinese faces lack: they would look like any text. */
const HEADINGS = [':is(h1,h2,h3,h4,h5,h6)[class]', ':is(h1,h2,h3,h4,h5,h6) [class]'];

/** The browser's own interface: style sheets with the same faces would cost a layout of the page for each. */
export const loadFonts: LoadFonts = async (faces) => {
  const weights = document.head.appendChild(document.createElement('style'));
  // Japanese has no blanks: its headings would break inside of a word
  weights.append(`${HEADINGS} { font-weight: 700; word-break: auto-phrase }`);
  const loading = Object.entries(faces).map(([name, { file, weight }]) => {
    if (weight) weights.append(`.${classOf(name)} { font-weight: ${weight} }`);
    // a face that serves for all weights is never made bolder than it is drawn
    const face = new FontFace(name, `url(${JSON.stringify(Asset.fromModule(file).uri)})`, { weight: '1 1000' });
    document.fonts.add(face);
    return face.load();
  });
  await Promise.all(loading);
};

/**
 * What marks the texts in this face. Letters that it lacks, such as Japanese ones, come from a face of the system,
 * which looks at the weight alone.
 */
function classOf(fontFamily: string): string {
  const resolve = StyleSheet as unknown as (style: object) => [className: string];
  return resolve(StyleSheet.create({ text: { fontFamily } }).text)[0];
}
