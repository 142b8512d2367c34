// Draws the game's pictures beside it: helpers run the same program without playing, and what they draw comes into the
// folder where the game looks for finished ones.
class Pictures {
  static Folder = '/pictures';
  static First = `first pictures of ${document.title}`;
  static MostHelpers = 3;

  #files = null;  // the program's file system
  #kept = new Set();  // paths of those that the next visit begins with
  #waiting = [];
  #idle = [];

  constructor(program, script) {
    const address = URL.createObjectURL(new Blob([`(${helper})()`]));
    const count = Math.min(Pictures.MostHelpers, Math.max(1, (navigator.hardwareConcurrency ?? 2) - 1));
    for (let i = 0; i < count; ++i) {
      const worker = new Worker(address);
      worker.onmessage = ({data}) => {
        if (data.file?.length) this.#add(data.path, data.file);
        this.#idle.push(worker);
        this.#giveWork();
      };
      worker.onerror = event => console.warn(`a picture's helper ended: ${event.message}`);  // the game draws by itself then
      worker.postMessage({program, script});
    }
  }

  // Those that the last visit began with are there at once.
  async restore(files, saves) {
    this.#files = files;
    files.mkdir(Pictures.Folder);
    for (const [[, path], file] of await saves.recall(Pictures.First).catch(() => [])) {
      this.#kept.add(path);
      this.#add(path, file);
    }
  }
  // One after each frame: together they would hold one up.
  async keepFirst(saves) {
    const folder = `${Pictures.Folder}/sprites`, names = this.#files.analyzePath(folder).exists ? this.#files.readdir(folder) : [];
    for (const path of names.filter(name => !name.startsWith('.')).map(name => `${folder}/${name}`)) {
      if (this.#kept.has(path) || !this.#files.isFile(this.#files.stat(path).mode)) continue;
      await saves.remember([Pictures.First, path], this.#files.readFile(path)).catch(error => console.warn(`pictures: ${error}`));
      await new Promise(requestAnimationFrame);
    }
  }

  draw(path, drawing, width, height) {
    this.#waiting.push({path, drawing, width, height});
    this.#giveWork();
  }

  #giveWork() {
    while (this.#idle.length && this.#waiting.length) this.#idle.pop().postMessage(this.#waiting.shift());
  }

  #add(path, file) {
    this.#files.mkdirTree(path.slice(0, path.lastIndexOf('/')));
    this.#files.writeFile(path, file, {canOwn: true});
  }
}

// Runs in a worker, where nothing of this page is known.
function helper() {
  self.onmessage = ({data}) => {
    if (data.program) {
      self.Module = {
        noInitialRun: true,
        instantiateWasm: (imports, done) => {
          WebAssembly.instantiate(data.program, imports).then(instance => done(instance, data.program));
          return {};
        },
        onRuntimeInitialized: () => self.postMessage({}),
      };
      importScripts(URL.createObjectURL(new Blob([data.script])));
      return;
    }
    const start = Module.ccall('DrawSpriteFile', 'number', ['string', 'number', 'number'], [data.drawing, data.width, data.height]);
    const bytes = Module.HEAPU8, length = new DataView(bytes.buffer).getUint32(start, true);
    const file = bytes.slice(start + 4, start + 4 + length);
    self.postMessage({path: data.path, file}, [file.buffer]);
  };
}
