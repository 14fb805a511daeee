/*
 * Shows one line of form feedback in the theme's danger text colour, with the shared announcement
 * props spread onto the text.
 */
import { StyleSheet, Text } from 'react-native';

import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { TOLD_AT_ONCE } from '../../ui/toldAtOnce';

/** Says what is wrong with a form or one of its fields. */
export function FormMessage({ text, testID }: { text: string; testID: string }) {
  const { dangerText } = useThemeColors();
  return (
    <Text {...TOLD_AT_ONCE} style={[styles.text, { color: dangerText }]} testID={testID}>
      {text}
    </Text>
  );
}

/**
 * LoginScreen reserves 63 for this text, three lines of 21.
 */
const styles = StyleSheet.create({
  text: { fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21, paddingHorizontal: 12 },
});
