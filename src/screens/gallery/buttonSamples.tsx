/*
 * Shows the shared buttons in their variants, shapes and states. No state is kept here: presses go
 * to doNothing or have no handler at all, so the look depends on the props and the theme alone.
 */
import { Text } from 'react-native';

import { ActionPairButton, ActionPairRow } from '../../ui/ActionPair';
import { FramedButton } from '../../ui/FramedButton';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { RoundIconButton } from '../../ui/RoundIconButton';
import { useThemeColors } from '../../ui/theme/themeStore';
import { sharedStyles } from '../../ui/theme/tokens';
import { Row, doNothing } from './sampleParts';

/**
 * `as const` keeps the four names as literal types; in a plain array they would widen to string,
 * which a narrower `variant` refuses. The shapes in the row are examples and are not crossed with
 * each variant.
 */
export function FramedButtonSamples() {
  return (
    <>
      {(['neutral', 'brand', 'inverse', 'danger'] as const).map((variant) => (
        <FramedButton key={variant} variant={variant} label={`Resume print, ${variant}`} icon={Icon.ArrowRight} />
      ))}
      <FramedButton label="Disabled" variant="brand" disabled />
      <FramedButton label="Loading" variant="brand" loading />
      <Row>
        <FramedButton shape="pill" label="Pill" icon={Icon.Plus} iconPosition="leading" />
        <FramedButton shape="pill" variant="brand" label="Brand pill" />
        <FramedButton shape="compact" label="Compact" icon={Icon.Pencil} iconPosition="leading" />
        <FramedButton shape="compact" variant="danger" label="Stop" icon={Icon.Stop} iconPosition="leading" />
      </Row>
    </>
  );
}

/**
 * ActionPairButton takes children instead of a label, so icon and text are put together here. The
 * second row shows what becomes of a row with a single button.
 */
export function ActionPairSamples() {
  const colors = useThemeColors();
  // A plain function, called within the JSX, that takes the colours from the render around it. The
  // disabled button gets the same text colour, so any dimming has to come from the button itself.
  const label = (text: string) => <Text style={[sharedStyles.bodyText, { color: colors.text }]}>{text}</Text>;
  return (
    <>
      <ActionPairRow>
        <ActionPairButton onPress={doNothing}>
          <VelmarinIcon name={Icon.Pause} size={16} />
          {label('Pause')}
        </ActionPairButton>
        <ActionPairButton onPress={doNothing}>
          <VelmarinIcon name={Icon.Stop} size={16} color={colors.dangerText} />
          {label('Stop')}
        </ActionPairButton>
      </ActionPairRow>
      <ActionPairRow>
        <ActionPairButton onPress={doNothing} disabled>
          {label('Disabled')}
        </ActionPairButton>
      </ActionPairRow>
    </>
  );
}

/**
 * These buttons show no text, so the accessibility label is what a screen reader has to go by.
 */
export function RoundIconButtonSamples() {
  return (
    <Row>
      <RoundIconButton icon={<VelmarinIcon name={Icon.ArrowLeft} />} accessibilityLabel="Back" onPress={doNothing} />
      <RoundIconButton icon={<VelmarinIcon name={Icon.Settings} />} accessibilityLabel="Settings" onPress={doNothing} />
    </Row>
  );
}
