// Loads the game's parts, shows how far that is, and starts it.
const parts = %PARTS%, songs = %SONGS%;
const cover = document.getElementById('cover'), bar = document.querySelector('#bar div'), text = document.querySelector('#cover p');
const saves = new Saves();
const Module = window.Module = {canvas, device, saves, print: console.log, printErr: console.warn};

async function load({file}) {
  const answer = await fetch(file);
  if (!answer.ok) throw new Error(`${file}: ${answer.status}`);
  return answer;
}

// As the server sends it, since browsers keep only such a program compiled; but some servers don't know what it is.
async function loadProgram() {
  const answer = await load(parts.program), headers = {'Content-Type': 'application/wasm'};
  return answer.headers.get('Content-Type') === headers['Content-Type'] ? answer : new Response(answer.body, {headers});
}

// For the page's own words, too.
async function loadFont() {
  const bytes = await (await load(parts.font)).arrayBuffer();
  document.fonts.add(new FontFace('Game', bytes));
  return new Uint8Array(bytes);
}

// The browser moves the bar by itself, also while the game starts and the page can do nothing.
function showProgress(percent, seconds) {
  bar.style.transition = `transform ${seconds}s cubic-bezier(0, .5, .5, 1)`;
  bar.style.transform = `translateX(${percent - 100}%)`;
}

// Unpacked while they come. The program comes at the same time, so the bar shows how far they are and leaves a little for the rest.
async function loadAssets() {
  const answer = await load(parts.assets);
  let loaded = 0;
  const counting = new TransformStream({transform(piece, to) {
    loaded += piece.length;
    showProgress(85 * loaded / parts.assets.bytes, 0.3);
    to.enqueue(piece);
  }, flush: () => showProgress(99, 12)});
  return new Response(answer.body.pipeThrough(counting).pipeThrough(new DecompressionStream('gzip'))).arrayBuffer();
}

// It asks for the program that belongs to it: answers what that has to be linked with, and whom to give it.
function runScript(file) {
  return new Promise((resolve, reject) => {
    Module.instantiateWasm = (imports, done) => {
      resolve([imports, done]);
      return {};
    };
    const element = document.createElement('script');
    element.src = file;
    element.onerror = () => reject(new Error(`${file} is missing`));
    document.body.append(element);
  });
}

// The bytes stay where they are. Works before the program has its memory.
function addFile(files, path, bytes) {
  const file = files.create(path);
  file.contents = bytes;
  file.usedBytes = bytes.length;
}

// One that comes by itself is empty among the others.
function fillFile(files, path, bytes) {
  files.unlink(`/${path}`);
  addFile(files, `/${path}`, bytes);
}

// As tools/web/pack.py puts them together.
function layOutAssets(files, packed) {
  const start = 4 + new DataView(packed).getUint32(0, true);
  let place = start, last = '';
  for (const [path, size] of JSON.parse(new TextDecoder().decode(new Uint8Array(packed, 4, start - 4)))) {
    const folder = path.slice(0, path.lastIndexOf('/'));
    if (folder !== last) files.mkdirTree(`/${folder}`);
    last = folder;
    addFile(files, `/${path}`, new Uint8Array(packed, place, size));
    place += size;
  }
}

// Those that are heard later come while the game plays. One that is due before begins as soon as it is there.
async function fetchSongs(files) {
  for (const {path, file} of songs) {
    fillFile(files, path, await fetchPatiently(file));
  }
}
async function fetchPatiently(file) {
  for (;;) {
    const bytes = await fetch(file).then(answer => answer.ok && answer.arrayBuffer()).catch(() => null);
    if (bytes) return new Uint8Array(bytes);
    await new Promise(resolve => setTimeout(resolve, 10000));
  }
}

let hasFailed = false;
function tell(message) {
  if (hasFailed) return;
  text.textContent = message;
  bar.parentNode.hidden = message !== '';
}

// It may be the other game that has them.
function offerToPlayHere() {
  dropSteps();  // there is no game to hear the back key
  tell('You are playing in another tab.');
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
  const font = loadFont(), program = WebAssembly.compileStreaming(loadProgram()), assets = loadAssets();
  Promise.all([font, program, assets]).catch(startOver);  // at once, not when its turn comes
  Module.onFirstFrame = () => {
    performance.mark('shown');
    Module.pictures.shown();
    if (navigator.userActivation?.hasBeenActive) addSteps();
    cover.style.opacity = 0;
    setTimeout(() => cover.remove(), 300);
    // The worker keeps the game for days without a network; browsers allow it to secure servers only.
    fetchSongs(Module.FS).then(() => navigator.serviceWorker?.register('worker.js'));
  };
  Module.onAbort = reason => { throw new Error(reason); };

  // While the program is compiled, its files are laid out.
  const [imports, done] = await runScript(parts.script.file);
  Object.assign(Module.ENV, {QUILLORA_DATA: Saves.Folder, QUILLORA_CACHE: Pictures.Folder});
  Module.pictures = new Pictures(Module.FS, program, new URL(parts.script.file, location).href);
  layOutAssets(Module.FS, await assets);
  fillFile(Module.FS, parts.font.path, await font);
  await Module.pictures.restoreFirst();
  await opened;
  await saves.restore(Module.FS);  // who can't read the saved game must not begin a new one over it
  done(await WebAssembly.instantiate(await program, imports), await program);
}

function startOver(error) {
  console.error(error);
  tell(navigator.onLine ? 'The game didn\'t load. Tap to try again.' : 'You\'re offline. Tap to try again.');
  hasFailed = true;
  cover.addEventListener('click', () => location.reload());
}

// A game that has crashed begins again where it was, unless it would go on doing so.
addEventListener('error', ({error}) => {
  if (!(error instanceof WebAssembly.RuntimeError) || performance.now() < 20000) return;
  saves.write();
  location.reload();
});

if (typeof DecompressionStream === 'undefined' || typeof WebGL2RenderingContext === 'undefined') {
  tell('This browser is too old for the game. Please try a newer one.');
} else {
  start().catch(startOver);
}
