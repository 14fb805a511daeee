import { StyleSheet } from 'react-native';

import { Icon, VelmarinIcon } from '../../ui/Icon';
import { useThemeColors } from '../../ui/theme/themeStore';
import { Touchable } from '../../ui/Touchable';

/** How a screen offers to take printers out of groups. */
export interface PrinterRemoveAction {
  enabled: (serial: string, groupId: string) => boolean;
  onPress: (serial: string, groupId: string) => void;
  /** For screen readers, translated. */
  label: string;
}

interface Props {
  serial: string;
  /** The group whose list the button stands in. Without one there is nothing to take the printer out of. */
  groupId?: string;
  remove?: PrinterRemoveAction;
  testID: string;
}

export function PrinterRemoveButton({ serial, groupId, remove, testID }: Props) {
  const { dangerText } = useThemeColors();
  if (groupId === undefined || !remove?.enabled(serial, groupId)) return null;
  return (
    <Touchable
      accessibilityLabel={remove.label}
      effect="acts"
      onPress={() => remove.onPress(serial, groupId)}
      style={styles.button}
      testID={testID}
    >
      <VelmarinIcon name={Icon.Delete} size={20} color={dangerText} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  // 44 points for a finger, as high as the row
  button: { width: 44, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center', outlineOffset: -3 },
});
