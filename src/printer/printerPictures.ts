import type { ImageSourcePropType } from 'react-native';

/** The picture of each printer family, as the printers drawer and the pairing reveal show it. */
export const PRINTER_PICTURES = {
  TavoCielo: require('../../assets/printers/TavoCielo.png') as ImageSourcePropType,
  TavoCieloMax: require('../../assets/printers/TavoCieloMax.png') as ImageSourcePropType,
  TavoBrio: require('../../assets/printers/TavoBrio.png') as ImageSourcePropType,
  TavoBrioMed: require('../../assets/printers/TavoBrioMed.png') as ImageSourcePropType,
  TavoBrioMax: require('../../assets/printers/TavoBrioMax.png') as ImageSourcePropType,
  TavoBrioMedMax: require('../../assets/printers/TavoBrioMedMax.png') as ImageSourcePropType,
  TavoAlto: require('../../assets/printers/TavoAlto.png') as ImageSourcePropType,
  PyxaOne: require('../../assets/printers/PyxaOne.png') as ImageSourcePropType,
} as const;
