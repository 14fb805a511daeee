// The phone lies still on a table: its sensors are there, and tell nothing. One library loads all of them together.
const { answers, ignores } = require('../answers.js');

const SENSORS = [
  'ExpoBarometer',
  'ExpoLightSensor',
  'ExponentAccelerometer',
  'ExponentDeviceMotion',
  'ExponentGyroscope',
  'ExponentMagnetometer',
  'ExponentMagnetometerUncalibrated',
  'ExponentPedometer',
];

module.exports = () =>
  Object.fromEntries(
    SENSORS.map((name) => [name, { isAvailableAsync: answers(true), ...ignores('setUpdateInterval') }]),
  );
