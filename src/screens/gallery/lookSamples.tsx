/*
 * Shows the parts that are looked at more than used: text, icons, messages, placeholders, gauges,
 * and pictures of brand and printers. A sample often maps a list to one element per entry and
 * takes the entry or its name as React key, so entries within such a list have to differ. Theme
 * colours are read at render and reach the components as props or inline styles, which lets a
 * change of theme through.
 */
import { Image, StyleSheet, Text, View } from 'react-native';

import { PrinterAvatar } from '../../printer/PrinterAvatar';
import { PRINTER_PICTURES } from '../../printer/catalogue/printerPictures';
import { TavoCieloIcon } from '../../printer/TavoCieloIcon';
import { AnimatedChevron } from '../../ui/AnimatedChevron';
import { CartridgeLevelGauge } from '../../ui/CartridgeLevelGauge';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { InlineMessage } from '../../ui/InlineMessage';
import { InlineMessageActions } from '../../ui/InlineMessageActions';
import { LoadingOverlay } from '../../ui/LoadingOverlay';
import { MarqueeText } from '../../ui/MarqueeText';
import { PrintCardSkeletonList } from '../../ui/PrintCardSkeletonList';
import { ProgressBar } from '../../ui/ProgressBar';
import { Skeleton } from '../../ui/Skeleton';
import { StatusDot } from '../../ui/StatusDot';
import { AccentScope, useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily, sharedStyles } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { TouchIconMarkView } from '../../ui/TouchIconMarkView';
import { VanguardWordmark } from '../../ui/VanguardWordmark';
import { Holding, Row, doNothing } from './sampleParts';

/**
 * Sets each role on both grounds, seven times two, so that the contrast of all fourteen pairs can
 * be judged. Each line names its own pair, such as "textMuted on card", and the weights below do
 * the same.
 */
export function TextSamples() {
  const colors = useThemeColors();
  // `as const` keeps the names as literal types, which is what lets `colors[role]` pass the type
  // checker.
  const roles = ['text', 'textSecondary', 'textMuted', 'accent', 'positiveText', 'warningText', 'dangerText'] as const;
  return (
    <>
      {(['background', 'card'] as const).map((ground) => (
        <View key={ground} style={[styles.texts, { backgroundColor: colors[ground] }]}>
          {roles.map((role) => (
            <Text key={role} style={[sharedStyles.bodyText, { color: colors[role] }]}>
              {role} on {ground}
            </Text>
          ))}
        </View>
      ))}
      <Text style={[sharedStyles.capsLabel, { color: colors.text }]}>Caps label</Text>
      {(['thin', 'extralight', 'light', 'regular', 'medium', 'bold', 'extrabold'] as const).map((weight) => (
        <Text key={weight} style={{ fontFamily: fontFamily[weight], fontSize: 20, color: colors.text }}>
          Velmarin {weight} 0123456789
        </Text>
      ))}
    </>
  );
}

/**
 * Walks through the Icon object, so a new icon appears here by itself. Each eighth one, at index
 * 7, 15, 23 and so on, takes the accent colour; the others pass undefined and leave the choice to
 * VelmarinIcon.
 */
export function IconSamples() {
  const { accent } = useThemeColors();
  return (
    <Row>
      {Object.entries(Icon).map(([name, glyph], index) => (
        <VelmarinIcon key={name} name={glyph} color={index % 8 === 7 ? accent : undefined} />
      ))}
    </Row>
  );
}

/**
 * Twice as many actions as the messages below have, to see how a longer row of them is laid out.
 */
const MANY_ACTIONS = ['Continue', 'Abort print', 'Retry', 'Switch off'].map((label) => ({ label, onPress: doNothing }));

export function InlineMessageSamples() {
  // One action that can be pressed and one that cannot, shared by the three types.
  const actions = [
    { label: 'Retry', onPress: doNothing },
    { label: 'Dismiss', onPress: doNothing, disabled: true },
  ];
  // Title, message and actions are the same for each type but for the name in brackets, so any
  // other difference comes from the type. The one with a title alone shows the message without its
  // optional parts.
  return (
    <>
      {(['error', 'notification', 'subtle'] as const).map((type) => (
        <InlineMessage
          key={type}
          type={type}
          title={`The resin tank is missing (${type})`}
          message="Insert the tank and close the cover. The print goes on where it stopped."
          actions={actions}
        />
      ))}
      <InlineMessage type="subtle" title="Title alone" />
      <InlineMessageActions type="error" actions={MANY_ACTIONS} />
    </>
  );
}

