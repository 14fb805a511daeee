/*
 * Starts to load the faces as soon as the module is imported, and lets components wait for the end
 * of it. One promise serves whoever waits, and a flag beside it gives a component that mounts
 * later the same answer at once.
 */
import { Outfit_100Thin } from '@expo-google-fonts/outfit/100Thin';
import { Outfit_200ExtraLight } from '@expo-google-fonts/outfit/200ExtraLight';
import { Outfit_300Light } from '@expo-google-fonts/outfit/300Light';
import { Outfit_400Regular } from '@expo-google-fonts/outfit/400Regular';
import { Outfit_500Medium } from '@expo-google-fonts/outfit/500Medium';
import { Outfit_600SemiBold } from '@expo-google-fonts/outfit/600SemiBold';
import { Outfit_700Bold } from '@expo-google-fonts/outfit/700Bold';
import { Outfit_800ExtraBold } from '@expo-google-fonts/outfit/800ExtraBold';
import { PixelifySans_400Regular } from '@expo-google-fonts/pixelify-sans/400Regular';
import { PixelifySans_700Bold } from '@expo-google-fonts/pixelify-sans/700Bold';
import { useEffect, useState } from 'react';

import { loadFonts } from '../platform/fonts';

/**
 * Several names may share one file: the four names with weight 600 here load the same Outfit face.
 */
const FACES = {
  'MidnightSans-Rd36-SemiBold': { file: Outfit_600SemiBold, weight: 600 },
  'RuveroreDoda-Ra48-RadoVevu': { file: Outfit_600SemiBold, weight: 600 },
  'MidnightSans-St36-SemiBold': { file: Outfit_600SemiBold, weight: 600 },
  'MidnightSans-St48-SemiBold': { file: Outfit_600SemiBold, weight: 600 },
  'Supreme-Bold': { file: Outfit_700Bold, weight: 700 },
  'Supreme-Extrabold': { file: Outfit_800ExtraBold, weight: 800 },
  'Supreme-Extralight': { file: Outfit_200ExtraLight, weight: 200 },
  'Supreme-Light': { file: Outfit_300Light, weight: 300 },
  'Supreme-Medium': { file: Outfit_500Medium, weight: 500 },
  'Supreme-Regular': { file: Outfit_400Regular, weight: 400 },
  'Supreme-Thin': { file: Outfit_100Thin, weight: 100 },
  'Pixter-Architekt': { file: PixelifySans_400Regular },
  'Pixter-ArchitektBold': { file: PixelifySans_700Bold },
  'velmarin-icons': { file: require('../../assets/fonts/velmarin-icons.ttf') as number },
};

let areSettled = false;

/** Ends also when a face cannot be loaded: the app then opens with the system's face in its place. */
export const fontsAreSettled: Promise<void> = loadFonts(FACES)
  .catch(() => {})
  .then(() => {
    // Set after a failure too, because the catch before it turns a rejection into a normal end.
    areSettled = true;
  });

export function useFontsLoaded(): boolean {
  // A component that mounts after the end starts with true, and so never draws its waiting state.
  const [isSettled, setIsSettled] = useState(areSettled);
  // The void keeps the promise from reaching React, which expects a cleanup function or nothing
  // from an effect.
  useEffect(() => void fontsAreSettled.then(() => setIsSettled(true)), []);
  return isSettled;
}
