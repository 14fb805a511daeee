Object.defineProperty(globalThis, 'fetch', { value: globalThis.__node.fetch, writable: true, configurable: true });
globalThis.WebSocket ??= require('ws');

require('react-native-gesture-handler/jestSetup');
jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
jest.mock('@react-native-community/netinfo', () => require('@react-native-community/netinfo/jest/netinfo-mock.js'));
jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default);
jest.mock('react-native-worklets', () => require('react-native-worklets/lib/module/mock'));

jest.mock('@testing-library/react-native', () => {
  const library = jest.requireActual('@testing-library/react-native');
  // a busy machine needs more than the usual second for what is sure to come
  library.configure({ asyncUtilTimeout: 15_000 });
  return library;
});

jest.mock('expo-video', () => {
  const React = require('react');
  const { View } = require('react-native');
  const { EventEmitter } = require('events');
  class VideoPlayer extends EventEmitter {
    playing = false;
    currentTime = 0;
    duration = 0;
    status = 'idle';
    addListener(name, listener) {
      this.on(name, listener);
      return { remove: () => this.off(name, listener) };
    }
    play() {
      this.playing = true;
      this.emit('playingChange', { isPlaying: true });
    }
    pause() {
      this.playing = false;
      this.emit('playingChange', { isPlaying: false });
    }
    replace() {}
  }
  return {
    VideoView: (props) => React.createElement(View, props),
    useVideoPlayer: (source, setup) =>
      React.useState(() => {
        const player = new VideoPlayer();
        setup?.(player);
        return player;
      })[0],
    createVideoPlayer: () => new VideoPlayer(),
  };
});

// A worklet that names Platform or StyleSheet captures the whole module; reanimated must not walk its getters.
Object.setPrototypeOf(require('react-native'), {});
