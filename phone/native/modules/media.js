// The camera, which the user has forbidden, video, random numbers and digests.
const { answers } = require('../answers.js');
const { SharedObject } = require('../expo.js');

module.exports = ({ node }) => ({
  ExpoCrypto: {
    getRandomValues: node.fillRandomly,
    digest: (algorithm, output, bytes) => output.set(node.digestOf(algorithm, bytes)),
  },
  ExpoCryptoAES: { EncryptionKey: SharedObject, SealedData: SharedObject },
  ExpoCamera: {
    getCameraPermissionsAsync: answers({ status: 'denied', granted: false, canAskAgain: false, expires: 'never' }),
  },
  ExpoVideo: { VideoPlayer: SharedObject },
});
