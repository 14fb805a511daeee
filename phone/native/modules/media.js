// The camera, which the user has forbidden, video, random numbers and digests.
const { answers } = require('../answers.js');
const { SharedObject } = require('../expo.js');

/** Its film is loaded at once and stands where it was stopped. */
class VideoPlayer extends SharedObject {
  playing = false;
  status = 'readyToPlay';
  currentTime = 0;
  duration = 60;

  play() {
    this.setPlaying(true);
  }

  pause() {
    this.setPlaying(false);
  }

  replay() {
    this.currentTime = 0;
    this.play();
  }

  seekBy(seconds) {
    this.currentTime += seconds;
  }

  replace() {
    this.currentTime = 0;
  }

  async replaceAsync() {
    this.replace();
  }

  setPlaying(isPlaying) {
    if (isPlaying === this.playing) return;
    this.playing = isPlaying;
    this.emit('playingChange', { isPlaying, oldIsPlaying: !isPlaying });
  }
}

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
  ExpoVideo: { VideoPlayer },
});
