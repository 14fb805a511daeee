import {
  BottomSheetFooter,
  BottomSheetModal,
  BottomSheetScrollView,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
  type BottomSheetFooterProps,
} from '@gorhom/bottom-sheet';
import {
  useCallback,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type ReactNode,
  type RefObject,
} from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { Easing } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { holdFocus } from '../../platform/holdFocus';
import { moveFocus } from '../../platform/moveFocus';
import { BottomSheetBackdrop } from './BottomSheetBackdrop';
import { ButtonGroup } from '../ButtonGroup';
import { FramedButton } from '../FramedButton';
import { Icon, VelmarinIcon } from '../Icon';
import { LINE_MAX_FONT_SCALE } from '../largeFont';
import { ProgressiveBlur } from '../ProgressiveBlur';
import { RoundIconButton } from '../RoundIconButton';
import { scrollPadding } from '../page/scrollPadding';
import type { ThemeColors } from '../theme/colors';
import { useThemeColors, useThemedStyles } from '../theme/themeStore';
import { fontFamily } from '../theme/tokens';
import { TouchCover } from '../TouchCover';
import { useAnswers } from '../useAnswers';
import { TABLET_CONTENT_MAX_WIDTH, useIsSideways } from '../useFormFactor';
import { useLatest } from '../useLatest';
import { coverScreens } from './screenCovers';
import { useSheetBackHandler } from './useSheetBackHandler';

const HEADER_HEIGHT = 92;
/** Below title and close button. */
const HEADER_FADE = 20;
const FOOTER_SPACE = 88;
/** What stays in sight above the tallest tray. */
const SPACE_ABOVE = 50;
const SIDEWAYS_SPACE_ABOVE = 12;

/** The library's own on phones. In browsers it has a spring, which comes to rest long after the tray is out of sight. */
const MOTION = { duration: 250, easing: Easing.out(Easing.exp) };

export interface TrayHandle {
  present: () => void;
  dismiss: () => void;
}

export interface FilterTrayProps {
  /** The owner opens the tray through it, and closes it after applying. */
  sheetRef: RefObject<TrayHandle | null>;
  children?: ReactNode;
  /** Height of a tray for a few rows; in a large font it grows with them. Without it the tray is as tall as it can. */
  height?: number;
  /** The footer shows only when both are given. */
  onReset?: () => void;
  onApply?: () => void;
  /** Runs when the tray starts to open. */
  onOpen?: () => void;
  testID?: string;
}

