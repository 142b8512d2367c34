// What a phone's system does for a game, done by its browser. The program asks `Module.device`, see engine/inner/Page.cpp.
const device = {
  isPhone: () => matchMedia('(pointer: coarse)').matches,
  dotsPerInch: () => 160 * devicePixelRatio,
  vibrate: milliseconds => navigator.vibrate?.(milliseconds),
  // What notches and rounded corners leave: left, top, right and bottom in parts of the page.
  safeArea() {
    const style = getComputedStyle(document.getElementById('notches'));
    const part = (side, length) => parseFloat(style[`padding${side}`]) / length;
    return [part('Left', innerWidth), part('Top', innerHeight), part('Right', innerWidth), part('Bottom', innerHeight)];
  },
  // The next back key is the browser's own, unless the player touches the game before: it leads to where he came from, or closes
  // the page.
  leave() {
    dropSteps();
    const hint = document.getElementById('hint');
    hint.style.opacity = 1;
    clearTimeout(hintTimer);
    hintTimer = setTimeout(() => { hint.style.opacity = 0; }, 2500);
  },
  restart: () => location.reload(),
};

// The back key. What goes back in the browser's history is a step that was added for it; the game hears it as Escape.
// Browsers jump over steps that were added without a touch, so there are enough for who closes one window after another.
const StepsAhead = 6;
let depth = history.state?.depth ?? 0, isDropping = false, hintTimer = 0;
function addSteps() {
  while (depth < StepsAhead) history.pushState({depth: ++depth}, '');
}
function dropSteps() {
  if (isDropping || !depth) return;
  isDropping = true;
  history.go(-depth);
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
});

// Browsers let a page sound, and add steps, only once it has been touched.
function whenTouched({isTrusted, button}) {
  const isBack = !isTrusted || button > 0;  // the back key's own Escape, or a mouse's button for it
  if (!isBack && Module.calledRun) addSteps();
  const sound = Module.SDL2?.audioContext;
  if (sound && sound.state !== 'running' && !document.hidden) sound.resume();
}
for (const event of ['pointerup', 'touchend', 'keydown']) addEventListener(event, whenTouched, true);
document.addEventListener('visibilitychange', () => {
  const sound = Module.SDL2?.audioContext;
  if (document.hidden) sound?.suspend();
  else sound?.resume();
});
