import { useNavigation } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { useCurrentPrinterCtx } from '../../printer/CurrentPrinter';
import { usePrinterModel } from '../../printer/PrinterModelProvider';
import { FramedButton } from '../../ui/FramedButton';
import { useThemeColors } from '../../ui/theme/themeStore';

export function PrinterViewScreen() {
  const navigation = useNavigation();
  const colors = useThemeColors();
  const { currentPrinter } = useCurrentPrinterCtx();
  const { status, liveness } = usePrinterModel();
  return (
    <SafeAreaView style={styles.screen}>
      <View style={styles.content}>
        <FramedButton
          label={currentPrinter?.user_facing_name ?? '…'}
          onPress={() => navigation.navigate('PrintersList')}
          testID="printer-name"
        />
        <Text style={{ color: colors.text }} testID="printer-status">
          {status?.labelKey} {liveness}
        </Text>
        <FramedButton label="Account" onPress={() => navigation.navigate('Profile')} testID="account" />
      </View>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 }, content: { padding: 24, gap: 24 } });
