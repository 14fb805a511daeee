import { useMemo } from 'react';
import { SvgXml } from 'react-native-svg';

import { useThemeColors } from '../../ui/theme/themeStore';
import type { IllustrationLayers, IllustrationModelId } from './illustrationLayers';
import { artPalette, printerArtXml } from './printerArt';

interface PrinterTypeIllustrationProps {
  model: IllustrationModelId;
  layers: IllustrationLayers;
  /** The colour on which the drawing sits. */
  background: string;
  /** Whether the parts say nothing about their state. */
  neutral?: boolean;
}

/** A printer in lines, with each part in the tone of its state. It fills its box. */
export function PrinterTypeIllustration({ model, layers, background, neutral }: PrinterTypeIllustrationProps) {
  const colors = useThemeColors();
  const xml = useMemo(
    () => printerArtXml(model, layers, artPalette(colors, background), neutral),
    [background, colors, layers, model, neutral],
  );
  return <SvgXml key={xml} xml={xml} width="100%" height="100%" />;
}
