import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { Film } from '../../media/Film';
import { MediaDownloadIndicator } from '../../media/MediaDownloadIndicator';
import { MediaSeekBar } from '../../media/MediaSeekBar';
import { type MediaLoadContext, useMediaLoadTracking } from '../../media/mediaLoad';
import { type FilmMedium, useSteadySource } from '../../media/medium';
import { useTimelapsePlayer } from '../../media/useTimelapsePlayer';
import { AnalyticsEvent } from '../../telemetry/analyticsEvents';
import { COLOURWAYS } from '../../ui/theme/colors';
import { useThemeColors } from '../../ui/theme/themeStore';
import { MediaFailure } from './MediaFailure';

const LABEL_COLOR = '#FEFDF9'; // on a scrim that is dark in every theme

export interface Playback {
  playing: boolean;
  onToggle: () => void;
}

interface TimelapseFilmProps {
  film: FilmMedium;
  /** Stands until the film shows. */
  still: ReactNode;
  /** Its tab is open. */
  isShown: boolean;
  /** Something else lies over it. The film only plays while the user looks at it. */
  isCovered: boolean;
  mediaContext: MediaLoadContext;
  /** Null while there is nothing to play. */
  onPlayback: (playback: Playback | null) => void;
  onRetry: () => void;
}

/** A print growing layer by layer. */
export function TimelapseFilm({
  film,
  still,
  isShown,
  isCovered,
  mediaContext,
  onPlayback,
  onRetry,
}: TimelapseFilmProps) {
  const { t } = useTranslation();
  const { accentVariant } = useThemeColors();
  const [isTouched, setIsTouched] = useState(false);
  const source = useSteadySource(film, isTouched);
  const player = useTimelapsePlayer(source, isShown && !isCovered, film.progress?.received ?? 0);
  const { isReady, isPlaying, togglePlayback } = player;
  const wasPlaying = useRef(false);
  const hasFailed = player.hasFailed || (source === null && film.isError);
  const isWaiting = !hasFailed && (source === null ? film.isLoading : !isReady);
  const canPlay = source !== null && !hasFailed;

  useMediaLoadTracking(AnalyticsEvent.TimelapseLoad, mediaContext, {
    active: isShown,
    sourceReady: source !== null,
    shown: isReady,
    failReason: player.hasFailed ? 'player_error' : hasFailed ? 'fetch_failed' : null,
    progress: film.progress,
  });

  function seek(seconds: number, isDragging: boolean) {
    setIsTouched(true);
    player.seek(seconds, isDragging);
  }

  useEffect(() => {
    const onToggle = () => {
      setIsTouched(true);
      togglePlayback();
    };
    onPlayback(canPlay ? { playing: isPlaying, onToggle } : null);
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- toggles whatever the player does at the press
  }, [canPlay, isPlaying, onPlayback, player.player]);

  return (
    <>
      {!isReady && still}
      {canPlay && <Film ref={player.view} player={player.player} style={styles.film} />}
      {isWaiting && (
        <View pointerEvents="none" style={styles.loading}>
          <MediaDownloadIndicator
            progress={film.progress}
            color={COLOURWAYS[accentVariant].dark.accent}
            labelColor={LABEL_COLOR}
            showBytes
            testID="hero-media-loading"
          />
        </View>
      )}
      {hasFailed && (
        <View style={StyleSheet.absoluteFill}>
          <MediaFailure onRetry={onRetry} />
        </View>
      )}
      {canPlay && (
        <View style={styles.seekBar}>
          <MediaSeekBar
            position={player.position}
            duration={player.duration}
            onSeek={seek}
            onSeekStart={() => {
              wasPlaying.current = isPlaying;
              player.pause();
            }}
            onSeekCancel={(seconds) => {
              player.seek(seconds);
              if (wasPlaying.current) togglePlayback();
            }}
            accessibilityLabel={t('jobDetail.seekTimelapse')}
            testID="hero-seek"
          />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  film: { position: 'absolute' },
  loading: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  seekBar: { position: 'absolute', left: 16, right: 16, bottom: 66 },
});