/** The bottom sheet for choosing filters, a sort order or a scope. */
export function FilterTray({ sheetRef, children, height, onReset, onApply, onOpen, testID }: FilterTrayProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const insets = useSafeAreaInsets();
  const { width: windowWidth, height: windowHeight } = useWindowDimensions();
  const isSideways = useIsSideways();
  const header = useRef<View>(null);
  const title = useRef<Text>(null);
  const releaseFocus = useRef<(() => void) | null>(null);

  const [contentHeight, setContentHeight] = useState(0);
  const tallest = windowHeight - insets.top - (isSideways ? SIDEWAYS_SPACE_ABOVE : SPACE_ABOVE);
  const needed = height === undefined ? tallest : Math.max(height + insets.bottom - 34, contentHeight);
  const snapPoint = Math.min(tallest, needed);
  const snapPoints = useMemo(() => [snapPoint], [snapPoint]);

  const { sheet, isOpen, wasOpen, close, onSight, onDismiss } = useSheet(sheetRef, onOpen);

  function handleChange(index: number) {
    if (index < 0) {
      releaseFocus.current?.();
      releaseFocus.current = null;
    } else if (wasOpen.current && header.current && title.current) {
      releaseFocus.current ??= takeFocus(header.current, title.current, t('filterTray.title'));
    }
  }

  const renderBackdrop = useCallback(
    ({ animatedIndex, style }: BottomSheetBackdropProps) => (
      <BottomSheetBackdrop animatedIndex={animatedIndex} style={style} onClose={close} onSight={onSight} />
    ),
    [close, onSight],
  );

  // The sheet mounts a new footer for each new function, which would cut a press short: the function stays the same.
  const actions = useLatest({ onReset, onApply });
  const renderFooter = useCallback(
    (props: BottomSheetFooterProps) => (
      <FilterTrayFooter
        {...props}
        // a tray that is closing answers no more presses
        onReset={() => wasOpen.current && actions.current.onReset?.()}
        onApply={() => wasOpen.current && actions.current.onApply?.()}
        testID={testID}
      />
    ),
    [actions, testID, wasOpen],
  );

  return (
    <BottomSheetModal
      ref={sheet}
      accessible={false}
      accessibilityRole={null}
      accessibilityLabel={null}
      containerComponent={RestsAtFirst}
      stackBehavior="push"
      snapPoints={snapPoints}
      enableDynamicSizing={false}
      enablePanDownToClose={false}
      enableContentPanningGesture={needed <= tallest && height !== undefined}
      handleComponent={null}
      animationConfigs={MOTION}
      onChange={handleChange}
      onDismiss={onDismiss}
      backdropComponent={renderBackdrop}
      backgroundComponent={SheetBackground}
      footerComponent={onReset && onApply ? renderFooter : undefined}
      style={[styles.sheet, { marginHorizontal: Math.max(0, (windowWidth - TABLET_CONTENT_MAX_WIDTH) / 2) }]}
      backgroundStyle={styles.background}
    >
      <ProgressiveBlur
        ref={header}
        side="top"
        fade={HEADER_FADE}
        backgroundColor={colors.sheetBg}
        pointerEvents="box-none"
        style={styles.header}
      >
        <View pointerEvents="box-none" style={styles.headerRow}>
          <View pointerEvents="none" style={styles.spacer} />
          <Text
            ref={title}
            accessibilityRole="header"
            maxFontSizeMultiplier={LINE_MAX_FONT_SCALE}
            numberOfLines={1}
            style={styles.title}
          >
            {t('filterTray.title')}
          </Text>
          <RoundIconButton
            accessibilityLabel={t('filterTray.close')}
            icon={<VelmarinIcon name={Icon.Close} size={24} />}
            onPress={close}
            testID={testID && `${testID}-close`}
          />
        </View>
      </ProgressiveBlur>
      <BottomSheetScrollView style={scrollPadding(HEADER_HEIGHT, FOOTER_SPACE + insets.bottom)}>
        <View
          pointerEvents={isOpen ? 'auto' : 'none'}
          onLayout={({ nativeEvent }) => setContentHeight(nativeEvent.layout.height)}
          style={[styles.content, { paddingBottom: FOOTER_SPACE + insets.bottom + 24 }]}
        >
          {children}
        </View>
      </BottomSheetScrollView>
    </BottomSheetModal>
  );
}

/**
 * The tray counts as open from the moment when it is asked to open, some frames before its sheet moves. So long already the
 * back button, a link and an owner who goes can close it. The sheet follows as soon as it can: the library never opens one
 * again that was dismissed in its closed place, and opens none that is on its way back there.
 */
