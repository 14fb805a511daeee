import type { WatchAcceleration } from './accelerationTypes';

export const watchAcceleration: WatchAcceleration = (intervalMs, onReading) => {
  let isOver = false;
  let stop = () => {
    isOver = true;
  };

  async function start() {
    // not the library's index, which loads every sensor
    const { default: Accelerometer } = await import('expo-sensors/build/Accelerometer');
    if (isOver || !(await Accelerometer.isAvailableAsync()) || isOver) return;
    Accelerometer.setUpdateInterval(intervalMs);
    const subscription = Accelerometer.addListener(({ x, y, z, timestamp }) =>
      onReading({ x, y, z, atMs: timestamp * 1000 }),
    );
    stop = () => subscription.remove();
  }
  start().catch(() => {}); // a phone that cannot be read is one without the sensor

  return () => stop();
};
