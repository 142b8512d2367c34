"""What can befall a page, and is survived, or told in a sentence that helps."""
import os, shutil, tempfile, time

from browser import Browser, Game
from trial import expect, serve, wait_until

# Each counts how many more times something of the browser's database fails.
FAULTS = '''
window.faults = {open: 0, read: 0, put: 0, full: 0};
window.connections = [];  // to the saved games
(() => {
  const isDue = name => faults[name] > 0 && faults[name]-- > 0;
  const lost = () => new DOMException('Connection to Indexed Database server lost', 'UnknownError');
  const refuse = error => {
    const request = {error};
    setTimeout(() => request.onerror?.({target: request}), 5);
    return request;
  };
  const {open} = IDBFactory.prototype, {getAll, put} = IDBObjectStore.prototype;
  IDBFactory.prototype.open = function(name, ...version) {
    if (name === 'saved games' && isDue('open')) return refuse(lost());
    const request = open.call(this, name, ...version);
    if (name === 'saved games') request.addEventListener('success', () => connections.push(request.result));
    return request;
  };
  IDBObjectStore.prototype.getAll = function(...range) {
    return this.name === 'pieces' && isDue('read') ? refuse(lost()) : getAll.apply(this, range);
  };
  IDBObjectStore.prototype.put = function(...what) {
    if (this.name !== 'pieces') return put.apply(this, what);
    if (isDue('put')) throw new RangeError('Array buffer allocation failed');
    const request = put.apply(this, what), {transaction} = this;
    if (isDue('full')) {  // which a browser finds later
      Object.defineProperty(transaction, 'error', {value: new DOMException('', 'QuotaExceededError')});
      request.addEventListener('success', () => transaction.abort());
    }
    return request;
  };
})();
'''

DAMAGE = '''new Promise(done => {
  const opening = indexedDB.open('saved games');
  opening.onsuccess = async () => {
    const store = opening.result.transaction('pieces', 'readwrite').objectStore('pieces');
    store.openCursor().onsuccess = ({target: {result: cursor}}) => {
      if (!cursor) return opening.result.close(), done();
      if (cursor.key[0] === 'quillora.save') cursor.update(cursor.value.fill(7));
      cursor.continue();
    };
  };
})'''


# What a browser may lack, or do, and a word of what the player reads then.
LACKS = {'delete window.WebAssembly': 'security', 'delete window.DecompressionStream': 'update', 'HTMLCanvasElement.prototype.getContext = () => null': 'draw',
         'const load = window.fetch; window.fetch = (...what) => /assets-/.test(what[0]) ? new Promise(() => {}) : load(...what)': 'download',
         'faults.open = 99': 'saved game'}


def check_sentences(browser, address):
    for lack, word in LACKS.items():
        browser.close_page()
        browser.open(address, script=f'{FAULTS} if (!sessionStorage.isLater) {{ {lack}; }} sessionStorage.isLater = true;')
        words = 'document.querySelector("#cover p")?.textContent'
        expect(browser.wait(f'{words}?.includes({word!r})', 30), f'a page that can\'t play says why: {browser.evaluate(words)}')
    browser.touch((200, 200))
    expect(browser.wait('window.Module && !document.getElementById("cover")', 60), 'and begins at a touch once it can')


OFFER = 'document.querySelector("#cover button")?.hidden === false'  # to play in this tab


def check_both_games(browser, game, origin):
    """They share saved games and gems, so one waits while the other plays."""
    def look_at(tab):
        browser.target, browser.session = tab
        browser.ask('Page.bringToFront')
        return browser.wait(OFFER, 60)

    def play_here():
        browser.evaluate('document.querySelector("#cover button").click()')
        return browser.wait('!document.getElementById("cover")', 60)

    essence, gems = game.read('Wallet.Essence'), game.read('Wallet.Gem')
    quillora = browser.target, browser.session
    browser.open(f'{origin}/tarnholm/')
    tarnholm = browser.target, browser.session
    expect(browser.wait(OFFER, 30), 'a second tab offers to play there, also another game')
    expect(play_here() and game.drive('scene scene_main; frames 2; call Scene.CheatCurrency; frames 2'), 'and takes the saved games over')
    expect(look_at(quillora), 'the first tab says so when it is looked at')
    expect(play_here() and game.read('Wallet.Essence') == essence, 'and goes on where it was')
    expect(game.read('Wallet.Gem') == gems + 2000, 'with the gems that the other game has won')
    expect(look_at(tarnholm), 'which waits now')
    browser.close_page()
    browser.target, browser.session = quillora


