/*
 * Draws the bar above a page in the in-app browser: a centred title and a round button that leads
 * back. The safe-area insets become padding of the outer view, so its background reaches the
 * screen edges while title and button stay clear of them. Colours come from the theme, both
 * directly for the icon and through the themed styles.
 */
import { StyleSheet, type Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { FittedText } from '../../ui/FittedText';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { topGap } from '../../ui/page/pageMeasures';
import { useScreenHeading } from '../../ui/page/useScreenHeading';
import { RoundIconButton } from '../../ui/RoundIconButton';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { useGoBack } from '../../ui/useGoBack';

/** Where the user is, and the way back into the app. */
export function BrowserHeader({ title }: { title: string }) {
  const { t } = useTranslation();
  const { top, left, right } = useSafeAreaInsets();
  const { text } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const goBack = useGoBack();
  // The ref has to sit on the title element below. The title passed in can change while the header
  // stays mounted, as the screen derives it from the address in sight.
  const heading = useScreenHeading<Text>(title);
  return (
    <View style={[styles.header, { paddingTop: topGap(top), paddingLeft: left, paddingRight: right }]}>
      <View style={styles.bar}>
        <FittedText ref={heading} accessibilityRole="header" style={styles.title} testID="internal-browser-title">
          {title}
        </FittedText>
        <View style={styles.close}>
          <RoundIconButton
            accessibilityLabel={t('browser.close')}
            icon={<VelmarinIcon name={Icon.Close} size={22} color={text} />}
            onPress={goBack}
            testID="internal-browser-close"
          />
        </View>
      </View>
    </View>
  );
}

/**
 * The padding of 72 is the same on both sides, so the title stays centred in the bar, not in the
 * space left of the button. The button lies outside the flow, 12 from the right edge, which leaves
 * it 60 in width before it touches the title. The zIndex lifts the header over the page view that
 * follows it in the screen.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    header: {
      zIndex: 1,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.border,
      backgroundColor: colors.background,
    },
    bar: { height: 52, justifyContent: 'center', paddingHorizontal: 72 },
    title: { color: colors.text, fontFamily: fontFamily.bold, fontSize: 17, textAlign: 'center' },
    close: { position: 'absolute', top: 2, right: 12 },
  });
