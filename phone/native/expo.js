// The classes that Expo's native core puts into the phone's engine. Native modules and the objects behind them are made
// of these.
class EventEmitter {
  #listeners = new Map();

  /** React Native's own modules are told the event alone: their listeners hear of it another way. */
  addListener(event, listener) {
    if (!listener) return undefined;
    if (!this.#listeners.has(event)) this.#listeners.set(event, new Set());
    this.#listeners.get(event).add(listener);
    return { remove: () => this.removeListener(event, listener) };
  }

  removeListener(event, listener) {
    this.#listeners.get(event)?.delete(listener);
  }

  removeListeners() {}

  removeAllListeners(event) {
    this.#listeners.delete(event);
  }

  emit(event, ...given) {
    for (const listener of [...(this.#listeners.get(event) ?? [])]) listener.apply(this, given);
  }

  listenerCount(event) {
    return this.#listeners.get(event)?.size ?? 0;
  }
}

class NativeModule extends EventEmitter {}

/** An object that lives on the native side, such as a file or a player. */
class SharedObject extends EventEmitter {
  release() {}
}

class SharedRef extends SharedObject {}

module.exports = { NativeModule, SharedObject, SharedRef, installExpo };

/** The properties that the views of Expo's libraries take, beside those of every view. */
const VIEW_PROPERTIES = {
  ExpoBlur: ['intensity', 'tint'],
  ExpoImage: ['source', 'placeholder', 'contentFit'],
  ExpoLinearGradient: ['colors', 'locations'],
  ExpoVideo: ['player'],
};

function installExpo() {
  globalThis.expo = {
    EventEmitter,
    NativeModule,
    SharedObject,
    SharedRef,
    getViewConfig: (name) => ({
      validAttributes: Object.fromEntries((VIEW_PROPERTIES[name] ?? []).map((property) => [property, true])),
      directEventTypes: {},
    }),
    uuidv4: () => `00000000-0000-4000-8000-${String(Math.random()).slice(2, 14).padEnd(12, '0')}`,
  };
}
