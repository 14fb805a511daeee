// What the phone feels. It lies still on a table.
const { answers, ignores } = require('../answers.js');

module.exports = () => ({
  ExponentAccelerometer: { isAvailableAsync: answers(true), ...ignores('setUpdateInterval') },
});
