// Requests and sockets are real; they reach the local cloud and nothing else.
const { answers, ignores, nothing } = require('../answers.js');
const { SharedObject } = require('../expo.js');

module.exports = ({ node, emit, enter, now }) => {
  const networkState = () => ({
    type: now.isOnline ? 'wifi' : 'none',
    isConnected: now.isOnline,
    isInternetReachable: now.isOnline,
    details: now.isOnline ? { isConnectionExpensive: false } : null,
  });
  return {
    RNCNetInfo: {
      configure: nothing,
      getCurrentState: async () => networkState(),
      tellState: () => emit('netInfo.networkStatusDidChange', networkState()),
    },
    ...sockets(node, emit),
    ExpoFetchModule: fetchModule(node, enter),

    // React Native's own requests, which the app does not use
    Networking: ignores('sendRequest abortRequest clearCookies'),
    BlobModule: {
      getConstants: () => ({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'blobs' }),
      ...ignores('addNetworkingHandler addWebSocketHandler removeWebSocketHandler'),
      ...ignores('sendOverSocket createFromParts release'),
    },
    FileReaderModule: { readAsText: answers(''), readAsDataURL: answers('') },
    CookieManager: {
      async setCookie(url, { name, value }) {
        node.device.cookies.set(url, `${name}=${value}`);
        return true;
      },
      async clearAll() {
        node.device.cookies.clear();
        return true;
      },
    },
  };
};

function sockets(node, emit) {
  const open = new Map();
  return {
    WebSocketModule: {
      connect(url, _protocols, _options, id) {
        const tell = (event, data) => emit(event, { id, ...JSON.parse(data) });
        open.set(id, node.openSocket(url, tell));
      },
      send: (text, id) => open.get(id).send(text, false),
      sendBinary: (base64, id) => open.get(id).send(base64, true),
      close: (code, reason, id) => open.get(id).close(code, reason),
      ping: nothing,
    },
  };
}

/**
 * The app's `fetch`. Its bodies arrive in one piece. Of one that broke off, `text` gives what has come, and so does a stream
 * that is read only then.
 */
function fetchModule(node, enter) {
  class NativeResponse extends SharedObject {
    _rawHeaders = [];
    status = -1;
    statusText = '';
    url = '';
    redirected = false;
    bodyUsed = false;
    received = new Promise((resolve) => {
      this.end = resolve;
    });

    async startStreaming() {
      return this.received;
    }

    cancelStreaming() {}

    async arrayBuffer() {
      return (await this.received).buffer;
    }

    async text() {
      return node.textOf(await this.received);
    }
  }

  class NativeRequest extends SharedObject {
    constructor(response) {
      super();
      this.response = response;
    }

    start(url, { method, headers }, body) {
      return new Promise((resolve, reject) => {
        const { response } = this;
        const leave = () => response.emit('readyForJSFinalization');
        this.abort = node.request(
          { url, method, headers: JSON.stringify(headers), body },
          {
            failed: (error) =>
              enter(() => {
                reject(Object.assign(new Error(error), { code: 'ERR_FETCH' }));
                leave();
              }),
            answered: (head) =>
              enter(() => {
                const { status, headers: _rawHeaders } = JSON.parse(head);
                Object.assign(response, { status, _rawHeaders, url });
                resolve();
              }),
            ended: (bytes, isWhole) =>
              enter(() => {
                if (!isWhole) response.emit('didFailWithError', 'unexpected end of stream');
                response.end(new Uint8Array(bytes));
                leave(); // from now on nobody listens
              }),
          },
        );
      });
    }

    cancel() {
      this.abort?.();
    }
  }
  return { NativeRequest, NativeResponse };
}
