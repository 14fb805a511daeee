/*
 * Fills the meta row of the build view with the start on the left and the end on the right, and
 * adds a button to expand the card where that is possible. The row follows the expansion through a
 * shared value.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import { useTranslation } from '../../../i18n/useTranslation';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { ExpandButton } from './ExpandButton';
import { HeroMetaRow } from './HeroMetaRow';
import { CHROME_SHIFT, useExpandChromeStyle } from './useExpandChromeStyle';

interface BuildMetaRowProps {
  startedAtLabel: string;
  /**
   * The time on the right; endLabel is its caption.
   */
  etaLabel: string;
  /**
   * Comes from the caller, while the caption on the left is translated here.
   */
  endLabel: string;
  expandProgress: SharedValue<number>;
  isExpanded: boolean;
  /**
   * Null leaves the button out. While the card is expanded the button stays in place and is only
   * disabled.
   */
  onExpand: (() => void) | null;
}

export const BuildMetaRow = memo(function BuildMetaRow({
  startedAtLabel,
  etaLabel,
  endLabel,
  expandProgress,
  isExpanded,
  onExpand,
}: BuildMetaRowProps) {
  const { t } = useTranslation();
  const { text, textFaint } = useThemeColors();
  const style = useExpandChromeStyle(expandProgress, -CHROME_SHIFT);
  return (
    <HeroMetaRow
      left={{ label: t('printerView.startedAt'), value: startedAtLabel }}
      right={{ label: endLabel, value: etaLabel }}
      labelColor={textFaint}
      valueColor={text}
      trailing={
        onExpand && <ExpandButton label={t('printerView.expandBuildView')} disabled={isExpanded} onPress={onExpand} />
      }
      style={[styles.row, style]}
    />
  );
});

// where it stands over the camera's picture, too
const styles = StyleSheet.create({ row: { marginHorizontal: 4 } });
