// A new context of Node's engine has the language and nothing else, like the phone's engine. The rest of the difference
// is here: what the phone's engine lacks of the language, and what it has beside it.
const LACKS = [
  [
    globalThis,
    ['Atomics', 'FinalizationRegistry', 'Float16Array', 'Iterator', 'SharedArrayBuffer', 'WebAssembly', 'console'],
  ],
  [Array, ['fromAsync']],
  [Array.prototype, ['toSorted']],
  [Map, ['groupBy']],
  [Object, ['groupBy']],
  [
    Intl,
    [
      'DisplayNames',
      'DurationFormat',
      'ListFormat',
      'Locale',
      'PluralRules',
      'RelativeTimeFormat',
      'Segmenter',
      'supportedValuesOf',
    ],
  ],
];

/** The clock of the day, which the user of the phone can set. */
const dateOf = (device) =>
  class Date extends globalThis.Date {
    static now = () => super.now() + device.clockAheadMs;

    constructor(...given) {
      super(...(given.length > 0 ? given : [Date.now()]));
    }
  };

exports.makeBare = ({ device, bytesOf, toBase64, fromBase64 }) => {
  for (const [owner, names] of LACKS) for (const name of names) delete owner[name];

  class TextEncoder {
    encoding = 'utf-8';

    encode(text = '') {
      return new Uint8Array(bytesOf(String(text)));
    }

    encodeInto(text, target) {
      const bytes = this.encode(text).subarray(0, target.length);
      target.set(bytes);
      return { read: text.length, written: bytes.length };
    }
  }
  Object.assign(globalThis, {
    global: globalThis,
    Date: dateOf(device),
    // Without the second one the crash client replaces `Promise`, and its tasks follow each other for ever.
    HermesInternal: {
      hasPromise: () => true,
      enablePromiseRejectionTracker() {},
      getRuntimeProperties: () => ({}),
    },
    TextEncoder,
    btoa: toBase64,
    atob: fromBase64,
  });
};
