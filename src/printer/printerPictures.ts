import type { ImageSourcePropType } from 'react-native';

const NO_PICTURE_YET: ImageSourcePropType = {};

/** The picture of each printer family, as the printers drawer and the pairing reveal show it. */
export const PRINTER_PICTURES = {
  TavoCielo: NO_PICTURE_YET,
  TavoCieloMax: NO_PICTURE_YET,
  TavoBrio: NO_PICTURE_YET,
  TavoBrioMed: NO_PICTURE_YET,
  TavoBrioMax: NO_PICTURE_YET,
  TavoBrioMedMax: NO_PICTURE_YET,
  TavoAlto: NO_PICTURE_YET,
  PyxaOne: NO_PICTURE_YET,
} as const satisfies Record<string, ImageSourcePropType>;
