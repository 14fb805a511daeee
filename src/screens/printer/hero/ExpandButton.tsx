/*
 * Draws the small icon button that expands the hero, in the theme's colour or, over the camera, in
 * white with a shadow. It keeps no state: label, disabled and the action come from its parent.
 */
import { StyleSheet } from 'react-native';

import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';

/**
 * Together with HIT_SLOP the touch area is 21 + 12 + 12 = 45 each way, so a smaller size needs a
 * larger slop.
 */
const SIZE = 21;
// a finger needs 44
const HIT_SLOP = { top: 12, right: 12, bottom: 12, left: 12 };

interface ExpandButtonProps {
  label: string;
  disabled: boolean;
  /**
   * White and shadow are fixed because the camera's panel stays dark in a light theme too.
   */
  onCamera?: boolean;
  onPress: () => void;
}

export function ExpandButton({ label, disabled, onCamera = false, onPress }: ExpandButtonProps) {
  const { s12 } = useThemeColors();
  return (
    <Touchable
      accessibilityLabel={label}
      disabled={disabled}
      hitSlop={HIT_SLOP}
      onPress={onPress}
      style={[styles.button, disabled && styles.disabled]}
      testID="hero-expand"
    >
      <VelmarinIcon
        name={Icon.FullscreenArrow}
        size={20}
        color={onCamera ? '#FFFFFF' : s12}
        style={onCamera && styles.onCamera}
      />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  onCamera: { textShadowColor: 'rgba(0,0,0,0.5)', textShadowOffset: { width: 0, height: 4 }, textShadowRadius: 4 },
  disabled: { opacity: 0.4 },
  button: {
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: cornerRadius.m,
  },
});
