import { useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { EDIT_HIDDEN_Y, mainTabBarBottomGap, useBottomBarSlide } from './bottomBar';
import { ButtonGroup } from './ButtonGroup';
import { FramedButton } from './FramedButton';
import { Icon } from './Icon';
import type { ThemeColors } from './theme/colors';
import { useThemedStyles } from './theme/themeStore';
import { cornerRadius } from './theme/tokens';
import { TouchCover } from './TouchCover';
import { useAnswers } from './useAnswers';
import { useIsSideways } from './useFormFactor';

const BORDER = 1;
const TOP_PADDING = 19;
const BUTTON_HEIGHT = 54;
const BOTTOM_PADDING = 23;
/** Above and below the buttons on a phone held sideways. */
const SIDEWAYS_PADDING = 10;

/** As long as both buttons fit on one line. */
export function selectionTrayHeight(bottomInset: number): number {
  return BORDER + TOP_PADDING + BUTTON_HEIGHT + BOTTOM_PADDING + mainTabBarBottomGap(bottomInset);
}

interface SelectionTrayProps {
  shown: boolean;
  /** How many rows are selected. */
  count: number;
  /** How many could be. */
  total: number;
  allSelected: boolean;
  onToggleAll: () => void;
  onDelete: () => void;
  labels: { selectAll: string; deselectAll: string; delete: string; deleteCount: (count: number) => string };
  /** What a list must leave free at its end, so that its last row scrolls clear of the tray. */
  onHeight?: (height: number) => void;
  /** The buttons add `-select-all` and `-delete`. */
  testID?: string;
}

/** Rises from the bottom edge while rows of a list are chosen, and deletes them together. */
export function SelectionTray({
  shown,
  count,
  total,
  allSelected,
  onToggleAll,
  onDelete,
  labels,
  onHeight,
  testID,
}: SelectionTrayProps) {
  const styles = useThemedStyles(createStyles);
  const { bottom } = useSafeAreaInsets();
  // before its lines are known it is far away
  const [height, setHeight] = useState(3 * selectionTrayHeight(bottom));
  const slide = useBottomBarSlide(shown, Math.max(EDIT_HIDDEN_Y, height));
  // Digits differ in width, and none is wider than this one.
  const mostDigits = Number('8'.repeat(Math.max(2, String(total).length)));
  const answers = useAnswers(shown);
  const padding = useIsSideways()
    ? { paddingTop: SIDEWAYS_PADDING, paddingBottom: Math.max(SIDEWAYS_PADDING, bottom) }
    : { paddingTop: TOP_PADDING, paddingBottom: BOTTOM_PADDING + mainTabBarBottomGap(bottom) };
  return (
    <Animated.View
      aria-hidden={!shown}
      onLayout={({ nativeEvent }) => {
        setHeight(nativeEvent.layout.height);
        onHeight?.(nativeEvent.layout.height);
      }}
      importantForAccessibility={shown ? 'auto' : 'no-hide-descendants'}
      pointerEvents={shown ? 'auto' : 'none'}
      style={[styles.tray, padding, slide]}
      testID={testID}
    >
      <ButtonGroup>
        <FramedButton
          label={allSelected ? labels.deselectAll : labels.selectAll}
          otherLabels={[labels.selectAll, labels.deselectAll]}
          disabled={!shown}
          onPress={onToggleAll}
          effect="switches"
          testID={testID && `${testID}-select-all`}
        />
        <FramedButton
          label={count === 0 ? labels.delete : labels.deleteCount(count)}
          otherLabels={[labels.delete, labels.deleteCount(mostDigits)]}
          variant="danger"
          icon={Icon.Delete}
          iconPosition="leading"
          disabled={!shown || count === 0}
          onPress={onDelete}
          testID={testID && `${testID}-delete`}
        />
      </ButtonGroup>
      {shown && !answers && <TouchCover />}
    </Animated.View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    tray: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      paddingHorizontal: 20,
      borderWidth: BORDER,
      borderBottomWidth: 0,
      borderColor: colors.border,
      borderTopLeftRadius: cornerRadius.xl,
      borderTopRightRadius: cornerRadius.xl,
      backgroundColor: colors.backgroundElevated,
    },
  });
