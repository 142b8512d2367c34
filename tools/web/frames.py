#!/usr/bin/env python3
"""Plays the battles of the built pages and tells how long the games work for a frame: tools/web/frames.py [quillora|tarnholm ...]

Counted is the time of the processor, as that of a phone which is four times slower: so others may use the machine meanwhile.
A first visit is followed by the next one of the same player. Of the longest frames it tells what they spent their time on.
At last it tells how long a player who comes back waits from the address to the game."""
import bisect, collections, itertools, os, re, shutil, sys, tempfile, threading, time

from browser import Browser, Game
from serve import open_server

PAGE = os.path.dirname(os.path.abspath(__file__)) + '/../../build/page'
SLOWER = 4  # than this processor is the phone's
SECONDS = 45
WARM_UP = 10  # seconds that are told on their own
MEDIAN, SLOWEST, FIRST_SEEN = 8, 16, 60  # milliseconds that a frame may take: most, 99 of 100, each
START = 5  # seconds until the game is shown

# No graphics chip is here, so painting is left out. A single helper draws pictures, so that they come as late as on a phone.
# Memory that is touched for the first time costs a virtual machine far more than a phone, so that is done before.
WATCH = '''
let draws = 0;
for (const name of ['drawArrays', 'drawElements', 'drawArraysInstanced', 'drawElementsInstanced']) {
  const draw = WebGL2RenderingContext.prototype[name];
  WebGL2RenderingContext.prototype[name] = function(...how) {
    ++draws;
    if (window.isPainting) draw.apply(this, how);
  };
}
window.waits = [];  // for pictures: when, and how long
let lastDrawn = 0, others = 0;
const ask = requestAnimationFrame;
window.requestAnimationFrame = work => ask(time => {
  const before = draws;
  work(time);
  if (draws === before) return ++others;
  if (others > 1 || !lastDrawn) waits.push([lastDrawn, time - lastDrawn]);
  if (!lastDrawn) performance.mark('drawn');
  lastDrawn = time;
  others = 0;
});
Object.defineProperty(navigator, 'hardwareConcurrency', {value: 2});

const instantiate = WebAssembly.instantiate;
WebAssembly.instantiate = async (...parts) => {
  const instance = await instantiate(...parts);
  performance.mark('preparing');
  const bytes = new Uint8Array(Object.values(instance.exports).find(part => part instanceof WebAssembly.Memory).buffer);
  for (let i = 0; i < bytes.length; i += 4096) bytes[i] ^= 0;
  performance.mark('prepared');
  return instance;
};
const getContext = HTMLCanvasElement.prototype.getContext;
HTMLCanvasElement.prototype.getContext = function(...how) {
  const context = getContext.apply(this, how), side = 2048, band = 64, bytes = new Uint8Array(4 * side * band);
  performance.mark('preparing');
  const texture = context.createTexture();
  context.bindTexture(context.TEXTURE_2D, texture);
  context.texStorage2D(context.TEXTURE_2D, 1, context.RGBA8, side, side);
  for (let y = 0; y < 4 * side; y += band) {
    context.texSubImage2D(context.TEXTURE_2D, 0, 0, y % side, side, band, context.RGBA, context.UNSIGNED_BYTE, bytes);
  }
  context.deleteTexture(texture);
  performance.mark('prepared');
  return context;
};
'''


