import Maximize from 'lucide-react-native/icons/maximize';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { useTranslation } from '../../i18n/useTranslation';
import { MediaControlBar } from '../../media/MediaControlBar';
import { type MediaLoadContext, useMediaLoadTracking } from '../../media/mediaLoad';
import type { FilmMedium, Medium } from '../../media/medium';
import type { SaveMediaActions } from '../../media/useSaveMedia';
import { ThumbnailFullscreenModal } from '../../media/ThumbnailFullscreenModal';
import { AnalyticsEvent } from '../../telemetry/analyticsEvents';
import { GradientScrim } from '../../ui/GradientScrim';
import { SEG_TABS_HEIGHT, SegTabs } from '../../ui/SegTabs';
import { type ThemeColors, withAlpha } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { useHeroHeight } from './heroMeasures';
import { HeroPicture } from './HeroPicture';
import { HeroReadouts } from './HeroReadouts';
import { isTerminalState, type PrintDetailData } from './printDetailData';
import { type Playback, TimelapseFilm } from './TimelapseFilm';
import { ViewportNotice } from './ViewportNotice';

type PrintHeroTab = 'build' | 'snapshot' | 'timelapse';

const ENTERING = FadeIn.duration(280);
const EXPAND_SIZE = 36;
const EXPAND_HIT_SLOP = { top: 4, right: 4, bottom: 4, left: 4 };

interface PrintMedia {
  image: Medium;
  /** The photo after the print. */
  snapshot: Medium;
  film: FilmMedium;
  /** Keep or pass on the photo and the film, as far as there are any. */
  snapshotActions?: SaveMediaActions;
  filmActions?: SaveMediaActions;
  /** Some films are only fetched when somebody wants to see them. */
  onFilmWanted?: () => void;
}

export interface PrintHeroProps {
  data: PrintDetailData;
  media: PrintMedia;
  /** Where the pictures come from, for the measures of their loads. */
  mediaContext: MediaLoadContext;
  hasCoarseRemainingTime?: boolean;
  /** When the figures were told; null while they are those of now. */
  toldAt: Date | null;
}

