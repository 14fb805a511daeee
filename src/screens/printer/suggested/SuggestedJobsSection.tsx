/*
 * Shows the suggested prints as a horizontal row of snapping cards, with a heading and counter
 * above and dots below. The caller owns the current index: a swipe, a dot or a press on a
 * neighbouring card asks for another through onIndexChange, and the row scrolls when the index
 * changes from outside. Card width and snap distance both derive from the width of the tray. While
 * morphing is set the row gives way: heading, tray and dots fade, scrolling stops and the current
 * card turns transparent.
 */
import { type RefObject, useEffect, useRef, useState } from 'react';
import {
  Dimensions,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  ScrollView,
  StyleSheet,
  Text,
  View,
} from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';

import { useTranslation } from '../../../i18n/useTranslation';
import { InertView } from '../../../platform/InertView';
import { snapCard, snapTrack } from '../../../platform/scrollSnap';
import type { NormalizedSuggestedPrint } from '../../../printer/model/normalizedStatus';
import { PAGE_MAX_WIDTH, PAGE_SIDE_PADDING } from '../../../ui/page/pageMeasures';
import { KeepsDrag } from '../../../ui/pager/KeepsDrag';
import { SECTION_HEADING } from '../../../ui/sectionHeading';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { whenSeen } from '../../../ui/whenSeen';
import { PaginationDots } from './PaginationDots';
import { START_MORPH_SPRING } from './startMorph';
import { SuggestedJobCard } from './SuggestedJobCard';

/**
 * Space between the tray's border and the cards. The card width and the tray's corner radius
 * reckon with it too.
 */
const TRAY_INSET = 15;
const BORDER = 1;
const GAP = 4;

/** On the printer's page. So the cards have their height in the first picture, before the tray is measured. */
const usualTrayWidth = () => Math.min(Dimensions.get('window').width, PAGE_MAX_WIDTH) - 2 * PAGE_SIDE_PADDING;

interface SuggestedJobsSectionProps {
  prints: readonly NormalizedSuggestedPrint[];
  /**
   * Position in prints of the card in front, from zero; the counter shows it plus one.
   */
  index: number;
  onIndexChange: (index: number) => void;
  onStart: (index: number) => void;
  onDetails: (index: number) => void;
  showStart: boolean;
  startPending: boolean;
  startDisabled: boolean;
  /** No other card can come to the front. */
  locked?: boolean;
  /** The current card has left its place for a larger one. */
  morphing?: boolean;
  /**
   * Attached to the card in front and moved along with the index, so that the caller can measure
   * that card.
   */
  activeCardRef: RefObject<View | null>;
}

/** Jobs that fit what is in the printer, one card at a time. */
export function SuggestedJobsSection({
  prints,
  index,
  onIndexChange,
  onStart,
  onDetails,
  showStart,
  startPending,
  startDisabled,
  locked = false,
  morphing = false,
  activeCardRef,
}: SuggestedJobsSectionProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const [trayWidth, setTrayWidth] = useState(usualTrayWidth);
  // Inset and border come off both sides: a tray of 362 leaves 362 - 2 * (15 + 1) = 330 for the
  // card.
  const cardWidth = trayWidth - 2 * (TRAY_INSET + BORDER);
  // From the left edge of one card to that of the next, 330 + 4 = 334 in that example. Card n is
  // in front at the offset n * stride.
  const stride = cardWidth + GAP;
  const track = useTrack({ index, stride, count: prints.length, onIndexChange });
  const { trayStyle, chromeStyle } = useMorphStyles(morphing);

  // A difference of up to half a unit keeps the old width. Otherwise rounding in the layout would
  // change the stride, and the row would be placed anew.
  const measure = whenSeen((layout) =>
    setTrayWidth((width) => (Math.abs(layout.width - width) > 0.5 ? layout.width : width)),
  );
  // Serves the dots and the presses on cards beside the current one. The track is told as well as
  // the caller: it records the card and glides there, while a changed index alone would make the
  // row jump without animation.
  function select(card: number) {
    if (card === index || locked || morphing) return;
    track.scrollTo(card);
    onIndexChange(card);
  }

  return (
    <View style={styles.section} testID="suggested-jobs">
      <Animated.View style={[styles.heading, chromeStyle]}>
        <Text {...SECTION_HEADING} style={styles.title}>
          {t('printerView.suggestedJobs')}
        </Text>
        <Text style={styles.counter}>
          {t('printerView.suggestionCounter', { index: index + 1, count: prints.length })}
        </Text>
      </Animated.View>
      <Animated.View onLayout={measure} style={[styles.tray, trayStyle]}>
        <KeepsDrag>
          <ScrollView
            ref={track.ref}
            horizontal
            decelerationRate="fast"
            disableIntervalMomentum
            onScroll={track.onScroll}
            onScrollBeginDrag={track.onTouch}
            onTouchStart={track.onTouch}
            scrollEnabled={!locked && !morphing}
            scrollEventThrottle={32}
            showsHorizontalScrollIndicator={false}
            snapToOffsets={prints.map((_, card) => card * stride)}
            style={snapTrack(TRAY_INSET)}
            contentContainerStyle={styles.track}
            testID="suggested-jobs-track"
          >
            {prints.map((print, card) => {
              // A press on a card that is not in front brings it there instead of starting it or
              // opening its details. While morphing, the card in front is transparent but keeps
              // its place, so the row does not close up.
              const isCurrent = card === index;
              return (
                <InertView
                  key={print.jobGuid}
                  inert={!isCurrent}
                  pointerEvents="auto"
                  style={[{ width: cardWidth }, snapCard, isCurrent && morphing && styles.gone]}
                >
                  <View ref={isCurrent ? activeCardRef : undefined} collapsable={false}>
                    <SuggestedJobCard
                      print={print}
                      showStart={showStart}
                      startPending={isCurrent && startPending}
                      startDisabled={startDisabled}
                      onStart={() => (isCurrent ? onStart(card) : select(card))}
                      onDetails={() => (isCurrent ? onDetails(card) : select(card))}
                    />
                  </View>
                </InertView>
              );
            })}
          </ScrollView>
        </KeepsDrag>
      </Animated.View>
      <Animated.View style={chromeStyle}>
        <PaginationDots count={prints.length} index={index} onSelect={select} />
      </Animated.View>
    </View>
  );
}

