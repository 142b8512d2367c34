// Draws the game's pictures beside it: helpers run the same program without playing, and what they draw comes into the
// folder where the game looks for finished ones. They keep it in a database of theirs, where the next visit finds it.
class Pictures {
  static Folder = '/pictures';
  static Database = `pictures of ${document.title}`;
  static MostHelpers = 3;
  static MostFirst = 600;  // pictures that are kept together in one piece
  static Large = 100000;  // pixels of what takes as long as many others, and is rarely seen

  #files;  // the program's file system
  #there = new Set();  // paths of what has come, and of its folders
  #asked = new Map();  // path to its drawing, until that has come
  #urgent = new Set();  // paths of those that the game waits for
  #waiting = {urgent: [], small: [], large: []};  // those of them that no helper has yet, in their order
  #workers = new Map();  // to how much each has to do, so that none waits for the page to give it more
  #failed = new Set();  // sources of what can't be drawn
  #helpers = Math.min(Pictures.MostHelpers, Math.max(1, (navigator.hardwareConcurrency ?? 2) - 1));
  #first = new Set();  // paths of what the game needs to be shown
  #isFirstKept = true;  // all of them, for the next visit
  #isShown = false;

  constructor(files, program, script) {
    this.#files = files;
    files.mkdir(Pictures.Folder);
    const address = URL.createObjectURL(new Blob([`(${helper})()`]));
    for (let i = 0; i < this.#helpers; ++i) {
      const worker = new Worker(address);
      worker.onmessage = ({data}) => {
        if (data.kept) return this.#add(data.kept);
        if (data.path) this.#take(data);
        this.#workers.set(worker, data.path ? this.#workers.get(worker) - 1 : 0);
        this.#giveWork();
      };
      worker.onerror = event => {  // the others do its work, or the game itself
        console.warn(`a picture's helper ended: ${event.message}`);
        worker.terminate();
        this.#workers.delete(worker);
        --this.#helpers;
        this.#asked.clear();
        this.#urgent.clear();
      };
      worker.postMessage({script, database: Pictures.Database, sendsKept: i === 0});
      program.then(program => worker.postMessage({program}), () => {});  // without a program there is no game either
    }
  }