class Profile:
    """Which functions the page was in, sampled every half a millisecond."""

    def __init__(self, name, profile):
        with open(f'{PAGE}/{name}.js.symbols') as file:
            self.symbols = dict(line.rstrip('\n').split(':', 1) for line in file)
        self.names = {node['id']: self.name_of(node['callFrame']['functionName']) for node in profile['nodes']}
        self.parents = {child: node['id'] for node in profile['nodes'] for child in node.get('children', ())}
        self.samples = profile['samples']
        self.times = list(itertools.accumulate(profile['timeDeltas'], initial=profile['startTime']))[1:]

    def name_of(self, function):
        number = re.fullmatch(r'(?:wasm-function\[)?(\d+)\]?', function)
        if not number:
            return function or 'page'
        name = re.sub(r'\\(..)', lambda code: chr(int(code[1], 16)), self.symbols.get(number[1], function))
        while '<' in name and (shorter := re.sub(r'<[^<>]*>', '', name)) != name:
            name = shorter
        return re.sub(r'\(.*', '', name).split(' ')[-1].replace('engine::', '')

    def path_of(self, node):
        path = []
        while node:
            path.append(self.names[node])
            node = self.parents.get(node)
        return path[::-1]

    def explain(self, began, length):
        """The calls in which a stretch of time was spent, down to where it divides among several."""
        part = self.samples[bisect.bisect(self.times, began):bisect.bisect(self.times, began + length)]
        paths, depth, way = [self.path_of(node) for node in part], 0, []
        while paths:
            counts = collections.Counter(path[depth] for path in paths if len(path) > depth)
            branches = [(name, count) for name, count in counts.most_common(4) if count > 0.12 * len(part)]
            if not branches or branches[0][1] < 0.6 * len(part):
                return ' > '.join(way[-4:]) + ''.join(f'\n{"":20}{100 * count // len(part)}% {name}' for name, count in branches)
            way.append(branches[0][0])
            paths = [path for path in paths if len(path) > depth and path[depth] == way[-1]]
            depth += 1
        return 'nothing that was seen'


def play_quillora(game, visit, end):
    if visit > 1:  # spells for another land, and its crowds
        game.drive('player 4; stage 6-3; ' + '; '.join(f'equip {element}_7a 60' for element in ('Fire', 'Ice', 'Lightning', 'Wind', 'Light')))
    while time.monotonic() < end:
        for name in ('BtnYes', 'VelmoraCraftChoice/Container/Panel/BtnSell', 'Craft_TapButton/Target/Button', 'BtnCraft'):
            if place := game.find(name):
                game.browser.touch(place)
                break
        time.sleep(0.7)


