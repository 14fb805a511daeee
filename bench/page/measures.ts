/*
 * Puts the measuring functions on the page's global object, where code outside the page can call
 * them by name with typed arguments.
 */
import { connect, followPrinters, objectRead, statusCount } from './brokerLink';
import { broadcastToStore } from './broadcastToStore';
import { modelBuild } from './modelBuild';

const measures = { broadcastToStore, connect, followPrinters, modelBuild, objectRead, statusCount };

export type Measures = typeof measures;

declare global {
  /** What the benchmark calls in its page. */
  var measures: Measures;
}

globalThis.measures = measures;
