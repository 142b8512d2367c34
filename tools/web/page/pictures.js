// Draws the game's pictures beside it: helpers run the same program without playing, and what they draw comes into the
// folder where the game looks for finished ones.
class Pictures {
  static Folder = '/pictures';
  static First = `first pictures of ${document.title}`;
  static MostHelpers = 3;

  #files = null;  // the program's file system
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
    const first = await saves.recall(Pictures.First).catch(() => null);
    for (const [path, file] of first ?? []) this.#add(path, file);
  }
  async keepFirst(saves) {
    const folder = `${Pictures.Folder}/sprites`, first = this.#files.analyzePath(folder).exists ? this.#files.readdir(folder) : [];
    const pictures = first.filter(name => !name.startsWith('.')).map(name => [`${folder}/${name}`, this.#files.readFile(`${folder}/${name}`)]);
    await saves.remember(Pictures.First, pictures).catch(error => console.warn(`pictures: ${error}`));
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
