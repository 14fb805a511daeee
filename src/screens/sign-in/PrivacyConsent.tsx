/*
 * Shows a checkbox beside the privacy agreement, part of which is a link to the policy. The
 * translated sentence is split into runs: the marked ones become links, and joined together they
 * name the checkbox for screen readers. The box reports the wanted state and the caller stores it.
 */
import { Platform, StyleSheet, Text, View } from 'react-native';

import { PRIVACY_POLICY_URL } from '../../config';
import { markedRuns } from '../../i18n/markedRuns';
import { useTranslation } from '../../i18n/useTranslation';
import { openExternalUrl } from '../../platform/openExternalUrl';
import { onKeys } from '../../ui/onKeys';
import { Checkbox } from '../../ui/Checkbox';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';

interface PrivacyConsentProps {
  /**
   * Owned by the caller; a press asks for the opposite value, and the box changes once this prop
   * does.
   */
  isGiven: boolean;
  onChange: (isGiven: boolean) => void;
  /**
   * Locks the checkbox but not the link, so the policy can still be read.
   */
  disabled: boolean;
}

/**
 * Needs nothing from the component, so one function serves the press and the Enter key.
 */
const openPolicy = () => void openExternalUrl(PRIVACY_POLICY_URL);
// no browser presses a text by itself
const KEYS = Platform.OS === 'web' && onKeys({ Enter: openPolicy });

export function PrivacyConsent({ isGiven, onChange, disabled }: PrivacyConsentProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  // Marked runs use their text as React key, so two in one translation must not read the same.
  const agreement = markedRuns(t('register.privacyAgreement'));
  return (
    <View style={styles.row}>
      <Touchable
        accessibilityRole="checkbox"
        accessibilityLabel={agreement.map(({ text }) => text).join('')}
        accessibilityState={{ checked: isGiven, disabled }}
        aria-checked={isGiven}
        disabled={disabled}
        hitSlop={{ top: 12, right: 12, bottom: 12, left: 12 }}
        onPress={() => onChange(!isGiven)}
        testID="register-privacy-checkbox"
      >
        <Checkbox checked={isGiven} disabled={disabled} />
      </Touchable>
      <Text style={[styles.text, { color: colors.text }]}>
        {agreement.map(({ text, isMarked }) =>
          isMarked ? (
            <Text
              key={text}
              accessibilityRole="link"
              onPress={openPolicy}
              {...KEYS}
              style={[styles.link, { color: colors.accent }]}
              testID="register-privacy-link"
            >
              {text}
            </Text>
          ) : (
            text
          ),
        )}
      </Text>
    </View>
  );
}

/**
 * `flex: 1` gives the text the width left beside the checkbox, so a long sentence wraps there.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 12 },
  link: { textDecorationLine: 'underline' },
  text: { flex: 1, fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21 },
});
