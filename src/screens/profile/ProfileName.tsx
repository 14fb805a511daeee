import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';

import { formatFullName } from '../../i18n/format';
import { useTranslation } from '../../i18n/useTranslation';
import { useIsAppSeen } from '../../media/useIsAppSeen';
import { useSignedIn } from '../../session/SignedIn';
import { POINTER_ONLY } from '../../ui/pointerOnly';
import { SentryMask } from '../../ui/SentryMask';
import { LINE_MAX_FONT_SCALE } from '../../ui/largeFont';
import { SECTION_HEADING } from '../../ui/sectionHeading';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily, spacing } from '../../ui/theme/tokens';
import { useNameTaps } from './useNameTaps';

/** Loaded by whoever finds it. */
const gameComponent = () => (require('../game/EasterEgg') as typeof import('../game/EasterEgg')).EasterEgg;

/** Whose account this is. */
export function ProfileName() {
  const { t } = useTranslation();
  const { user, refreshUser } = useSignedIn();
  const styles = useThemedStyles(createStyles);
  const [Game, setGame] = useState<ReturnType<typeof gameComponent> | null>(null);
  const countTap = useNameTaps(() => setGame(gameComponent));

  const isSeen = [useIsFocused(), useIsAppSeen()].every(Boolean);
  // he may have changed it on a page of the maker's, in the app or in the phone's browser
  useEffect(() => {
    if (isSeen) refreshUser();
  }, [isSeen, refreshUser]);

  return (
    <SentryMask>
      {/* for everybody else it is a plain name */}
      <Pressable
        {...POINTER_ONLY}
        aria-hidden={undefined}
        onPress={countTap}
        style={styles.box}
        testID="profile-name-tap"
      >
        <Text {...SECTION_HEADING} maxFontSizeMultiplier={LINE_MAX_FONT_SCALE} style={styles.name}>
          {formatFullName(user.first_name, user.last_name) || user.username.trim() || t('profile.userFallback')}
        </Text>
      </Pressable>
      {Game && <Game onClose={() => setGame(null)} />}
    </SentryMask>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    box: { cursor: 'auto', paddingHorizontal: spacing.headerPaddingLeft },
    name: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 28, lineHeight: 36 },
  });