/**
 * The first gives only a width and the second only a height, which shows what Skeleton does by
 * default for the other.
 */
export function SkeletonSamples() {
  return (
    <>
      <Skeleton width="60%" />
      <Skeleton height={24} />
      <PrintCardSkeletonList count={2} />
    </>
  );
}

/**
 * The fill is a fraction from 0 to 1: 0.55 means 55 percent. The five in the column include both
 * ends of the range, so an empty and a full gauge can be compared; the three beside them are
 * vertical.
 */
export function GaugeSamples() {
  return (
    <Row>
      <View style={styles.column}>
        {[0, 0.1, 0.3, 0.55, 1].map((fill) => (
          <CartridgeLevelGauge key={fill} fillFraction={fill} />
        ))}
      </View>
      {[0.1, 0.5, 1].map((fill) => (
        <CartridgeLevelGauge key={fill} fillFraction={fill} orientation="vertical" />
      ))}
    </Row>
  );
}

/**
 * Progress is given in percent, unlike the gauge's fraction: 35 here would be 0.35 there. The
 * fourth bar shows a colour of its own. The chevron and aria-expanded are fed from the same value,
 * so the picture and what a screen reader says agree.
 */
export function ProgressSamples() {
  const colors = useThemeColors();
  return (
    <>
      {[0, 35, 100].map((progress) => (
        <ProgressBar key={progress} label="Progress" progress={progress} />
      ))}
      <ProgressBar label="Progress" progress={60} color={colors.warning} />
      <Row>
        {([colors.positiveStrong, colors.warning, colors.danger, colors.textSecondary] as const).map((color) => (
          <StatusDot key={color} color={color} />
        ))}
        <Holding start={false}>
          {(expanded, set) => (
            <Touchable accessibilityLabel="Chevron" aria-expanded={expanded} onPress={() => set(!expanded)}>
              <AnimatedChevron expanded={expanded} />
            </Touchable>
          )}
        </Holding>
      </Row>
    </>
  );
}

/**
 * Compares a name with room to spare and one that may not fit in a line. The array is returned
 * without a fragment around it, and its keys are the names.
 */
export function MarqueeSamples() {
  const { text } = useThemeColors();
  return ['Gear housing v4', 'Gear housing v4, left half, with the reinforced flange and the longer thread'].map(
    (name) => <MarqueeText key={name} text={name} style={[sharedStyles.bodyText, { color: text }]} />,
  );
}

/**
 * The box limits the overlay to 160 points of height. The first scope has no variant, and as
 * undefined is no usable key, it goes by "none"; the other four each name one.
 */
export function BrandSamples() {
  return (
    <>
      <View style={styles.window}>
        <LoadingOverlay />
      </View>
      <Row>
        {([undefined, 'vanguard-violet', 'vanguard-aqua', 'vanguard-teal', 'vanguard-graphite'] as const).map(
          (variant) => (
            <AccentScope key={variant ?? 'none'} variant={variant}>
              <TouchIconMarkView width={56} />
            </AccentScope>
          ),
        )}
      </Row>
      <VanguardWordmark size={22} />
    </>
  );
}

/**
 * Covers printing, paused and ready, the last without progress or name, and printing at 100
 * percent in a smaller size. The pictures come straight from the catalogue, so a new entry there
 * shows up here, with its key as accessibility label.
 */
export function PrinterSamples() {
  const { s11 } = useThemeColors();
  return (
    <>
      <Row>
        <PrinterAvatar state="printing" progressPct={68} name="AmberInlet" />
        <PrinterAvatar state="printing" progressPct={12} name="Lab printer" />
        <PrinterAvatar state="paused" progressPct={50} name="Printer 2" />
        <PrinterAvatar state="ready" />
        <PrinterAvatar state="printing" progressPct={100} name="CoralBay" size={40} />
        <TavoCieloIcon size={56} color={s11} />
      </Row>
      <Row>
        {Object.entries(PRINTER_PICTURES).map(([name, picture]) => (
          <Image key={name} source={picture} style={styles.printer} accessibilityLabel={name} />
        ))}
      </Row>
    </>
  );
}

/**
 * Sizes and spacing only, so one sheet does for both schemes.
 */
const styles = StyleSheet.create({
  column: { gap: 8 },
  texts: { gap: 8, padding: 12, borderRadius: 12 },
  window: { height: 160, borderRadius: 12, overflow: 'hidden' },
  printer: { width: 76, height: 101 },
});
