// The saved games: the files of one folder, kept in the browser's database in pieces, of which only the changed ones are written.
class Saves {
  static Piece = 4096;
  static Folder = '/saves';
  static Delay = 400;  // milliseconds from a change to its writing
  static Faults = {none: 0, noRoom: 1, refused: 2};

  fault = Saves.Faults.none;
  #files = null;  // the program's file system
  #database = null;
  #version = Infinity;  // of the database, higher with every tab that opens it
  #isReopening = false;
  #newest = null;  // transaction
  #kept = new Map();  // file name to its pieces, as the database has them
  #isSure = true;  // that the database has exactly those: not while it still writes, nor after it failed to
  #timer = 0;
  #others = new BroadcastChannel('saved games');  // tabs

  constructor() {
    this.#others.onmessage = () => this.#handOver();
  }

  // Only one tab at a time may have them. The browser itself sees to that: a newer version of a database opens when nobody
  // has an older one open, and whoever plays doesn't let go. `onWait` is called if somebody does.
  async open(onWait) {
    const request = (version, onUpgrade) => new Promise((resolve, reject) => {
      const opening = indexedDB.open('saved games', version);
      opening.onupgradeneeded = () => onUpgrade?.(opening.result);
      opening.onblocked = () => onWait();
      opening.onsuccess = () => resolve(opening.result);
      opening.onerror = () => reject(opening.error);
    });
    const addStore = database => database.objectStoreNames.contains('pieces') || database.createObjectStore('pieces');
    const isFirst = this.#version === Infinity;  // then a hidden tab leaves the game to others
    if (isFirst) await untilVisible();
    const patience = setTimeout(onWait, 6000);  // a tab that sleeps doesn't even answer
    try {
      for (let tries = 0; !this.#database; ++tries) {
        const looked = await request(undefined, addStore), version = looked.version;
        looked.close();
        if (version > this.#version) {  // another tab has played since this one lost it
          onWait();
          return await new Promise(() => {});
        }
        // Of two tabs that start together the one with the lower number tries again.
        this.#database = await request(version + 1 + Math.floor(Math.random() * 1e6), addStore).catch(error => {
          if (error.name !== 'VersionError' || tries > 20) throw error;
        });
        if (isFirst && this.#database && document.hidden) {
          this.#database.close();
          this.#database = null;
          await untilVisible();
        }
      }
      this.#version = this.#database.version;
      this.#database.onclose = () => {
        this.#database = null;
        this.#reopen();
      };
    } finally {
      clearTimeout(patience);
    }
  }

  // The player wants to go on here, not where he has them open.
  ask() {
    this.#others.postMessage('hand over');
  }
  async #handOver() {
    if (!this.#database || !this.#files) return;
    const drive = steps => Module.ccall('Drive', 'boolean', ['string'], [steps]);
    drive('pause');
    this.write();
    const isStored = await new Promise(resolve => {
      this.#newest.addEventListener('complete', () => resolve(true));
      this.#newest.addEventListener('abort', () => resolve(false));
    });
    if (!isStored) return drive('resume');
    this.#database.close();
    this.#isReopening = true;
    location.reload();
  }

  // Puts them where the program finds them.
  async restore(files) {
    this.#files = files;
    files.mkdir(Saves.Folder);
    if (!this.#database) return;
    const store = this.#database.transaction('pieces').objectStore('pieces');
    const [keys, values] = await Promise.all([answerOf(store.getAllKeys()), answerOf(store.getAll())]);
    keys.forEach(([name, index], i) => {
      if (!this.#kept.has(name)) this.#kept.set(name, []);
      this.#kept.get(name)[index] = values[i];
    });
    for (const [name, pieces] of this.#kept) addFile(files, `${Saves.Folder}/${name}`, new Uint8Array(await new Blob(pieces).arrayBuffer()));
  }

  // The program has written; answers what became of earlier writing. At once is as soon as the program has done its work.
  changed(atOnce) {
    if (atOnce) queueMicrotask(() => this.write());
    else this.#timer ||= setTimeout(() => this.write(), Saves.Delay);
    return this.fault;
  }

  // All of it or nothing.
  write() {
    clearTimeout(this.#timer);
    this.#timer = 0;
    if (!this.#database) return this.#reopen();
    try {
      const transaction = this.#database.transaction('pieces', 'readwrite'), store = transaction.objectStore('pieces');
      if (!this.#isSure) {
        store.clear();
        this.#kept.clear();
      }
      this.#isSure = false;
      this.#newest = transaction;
      const names = this.#files.readdir(Saves.Folder).filter(name => !name.startsWith('.'));
      for (const name of this.#kept.keys()) {
        if (!names.includes(name)) this.#shorten(store, name, 0);
      }
      for (const name of names) this.#writeFile(store, name);
      transaction.oncomplete = () => {
        if (transaction !== this.#newest) return;
        this.#isSure = true;
        this.fault = Saves.Faults.none;
      };
      transaction.onabort = () => this.#fail(transaction.error);
      transaction.commit?.();  // a hidden page may not live to see it
    } catch (error) {
      this.#fail(error);
    }
  }

  #writeFile(store, name) {
    const bytes = this.#files.readFile(`${Saves.Folder}/${name}`), kept = this.#kept.get(name) ?? [];
    const isEqual = (a, b) => a?.length === b.length && b.every((byte, i) => byte === a[i]);
    this.#kept.set(name, kept);
    const count = Math.max(1, Math.ceil(bytes.length / Saves.Piece));
    for (let i = 0; i < count; ++i) {
      const piece = bytes.slice(i * Saves.Piece, (i + 1) * Saves.Piece);
      if (isEqual(kept[i], piece)) continue;
      store.put(piece, [name, i]);
      kept[i] = piece;
    }
    if (kept.length > count) this.#shorten(store, name, count);
  }

  #shorten(store, name, count) {
    store.delete(IDBKeyRange.bound([name, count], [name, Infinity]));
    if (count) this.#kept.get(name).length = count;
    else this.#kept.delete(name);
  }

  // The program hears of it at its next writing, tells the player and tries again.
  #fail(error) {
    console.warn(`saved games: ${error}`);
    this.#isSure = false;
    this.fault = error?.name === 'QuotaExceededError' ? Saves.Faults.noRoom : Saves.Faults.refused;
    if (this.fault === Saves.Faults.noRoom) indexedDB.deleteDatabase(Pictures.Database);  // they can be drawn again
  }

  // Some phones close the database of a page that was away. If another tab has begun to play since, that one goes on.
  async #reopen() {
    if (this.#isReopening) return;
    this.#isReopening = true;
    this.#fail(new Error('the database was closed'));
    const isTaken = () => location.reload();
    await this.open(isTaken).then(() => this.write(), error => this.#fail(error));
    this.#isReopening = false;
  }
}

function untilVisible() {
  return new Promise(resolve => {
    const look = () => {
      if (document.hidden) return;
      document.removeEventListener('visibilitychange', look);
      resolve();
    };
    document.addEventListener('visibilitychange', look);
    look();
  });
}

function answerOf(request) {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
