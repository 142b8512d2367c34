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

  constructor(program, script) {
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

  open(files) {
    this.#files = files;
    files.mkdir(Pictures.Folder);
  }

  // `source` tells drawings of the same path apart. False if nobody can draw it.
  draw(path, source, drawing, width, height, isUrgent) {
    if (!this.#helpers || this.#failed.has(source)) return false;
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
    importScripts(URL.createObjectURL(new Blob([script])));
  }

  function draw({drawing, width, height}) {
    const start = Module.ccall('DrawSpriteFile', 'number', ['string', 'number', 'number'], [drawing, width, height]);
    const bytes = Module.HEAPU8, length = new DataView(bytes.buffer).getUint32(start, true);
    return bytes.slice(start + 4, start + 4 + length);
  }

  async function answer(data) {
    if (data.program) return begin(data);
    const kept = database && await answerOf(files('readonly').get(data.path)).catch(() => null);
    const isSame = kept?.source === data.source, file = isSame ? kept.file : draw(data);
    if (!isSame && file.length && database) {
      answerOf(files('readwrite').put({source: data.source, file}, data.path)).catch(error => console.warn(`pictures: ${error}`));
    }
    self.postMessage({path: data.path, source: data.source, file}, [file.buffer]);
  }
  self.onmessage = ({data}) => answer(data).catch(fail);
}
