/*
 * Lets the user choose the app icon from the same colourways as the accent. The grid calls back
 * for each variant, and the option built for it shows the icon's picture, marked if chosen and
 * locked if it is an edition the user does not own. A press goes to the theme store, whose new
 * choice then moves the mark and the tag in the heading.
 */
import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import { useAppearanceChoices } from '../../../printer/useAppearanceChoices';
import { trackSetting } from '../../../telemetry/trackSetting';
import { SettingsGroup } from '../../../ui/settings/SettingsGroup';
import { SettingsHelperText } from '../../../ui/settings/SettingsHelperText';
import { type AccentVariant, isVanguardEdition } from '../../../ui/theme/colors';
import { setAppIconChoice, useThemeColors } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import { ColourwayGrid } from './ColourwayGrid';
import { COLOURWAY_LABELS } from './colourwayLabels';
import { ColourwayOption } from './ColourwayOption';
import { EditionTag } from './EditionTag';

/**
 * The Record type makes a variant without a picture a type error. Each path is written out because
 * the Metro bundler resolves require calls at build time and cannot follow a computed path.
 */
const PICTURES: Record<AccentVariant, number> = {
  velmarin: require('../../../../assets/icon.png'),
  'vanguard-violet': require('../../../../assets/app-icons/vanguard-violet.png'),
  'vanguard-aqua': require('../../../../assets/app-icons/vanguard-aqua.png'),
  'vanguard-teal': require('../../../../assets/app-icons/vanguard-teal.png'),
  'vanguard-graphite': require('../../../../assets/app-icons/vanguard-graphite.png'),
};

/** The app's icon on the phone's home screen. */
export function AppIconGroup() {
  const { t } = useTranslation();
  const { owned, appIconChoice } = useAppearanceChoices();
  // The frame takes the accent in use for every option, unlike the accent grid, where each one has
  // its own colour.
  const { accent } = useThemeColors();

  function pick(variant: AccentVariant) {
    // Compared before storing, so that pressing the current icon again does not count as a change.
    if (variant !== appIconChoice) trackSetting('appearance.app_icon', variant);
    void setAppIconChoice(variant);
  }

  // The standard icon is never locked, because the ownership test applies to the editions only.
  // The note on unlocking stands below the grid whether or not something is locked.
  return (
    <SettingsGroup title={t('appearance.appIcon')} trailing={<EditionTag variant={appIconChoice} />}>
      <ColourwayGrid
        label={t('appearance.appIcon')}
        renderOption={(variant) => (
          <ColourwayOption
            key={variant}
            label={t(COLOURWAY_LABELS[variant])}
            selected={variant === appIconChoice}
            locked={isVanguardEdition(variant) && !owned.has(variant)}
            frameColor={accent}
            frameRadius={16}
            onPress={() => pick(variant)}
            testID={`appearance-icon-${variant}`}
          >
            <Image accessibilityLabel="" source={PICTURES[variant]} style={styles.picture} />
          </ColourwayOption>
        )}
      />
      <View style={styles.note}>
        <SettingsHelperText text={t('appearance.unlockHelp')} />
      </View>
    </SettingsGroup>
  );
}

/**
 * The picture is sized to its frame: 52 plus twice 2 of padding and twice 1 of border make the 58
 * that ColourwayOption gives the frame. A change to one needs the other.
 */
const styles = StyleSheet.create({
  picture: { width: 52, height: 52, borderRadius: cornerRadius.inner },
  note: { paddingLeft: 16, paddingRight: 12, paddingBottom: 12 },
});