interface TrackOptions {
  index: number;
  stride: number;
  count: number;
  onIndexChange: (index: number) => void;
}

/** Keeps the row of cards and the current index together, whichever of the two moves. */
function useTrack({ index, stride, count, onIndexChange }: TrackOptions) {
  const ref = useRef<ScrollView>(null);
  /** Where the row is going by itself; the cards that it passes are not reported. */
  const target = useRef<number | null>(null);
  // The card and stride at which the row was last put or seen. No card has the index -1, so the
  // first effect places the row, even for card 0.
  const stoodAt = useRef({ index: -1, stride: 0 });

  // Acts on an index from outside or on a new stride. Moves that began in the row have already
  // written stoodAt, so they end at the comparison; without it the row would be pulled to the snap
  // offset under the user's finger.
  useEffect(() => {
    const { current: last } = stoodAt;
    if (last.index === index && last.stride === stride) return;
    stoodAt.current = { index, stride };
    ref.current?.scrollTo({ x: index * stride, animated: false });
  }, [index, stride]);

  return {
    ref,
    // A finger takes over from a glide that is still under way, and from then on the cards passed
    // are reported again.
    onTouch: () => {
      target.current = null;
    },
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      const offset = nativeEvent.contentOffset.x;
      // During a glide nothing is reported until the row is within one unit of its target; the
      // cards in between would otherwise become current one after the other.
      if (target.current !== null) {
        if (Math.abs(offset - target.current) < 1) target.current = null;
        return;
      }
      // The nearest card counts, held within the row when it bounces past an end. With a stride of
      // 334, an offset of 500 gives card 1 and 510 gives card 2.
      const card = Math.max(0, Math.min(count - 1, Math.round(offset / stride)));
      // Written before the caller hears of the card, so that the effect finds nothing left to do
      // once the new index arrives.
      stoodAt.current = { index: card, stride };
      if (card !== index) onIndexChange(card);
    },
    scrollTo(card: number) {
      // Set before the scroll begins, since its first events must already find the target.
      target.current = card * stride;
      stoodAt.current = { index: card, stride };
      ref.current?.scrollTo({ x: card * stride, animated: true });
    },
  };
}

/**
 * Each of the three values runs from 0, at rest, to 1, given way, and back when morphing ends. The
 * tray shrinks by the same spring that moves the growing card, while the fades have fixed times.
 */
function useMorphStyles(morphing: boolean) {
  const chrome = useSharedValue(0);
  const fade = useSharedValue(0);
  const shrink = useSharedValue(0);
  useEffect(() => {
    const to = morphing ? 1 : 0;
    chrome.set(withTiming(to, { duration: 340 }));
    fade.set(withTiming(to, { duration: 480 }));
    shrink.set(withSpring(to, START_MORPH_SPRING));
  }, [morphing, chrome, fade, shrink]);
  const chromeStyle = useAnimatedStyle(() => ({
    opacity: 1 - chrome.get(),
    transform: [{ translateY: -6 * chrome.get() }],
  }));
  // Fully given way, the tray stands at 1 - 0.08 = 0.92 of its size. The spring is damped a little
  // below critical, so the scale may briefly pass that value.
  const trayStyle = useAnimatedStyle(() => ({
    opacity: 1 - fade.get(),
    transform: [{ scale: 1 - 0.08 * shrink.get() }],
  }));
  return { chromeStyle, trayStyle };
}

/**
 * The gap and padding of the track must stay the constants used for the card width and stride, or
 * the cards would drift from their snap offsets.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    section: { gap: 12 },
    heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
    title: { flexShrink: 1, color: colors.text, fontFamily: fontFamily.medium, fontSize: 16 },
    counter: {
      flexShrink: 0,
      paddingHorizontal: 8,
      paddingVertical: 4,
      borderRadius: cornerRadius.pill,
      overflow: 'hidden',
      color: colors.textSecondary,
      backgroundColor: colors.s3,
      fontFamily: fontFamily.medium,
      fontSize: 12,
      fontVariant: ['tabular-nums'],
    },
    tray: {
      overflow: 'hidden',
      borderWidth: BORDER,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl + TRAY_INSET,
      backgroundColor: colors.backgroundElevated,
    },
    track: { gap: GAP, padding: TRAY_INSET },
    gone: { opacity: 0 },
  });
