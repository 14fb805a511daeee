/**
 * Nobody sees what has changed, decides, and presses within this time: a press that comes sooner was meant for what stood
 * there before.
 */
export const DECISION_MS = 400;
