// Draws the game's pictures beside it: helpers run the same program without playing, and what they draw comes into the
// folder where the game looks for finished ones. They keep it in a database of theirs, where the next visit finds it.
class Pictures {
  static Folder = '/pictures';
  static Database = `pictures of ${document.title}`;
  static MostHelpers = 3;
  static Large = 100000;  // pixels of what takes as long as many others, and is rarely seen

  #files = null;  // the program's file system
  #asked = new Map();  // path to its drawing, until that has come
  #waiting = {urgent: [], small: [], large: []};  // those of them that no helper has yet, in their order
  #workers = new Map();  // to how much each has to do, so that none waits for the page to give it more
  #failed = new Set();  // sources of what can't be drawn
  #helpers = Math.min(Pictures.MostHelpers, Math.max(1, (navigator.hardwareConcurrency ?? 2) - 1));
  #first = new Set();  // paths of what the game needs to be shown
  #isFirstKept = true;  // all of them, for the next visit
  #isShown = false;
  #begin;

  constructor(program, script) {
    this.#begin = () => {
      this.#begin = () => {};
      program.then(program => this.#startHelpers(program, script));
    };
  }

  #startHelpers(program, script) {
    const address = URL.createObjectURL(new Blob([`(${helper})()`]));
    for (let i = 0; i < this.#helpers; ++i) {
      const worker = new Worker(address);
      worker.onmessage = ({data}) => {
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
      };
      worker.postMessage({program, script, database: Pictures.Database});
    }
  }

  // With what the last visit needed first, the game can be shown before any helper is there.
  async open(files) {
    this.#files = files;
    files.mkdir(Pictures.Folder);
    const first = await this.#readFirst().catch(() => null);
    if (!first) return this.#begin();
    for (const [path, file] of first) {
      files.mkdirTree(path.slice(0, path.lastIndexOf('/')));
      addFile(files, path, file);
      this.#first.add(path);
    }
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
    [...this.#workers.keys()][0]?.postMessage({first: [...this.#first]});
  }

  // `source` tells drawings of the same path apart. False if nobody can draw it.
  draw(path, source, drawing, width, height, isUrgent) {
    if (!this.#helpers || this.#failed.has(source)) return false;
    if (!this.#isShown) {
      this.#isFirstKept = false;
      this.#first.add(path);
    }
    this.#begin();
    const old = this.#asked.get(path);
    if (old && !isUrgent) return true;
    if (old?.source === source && old.isBegun) {
      old.isUrgent = true;
      return true;
    }
    const work = {path, source, drawing, width, height, isUrgent, isBegun: false};
    this.#asked.set(path, work);
    this.#waiting[isUrgent ? 'urgent' : width * height < Pictures.Large ? 'small' : 'large'].push(work);
    this.#giveWork();
    return true;
  }
  isAwaited() {
    return [...this.#asked.values()].some(work => work.isUrgent);
  }

  #giveWork() {
    for (const [list, most] of [[this.#waiting.urgent, 8], [this.#waiting.small, 3], [this.#waiting.large, 1]]) {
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
    if (this.#asked.get(path)?.source === source) this.#asked.delete(path);
    if (!file.length) return this.#failed.add(source);
    const folder = path.slice(0, path.lastIndexOf('/'));
    if (!this.#files.analyzePath(folder).exists) this.#files.mkdirTree(folder);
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

  async function begin({program, script, database: name}) {
    const opening = indexedDB.open(name);
    opening.onupgradeneeded = () => opening.result.createObjectStore('files');
    database = await answerOf(opening).catch(() => null);
    if (database) {
      database.onversionchange = () => {  // saved games need the room
        database.close();
        database = null;
      };
    }
    self.Module = {
      noInitialRun: true,
      instantiateWasm: (imports, done) => {
        WebAssembly.instantiate(program, imports).then(instance => done(instance, program)).catch(fail);
        return {};
      },
      onAbort: fail,
      onRuntimeInitialized: () => self.postMessage({}),
    };
    importScripts(script);
  }

  function draw({drawing, width, height}) {
    const start = Module.ccall('DrawSpriteFile', 'number', ['string', 'number', 'number'], [drawing, width, height]);
    const bytes = Module.HEAPU8, length = new DataView(bytes.buffer).getUint32(start, true);
    return bytes.slice(start + 4, start + 4 + length);
  }

  // In one piece, which the page reads at once.
  async function keepFirst(paths) {
    const store = files('readwrite');
    const kept = await Promise.all(paths.map(path => answerOf(store.get(path))));
    await answerOf(store.put(paths.map((path, i) => [path, kept[i]?.file]).filter(([, file]) => file), 'first'));
  }

  async function answer(data) {
    if (data.program) return begin(data);
    if (data.first) return database && keepFirst(data.first);
    const kept = database && await answerOf(files('readonly').get(data.path)).catch(() => null);
    const isSame = kept?.source === data.source, file = isSame ? kept.file : draw(data);
    if (!isSame && file.length && database) {
      answerOf(files('readwrite').put({source: data.source, file}, data.path)).catch(error => console.warn(`pictures: ${error}`));
    }
    self.postMessage({path: data.path, source: data.source, file}, [file.buffer]);
  }
  self.onmessage = ({data}) => answer(data).catch(fail);
}
