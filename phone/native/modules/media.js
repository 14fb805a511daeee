// Video, random numbers and digests.
const { SharedObject } = require('../expo.js');

module.exports = ({ node }) => ({
  ExpoCrypto: {
    getRandomValues: node.fillRandomly,
    digest: (algorithm, output, bytes) => output.set(node.digestOf(algorithm, bytes)),
  },
  ExpoCryptoAES: { EncryptionKey: SharedObject, SealedData: SharedObject },
  ExpoVideo: { VideoPlayer: SharedObject },
});
