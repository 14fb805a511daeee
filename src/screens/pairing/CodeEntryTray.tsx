import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { Keyboard, ScrollView, StyleSheet, Text, TextInput, useWindowDimensions, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import { useTranslation } from '../../i18n/useTranslation';
import { FramedButton } from '../../ui/FramedButton';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { onKeys } from '../../ui/onKeys';
import { PAGE_COLUMN, PAGE_SIDE_PADDING } from '../../ui/page/pageMeasures';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { POINTER_ONLY } from '../../ui/pointerOnly';
import { Touchable } from '../../ui/Touchable';
import { useKeyboardHeight } from '../../ui/useKeyboardHeight';
import { CODE_LEN, TRAY_RADIUS } from './pairingConstants';
import { TrayHeader } from './TrayHeader';
import { useTrayStyles } from './useTrayStyles';

const OPEN_MS = 320;
const CLOSE_MS = 260;
const RADII = { borderTopLeftRadius: TRAY_RADIUS, borderTopRightRadius: TRAY_RADIUS };

interface CodeEntryTrayProps {
  code: string;
  onChangeCode: (code: string) => void;
  onSubmit: () => void;
  submitting: boolean;
  errorMessage?: string;
  /** Without it there is no way to the scanner. */
  onScan?: () => void;
  /** What is seen above the tray is the scanner, and a tap there leads to it. */
  hasScannerBehind: boolean;
  onClose: () => void;
}

/** What a typed or pasted text holds of a code. */
export const codeFromTyped = (typed: string) =>
  typed
    .replace(/[^A-Za-z0-9]/g, '')
    .toUpperCase()
    .slice(0, CODE_LEN);

/** Slides up over the pairing screen for typing the code. Its ways out run when it has slid away. */
export function CodeEntryTray({
  code,
  onChangeCode,
  onSubmit,
  submitting,
  errorMessage,
  onScan,
  hasScannerBehind,
  onClose,
}: CodeEntryTrayProps) {
  const { t } = useTranslation();
  const onBehind = (hasScannerBehind && onScan) || onClose;
  const { icon, scheme } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const surface = useTrayStyles();
  const insets = useSafeAreaInsets();
  const keyboardHeight = useKeyboardHeight(true);
  const input = useRef<TextInput>(null);
  const { height } = useWindowDimensions();
  const [windowHeight] = useState(height);
  const open = useSharedValue(0);
  const scrimStyle = useAnimatedStyle(() => ({ opacity: open.get() }));
  const trayStyle = useAnimatedStyle(() => ({ transform: [{ translateY: (1 - open.get()) * windowHeight }] }));

  const isFocused = useIsFocused();
  useEffect(() => {
    // it has slid away for a screen that was opened over it
    if (!isFocused) return;
    // A browser would scroll the page to the tray, which is still below it.
    (input.current as { focus: (options?: object) => void } | null)?.focus({ preventScroll: true });
    open.set(withTiming(1, { duration: OPEN_MS, easing: Easing.out(Easing.cubic) }));
  }, [open, isFocused]);

  // Above a keyboard on a small phone there is room for the boxes or for what is wrong with their code.
  const scroller = useRef<ScrollView>(null);
  const [room, setRoom] = useState(0);
  const [hintEnd, setHintEnd] = useState(0);
  const scrollTo = errorMessage ? Math.max(0, hintEnd - room) : 0;
  useEffect(() => scroller.current?.scrollTo({ y: scrollTo }), [scrollTo]);

  function leave(action: () => void) {
    Keyboard.dismiss();
    open.set(
      withTiming(0, { duration: CLOSE_MS, easing: Easing.in(Easing.cubic) }, (isDone) => {
        'worklet';
        if (isDone) scheduleOnRN(action);
      }),
    );
  }

  return (
    <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
      <Animated.View style={[surface.scrim, scrimStyle]}>
        <Touchable
          {...POINTER_ONLY} // the tray has buttons that do the same
          onPress={() => leave(onBehind)}
          pressedOpacity={1}
          style={StyleSheet.absoluteFill}
        />
      </Animated.View>
      <Animated.View
        aria-modal
        accessibilityLabel={t('qrPairing.manualTitle')}
        role="dialog"
        // with the scanner behind it, this is the way back
        {...(!hasScannerBehind && { onKeyDownCapture: onKeys({ Escape: () => leave(onClose) }).onKeyDown })}
        style={[surface.tray, RADII, trayStyle]}
        testID="code-entry-tray"
      >
        <TrayHeader title={t('qrPairing.manualTitle')} onClose={() => leave(onClose)} closeTestID="code-entry-close" />
        <ScrollView
          ref={scroller}
          onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.height)}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.body}
        >
          <View>
            <Touchable
              {...POINTER_ONLY} // keyboard and screen reader have the field itself
              onPress={() => input.current?.focus()}
              pressedOpacity={1}
              style={styles.boxes}
            >
              {Array.from({ length: CODE_LEN }, (_, index) => (
                <View
                  key={index}
                  style={[styles.box, !submitting && index === Math.min(code.length, CODE_LEN - 1) && styles.activeBox]}
                >
                  <Text style={styles.character}>{code[index] ?? ''}</Text>
                </View>
              ))}
            </Touchable>
            <TextInput
              ref={input}
              accessibilityLabel={t('qrPairing.manualTitle')}
              autoCapitalize="characters"
              autoComplete="off"
              autoCorrect={false}
              caretHidden
              editable={!submitting}
              keyboardAppearance={scheme}
              onChangeText={(typed) => onChangeCode(codeFromTyped(typed))}
              onSubmitEditing={onSubmit}
              selectionColor="transparent"
              style={styles.input}
              submitBehavior="submit"
              testID="code-entry-input"
              value={code}
            />
          </View>
          <Text
            accessibilityRole={errorMessage ? 'alert' : undefined}
            onLayout={({ nativeEvent: { layout } }) => setHintEnd(layout.y + layout.height)}
            style={[styles.hint, errorMessage && styles.error]}
            testID={errorMessage ? 'code-entry-error' : undefined}
          >
            {errorMessage ?? t('qrPairing.codeHint')}
          </Text>
          {onScan && (
            <Touchable
              accessibilityLabel={t('qrPairing.scanQrCode')}
              onPress={() => leave(onScan)}
              style={styles.scan}
              testID="code-entry-scan"
            >
              <VelmarinIcon name={Icon.ArrowLeft} size={18} color={icon} />
              <Text style={styles.scanLabel}>{t('qrPairing.scanQrCode')}</Text>
            </Touchable>
          )}
        </ScrollView>
        {/* The height that the system tells of its keyboard leaves the bar below it out. */}
        <View style={[styles.footer, { paddingBottom: keyboardHeight + insets.bottom + 20 }]}>
          <View style={styles.column}>
            <FramedButton
              label={t('qrPairing.submit')}
              variant="brand"
              disabled={code.length !== CODE_LEN}
              loading={submitting}
              onPress={onSubmit}
              testID="code-entry-submit"
            />
          </View>
        </View>
      </Animated.View>
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    body: { gap: 24, paddingHorizontal: 24, paddingVertical: 24 },
    boxes: { flexDirection: 'row', justifyContent: 'center', gap: 4 },
    box: {
      width: 40,
      minHeight: 48,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: colors.s5,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.inputBg,
    },
    activeBox: { borderWidth: 2, borderColor: colors.accent },
    character: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 16 },
    // the boxes show what is typed here
    input: {
      position: 'absolute',
      inset: 0,
      padding: 0,
      color: '#00000001',
      backgroundColor: 'transparent',
      // The box of the next character shows where the user is; a browser draws its own style of outline at any width.
      outlineStyle: 'solid',
      outlineWidth: 0,
    },
    hint: {
      alignSelf: 'center',
      maxWidth: 360,
      minHeight: 54,
      color: colors.textSecondary,
      fontFamily: fontFamily.regular,
      fontSize: 12,
      lineHeight: 18,
      textAlign: 'center',
    },
    error: { color: colors.dangerText },
    scan: {
      flexDirection: 'row',
      alignItems: 'center',
      alignSelf: 'center',
      gap: 8,
      minHeight: 48,
      paddingHorizontal: 12,
    },
    scanLabel: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 16 },
    footer: { paddingTop: 16, borderTopWidth: 1, borderColor: colors.separator },
    column: { ...PAGE_COLUMN, paddingHorizontal: PAGE_SIDE_PADDING },
  });
