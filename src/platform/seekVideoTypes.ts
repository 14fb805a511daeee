import type { VideoPlayer, VideoView } from 'expo-video';
import type { ComponentRef } from 'react';

export type FilmView = ComponentRef<typeof VideoView>;

/**
 * Moves a film while a finger drags it (`isDragging`) or at once. Of the targets that come while a picture is being found
 * only the newest counts, so that the pictures keep up with the finger.
 */
export type SeekVideo = (player: VideoPlayer, view: FilmView | null, seconds: number, isDragging: boolean) => void;
