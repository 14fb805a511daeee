/*
 * Hands expo-font a map from each face's name to its bundled file, leaving out the weight: { Name:
 * { file: 7, weight: 500 } } becomes { Name: 7 }.
 */
import { loadAsync } from 'expo-font';

import type { LoadFonts } from './fontsTypes';

export const loadFonts: LoadFonts = (faces) =>
  loadAsync(Object.fromEntries(Object.entries(faces).map(([name, { file }]) => [name, file])));