function useSheet(handle: RefObject<TrayHandle | null>, onOpen: (() => void) | undefined) {
  const sheet = useRef<BottomSheetModal>(null);
  const [isOpen, setOpen] = useState(false);
  const wasOpen = useRef(false);
  const isMounted = useRef(false);
  const isInSight = useRef(false);
  const [dismissals, setDismissals] = useState(0);
  const latestOnOpen = useLatest(onOpen);
  const { onChange: onBackTargetChange } = useSheetBackHandler(handle);

  const turn = useCallback(
    (opens: boolean) => {
      if (opens === wasOpen.current) return;
      wasOpen.current = opens;
      setOpen(opens);
      onBackTargetChange(opens ? 0 : -1);
      if (opens) latestOnOpen.current?.();
    },
    [latestOnOpen, onBackTargetChange],
  );
  const follow = useCallback(() => {
    if (wasOpen.current && !isMounted.current) {
      isMounted.current = true;
      sheet.current?.present();
    } else if (!wasOpen.current && isInSight.current) {
      sheet.current?.dismiss();
    }
  }, []);
  const present = useCallback(() => {
    turn(true);
    follow();
  }, [turn, follow]);
  const close = useCallback(() => {
    turn(false);
    follow();
  }, [turn, follow]);
  const onSight = useCallback(
    (isSeen: boolean) => {
      isInSight.current = isSeen;
      follow();
    },
    [follow],
  );
  const onDismiss = useCallback(() => {
    isMounted.current = false;
    setDismissals((count) => count + 1);
  }, []);
  // not before the library has taken the old sheet away
  useEffect(follow, [dismissals, follow]);

  useImperativeHandle(handle, () => ({ present, dismiss: close }), [present, close]);
  useEffect(() => (isOpen ? coverScreens('sheet', close) : undefined), [isOpen, close]);
  // before the sheet's own end, which does not take away what has not moved
  useLayoutEffect(
    () => () => {
      if (isMounted.current) sheet.current?.dismiss();
    },
    [],
  );
  return { sheet, isOpen, wasOpen, close, onSight, onDismiss };
}

/** Holds backdrop and tray, and comes with them. */
function RestsAtFirst({ children }: { children?: ReactNode }) {
  const answers = useAnswers(true);
  return (
    <>
      {children}
      {!answers && <TouchCover />}
    </>
  );
}

function takeFocus(header: View, title: Text, label: string): () => void {
  const letGo = holdFocus(header, label);
  const moveBack = moveFocus(title);
  return () => {
    letGo();
    moveBack();
  };
}

/** In place of the library's own, which tells screen readers that it is a slider. */
function SheetBackground({ pointerEvents, style }: BottomSheetBackgroundProps) {
  return <View pointerEvents={pointerEvents} style={style} />;
}

interface FooterProps extends BottomSheetFooterProps {
  onReset: () => void;
  onApply: () => void;
  testID?: string;
}

function FilterTrayFooter({ animatedFooterPosition, onReset, onApply, testID }: FooterProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { bottom } = useSafeAreaInsets();
  return (
    <BottomSheetFooter animatedFooterPosition={animatedFooterPosition}>
      <View style={[styles.footer, { paddingBottom: bottom + 14 }]} testID={testID && `${testID}-footer`}>
        <ButtonGroup>
          <FramedButton label={t('filterTray.reset')} onPress={onReset} testID={testID && `${testID}-reset`} />
          <FramedButton
            label={t('filterTray.apply')}
            variant="brand"
            onPress={onApply}
            testID={testID && `${testID}-apply`}
          />
        </ButtonGroup>
      </View>
    </BottomSheetFooter>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    sheet: {
      overflow: 'hidden',
      borderTopLeftRadius: 48,
      borderTopRightRadius: 48,
      zIndex: 100,
      elevation: 100,
    },
    background: { backgroundColor: colors.sheetBg, borderTopLeftRadius: 48, borderTopRightRadius: 48 },
    content: { paddingTop: HEADER_HEIGHT, paddingHorizontal: 20, gap: 8 },
    header: {
      position: 'absolute',
      top: 0,
      left: 0,
      right: 0,
      height: HEADER_HEIGHT,
      // over the content, which comes after it for keyboard and screen reader
      zIndex: 1,
      overflow: 'hidden',
      borderTopLeftRadius: 47,
      borderTopRightRadius: 47,
    },
    headerRow: { flexDirection: 'row', alignItems: 'center', marginTop: 20, marginHorizontal: 20 },
    spacer: { width: 48, height: 48 },
    title: {
      flex: 1,
      textAlign: 'center',
      fontFamily: fontFamily.medium,
      fontSize: 16,
      lineHeight: 24,
      color: colors.text,
    },
    footer: { paddingHorizontal: 20, paddingTop: 20, backgroundColor: colors.sheetBg },
  });
