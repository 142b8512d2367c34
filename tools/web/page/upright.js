// Where the game lies on the page, and in which size. It fills it; but on a phone that is turned it stays as it was, upright to
// the phone, as games do that are installed. The program knows nothing of that.
const game = document.getElementById('game');
let turn = 0, scale = 1;  // of the game against the page, in degrees
let size = null;  // of the game, in points

function isPhoneTurned() {
  const isSmall = Math.min(screen.width, screen.height) < 600;
  return isSmall && device.isPhone() && screen.orientation?.angle % 180 === 90 && innerWidth > innerHeight;
}

function arrange() {
  turn = isPhoneTurned() ? (screen.orientation.angle === 90 ? -90 : 90) : 0;
  game.style.cssText = '';
  if (!turn) {
    const {width, height} = game.getBoundingClientRect();
    size = {width, height};
    return;
  }
  // In nearly the same shape it is only stretched: nothing has to be drawn anew. An address bar leaves another.
  const stretched = size && size.width * innerWidth / (size.height * innerHeight);
  if (!(stretched > 0.9 && stretched < 1.1)) size = {width: innerHeight, height: innerWidth};
  scale = Math.min(innerHeight / size.width, innerWidth / size.height);
  Object.assign(game.style, {left: '50%', top: '50%', width: `${size.width}px`, height: `${size.height}px`,
                             transform: `translate(-50%, -50%) rotate(${turn}deg) scale(${scale})`});
  game.style.setProperty('--unit', `${Math.min(size.width / 1080, size.height / 1920)}px`);
}

// Here the program looks for its size, whenever the page's has changed; each time it has to draw anew.
canvas.getBoundingClientRect = () => ({left: 0, top: 0, ...size});
let told = '';
function tellSize(event) {
  arrange();
  const now = `${size.width} ${size.height} ${devicePixelRatio}`;
  if (now === told) event?.stopImmediatePropagation();
  told = now;
}
tellSize();
addEventListener('resize', tellSize);
screen.orientation?.addEventListener('change', arrange);  // from one side to the other the size stays

function turnTouch({identifier, clientX, clientY}) {
  const side = Math.sign(turn) / scale;
  return {identifier, clientX: size.width / 2 + side * (clientY - innerHeight / 2), clientY: size.height / 2 - side * (clientX - innerWidth / 2)};
}
function turnTouches(event) {
  if (!turn || !event.isTrusted) return;
  event.stopImmediatePropagation();
  event.preventDefault();
  const turned = new Event(event.type, {cancelable: true});
  for (const list of ['touches', 'targetTouches', 'changedTouches']) turned[list] = [...event[list]].map(turnTouch);
  canvas.dispatchEvent(turned);
}
for (const event of ['touchstart', 'touchmove', 'touchend', 'touchcancel']) canvas.addEventListener(event, turnTouches, {passive: false});

// Another screen, or another zoom, may show the page in the same size and only sharper: the program looks when the size changes.
function watchDensity() {
  matchMedia(`(resolution: ${devicePixelRatio}dppx)`).addEventListener('change', () => {
    dispatchEvent(new Event('resize'));
    watchDensity();
  }, {once: true});
}
watchDensity();
