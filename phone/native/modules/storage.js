// What outlives the app's process: values, secure values and files.
const { SharedObject } = require('../expo.js');

module.exports = ({ node: { device, textOf }, later }) => ({
  RNCAsyncStorage: plainStorage(device.plain, later),
  ExpoSecureStore: {
    getValueWithKeyAsync: async (key) => whileItWorks(device).get(key) ?? null,
    setValueWithKeyAsync: async (value, key) => void whileItWorks(device).set(key, value),
    deleteValueWithKeyAsync: async (key) => void whileItWorks(device).delete(key),
  },
  FileSystem: fileSystem(device.files, textOf),
});

function whileItWorks({ isSecureBroken, secure }) {
  if (isSecureBroken) throw new Error('The keys of this phone cannot be used');
  return secure;
}

function plainStorage(values, later) {
  const forEach = (change) => (items, done) => {
    items.forEach(change);
    later(() => done(null));
  };
  return {
    multiGet: (keys, done) =>
      void later(() =>
        done(
          null,
          keys.map((key) => [key, values.get(key) ?? null]),
        ),
      ),
    multiSet: forEach(([key, value]) => values.set(key, value)),
    multiRemove: forEach((key) => values.delete(key)),
    getAllKeys: (done) => void later(() => done(null, [...values.keys()])),
  };
}

/** `files` holds bytes by address, and null for a folder. */
function fileSystem(files, textOf) {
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
      for (const uri of [...files.keys()]) if (`${uri}/`.startsWith(`${this.uri}/`)) files.delete(uri);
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
