import type { CreateSessionReplay, ReplayMaskView } from './sessionReplayTypes';

/** The recorder works on phones only: in a browser no picture of the screen is ever taken. */
export const createSessionReplay: CreateSessionReplay = () => null;

export const replayMaskView: ReplayMaskView = () => null;
