/*
 * Lays out the hero card: tabs float over the top, and under them lies either the camera panel or
 * the build view. The owner keeps the wish to expand; this view works out whether it can be met,
 * and hands it back as false when it cannot. One shared progress from 0 to 1 then drives the
 * card's height, the tabs and the panels together. The heights it moves between come from layout,
 * so nothing is interpolated until both the card and the build view have been measured.
 */
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  FadeIn,
  FadeOut,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import { useTranslation } from '../../../i18n/useTranslation';
import type { LiveSnapshotController } from '../../../media/live/useLiveSnapshot';
import type { LiveStreamOfScreen } from '../../../media/live/useLiveStream';
import type { LiveStreamUnavailableReason } from '../../../printer/model/printerModelDerivations';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { PAGE_SIDE_PADDING } from '../../../ui/page/pageMeasures';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';
import { SEG_TABS_HEIGHT } from '../../../ui/SegTabs';
import { useFormFactor } from '../../../ui/useFormFactor';
import { whenSeen } from '../../../ui/whenSeen';
import { HERO_VIEWPORT_H } from '../measures';
import { CameraPanel } from './CameraPanel';
import { ExpandButton } from './ExpandButton';
import { hasPrint } from './heroPrint';
import { HeroTabs, type HeroTab } from './HeroTabs';
import { CHROME_SHIFT, useExpandChromeStyle } from './useExpandChromeStyle';
import { type BuildViewProps, TimelinePanel } from './TimelinePanel';

/**
 * The card's top and bottom border, 1 point each. Panel heights are those inside the border, so
 * this comes off wherever a height of the whole card is the start. It must follow the card's
 * borderWidth.
 */
const BORDERS = 2;
/**
 * Used above and beside the tabs; the top one also counts in the height reserved for them.
 */
const TABS_PADDING = 16;
/** What the tabs take of the card. */
const TABS_BAND = TABS_PADDING + SEG_TABS_HEIGHT;
/** Gives the picture 260 points. */
const TABLET_PANEL_H = 416;
/**
 * Height over width of the whole card: 360 points wide gives 480 high, of which 478 lie inside the
 * borders.
 */
const EXPANDED_RATIO = 4 / 3;
/** A new tab; what the page opens with is there at once. */
const ENTERING = FadeIn.duration(280);
/**
 * Widens a button of 34 points, the icon's 24 and a padding of 5 on either side.
 */
const MINIMIZE_HIT_SLOP = { top: 8, right: 8, bottom: 8, left: 8 };
/**
 * As long as the expansion itself, so the button is fully there when the card has stopped growing.
 */
const MINIMIZE_ENTERING = FadeIn.duration(520);
const MINIMIZE_EXITING = FadeOut.duration(200);
const EXPAND = { duration: 520, easing: Easing.bezier(0.4, 0, 0.2, 1) };

export interface PrinterHeroViewProps extends BuildViewProps {
  onScreen: boolean;
  /**
   * The owner's wish. The card is expanded only if there is also something to expand and the
   * screen is in view.
   */
  expanded: boolean;
  onExpandedChange: (expanded: boolean) => void;
  tab: HeroTab;
  onTabChange: (tab: HeroTab) => void;
  camera: LiveStreamOfScreen;
  snapshot: LiveSnapshotController;
  /**
   * Passed on to the tabs and nothing more: the owner has to choose another tab when the camera is
   * gone.
   */
  cameraUnavailable: LiveStreamUnavailableReason | null;
}