def check_back_key(browser):
    """Pressed once, the back key shows a hint; pressed again while that is shown, it leaves the page."""
    hint = 'document.getElementById("hint")?.style.opacity'
    browser.touch((5, 5))  # browsers leave at once until then
    browser.press_back()
    expect(browser.wait(f'{hint} === "1"', 5) and browser.wait(f'{hint} === "0"', 5), 'the back key tells for a while how to leave')
    browser.press_back()
    browser.wait(f'{hint} === "1"', 5)
    browser.press_back()
    expect(wait_until(lambda: browser.ask('Page.getNavigationHistory')['currentIndex'] == 0), 'and leaves when it is pressed again')


def check_graphics(browser):
    """A phone may take the graphics from a page that was in the background."""
    browser.evaluate('window.graphics = Module.canvas.getContext("webgl2").getExtension("WEBGL_lose_context"), graphics.loseContext()')
    time.sleep(1)
    browser.evaluate('graphics.restoreContext()')

    def shows_much():
        browser.picture('pictures/page-renewed.png')
        return os.path.getsize('pictures/page-renewed.png') > 20000

    expect(wait_until(shows_much), 'lost graphics are made anew')


def check_faults():
    server, port = serve('quillora')
    second, _ = serve('tarnholm', port)
    expect(second.wait() == 0, 'both games are served at one address')
    origin = f'http://127.0.0.1:{port}'
    address, profile = f'{origin}/quillora/', tempfile.mkdtemp(prefix='page-')
    browser = Browser(profile, density=0.5)

    def give_essence():
        game.drive('give Essence 100')
        time.sleep(1)
        return game.read('Wallet.Essence')

    def is_stored():
        return browser.evaluate('Module.saves.fault') == 0

    def open_again(**how):
        browser.close_page()
        return Game(browser, address, **how)

    try:
        game = Game(browser, origin)
        expect(browser.evaluate('location.href') == address, 'which leads to a game by itself')
        browser.ask('Storage.clearDataForOrigin', origin=origin, storageTypes='indexeddb')
        essence = give_essence()
        was_closed = lambda: any('database was closed' in line for line in browser.log)
        expect(wait_until(lambda: was_closed() and is_stored()), 'a page whose database was taken away opens another')
        time.sleep(4)  # it may be taken away once more
        game = open_again()
        expect(game.read('Wallet.Essence') == essence, 'and stores all of it anew')

        check_both_games(browser, game, origin)
        browser.close_page()
        browser.open(f'{address}manifest.json')
        browser.evaluate(DAMAGE)
        game = open_again()
        expect(game.read('Wallet.Essence') == essence, 'a damaged saved game goes on from its copy')
        game = open_again(script=f'{FAULTS} faults.open = faults.read = 1;')
        expect(game.read('Wallet.Essence') == essence, 'a database that fails once is asked again')
        browser.evaluate('faults.put = 1e9')
        game.drive('give Essence 100')
        expect(wait_until(lambda: game.read('MessageBox.shown') is True), 'who can\'t save any more is told')
        game = open_again()
        expect(game.read('Wallet.Essence') == essence, 'and keeps all that was saved before')
        browser.evaluate('window.isOld = true, setTimeout(() => abort("no memory"))')
        is_new = 'window.Module && !window.isOld && !document.getElementById("cover")'
        expect(browser.wait(is_new, 60) and game.read('Wallet.Essence') == essence, 'a program that ends begins again where it was')
        check_graphics(browser)
        check_back_key(browser)
        check_sentences(browser, address)
    finally:
        server.terminate()
        browser.end()
        shutil.rmtree(profile, ignore_errors=True)