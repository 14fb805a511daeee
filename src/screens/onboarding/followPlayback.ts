import type { VideoPlayer } from 'expo-video';

const REPORT_INTERVAL_S = 0.25;
/** A position so far behind the one before, in seconds, means that the video began anew. */
const LOOP_JUMP_S = 0.5;

interface PlaybackListener {
  /** The share that has played, as far as the player knows how long the video is. */
  onProgress: (share: number) => void;
  /** The video has come round for the first time. Nothing is told after that. */
  onPlayed: () => void;
}

/** Takes a looping video to its start and tells how it plays, until the returned function is called. */
export function followPlayback(player: VideoPlayer, { onProgress, onPlayed }: PlaybackListener): () => void {
  player.currentTime = 0;
  let previous = 0;
  const reports = player.addListener('timeUpdate', ({ currentTime }) => {
    const hasLooped = currentTime < previous - LOOP_JUMP_S;
    previous = currentTime;
    if (hasLooped) {
      reports.remove();
      onPlayed();
    } else if (player.duration > 0) {
      onProgress(Math.min(currentTime / player.duration, 1));
    }
  });
  player.timeUpdateEventInterval = REPORT_INTERVAL_S;
  return () => {
    player.timeUpdateEventInterval = 0;
    reports.remove();
  };
}