  // With what the last visit needed first, the game can be shown before any helper is there.
  async restoreFirst() {
    const first = await this.#readFirst().catch(() => null) ?? [];
    this.#add(first);
    this.#first = new Set(first.map(([path]) => path));
  }
  #add(kept) {
    for (const [path, file] of kept) {
      if (this.#there.has(path)) continue;
      this.#makeFolder(path);
      addFile(this.#files, path, file);
    }
  }
  #makeFolder(path) {
    this.#there.add(path);
    const folder = path.slice(0, path.lastIndexOf('/'));
    if (!this.#there.has(folder)) this.#files.mkdirTree(folder);
    this.#there.add(folder);
  }
  async #readFirst() {
    const opening = indexedDB.open(Pictures.Database);
    opening.onupgradeneeded = () => opening.result.createObjectStore('files');
    const database = await answerOf(opening);
    try {
      return await answerOf(database.transaction('files').objectStore('files').get('first'));
    } finally {
      database.close();
    }
  }
  shown() {
    this.#isShown = true;
    this.#keepFirst();
  }
  #keepFirst() {
    if (this.#isFirstKept || !this.#isShown || [...this.#first].some(path => this.#asked.has(path))) return;
    this.#isFirstKept = true;
    [...this.#workers.keys()][0]?.postMessage({first: [...this.#first].slice(-Pictures.MostFirst)});
  }

  // Lets a helper draw a picture. `source` tells drawings for the same path apart. False if no helper can.
  draw(path, source, drawing, width, height, isUrgent) {
    if (!this.#helpers || this.#failed.has(source)) return false;
    if (!this.#isShown) {
      this.#isFirstKept = false;
      this.#first.add(path);
    }
    const old = this.#asked.get(path);
    if (old && !isUrgent) return true;
    if (isUrgent) this.#urgent.add(path);
    if (old?.source === source && old.isBegun) return true;
    const work = {path, source, drawing, width, height, isBegun: false};
    this.#asked.set(path, work);
    this.#waiting[isUrgent ? 'urgent' : width * height < Pictures.Large ? 'small' : 'large'].push(work);
    this.#giveWork();
    return true;
  }
  isAwaited() {
    return this.#urgent.size > 0;
  }

  #giveWork() {
    for (const [list, most] of [[this.#waiting.urgent, 8], [this.#waiting.small, 3], [this.#waiting.large, 1]]) {
      if (list !== this.#waiting.urgent && this.isAwaited()) return;  // more of those may come at once
      while (list.length) {
        const [worker, count] = [...this.#workers].reduce((least, one) => one[1] < least[1] ? one : least, [null, most]);
        if (!worker) return;
        const work = list.shift();
        if (this.#asked.get(work.path) !== work) continue;  // it has become urgent, or another drawing
        work.isBegun = true;
        this.#workers.set(worker, count + 1);
        worker.postMessage(work);
      }
    }
  }

  #take({path, source, file}) {
    if (this.#asked.get(path)?.source === source) {
      this.#asked.delete(path);
      this.#urgent.delete(path);
    }
    if (!file.length) return this.#failed.add(source);
    this.#makeFolder(path);
    this.#files.writeFile(path, file, {canOwn: true});
    this.#keepFirst();
  }
}

// Runs in a worker, where nothing of this page is known.
function helper() {
  let database = null;  // none where the browser keeps nothing
  const fail = error => setTimeout(() => { throw error; });  // so that the page hears of it
  const answerOf = request => new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
  const files = mode => database.transaction('files', mode).objectStore('files');
  // These two may fail: on a full device the browser closes the database.
  const read = async path => answerOf(files('readonly').get(path));
  const write = async (path, kept) => answerOf(files('readwrite').put(kept, path));
  const warn = error => console.warn(`pictures: ${error}`);

  let giveProgram;
  const program = new Promise(resolve => { giveProgram = resolve; });
  const isReady = new Promise(resolve => {
    self.Module = {
      noInitialRun: true,
      instantiateWasm: (imports, done) => {
        program.then(async program => done(await WebAssembly.instantiate(program, imports), program)).catch(fail);
        return {};
      },
      onAbort: fail,
      onRuntimeInitialized: resolve,
    };
  });

  async function begin({script, database: name, sendsKept}) {
    const opening = indexedDB.open(name);
    opening.onupgradeneeded = () => opening.result.createObjectStore('files');
    database = await answerOf(opening).catch(() => null);
    if (database) {
      database.onversionchange = () => {  // saved games need the room
        database.close();
        database = null;
      };
    }
    self.postMessage({});
    if (database && sendsKept) sendKept().catch(fail);
    importScripts(script);
  }

  function draw({drawing, width, height, source}) {
    const start = Module.ccall('DrawSpriteFile', 'number', ['string', 'number', 'number', 'string'], [drawing, width, height, source]);
    const bytes = Module.HEAPU8, length = new DataView(bytes.buffer).getUint32(start, true);
    return bytes.slice(start + 4, start + 4 + length);
  }

  // All that the last visits have drawn, a few at a time, so that the game never waits for them.
  async function sendKept() {
    for (let last = '/', names; names?.length !== 0; last = names.at(-1)) {
      const next = IDBKeyRange.bound(last, '0', true), store = files('readonly');
      const kept = await Promise.all([answerOf(store.getAllKeys(next, 10)), answerOf(store.getAll(next, 10))]);
      names = kept[0];
      self.postMessage({kept: names.map((name, i) => [name, kept[1][i].file])}, kept[1].map(({file}) => file.buffer));
    }
  }

  // In one piece, which the page reads at once.
  async function keepFirst(paths) {
    const store = files('readwrite');
    const kept = await Promise.all(paths.map(path => answerOf(store.get(path))));
    await answerOf(store.put(paths.map((path, i) => [path, kept[i]?.file]).filter(([, file]) => file), 'first'));
  }

  async function answer(data) {
    if (data.script) return begin(data);
    if (data.program) return giveProgram(data.program);
    if (data.first) return database && keepFirst(data.first).catch(warn);
    const kept = database && await read(data.path).catch(() => null);
    const isSame = kept?.source === data.source;
    if (!isSame) await isReady;
    const file = isSame ? kept.file : draw(data);
    if (!isSame && file.length && database) {
      write(data.path, {source: data.source, file}).catch(warn);
    }
    self.postMessage({path: data.path, source: data.source, file}, [file.buffer]);
  }
  self.onmessage = ({data}) => answer(data).catch(fail);
}
