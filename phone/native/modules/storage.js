// What outlives the app's process: values, secure values and files.
const { SharedObject } = require('../expo.js');

module.exports = ({ node: { device, textOf }, later }) => ({
  RNCAsyncStorage: plainStorage(device, later),
  ExpoSecureStore: {
    getValueWithKeyAsync: async (key) => whileItWorks(device).get(key) ?? null,
    setValueWithKeyAsync: async (value, key) => void whileItWorks(device).set(key, value),
    deleteValueWithKeyAsync: async (key) => void whileItWorks(device).delete(key),
  },
  FileSystem: fileSystem(device, textOf),
});

function whileItWorks({ isSecureBroken, secure }) {
  if (isSecureBroken) throw new Error('The keys of this phone cannot be used');
  return secure;
}

/** A full one gives, and neither takes nor removes; an unreadable one still takes and removes. */
function plainStorage(device, later) {
  const { plain } = device;
  const answer = (done, read) =>
    void later(() => {
      if (device.storage === 'unreadable') done({ message: 'Could not allocate CursorWindow' });
      else done(null, read());
    });
  const forEach = (change) => (items, done) => {
    const isFull = device.storage === 'full';
    if (!isFull) items.forEach(change);
    later(() => done(isFull ? { message: 'database or disk is full (code 13)' } : null));
  };
  return {
    multiGet: (keys, done) => answer(done, () => keys.map((key) => [key, plain.get(key) ?? null])),
    multiSet: forEach(([key, value]) => plain.set(key, value)),
    multiRemove: forEach((key) => plain.delete(key)),
    getAllKeys: (done) => answer(done, () => [...plain.keys()]),
  };
}

/** `files` holds bytes by address, and null for a folder. */
function fileSystem(device, textOf) {
  const { files } = device;
  class Entry extends SharedObject {
    constructor(uri) {
      super();
      this.uri = uri.replace(/\/+$/, '');
    }

    validatePath() {}

    get exists() {
      return files.has(this.uri);
    }
  }

  class FileSystemFile extends Entry {
    get size() {
      return files.get(this.uri)?.length ?? 0;
    }

    create() {
      files.set(this.uri, new Uint8Array());
    }

    write(content) {
      if (device.storage === 'full') {
        this.create();
        throw new Error('ENOSPC (No space left on device)');
      }
      files.set(this.uri, typeof content === 'string' ? new TextEncoder().encode(content) : new Uint8Array(content));
    }

    textSync() {
      return textOf(files.get(this.uri));
    }

    bytesSync() {
      return new Uint8Array(files.get(this.uri));
    }

    open() {
      return Object.assign(new SharedObject(), {
        readBytes: (length) => new Uint8Array(files.get(this.uri)).slice(0, length),
        close() {},
      });
    }

    delete() {
      if (!files.delete(this.uri)) throw new Error(`There is no file ${this.uri}`);
    }
  }

  class FileSystemDirectory extends Entry {
    create() {
      files.set(this.uri, null);
    }

    listAsRecords() {
      const inside = `${this.uri}/`;
      return [...files]
        .filter(([uri]) => uri.startsWith(inside) && !uri.slice(inside.length).includes('/'))
        .map(([uri, content]) => ({ uri, isDirectory: content === null }));
    }

    delete() {
      const all = [...files.keys()].filter((uri) => `${uri}/`.startsWith(`${this.uri}/`));
      for (const uri of all.sort().reverse()) files.delete(uri);
    }
  }

  return {
    FileSystemFile,
    FileSystemDirectory,
    FileSystemFileHandle: SharedObject,
    FileSystemUploadTask: SharedObject,
    FileSystemDownloadTask: SharedObject,
    FileSystemWatcher: SharedObject,
    cacheDirectory: 'file:///cache',
  };
}
