import { loadAsync } from 'expo-font';

import type { LoadFonts } from './fontsTypes';

export const loadFonts: LoadFonts = (faces) => loadAsync(faces);
