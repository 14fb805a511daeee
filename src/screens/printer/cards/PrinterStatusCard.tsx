/*
 * Draws the printer as one picture with its parts in their present state, and gives a screen
 * reader the same facts as one line of words. Both halves read the same printer model: the drawing
 * turns it into layers, the label turns it into words through the helpers that the slot, tank and
 * platform cards use. Until at least one part is known, both fall back together, the drawing to
 * neutral layers and the label to the printer's name.
 */
import type { TFunction } from 'i18next';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import {
  illustrationLayers,
  illustrationModel,
  UNCONFIRMED_LAYERS,
} from '../../../printer/illustration/illustrationLayers';
import { PrinterTypeIllustration } from '../../../printer/illustration/PrinterTypeIllustration';
import type { PrinterModel } from '../../../printer/model/printerModel';
import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { slotAt } from '../../../printer/parts/slotVariant';
import { tankCardVariant } from '../../../printer/parts/tankCardVariant';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import { BUILD_PLATFORM_LOOKS } from './buildPlatformLooks';
import { slotDisplay } from './slotDisplay';
import { tankText } from './TankCardView';

/** Shows at a glance what is in the printer and what is wrong with it. Nothing for a printer without an illustration. */
export function PrinterStatusCard() {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const model = usePrinterModel();
  // The hooks stand above this return, so their order stays the same whether or not there is an
  // illustration.
  if (!illustrationModel(model.deviceInfo.printerTypeInfo?.canonicalId)) return null;
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={partsText(model, t)}
      style={[styles.card, { borderColor: colors.border }]}
    >
      <View style={styles.drawing}>
        <PrinterIllustration background={colors.background} />
      </View>
    </View>
  );
}

/** `background` is the colour on which the drawing sits. */
function PrinterIllustration({ background }: { background: string }) {
  const model = usePrinterModel();
  const art = illustrationModel(model.deviceInfo.printerTypeInfo?.canonicalId);
  // The card has already checked the same id; here the check gives `art` its non-null type.
  if (!art) return null;
  const isKnown = arePartsKnown(model);
  return (
    <PrinterTypeIllustration
      model={art}
      layers={isKnown ? illustrationLayers(art, model) : UNCONFIRMED_LAYERS}
      background={background}
      neutral={!isKnown}
    />
  );
}

/**
 * One known part is enough. Drawing and label both ask here, so they leave their fallback at the
 * same moment.
 */
function arePartsKnown({ isTankKnown, areCartridgesKnown, buildPlatform }: PrinterModel): boolean {
  return isTankKnown || areCartridgesKnown || buildPlatform !== null;
}

/** The picture in the words of the cards about the same parts. */
function partsText(model: PrinterModel, t: TFunction): string {
  if (!arePartsKnown(model)) return model.deviceInfo.displayName;
  const { buildPlatform, tank, numCartridgeSlots } = model;
  // Without the volume a present slot has no status, so its material is read out. A slot with a
  // status is read by that status, even when its material is known.
  const slots = Array.from({ length: numCartridgeSlots }, (_, index) => {
    const { title, side, material, status } = slotDisplay(slotAt(model, index), {
      slotCount: numCartridgeSlots,
      showVolume: false,
      t,
    });
    return `${[title, side].filter(Boolean).join(' ')}: ${status ?? material ?? ''}`;
  });
  // A platform of null drops out in the filter, while the tank and each slot keep their place.
  return [
    buildPlatform && `${t('printerView.buildPlatform')}: ${t(BUILD_PLATFORM_LOOKS[buildPlatform].label)}`,
    `${t('printerView.tank')}: ${tankText(tankCardVariant(model), tank?.tankTypeName, t)}`,
    ...slots,
  ]
    .filter(Boolean)
    .join(', ');
}

const styles = StyleSheet.create({
  // as high as the two cards that stand beside it
  card: { flexGrow: 1, minHeight: 236, borderWidth: 1, borderRadius: cornerRadius.xl },
  drawing: { position: 'absolute', top: 8, right: 8, bottom: 8, left: 8 },
});