def play_tarnholm(game, visit, end):
    """Buildings go where the lesson wants them, then to a row of tiles."""
    width, height = game.browser.size
    turn = 0
    while time.monotonic() < end:
        time.sleep(0.3)
        if place := game.find('BattleWin/BtnContinue') or game.find('BtnGold') or game.find('Try Again'):
            game.browser.touch(place)
            continue
        slot = game.find(f'Slot{turn % 3 + 1}')
        target = game.find('LessonMark') or (width * (0.1 + turn * 0.16 % 0.8), height * (0.52 - turn // 5 % 3 * 0.07))
        game.browser.touch((width * 0.18, height * 0.43))
        if slot:
            game.browser.drag(slot, target)
        turn += 1


PLAY = {'quillora': play_quillora, 'tarnholm': play_tarnholm}


def part_of(lengths, share):
    return sorted(lengths)[min(int(share * len(lengths)), len(lengths) - 1)] if lengths else 0


class Work:
    """One task of the page's only thread. Its cost is in milliseconds of a phone's processor."""

    def __init__(self, event):
        self.began, self.length = event['ts'], event['dur']
        self.cost = event['tdur'] / 1000 * SLOWER
        self.is_frame = False


def read_work(trace):
    """All tasks of the page. Frames are those in which the browser asked the game for a picture."""
    asked = [event for event in trace if event['name'] == 'FireAnimationFrame' and 'tdur' in event]
    page = collections.Counter((event['pid'], event['tid']) for event in asked).most_common(1)[0][0]
    mine = [event for event in trace if (event['pid'], event['tid']) == page and 'tdur' in event]
    tasks = sorted((Work(event) for event in mine if event['name'] == 'RunTask'), key=lambda task: task.began)
    begins = [task.began for task in tasks]
    for event in sorted(asked, key=lambda event: event['ts']):
        task = tasks[bisect.bisect(begins, event['ts']) - 1]
        cost = event['tdur'] / 1000 * SLOWER
        task.cost = task.cost + cost if task.is_frame else cost  # without what the browser does for the page itself
        task.is_frame = True
    return tasks


def measure(name, browser, address, visit):
    game = Game(browser, address, script=WATCH, is_watched=True, is_profiled=True)
    PLAY[name](game, visit, time.monotonic() + SECONDS)
    waits = browser.evaluate('waits')
    profile, trace = browser.end_profile(), browser.end_watch()
    browser.evaluate('window.isPainting = true')
    time.sleep(1)
    browser.picture(f'pictures/frames-{name}-{visit}.png')

    tasks, profile = read_work(trace), Profile(name, profile)
    frames = [task for task in tasks if task.is_frame]
    start = next(event['ts'] for event in trace if event['name'] == 'drawn')
    later = [frame.cost for frame in frames if frame.began > start + WARM_UP * 1e6]
    median, slowest = part_of(later, 0.5), part_of(later, 0.99)
    print(f'{name}, visit {visit}: {len(later)} frames, median {median:.1f} ms, 99th percentile {slowest:.1f} ms', flush=True)
    slow = [task for task in tasks if task.cost > SLOWEST and start <= task.began < start + SECONDS * 1e6]
    for task in sorted(slow, key=lambda task: -task.cost)[:12]:
        kind = 'frame' if task.is_frame else 'between frames'
        print(f'  {task.cost:4.0f} ms {kind}, {(task.began - start) / 1e6:.1f} s: {profile.explain(task.began, task.length)}', flush=True)
    for when, length in waits[1:]:
        print(f'  {length:4.0f} ms waited for pictures, {(when - waits[0][0] - waits[0][1]) / 1000:.1f} s', flush=True)
    return median <= MEDIAN and slowest <= SLOWEST and max(frame.cost for frame in frames if frame.began > start) < FIRST_SEEN


def measure_start(name, browser, address):
    """How long a start takes, and how much of that the page only waits for others."""
    Game(browser, address, script=WATCH, is_watched=True)
    trace = browser.end_watch()
    shown = next(event for event in trace if event['name'] == 'shown')
    page = [event for event in trace if (event['pid'], event['tid']) == (shown['pid'], shown['tid'])]
    start = max(event['ts'] for event in page if event['name'] == 'navigationStart')
    tasks = [event for event in page if event['name'] == 'RunTask' and start <= event['ts'] < shown['ts'] and 'tdur' in event]
    marks = [event['tts'] * (1 if event['name'] == 'preparing' else -1) for event in page if event['name'] in ('preparing', 'prepared')]
    work = (shown['tts'] - tasks[0]['tts'] + sum(marks)) / 1e6 * SLOWER
    waiting = (shown['ts'] - start - sum(task['dur'] for task in tasks)) / 1e6
    print(f'{name} is shown after {work + waiting:.1f} s, {waiting:.1f} of them waiting', flush=True)
    return work + waiting < START


if __name__ == '__main__':
    os.makedirs('pictures', exist_ok=True)
    server = open_server()
    threading.Thread(target=server.serve_forever, daemon=True).start()
    holds = True
    for name in sys.argv[1:] or PLAY:
        profile, address = tempfile.mkdtemp(prefix='page-'), f'http://127.0.0.1:{server.server_port}/{name}/'
        browser = Browser(profile)
        try:
            for visit in (1, 2):
                holds &= measure(name, browser, address, visit)
                browser.close_page()
            holds &= measure_start(name, browser, address)
        finally:
            browser.end()
            shutil.rmtree(profile, ignore_errors=True)
    load, processors = os.getloadavg()[1], os.cpu_count()
    if load > processors:
        print(f'{load:.0f} programs shared {processors} processors meanwhile: on a quiet machine all of this takes less')
    sys.exit(not holds)
