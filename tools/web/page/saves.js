// The saved games: the files of one folder, kept in the browser's database in pieces, of which only the changed ones are written.
class Saves {
  static Piece = 4096;
  static Folder = '/saves';
  static Delay = 400;  // milliseconds from a change to its writing
  static Tries = 5;  // in a row, before somebody is told: ten seconds to read them, one to write
  static Faults = {none: 0, noRoom: 1, refused: 2};

  fault = Saves.Faults.none;
  #files = null;  // the program's file system
  #database = null;
  #version = Infinity;  // of the database, higher with every tab that opens it
  #isReopening = false;
  #failures = 0;  // of writing, in a row
  #newest = null;  // the writing that is under way
  #kept = new Map();  // file name to its pieces, as the database has them
  #isSure = true;  // the database has exactly those pieces; not while it writes, nor after it has failed to
  #isProtected = false;
  #timer = 0;
  #others = new BroadcastChannel('saved games');  // tabs

  constructor() {
    this.#others.onmessage = () => this.#handOver();
    addEventListener('appinstalled', () => this.protect(true));
  }

  // Before any game begins: one that began without them would take their place. Phones may lose a database for a moment.
  async read(onWait) {
    if (!navigator.cookieEnabled || !window.indexedDB) {  // the browser may keep nothing, so there are none
      this.fault = Saves.Faults.refused;
      return;
    }
    for (let tries = 1; ; ++tries) {
      try {
        await this.#open(onWait, onWait);  // a tab that sleeps doesn't even answer
        const store = this.#database.transaction('pieces').objectStore('pieces');
        const [keys, values] = await inTime(Promise.all([answerOf(store.getAllKeys()), answerOf(store.getAll())]));
        keys.forEach(([name, index], i) => {
          if (!this.#kept.has(name)) this.#kept.set(name, []);
          this.#kept.get(name)[index] = values[i];
        });
        return;
      } catch (error) {
        console.warn(`saved games: ${error}`);
        this.#database?.close();
        this.#database = null;
        this.#version = Infinity;
        if (tries === Saves.Tries) throw error;
        if (isFull(error)) await makeRoom();
        await pause(300 * tries ** 2);
      }
    }
  }

  // Only one tab at a time may have them. The browser itself sees to that: a newer version of a database opens when nobody
  // has an older one open, and whoever plays doesn't let go. `onTaken` is called if somebody does, `onSilence` if nothing answers.
  async #open(onTaken, onSilence) {
    const request = (version, onUpgrade) => new Promise((resolve, reject) => {
      const opening = indexedDB.open('saved games', version);
      opening.onupgradeneeded = () => onUpgrade?.(opening.result);
      opening.onblocked = () => onTaken();
      opening.onsuccess = () => resolve(opening.result);
      opening.onerror = () => reject(opening.error);
    });
    const addStore = database => database.objectStoreNames.contains('pieces') || database.createObjectStore('pieces');
    const isFirst = this.#version === Infinity;  // then a hidden tab leaves the game to others
    if (isFirst) await untilVisible();
    const patience = setTimeout(onSilence, 6000);
    try {
      for (let tries = 0; !this.#database; ++tries) {
        const looked = await request(undefined, addStore), version = looked.version;
        looked.close();
        if (version > this.#version) {  // another tab has played since this one lost it
          onTaken();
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
        if (this.#files) this.#reopen();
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
    if (!await this.write()) return drive('resume');
    this.close();
    location.reload();
  }
  // For good: whatever the program still does is forgotten.
  close() {
    this.#files = null;
    this.#database?.close();
    this.#database = null;
  }

  // Puts the saved games where the program finds them.
  async restore(files) {
    files.mkdir(Saves.Folder);
    for (const [name, pieces] of this.#kept) addFile(files, `${Saves.Folder}/${name}`, new Uint8Array(await new Blob(pieces).arrayBuffer()));
    if (!this.fault) this.#files = files;
  }

  // The program has changed the files. Returns how earlier writing has ended. `atOnce`: as soon as the program has finished its
  // present work.
  changed(atOnce) {
    if (atOnce) queueMicrotask(() => this.write());
    else this.#timer ||= setTimeout(() => this.write(), Saves.Delay);
    return this.fault;
  }

  // Browsers may clear what they keep when a phone runs full, unless they were asked not to. Some ask the player in turn, so this
  // asks once a visit; and again when the game was installed, which convinces the others.
  protect(isInstalled) {
    if (this.#isProtected && !isInstalled) return;
    this.#isProtected = true;
    navigator.storage?.persist?.().catch(error => console.warn(`saved games: ${error}`));
  }

  // Answers whether all is stored.
  async write() {
    clearTimeout(this.#timer);
    this.#timer = 0;
    if (!this.#files) return false;
    if (!this.#database) return this.#reopen();
    const writing = this.#newest = this.#store();
    try {
      await writing;
    } catch (error) {
      if (error?.name === 'InvalidStateError') this.#database = null;  // closed without a word
      return this.#fail(error);
    }
    if (writing === this.#newest) {
      this.#isSure = true;
      this.#failures = 0;
      this.fault = Saves.Faults.none;
    }
    return true;
  }

  // Writes all changes in one transaction, or nothing.
  #store() {
    return new Promise((resolve, reject) => {
      const transaction = this.#database.transaction('pieces', 'readwrite'), store = transaction.objectStore('pieces');
      transaction.oncomplete = resolve;
      transaction.onabort = () => reject(transaction.error);
      try {
        if (!this.#isSure) {
          store.clear();
          this.#kept.clear();
        }
        this.#isSure = false;
        const names = this.#files.readdir(Saves.Folder).filter(name => !name.startsWith('.'));
        for (const name of this.#kept.keys()) {
          if (!names.includes(name)) this.#shorten(store, name, 0);
        }
        for (const name of names) this.#storeFile(store, name);
        transaction.commit?.();  // a hidden page may be ended before the transaction would commit by itself
      } catch (error) {
        reject(error);
        transaction.abort();  // or the browser would keep the half of it
      }
    });
  }

  #storeFile(store, name) {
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

  // What fails for a moment isn't worth a word. After that the program hears of it, tells the player and goes on trying.
  async #fail(error) {
    console.warn(`saved games: ${error}`);
    this.#isSure = false;
    if (++this.#failures < Saves.Tries) {
      const hasMore = isFull(error) && await makeRoom();
      if (!hasMore && this.#failures > 1) await pause(100 * this.#failures);
      return this.write();
    }
    this.fault = isFull(error) ? Saves.Faults.noRoom : Saves.Faults.refused;
    return false;
  }

  // Some phones close the database of a page that was away. If another tab has begun to play since, that one goes on.
  async #reopen() {
    if (this.#isReopening) return false;
    this.#isReopening = true;
    console.warn('saved games: the database was closed');
    this.#isSure = false;
    const silence = () => { this.fault = Saves.Faults.refused; };
    const error = await this.#open(() => location.reload(), silence).then(() => null, error => error);
    this.#isReopening = false;
    return error ? this.#fail(error) : this.write();
  }
}

const isFull = error => error?.name === 'QuotaExceededError' || /NO_SPACE/.test(error?.message);

// What gives way to saved games on a full device, one at a time: pictures, which can be drawn again, then what the workers keep
// for days without a network. Both games lie there.
const spared = [dropPictures, dropPages];
let isRoomScarce = false;
async function makeRoom() {
  isRoomScarce = true;
  const drop = spared.shift();
  if (drop) await inTime(drop()).catch(error => console.warn(`making room: ${error}`));
  return Boolean(drop);
}
async function dropPictures() {
  for (const {name} of await indexedDB.databases?.() ?? [{name: Pictures.Database}]) {
    if (name !== 'saved games') await answerOf(indexedDB.deleteDatabase(name));
  }
}
async function dropPages() {
  for (const name of await window.caches?.keys() ?? []) {
    const pages = await caches.open(name);
    for (const page of await pages.keys()) await pages.delete(page);  // possible also without a free byte
    await caches.delete(name);
  }
  for (const worker of await navigator.serviceWorker?.getRegistrations() ?? []) await worker.unregister();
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

const pause = milliseconds => new Promise(resolve => setTimeout(resolve, milliseconds));

function answerOf(request) {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

// A database may also answer nothing at all.
const inTime = answer => Promise.race([answer, pause(10000).then(() => { throw new Error('no answer'); })]);