/** The card of the print that matters now. It can grow until its picture fills it. */
export function PrinterHeroView({
  onScreen,
  expanded,
  onExpandedChange,
  tab,
  onTabChange,
  camera,
  snapshot,
  cameraUnavailable,
  ...buildView
}: PrinterHeroViewProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { isTablet } = useFormFactor();
  const [cardWidth, setCardWidth] = useState(0);
  // Taken from the wrapper inside the animated view, so it is the content's natural height and not
  // one from the middle of the movement. It is kept while the camera is in view, which then gets
  // the same height; if the build view was never laid out, a fixed height stands in.
  const [panelHeight, setPanelHeight] = useState(0);
  /** With a large font they need more. */
  const [tabsHeight, setTabsHeight] = useState(TABS_BAND);
  // Set by the first change of tab and not cleared while the card is mounted.
  const [hasSwitched, setSwitched] = useState(false);

  const { live } = camera;
  const isOnCamera = tab === 'livecam';
  // A stream that runs but is not shown yet does not count: the camera cannot be expanded, and its
  // tab says it is connecting.
  const isCameraShown = live.state === 'streaming' && live.isShown;
  const canExpand = isOnCamera ? isCameraShown : hasPrint(buildView.print);
  // Worked out anew on each render, so the card starts to shrink as soon as the stream ends or the
  // screen is left, without waiting for the owner.
  const isExpanded = expanded && canExpand && onScreen;
  const expandProgress = useExpandProgress(isExpanded);
  const isMeasured = cardWidth > 0 && panelHeight > 0;
  // With a large font the panel can be the higher one.
  const expandedHeight = Math.max(panelHeight, Math.round(cardWidth * EXPANDED_RATIO) - BORDERS);
  // The width stays 0 until both measures are in, even if the card's own is known already.
  const expandedSize = { width: isMeasured ? cardWidth : 0, height: expandedHeight };
  // Turns round what is seen, not the owner's wish, which may differ for a moment.
  const toggle = useCallback(() => onExpandedChange(!isExpanded), [isExpanded, onExpandedChange]);

  // Takes back a wish that cannot be met. If it stayed true, the card would open by itself once
  // the stream returned or the screen came back. The next render has expanded as false, so this
  // does not repeat.
  useEffect(() => {
    if (expanded && !isExpanded) onExpandedChange(false);
  }, [expanded, isExpanded, onExpandedChange]);

  // With a card 360 wide and a panel 418 high, the height runs from 418 to 478 and is 448 halfway.
  // Before measuring it is auto, since a fixed 0 would hide the content.
  const heightStyle = useAnimatedStyle(
    () => ({ height: isMeasured ? interpolate(expandProgress.get(), [0, 1], [panelHeight, expandedHeight]) : 'auto' }),
    [expandProgress, expandedHeight, isMeasured, panelHeight],
  );

  // The tabs stay mounted while expanded but take no touches then. When small, their empty area
  // lets touches through to what lies below.
  const tabsStyle = useExpandChromeStyle(expandProgress, -CHROME_SHIFT);
  // The states named here count as off; what is neither shown nor off is connecting.
  const cameraState = isCameraShown ? 'live' : ['idle', 'ended', 'error'].includes(live.state) ? 'off' : 'connecting';
  return (
    <View onLayout={whenSeen(({ width }) => setCardWidth(width))} style={styles.card} testID="printer-hero">
      <Animated.View
        onLayout={whenSeen(({ height }) => setTabsHeight(height))}
        pointerEvents={isExpanded ? 'none' : 'box-none'}
        style={[styles.tabs, tabsStyle]}
      >
        <HeroTabs
          tab={tab}
          onChange={(next) => {
            // Expansion belongs to the picture in view, so the other tab opens small.
            onExpandedChange(false);
            // Set together with the tab, so the build view already has its entrance when it mounts
            // again.
            setSwitched(true);
            onTabChange(next);
          }}
          camera={cameraState}
          unavailable={cameraUnavailable}
        />
      </Animated.View>
      {isOnCamera ? (
        <Animated.View key="camera" entering={ENTERING}>
          <CameraPanel
            camera={camera}
            snapshot={snapshot}
            print={buildView.print}
            times={buildView.times}
            picture={buildView.picture}
            age={buildView.age}
            height={panelHeight || HERO_VIEWPORT_H - BORDERS}
            expandedHeight={expandedHeight}
            expandProgress={expandProgress}
            isExpanded={isExpanded}
            topInset={tabsHeight}
            expandButton={
              <ExpandButton
                label={t('printerView.expandCamera')}
                disabled={!canExpand || isExpanded}
                onCamera
                onPress={toggle}
              />
            }
            onToggle={toggle}
          />
        </Animated.View>
      ) : (
        <Animated.View key="buildView" entering={hasSwitched ? ENTERING : undefined} style={heightStyle}>
          <View onLayout={whenSeen(({ height }) => setPanelHeight(height))}>
            {/* a view of its own: a browser does not tell of a height that only a padding has changed */}
            <View style={{ height: tabsHeight }} />
            <TimelinePanel
              {...buildView}
              topInset={tabsHeight}
              minHeight={(isTablet ? TABLET_PANEL_H : HERO_VIEWPORT_H - BORDERS) - TABS_BAND}
              expandedSize={expandedSize}
              expandProgress={expandProgress}
              isExpanded={isExpanded}
              onToggle={canExpand ? toggle : null}
            />
          </View>
        </Animated.View>
      )}
      {isExpanded && (
        <MinimizeButton
          label={t(isOnCamera ? 'printerView.minimizeCamera' : 'printerView.minimizeBuildView')}
          onPress={() => onExpandedChange(false)}
        />
      )}
    </View>
  );
}

/**
 * Timing starts from the present value: a tap during the 520 ms turns the movement round where it
 * is, without a jump. On mount it goes from 0 to 0, so nothing moves.
 */
function useExpandProgress(isExpanded: boolean): SharedValue<number> {
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.set(withTiming(isExpanded ? 1 : 0, EXPAND));
  }, [isExpanded, progress]);
  return progress;
}

/** Only there while it can be pressed: it lies over the button that expands. */
function MinimizeButton({ label, onPress }: { label: string; onPress: () => void }) {
  const { s12 } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <Animated.View entering={MINIMIZE_ENTERING} exiting={MINIMIZE_EXITING} style={styles.minimize}>
      <Touchable
        accessibilityLabel={label}
        hitSlop={MINIMIZE_HIT_SLOP}
        onPress={onPress}
        style={styles.minimizeTouch}
        testID="hero-minimize"
      >
        <VelmarinIcon name={Icon.MiniscreenArrow} size={24} color={s12} />
      </Touchable>
    </Animated.View>
  );
}

/**
 * The hidden overflow cuts the growing picture at the rounded corners. Tabs and minimize button
 * are placed absolutely, so they take no room in the flow; the build view therefore leaves a gap
 * as high as the tabs itself.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    card: {
      marginHorizontal: PAGE_SIDE_PADDING,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      overflow: 'hidden',
    },
    // read before the picture over which it lies
    tabs: {
      zIndex: 1,
      position: 'absolute',
      top: 0,
      left: 0,
      right: 0,
      paddingTop: TABS_PADDING,
      paddingHorizontal: TABS_PADDING,
    },
    minimize: {
      zIndex: 1,
      position: 'absolute',
      top: 15,
      right: 15,
      borderWidth: 1,
      borderColor: colors.s3,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.s1,
    },
    minimizeTouch: { padding: 5 },
  });
