import type { SeekVideo } from './seekVideoTypes';

/** The phone's player passes over targets by itself, in a mode in which it does not play. */
export const seekVideo: SeekVideo = (player, _view, seconds, isDragging) => {
  if (player.scrubbingModeOptions.scrubbingModeEnabled !== isDragging) {
    player.scrubbingModeOptions = { scrubbingModeEnabled: isDragging };
  }
  player.currentTime = seconds;
};
