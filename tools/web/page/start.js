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

// The server's answer is used as it is, since browsers keep only such a program compiled. Only its type is set where a server
// doesn't know it.
async function loadProgram() {
  const answer = await load(parts.program), headers = {'Content-Type': 'application/wasm'};
  answer.clone().body.pipeTo(new WritableStream({write: awaitMore})).catch(() => {});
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
    awaitMore();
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

// Adds a file without copying its bytes. Works before the program has its memory.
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

// Unpacks what pack_assets of tools/web/pack.py has put together.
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

// What the player reads in place of the bar, the most important first.
const notices = {failure: '', saves: '', network: ''};
const button = cover.querySelector('button');
function tell(about, words) {
  notices[about] = words;
  text.textContent = Object.values(notices).find(Boolean) ?? '';
  bar.parentNode.hidden = text.textContent !== '';
  button.hidden = true;
}
cover.addEventListener('click', () => {
  if (notices.failure || (notices.network && !notices.saves)) location.reload();
});

// The saved games are open in another tab, maybe with the other game.
function offerToPlayHere() {
  dropSteps();  // there is no game to hear the back key
  tell('saves', 'You are playing in another tab.');
  button.hidden = false;
  button.onclick = () => {
    tell('saves', 'One moment...');
    setTimeout(() => notices.saves && tell('saves', 'That tab is asleep. Close it, and the game goes on here.'), 8000);
    saves.ask();
  };
}

// Whenever a piece has come. A phone may wait for the next one for ever, without an error.
let silence = 0;
function awaitMore() {
  clearTimeout(silence);
  if (notices.network) tell('network', '');
  silence = setTimeout(() => tell('network', 'The download has stopped. Check your network, then tap to try again.'), 8000);
}

async function start() {
  awaitMore();
  const opened = saves.read(offerToPlayHere).then(() => tell('saves', ''));
  opened.catch(error => startOver(error, isFull(error) ? 'There is no room left on this device, and your saved game needs a little. Free some, then tap to go on.'
    : 'Your saved game can\'t be opened right now. Tap to try again, or restart your phone.'));
  const font = loadFont(), program = WebAssembly.compileStreaming(loadProgram()), assets = loadAssets(), script = runScript(parts.script.file);
  Promise.all([font, program, assets, script]).then(() => clearTimeout(silence), startOver);  // at once, not when its turn comes
  Module.onFirstFrame = () => {
    performance.mark('shown');
    Module.pictures.shown();
    if (navigator.userActivation?.hasBeenActive) addSteps();
    cover.style.opacity = 0;
    setTimeout(() => cover.remove(), 300);
    // The worker keeps the game for days without a network; browsers allow it to secure servers only.
    fetchSongs(Module.FS).then(() => isRoomScarce || navigator.serviceWorker?.register('worker.js'));
  };
  Module.onAbort = beginAgain;

  // While the program is compiled, its files are laid out.
  const [imports, done] = await script;
  Object.assign(Module.ENV, {QUILLORA_DATA: Saves.Folder, QUILLORA_CACHE: Pictures.Folder});
  Module.pictures = new Pictures(Module.FS, program, new URL(parts.script.file, location).href);
  layOutAssets(Module.FS, await assets);
  fillFile(Module.FS, parts.font.path, await font);
  await Module.pictures.restoreFirst();
  await opened;
  await saves.restore(Module.FS);
  done(await WebAssembly.instantiate(await program, imports), await program);
}

function startOver(error, words) {
  console.error(error);
  if (notices.failure) return;
  clearTimeout(silence);
  tell('failure', words ?? (navigator.onLine ? 'The game didn\'t load. Tap to try again.' : 'You\'re offline. Tap to try again.'));
}

// Whatever has ended the program, the game begins again where it was: at a tap, if it soon ends once more.
function beginAgain() {
  saves.close();  // what is half done may not be stored
  const [shown] = performance.getEntriesByName('shown'), [{type}] = performance.getEntriesByType('navigation');
  const hasPlayed = shown && performance.now() - shown.startTime > 60000;
  if (hasPlayed || type !== 'reload') return location.reload();
  game.append(cover);
  cover.style.opacity = 1;
  tell('failure', 'The game has stopped. Close other apps, then tap to go on.');
}

// A program that an error has ended takes no more of the browser's frames.
let frames = 0;
Module.postMainLoop = () => { ++frames; };
addEventListener('error', async ({error}) => {
  if (!Module.calledRun) return;
  if (error instanceof WebAssembly.RuntimeError) return beginAgain();
  const before = frames;
  for (let i = 0; i < 10; ++i) await new Promise(requestAnimationFrame);
  if (frames === before) beginAgain();
});

if (!lack) start().catch(startOver);
