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
  ExpoMediaLibraryNext: {
    Query: SharedObject,
    Asset: SharedObject,
    Album: SharedObject,
    requestPermissionsAsync: answers({ status: 'granted', granted: true, canAskAgain: true, expires: 'never' }),
  },
  ExpoSharing: { isAvailableAsync: answers(true), shareAsync: answers(null) },
  ExpoVideo: { VideoPlayer: SharedObject },
});
