/*
 * Draws a row with a title and a close button, and hands the title to the heading hook with a ref
 * to its text. It holds no state; closing is left to the caller.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { RoundIconButton } from '../../ui/RoundIconButton';
import { useScreenHeading } from '../../ui/page/useScreenHeading';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';

interface TrayHeaderProps {
  title: string;
  onClose: () => void;
  /**
   * Given by the caller, so that tests can tell the trays' buttons apart.
   */
  closeTestID: string;
}

/** The head of both trays, so that one can take the other's place unseen. */
export function TrayHeader({ title, onClose, closeTestID }: TrayHeaderProps) {
  const { t } = useTranslation();
  const { icon, text } = useThemeColors();
  const heading = useScreenHeading<Text>(title);
  return (
    <View style={styles.header}>
      <View style={styles.balance} />
      <Text ref={heading} accessibilityRole="header" style={[styles.title, { color: text }]}>
        {title}
      </Text>
      <RoundIconButton
        icon={<VelmarinIcon name={Icon.Close} size={24} color={icon} />}
        accessibilityLabel={t('qrPairing.close')}
        onPress={onClose}
        testID={closeTestID}
      />
    </View>
  );
}

/**
 * The empty box balances the close button: the title takes the width between them and is centred
 * in the row only as long as both are equally wide.
 */
const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', paddingTop: 20, paddingHorizontal: 20, paddingBottom: 8 },
  balance: { width: 48, height: 48 },
  title: { flex: 1, fontFamily: fontFamily.medium, fontSize: 16, textAlign: 'center' },
});
