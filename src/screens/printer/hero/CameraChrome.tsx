/*
 * Lays the times, the progress bar and the figures over the live picture of the camera. The meta
 * row is there in each mode because it carries the expand button, while the scrims and the footer
 * need a print in progress. The whole layer follows the expand progress, and the meta row and the
 * figures add a shift of their own. All colours of the text set here are the fixed media ones, as
 * the picture does not follow the theme.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue } from 'react-native-reanimated';

import { useTranslation } from '../../../i18n/useTranslation';
import { MEDIA_FG, MEDIA_MUTED, MEDIA_TEXT_SHADOW } from '../../../printer/HeroCounter';
import { AnimatedLayerProgressBar } from './AnimatedLayerProgressBar';
import { BuildFigures } from './BuildFigures';
import { HERO_META_ROW_HEIGHT, HeroMetaRow } from './HeroMetaRow';
import type { HeroPrint } from './heroPrint';
import { toProgressBarState } from './layerProgress';
import { MediaScrim } from './MediaScrim';
import { FiguresAge } from './PictureNotes';
import type { HeroTimes } from './useHeroTimes';
import { CHROME_SHIFT, useExpandChromeStyle } from './useExpandChromeStyle';

const GAP = 8;

interface CameraChromeProps {
  print: HeroPrint;
  times: HeroTimes;
  /**
   * Null while the figures are current. Otherwise it is shown above the bar and also makes the bar
   * inactive, so that old times do not drive its layer motion.
   */
  age: string | null;
  /** There is a picture below, not just the dark. */
  hasPicture: boolean;
  expandProgress: SharedValue<number>;
  isExpanded: boolean;
  /** Room for the tabs above. */
  topInset: number;
  /**
   * Placed at the end of the meta row, and shown whether or not a print is running.
   */
  expandButton: ReactNode;
}

/** What is known of the print, over its live picture. It makes room while the card is expanded. */
export function CameraChrome({
  print,
  times,
  age,
  hasPicture,
  expandProgress,
  isExpanded,
  topInset,
  expandButton,
}: CameraChromeProps) {
  const { t } = useTranslation();
  // A shift of 0, because the parts inside bring their own: the meta row a negative one, the
  // figures a positive one.
  const layer = useExpandChromeStyle(expandProgress, 0);
  const meta = useExpandChromeStyle(expandProgress, -CHROME_SHIFT);
  // The layer and time fields of print are read only behind this check. In other modes both times
  // are blank, but the row keeps its captions.
  const isPrinting = print.mode === 'printing';
  const { startedAtLabel, etaLabel, timeHours, timeMins } = times;
  // Used for the row and for the height of the scrim, so that the scrim ends exactly at the lower
  // edge of the row. A topInset of 50 puts the row at 58.
  const top = topInset + GAP;
  // 'box-none' lets touches on empty places reach the picture while the button still works. Once
  // expanded, the layer takes no touches at all. The scrims come before the text they darken the
  // picture for, so that they are painted below it.
  return (
    <Animated.View pointerEvents={isExpanded ? 'none' : 'box-none'} style={[StyleSheet.absoluteFill, layer]}>
      {isPrinting && hasPicture && (
        <MediaScrim edge="top" style={[styles.topScrim, { height: top + HERO_META_ROW_HEIGHT }]} />
      )}
      <HeroMetaRow
        left={{ label: t('printerView.startedAt'), value: isPrinting ? startedAtLabel : '' }}
        right={{ label: t('printerView.eta'), value: isPrinting ? etaLabel : '' }}
        labelColor={MEDIA_MUTED}
        valueColor={MEDIA_FG}
        textStyle={MEDIA_TEXT_SHADOW}
        trailing={expandButton}
        style={[styles.meta, { top }, meta]}
      />
      {isPrinting && hasPicture && <MediaScrim edge="bottom" style={styles.bottomScrim} />}
      {isPrinting && (
        <Animated.View pointerEvents="none" style={styles.footer}>
          {age !== null && (
            <View style={styles.age}>
              <FiguresAge age={age} />
            </View>
          )}
          <AnimatedLayerProgressBar
            currentLayer={print.currentLayer}
            progressPct={print.progressPct}
            layerTimeElapsedMs={print.layerTimeElapsedMs}
            totalLayerTimeEstimatedMs={print.totalLayerTimeEstimatedMs}
            active={print.state === 'printing' && age === null}
            state={toProgressBarState(print.state)}
            isPlain
          />
          <BuildFigures
            printState={print.state}
            offlineCause={print.offlineCause}
            timeHours={timeHours}
            timeMins={timeMins}
            currentLayer={print.currentLayer}
            totalLayers={print.totalLayers}
            layerThicknessMm={print.layerThicknessMm}
            expandProgress={expandProgress}
            onMedia
          />
        </Animated.View>
      )}
    </Animated.View>
  );
}

/**
 * The parts are placed absolutely, so a missing one does not move the others. The footer is tied
 * to the bottom and grows upwards when the age appears, which leaves the bar and the figures where
 * they were.
 */
const styles = StyleSheet.create({
  topScrim: { position: 'absolute', top: 0, left: 0, right: 0 },
  bottomScrim: { position: 'absolute', bottom: 0, left: 0, right: 0, height: 80 },
  meta: { position: 'absolute', left: 20, right: 20 },
  age: { alignItems: 'center' },
  footer: { position: 'absolute', bottom: 0, left: 0, right: 0, paddingHorizontal: 16, paddingBottom: 16, gap: 14 },
});
