/*
 * Lets the user choose the accent colour, have it follow a printer he owns, and switch the edge
 * light. The chosen accent and the accent in use are two values: the grid marks the choice, while
 * the tag in the heading may name the one in use. Each change is reported to telemetry and handed
 * to the theme store, and the new value comes back through the store's hooks, so the group holds
 * no state of its own.
 */
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import { useAppearanceChoices } from '../../../printer/useAppearanceChoices';
import { trackSetting } from '../../../telemetry/trackSetting';
import { SettingsGroup } from '../../../ui/settings/SettingsGroup';
import { SettingsToggleRow } from '../../../ui/settings/SettingsToggleRow';
import { ACCENT_PALETTE, type AccentVariant, isVanguardEdition } from '../../../ui/theme/colors';
import {
  setAccentChoice,
  setEdgeLight,
  setMatchPrinterColourway,
  useAccentVariant,
  useEdgeLightSetting,
  useIsDark,
  useMatchPrinterColourway,
  useThemeColors,
} from '../../../ui/theme/themeStore';
import { ColourwayGrid } from './ColourwayGrid';
import { COLOURWAY_LABELS } from './colourwayLabels';
import { ColourwayOption } from './ColourwayOption';
import { EditionTag } from './EditionTag';

export function AccentGroup() {
  const { t } = useTranslation();
  const { owned, accentChoice } = useAppearanceChoices();
  // May differ from accentChoice while the accent follows the printer.
  const accentInUse = useAccentVariant();
  const matchesPrinter = useMatchPrinterColourway();
  const edgeLight = useEdgeLightSetting();
  const { s6 } = useThemeColors();
  // Picks the shade of each swatch, since the palette holds a light and a dark one per variant.
  const scheme = useIsDark() ? 'dark' : 'light';
  // Without an owned edition there is nothing to match: the match row is hidden, and the tag
  // ignores a setting that may still be on.
  const ownsAny = owned.size > 0;

  function pick(variant: AccentVariant) {
    // A press on the colour already chosen is stored again but not reported, so telemetry counts
    // real changes only.
    if (variant !== accentChoice) trackSetting('appearance.accent', variant);
    void setAccentChoice(variant);
  }

  // With 'velmarin' chosen, matching on and 'vanguard-teal' in use, the grid marks velmarin and
  // the tag names the teal edition. With matching off, or no edition owned, the tag follows the
  // choice and shows nothing for velmarin.
  return (
    <SettingsGroup
      title={t('appearance.accentColor')}
      trailing={<EditionTag variant={matchesPrinter && ownsAny ? accentInUse : accentChoice} />}
    >
      <ColourwayGrid
        label={t('appearance.accentColor')}
        renderOption={(variant) => {
          // Colours both the swatch and the frame, so each option is framed in its own colour when
          // selected.
          const color = ACCENT_PALETTE[variant][scheme];
          return (
            <ColourwayOption
              key={variant}
              label={t(COLOURWAY_LABELS[variant])}
              selected={variant === accentChoice}
              locked={isVanguardEdition(variant) && !owned.has(variant)}
              frameColor={color}
              frameRadius={9}
              onPress={() => pick(variant)}
              testID={`appearance-accent-${variant}`}
            >
              <View style={[styles.swatch, { backgroundColor: color }]} />
            </ColourwayOption>
          );
        }}
      />
      <View style={[styles.line, { backgroundColor: s6 }]} />
      {ownsAny && (
        <SettingsToggleRow
          label={t('appearance.matchPrinterColorway')}
          helperText={t('appearance.matchPrinterColorwayHelp')}
          value={matchesPrinter}
          onValueChange={(isOn) => {
            trackSetting('appearance.match_printer_colourway', isOn);
            void setMatchPrinterColourway(isOn);
          }}
          testID="appearance-match-printer"
        />
      )}
      <SettingsToggleRow
        label={t('appearance.edgeLight')}
        helperText={t('appearance.edgeLightHelp')}
        value={edgeLight ?? false}
        onValueChange={(isOn) => {
          // An edge light that was never set shows as off, through the fallback to false above;
          // the first switch stores a definite value.
          trackSetting('appearance.edge_light', isOn);
          void setEdgeLight(isOn);
        }}
        showSeparator={false}
        testID="appearance-edge-light"
      />
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({
  swatch: { height: 20, borderRadius: 6, borderWidth: 1, borderColor: 'rgba(0,0,0,0.15)' },
  line: { height: 1, marginHorizontal: 12 },
});
