import type { ImageSourcePropType } from 'react-native';

const picture = (source: unknown) => source as ImageSourcePropType;

/** The picture of each printer family, as the printers drawer and the pairing reveal show it. */
export const PRINTER_PICTURES = {
  TavoCielo: picture(require('../../../assets/printers/TavoCielo.png')),
  TavoCieloMax: picture(require('../../../assets/printers/TavoCieloMax.png')),
  TavoBrio: picture(require('../../../assets/printers/TavoBrio.png')),
  TavoBrioMed: picture(require('../../../assets/printers/TavoBrioMed.png')),
  TavoBrioMax: picture(require('../../../assets/printers/TavoBrioMax.png')),
  TavoBrioMedMax: picture(require('../../../assets/printers/TavoBrioMedMax.png')),
  TavoAlto: picture(require('../../../assets/printers/TavoAlto.png')),
  PyxaOne: picture(require('../../../assets/printers/PyxaOne.png')),
};
