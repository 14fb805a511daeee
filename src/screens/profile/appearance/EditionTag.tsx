import { StyleSheet } from 'react-native';

import { type AccentVariant, isVanguardEdition } from '../../../ui/theme/colors';
import { AccentScope } from '../../../ui/theme/themeStore';
import { VanguardWordmark } from '../../../ui/VanguardWordmark';

/** Names the special edition in its own colour; nothing for the standard look. */
export function EditionTag({ variant }: { variant: AccentVariant }) {
  if (!isVanguardEdition(variant)) return null;
  return (
    <AccentScope variant={variant}>
      <VanguardWordmark size={16} style={styles.tag} />
    </AccentScope>
  );
}

const styles = StyleSheet.create({ tag: { flexShrink: 1 } });
