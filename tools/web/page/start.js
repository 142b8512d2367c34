// Loads the game's parts, shows how far that is, and starts it.
const parts = %PARTS%, songs = %SONGS%;
const cover = document.getElementById('cover'), bar = document.querySelector('#bar div'), text = document.querySelector('#cover p');
const saves = new Saves();
const Module = window.Module = {canvas: document.getElementById('canvas'), device, saves, print: console.log, printErr: console.warn};
let loaded = 0;

function showLoaded(bytes) {
  loaded += bytes;
  bar.style.width = `${100 * loaded / Object.values(parts).reduce((sum, part) => sum + part.bytes, 0)}%`;
}

// Unpacked while it comes.
async function load({file}) {
  const answer = await fetch(file);
  if (!answer.ok) throw new Error(`${file}: ${answer.status}`);
  const counting = new TransformStream({transform(piece, to) { showLoaded(piece.length); to.enqueue(piece); }});
  const unpacked = answer.body.pipeThrough(counting).pipeThrough(new DecompressionStream('gzip'));
  return new Response(unpacked, {headers: {'Content-Type': 'application/wasm'}});
}

function addAsset(files, path, bytes) {
  const [, folder, name] = path.match(/(.*)\/(.*)/);
  files.createPath('/', folder, true, true);
  files.createDataFile(`/${folder}`, name, bytes, true, false, true);
}

// As tools/web/pack.py puts them together.
function layOutAssets(files, packed) {
  const start = 4 + new DataView(packed).getUint32(0, true);
  let place = start;
  for (const [path, size] of JSON.parse(new TextDecoder().decode(new Uint8Array(packed, 4, start - 4)))) {
    addAsset(files, path, new Uint8Array(packed, place, size));
    place += size;
  }
}

// Those that are heard later come while the game plays. One that is due before begins as soon as it is there.
async function fetchSongs(files) {
  for (const {path, file} of songs) {
    const bytes = await fetchPatiently(file);
    files.unlink(`/${path}`);
    addAsset(files, path, bytes);
  }
}
async function fetchPatiently(file) {
  for (;;) {
    const bytes = await fetch(file).then(answer => answer.ok && answer.arrayBuffer()).catch(() => null);
    if (bytes) return new Uint8Array(bytes);
    await new Promise(resolve => setTimeout(resolve, 10000));
  }
}

function tell(message) {
  text.textContent = message;
}

function offerToPlayHere() {
  tell('The game is open in another tab.');
  const button = cover.querySelector('button');
  button.hidden = false;
  button.onclick = () => {
    button.hidden = true;
    tell('One moment...');
    setTimeout(() => text.textContent && tell('That tab is asleep. Close it, and the game goes on here.'), 8000);
    saves.ask();
  };
}

async function start() {
  const opened = saves.open(offerToPlayHere).then(() => {
    tell('');
    cover.querySelector('button').hidden = true;
  }, error => {
    console.warn(`saved games: ${error}`);  // the game itself tells that nothing can be saved
  });
  const [program, script, assets] = await Promise.all([WebAssembly.compileStreaming(load(parts.program)),
    load(parts.script).then(answer => answer.text()), load(parts.assets).then(answer => answer.arrayBuffer())]);
  await opened;
  const pictures = Module.pictures = new Pictures(program, script);

  Module.instantiateWasm = (imports, done) => {
    WebAssembly.instantiate(program, imports).then(instance => done(instance, program));
    return {};
  };
  Module.preRun = [() => {
    Object.assign(Module.ENV, {QUILLORA_DATA: Saves.Folder, QUILLORA_CACHE: Pictures.Folder});
    layOutAssets(Module.FS, assets);
    pictures.open(Module.FS);
    Module.addRunDependency('saves');
    // Who can't read the saved game must not begin a new one over it.
    saves.restore(Module.FS).then(() => Module.removeRunDependency('saves'), startOver);
  }];
  Module.onFirstFrame = () => {
    cover.style.opacity = 0;
    setTimeout(() => cover.remove(), 300);
    // The worker keeps the game for days without a network; browsers allow it to secure servers only.
    fetchSongs(Module.FS).then(() => navigator.serviceWorker?.register('worker.js'));
  };
  Module.onAbort = reason => { throw new Error(reason); };
  const element = document.createElement('script');
  element.textContent = script;
  document.body.append(element);
}

function startOver(error) {
  console.error(error);
  tell(navigator.onLine ? 'The game could not be loaded. Touch to try again.' : 'There is no network. Touch to try again.');
  cover.addEventListener('click', () => location.reload());
}

if (typeof DecompressionStream === 'undefined' || typeof WebGL2RenderingContext === 'undefined') {
  tell('This browser is too old for the game. A newer one will play it.');
} else {
  start().catch(startOver);
}
