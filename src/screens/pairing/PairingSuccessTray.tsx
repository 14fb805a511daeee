/*
 * Draws the last step of pairing: a tray over a scrim with a card for the printer, a heading, a
 * check mark and, for an edition, a note. One shared value, morph, drives the scrim's opacity and
 * the tray's place and corners together. The parts inside come in one after another through
 * Reveal, each with a delay counted from its own mounting. Colours are read below an accent scope,
 * so the edition's accent reaches them. Badge and picture are left out until the printer's type is
 * known.
 */
import { Image } from 'expo-image';
import { useEffect } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import Svg, { Path } from 'react-native-svg';

import { useTranslation } from '../../i18n/useTranslation';
import { getPrinterTypeInfo } from '../../printer/catalogue/printerTypes';
import { illustrationModel, UNCONFIRMED_LAYERS } from '../../printer/illustration/illustrationLayers';
import { PrinterTypeIllustration } from '../../printer/illustration/PrinterTypeIllustration';
import { BRAND_MARK_BOX, BRAND_MARK_PATH_D } from '../../ui/brandMarkPaths';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import type { AccentVariant, ThemeColors } from '../../ui/theme/colors';
import { AccentScope, useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { ModelBadge } from './ModelBadge';
import { BAR_RADIUS, GLIDE, MORPH_MS, TRAY_RADIUS } from './pairingConstants';
import { Reveal } from './Reveal';
import { SvgLockUnlockKey } from './SvgLockUnlockKey';
import { TrayHeader } from './TrayHeader';
import { useTrayStyles } from './useTrayStyles';

/**
 * Counted from the tray's arrival, not from the step before. Nested parts count from the same
 * moment as their parent, so the check at 1100 begins 270 after its badge at 830; a child with a
 * smaller delay than its parent would spend part of its motion unseen.
 */
const REVEAL_DELAYS_MS = { card: 0, inCard: 260, heading: 540, badge: 830, check: 1100, note: 1400 };
const MARK_WIDTH = 32;
/** A lower window has less space between the parts. */
const FULL_HEIGHT = 740;

interface PairingSuccessTrayProps {
  /** Absent until the list of printers holds the new one. */
  machineTypeId?: string;
  /** The colourway of a special edition, when it is known. */
  edition?: AccentVariant | null;
  /** The tray for typing the code stood here before. */
  fromCode: boolean;
  onDone: () => void;
  /** What the bar at the bottom covers. */
  foot: number;
}

/** Shows the new printer, in its own colours. */
export function PairingSuccessTray(props: PairingSuccessTrayProps) {
  // The hooks that read colours must run below the scope, so the view is a component of its own.
  // Without an edition the scope gets 'velmarin'.
  return (
    <AccentScope variant={props.edition ?? 'velmarin'}>
      <PairingSuccessTrayView {...props} />
    </AccentScope>
  );
}

function PairingSuccessTrayView({ machineTypeId, edition, fromCode, onDone, foot }: PairingSuccessTrayProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const surface = useTrayStyles();
  const { height } = useWindowDimensions();
  // The loose comparison covers undefined as well as null: both give the plain title and no note.
  const isVanguard = edition != null;
  const typeInfo = getPrinterTypeInfo(machineTypeId);
  // After the code tray this one stands in place already, so the parts begin at once; otherwise
  // they wait until it has slid up.
  const start = fromCode ? 0 : MORPH_MS;
  const gap = height < FULL_HEIGHT ? 12 : 24;

  // Only the first render's value counts. Starting at 1 leaves the timing below nothing to move,
  // so header and scrim stay still when this tray follows the code tray.
  const morph = useSharedValue(fromCode ? 1 : 0);
  useEffect(() => {
    morph.set(withTiming(1, { duration: MORPH_MS, easing: GLIDE }));
  }, [morph]);
  const scrimStyle = useAnimatedStyle(() => ({ opacity: morph.get() }));
  const trayStyle = useAnimatedStyle(() => {
    // At 0 the tray lies one window height down with the bar's radius, at 1 in place with its own.
    // In a window 800 high, a morph of 0.25 puts it 600 down.
    const radius = BAR_RADIUS + (TRAY_RADIUS - BAR_RADIUS) * morph.get();
    return {
      transform: [{ translateY: (1 - morph.get()) * height }],
      borderTopLeftRadius: radius,
      borderTopRightRadius: radius,
    };
  });

  // The outer view lets touches through and only its children take them. The scroll body ends with
  // foot plus gap, so the last part can be scrolled clear of the bar.
  return (
    <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
      <Animated.View style={[surface.scrim, scrimStyle]} />
      <Animated.View style={[surface.tray, trayStyle]} testID="pairing-success-tray">
        <TrayHeader title={t('qrPairing.printerAdded')} onClose={onDone} closeTestID="pairing-success-close" />
        <ScrollView contentContainerStyle={[styles.body, { gap, paddingBottom: foot + gap }]}>
          <Reveal delay={start + REVEAL_DELAYS_MS.card} offsetY={16} style={[styles.card, { gap }]}>
            <Reveal delay={start + REVEAL_DELAYS_MS.inCard} offsetY={18} style={styles.cardHeader}>
              <BrandMark color={isVanguard ? colors.accent : colors.icon} />
              {typeInfo && <ModelBadge displayName={typeInfo.displayName} vanguard={isVanguard} />}
            </Reveal>
            <Reveal delay={start + REVEAL_DELAYS_MS.inCard} offsetY={16} style={styles.art}>
              <PrinterArt machineTypeId={machineTypeId} background={colors.s3} />
            </Reveal>
          </Reveal>
          <Reveal delay={start + REVEAL_DELAYS_MS.heading} offsetY={16} style={styles.heading}>
            <Text accessibilityRole="header" style={[styles.title, isVanguard && styles.vanguardTitle]}>
              {t(isVanguard ? 'qrPairing.successTitleVanguard' : 'qrPairing.successTitle')}
            </Text>
            <Text style={styles.message}>{t('qrPairing.successBody')}</Text>
          </Reveal>
          <Reveal delay={start + REVEAL_DELAYS_MS.badge} scaleFrom={0.5} style={styles.check}>
            <View style={styles.glow} />
            <Reveal delay={start + REVEAL_DELAYS_MS.check} scaleFrom={0.6} duration={400}>
              <VelmarinIcon name={Icon.Checkmark} size={24} color={colors.positiveStrong} />
            </Reveal>
          </Reveal>
          {isVanguard && (
            <Reveal delay={start + REVEAL_DELAYS_MS.note} offsetY={12} style={styles.note}>
              <SvgLockUnlockKey color={colors.text} />
              <Text style={styles.noteText}>{t('qrPairing.appearanceUnlocked')}</Text>
            </Reveal>
          )}
        </ScrollView>
      </Animated.View>
    </View>
  );
}

/**
 * Only the width is fixed; the height follows the shape of the mark's box. A box of 64 by 40 would
 * give 32 by 20.
 */
function BrandMark({ color }: { color: string }) {
  const { x, y, width, height } = BRAND_MARK_BOX;
  return (
    <Svg
      aria-hidden
      width={MARK_WIDTH}
      height={Math.round((MARK_WIDTH * height) / width)}
      viewBox={`${x} ${y} ${width} ${height}`}
    >
      <Path d={BRAND_MARK_PATH_D} fill={color} />
    </Svg>
  );
}

/**
 * Tries the drawing first, then the image of the type, and shows nothing without a type. The
 * background handed in is the card's own colour, so the two have to change together.
 */
function PrinterArt({ machineTypeId, background }: { machineTypeId: string | undefined; background: string }) {
  const typeInfo = getPrinterTypeInfo(machineTypeId);
  const drawing = illustrationModel(typeInfo?.canonicalId);
  if (drawing) {
    return <PrinterTypeIllustration model={drawing} layers={UNCONFIRMED_LAYERS} background={background} neutral />;
  }
  return typeInfo ? (
    <Image accessibilityLabel="" source={typeInfo.heroImage} contentFit="contain" style={StyleSheet.absoluteFill} />
  ) : null;
}

/**
 * The check is a circle by its numbers: 24 of icon, with 11 of padding and 1 of border on either
 * side, make 48, and a radius of 25 is more than half of that. The glow is a layer of its own
 * because its opacity would otherwise fade the icon too. The art grows from 48 up to 266 high,
 * which its ratio turns into 36 to about 200 wide.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    body: { flexGrow: 1, alignItems: 'center', paddingTop: 8, paddingHorizontal: 20 },
    // the drawing takes the room that the words leave
    card: {
      flexGrow: 1,
      maxHeight: 380,
      width: '100%',
      maxWidth: 480,
      alignItems: 'center',
      padding: 12,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      overflow: 'hidden',
      backgroundColor: colors.s3,
    },
    cardHeader: {
      width: '100%',
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 12,
      padding: 8,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.s3,
    },
    art: { flexGrow: 1, flexBasis: 48, minHeight: 48, maxHeight: 266, aspectRatio: 0.75 },
    heading: { alignItems: 'center', gap: 4 },
    title: {
      color: colors.text,
      fontFamily: fontFamily.display,
      fontSize: 18,
      lineHeight: 22,
      textAlign: 'center',
      textTransform: 'uppercase',
    },
    vanguardTitle: {
      color: colors.accent,
      fontFamily: fontFamily.vanguard,
      letterSpacing: -0.72,
      textTransform: 'none',
    },
    message: {
      color: colors.textSecondary,
      fontFamily: fontFamily.regular,
      fontSize: 16,
      lineHeight: 24,
      textAlign: 'center',
    },
    check: {
      padding: 11,
      borderWidth: 1,
      borderColor: colors.positiveStrong,
      borderRadius: 25,
      overflow: 'hidden',
    },
    glow: { ...StyleSheet.absoluteFill, opacity: 0.15, backgroundColor: colors.positiveStrong },
    note: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    noteText: { flexShrink: 1, color: colors.text, fontFamily: fontFamily.regular, fontSize: 16, lineHeight: 24 },
  });
