type BayKind = 'cartridge' | 'pump';
type BayState = 'missing' | 'inserted' | 'error' | 'disabled' | 'ready';
export type DispenseLayer = `${BayKind}-${BayState}`;

/** The state of every part that the illustration of a printer shows. */
export interface IllustrationLayers {
  tank: 'missing' | 'ready' | 'latched' | 'error' | 'error-mixer';
  platform: 'ready' | 'inserted' | 'error' | 'missing';
  /** What feeds the tank: bay 1, then bay 2. */
  dispense: readonly [DispenseLayer, DispenseLayer];
}
