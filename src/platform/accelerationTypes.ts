/** Acceleration along the axes of the device in g, gravity included. */
interface AccelerationReading {
  x: number;
  y: number;
  z: number;
  atMs: number;
}

/**
 * Reads the device's acceleration, at most once in the given time, until the returned function is called. A device
 * without the sensor never calls.
 */
export type WatchAcceleration = (intervalMs: number, onReading: (reading: AccelerationReading) => void) => () => void;
