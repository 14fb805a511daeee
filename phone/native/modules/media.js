// Video, random numbers and digests.
const { SharedObject } = require('../expo.js');

module.exports = ({ node }) => ({
  ExpoCrypto: { getRandomValues: node.fillRandomly },
  ExpoCryptoAES: { EncryptionKey: SharedObject, SealedData: SharedObject },
  ExpoVideo: { VideoPlayer: SharedObject },
});