/** The pictures of a print: what is built, the photo of the result, and the film of how it grew. */
export function PrintHero({ data, media, mediaContext, hasCoarseRemainingTime, toldAt }: PrintHeroProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { background, text } = useThemeColors();
  const height = useHeroHeight();
  const [selected, setSelected] = useState<PrintHeroTab>('build');
  const [isFilmOpened, setIsFilmOpened] = useState(false);
  const [filmAttempt, setFilmAttempt] = useState(0);
  const [isFullscreen, setIsFullscreen] = useState(false);
  const [settledSnapshot, setSettledSnapshot] = useState<{ uri: string; isShown: boolean } | null>(null);
  const [playback, setPlayback] = useState<Playback | null>(null);
  const { image, snapshot, film } = media;
  const tab = selected === 'timelapse' && !data.hasTimelapse ? 'build' : selected;
  const isFilmTab = tab === 'timelapse';
  const picture = tab === 'build' ? image : snapshot;
  const canExpand = picture.uri !== null || (isFilmTab && film.uri !== null);
  // While a film loads it is dark there, too.
  const onMedia = tab !== 'build' && (picture.uri !== null || playback !== null || (isFilmTab && film.isLoading));
  const expandLook = { size: 18, color: text };
  useMediaLoadTracking(AnalyticsEvent.PrintSnapshotLoad, mediaContext, {
    active: tab === 'snapshot' && hasAnything(snapshot),
    sourceReady: snapshot.uri !== null,
    shown: snapshot.uri !== null && settledSnapshot?.uri === snapshot.uri,
    failReason: snapshot.isError
      ? 'fetch_failed'
      : settledSnapshot && !settledSnapshot.isShown
        ? 'display_failed'
        : null,
    progress: snapshot.progress,
  });
  const expand = () => setIsFullscreen(true);

  function select(next: PrintHeroTab) {
    setSelected(next);
    setSettledSnapshot(null);
    if (next !== 'timelapse') return;
    setIsFilmOpened(true);
    media.onFilmWanted?.();
  }

  function retryFilm() {
    film.retry();
    setFilmAttempt(filmAttempt + 1);
  }

  const snapshotPicture = (
    <HeroPicture
      medium={snapshot}
      contentFit="cover"
      onPress={expand}
      onSettled={(uri, isShown) => setSettledSnapshot({ uri, isShown })}
      testID="hero-snapshot"
    />
  );
  return (
    <View style={styles.hero}>
      <View style={[styles.card, { height }]} testID="print-hero">
        {tab === 'build' && (
          <View style={styles.inset}>
            <HeroPicture medium={image} contentFit="contain" onPress={expand} testID="hero-build-view" />
          </View>
        )}
        {tab === 'snapshot' && (
          <Animated.View entering={ENTERING} style={StyleSheet.absoluteFill}>
            {hasAnything(snapshot) ? (
              snapshotPicture
            ) : (
              <View style={styles.inset}>
                <ViewportNotice lines={noticeOf(data).map((key) => t(key))} />
              </View>
            )}
          </Animated.View>
        )}
        {isFilmOpened && data.hasTimelapse && (
          <View style={[StyleSheet.absoluteFill, !isFilmTab && styles.hidden]}>
            <TimelapseFilm
              key={filmAttempt}
              film={film}
              still={snapshot.uri !== null && snapshotPicture}
              isShown={isFilmTab}
              isCovered={isFullscreen}
              mediaContext={mediaContext}
              onPlayback={setPlayback}
              onRetry={retryFilm}
            />
          </View>
        )}
        <GradientScrim colors={[background, withAlpha(background, 0)]} style={styles.topScrim} />
        <View style={styles.tabs}>
          <SegTabs
            options={[
              { value: 'build', label: t('jobDetail.tabBuildView') },
              { value: 'snapshot', label: t('jobDetail.tabSnapshot') },
              ...(data.hasTimelapse ? [{ value: 'timelapse', label: t('jobDetail.tabTimelapse') } as const] : []),
            ]}
            value={tab}
            onChange={select}
            sharesByWords
            analyticsName="print_hero"
            testID="print-detail-hero-tabs"
          />
        </View>
        {canExpand && (
          <Touchable
            accessibilityLabel={t(tab === 'build' ? 'printerView.expandBuildView' : 'printerView.expandCamera')}
            hitSlop={EXPAND_HIT_SLOP}
            onPress={expand}
            style={styles.expand}
            testID="hero-expand"
          >
            <Maximize {...expandLook} />
          </Touchable>
        )}
        <HeroReadouts data={data} hasCoarseRemainingTime={hasCoarseRemainingTime} toldAt={toldAt} onMedia={onMedia} />
      </View>
      {tab === 'snapshot' && media.snapshotActions && (
        <Animated.View entering={ENTERING}>
          <MediaControlBar kind="image" {...media.snapshotActions} testID="hero-media-controls" />
        </Animated.View>
      )}
      {isFilmTab && (playback || media.filmActions) && (
        <Animated.View entering={ENTERING}>
          <MediaControlBar
            kind="video"
            playback={playback ?? undefined}
            {...media.filmActions}
            progress={film.progress}
            testID="hero-media-controls"
          />
        </Animated.View>
      )}
      <ThumbnailFullscreenModal
        uri={picture.uri}
        film={isFilmTab ? film : undefined}
        visible={isFullscreen}
        onClose={() => setIsFullscreen(false)}
      />
    </View>
  );
}

const hasAnything = ({ uri, isLoading, isError }: Medium) => uri !== null || isLoading || isError;

function noticeOf({ state, hasTimelapse }: PrintDetailData) {
  if (!isTerminalState(state)) return ['jobDetail.snapshotPending'] as const;
  return hasTimelapse
    ? (['jobDetail.snapshotUnavailable'] as const)
    : (['jobDetail.snapshotUnavailable', 'jobDetail.timelapseOnJobDisabled'] as const);
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    hero: { gap: 12 },
    card: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.card,
    },
    // clear of the tabs above and of the figures below
    inset: { position: 'absolute', top: SEG_TABS_HEIGHT + 24, left: 16, right: 16, bottom: 74 },
    hidden: { display: 'none' },
    topScrim: { position: 'absolute', top: 0, left: 0, right: 0, height: SEG_TABS_HEIGHT + 32 },
    tabs: { position: 'absolute', top: 16, left: 16, right: 16 },
    expand: {
      position: 'absolute',
      top: 64,
      right: 16,
      width: EXPAND_SIZE,
      height: EXPAND_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: EXPAND_SIZE / 2,
      backgroundColor: colors.cardAlt,
    },
  });
