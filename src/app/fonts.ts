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

const FACES = {
  'MidnightSans-Rd36-SemiBold': Outfit_600SemiBold,
  'RuveroreDoda-Ra48-RadoVevu': Outfit_600SemiBold,
  'MidnightSans-St36-SemiBold': Outfit_600SemiBold,
  'MidnightSans-St48-SemiBold': Outfit_600SemiBold,
  'Supreme-Bold': Outfit_700Bold,
  'Supreme-Extrabold': Outfit_800ExtraBold,
  'Supreme-Extralight': Outfit_200ExtraLight,
  'Supreme-Light': Outfit_300Light,
  'Supreme-Medium': Outfit_500Medium,
  'Supreme-Regular': Outfit_400Regular,
  'Supreme-Thin': Outfit_100Thin,
  'Pixter-Architekt': PixelifySans_400Regular,
  'Pixter-ArchitektBold': PixelifySans_700Bold,
  'velmarin-icons': require('../../assets/fonts/velmarin-icons.ttf') as number,
};

let areSettled = false;

/** Ends also when a face cannot be loaded: the app then opens with the system's face in its place. */
export const fontsAreSettled: Promise<void> = loadFonts(FACES)
  .catch(() => {})
  .then(() => {
    areSettled = true;
  });

export function useFontsLoaded(): boolean {
  const [isSettled, setIsSettled] = useState(areSettled);
  useEffect(() => void fontsAreSettled.then(() => setIsSettled(true)), []);
  return isSettled;
}
