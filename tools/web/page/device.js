// What a phone's system does for a game, done by its browser. The program asks `Module.device`, see engine/inner/Page.cpp.
const device = {
  isPhone: () => matchMedia('(pointer: coarse)').matches,
  dotsPerInch: () => 160 * devicePixelRatio,
  vibrate: milliseconds => navigator.vibrate?.(milliseconds),
  // What notches and rounded corners take: left, top, right and bottom in parts of the game.
  safeArea() {
    const style = getComputedStyle(document.getElementById('notches'));
    const part = (side, length) => parseFloat(style[`padding${side}`]) / length;
    const parts = [part('Left', innerWidth), part('Top', innerHeight), part('Right', innerWidth), part('Bottom', innerHeight)];
    return parts.map((_, side) => parts[(side + turn / 90 + 4) % 4]);
  },
  // While the hint is shown, the browser itself handles the next back key: it leads to where the player came from, or closes the
  // page.
  leave() {
    dropSteps();
    document.getElementById('hint').style.opacity = 1;
    stayAfter(2500);
  },
  restart: () => location.reload(),
};

// Catches the back key: a step is added to the browser's history, so that going back only leaves that step. The game hears
// Escape, and the page goes forward to the step again. The second step is for players who press faster than that.
const Steps = 2;
let depth = history.state?.depth ?? 0, isDropping = false, staying = 0;
function addSteps() {
  hideHint();
  while (depth < Steps) history.pushState({depth: ++depth}, '');
}
function dropSteps() {
  if (isDropping || !depth) return;
  isDropping = true;
  history.go(-depth);
}
function stayAfter(milliseconds) {
  clearTimeout(staying);
  staying = setTimeout(() => {
    hideHint();
    if (depth < Steps) history.go(Steps - depth);
  }, milliseconds);
}
function hideHint() {
  clearTimeout(staying);
  document.getElementById('hint').style.opacity = 0;
}
addEventListener('popstate', () => {
  const before = depth;
  depth = history.state?.depth ?? 0;
  if (isDropping || before <= depth) {
    isDropping = false;
    return;
  }
  const key = {key: 'Escape', code: 'Escape', keyCode: 27, which: 27, bubbles: true};
  dispatchEvent(new KeyboardEvent('keydown', key));
  setTimeout(() => dispatchEvent(new KeyboardEvent('keyup', key)), 50);
  stayAfter(100);  // unless the game lets him leave
});

// Browsers let a page sound, and add steps, only once it has been touched.
function whenTouched({type, button}) {
  const isBack = type === 'keydown' || button > 0;  // keys and a mouse's buttons can be for going back, too
  if (!isBack && Module.calledRun) addSteps();
  const sound = Module.SDL2?.audioContext;
  if (sound && sound.state !== 'running' && !document.hidden) sound.resume();
}
for (const event of ['pointerup', 'touchend', 'keydown']) addEventListener(event, whenTouched, true);
document.addEventListener('visibilitychange', () => {
  const sound = Module.SDL2?.audioContext;
  if (document.hidden) sound?.suspend();
  else sound?.resume();
  keepLit();
});

// The screen stays lit, since a player who watches a battle doesn't touch it for a while. Hidden pages lose that right, so it is
// asked for again.
function keepLit() {
  if (!document.hidden) navigator.wakeLock?.request('screen').catch(() => {});  // the phone may want to save power
}
keepLit();

// A phone may take the graphics from a page that was away. Until the program has them back, the browser would show a broken picture.
const canvas = document.getElementById('canvas');
canvas.addEventListener('webglcontextlost', () => { canvas.style.visibility = 'hidden'; });
canvas.addEventListener('webglcontextrestored', () => { canvas.style.visibility = 'visible'; });
