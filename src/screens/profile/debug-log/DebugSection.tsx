/*
 * Draws a titled card that folds open and shut. The header holds no state and takes isOpen and
 * onToggle from its owner, so it also serves a list whose rows lie outside the card; the section
 * wraps it and keeps the state itself.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Icon, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';

interface HeaderProps {
  title: string;
  /** How many things are inside; 0 is not worth a word. */
  count?: number;
  isOpen: boolean;
  onToggle: () => void;
}

export function DebugSectionHeader({ title, count = 0, isOpen, onToggle }: HeaderProps) {
  const { iconMuted } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // The label replaces the inner texts for a screen reader, so the count is repeated in it, as in
  // "Logs, 12".
  return (
    <Touchable
      accessibilityLabel={count > 0 ? `${title}, ${count}` : title}
      aria-expanded={isOpen}
      onPress={onToggle}
      style={styles.header}
    >
      <Text style={styles.title}>{title}</Text>
      {count > 0 && <Text style={styles.badge}>{count}</Text>}
      <VelmarinIcon name={isOpen ? Icon.ChevronDown : Icon.ChevronRight} size={20} color={iconMuted} />
    </Touchable>
  );
}

interface SectionProps extends Pick<HeaderProps, 'title' | 'count'> {
  isOpenAtFirst?: boolean;
  children: ReactNode;
}

/**
 * The rest object holds just the title and the count, which go to the header unchanged.
 */
export function DebugSection({ isOpenAtFirst = true, children, ...header }: SectionProps) {
  const styles = useThemedStyles(createStyles);
  // isOpenAtFirst is read on mount only; changing it later does nothing. Closing unmounts the
  // children, so state inside them, such as an expanded row, starts over at the next opening.
  const [isOpen, setIsOpen] = useState(isOpenAtFirst);
  return (
    <View>
      <DebugSectionHeader {...header} isOpen={isOpen} onToggle={() => setIsOpen(!isOpen)} />
      {isOpen && <View style={styles.body}>{children}</View>}
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    header: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 8 },
    title: { flex: 1, color: colors.text, fontFamily: fontFamily.bold, fontSize: 13, textTransform: 'uppercase' },
    badge: { color: colors.accent, fontFamily: fontFamily.bold, fontSize: 13, textAlign: 'right' },
    body: {
      gap: 8,
      padding: 12,
      borderRadius: cornerRadius.l,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.card,
    },
  });
