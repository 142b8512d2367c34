#!/usr/bin/env python3
"""Plays in a real browser what ./play --phone serves, as a phone would show it: tools/web/check.py [quillora|tarnholm ...]

Pictures of what it saw lie in pictures/."""
import os, re, shutil, subprocess, sys, tempfile, time

from browser import Browser, Game

results = []


def expect(holds, what):
    results.append(bool(holds))
    print(f'{"ok    " if holds else "FAILED"} {what}', flush=True)


def play_quillora(game):
    def craft():
        essence = game.read('Wallet.Essence')
        game.touch('Craft_TapButton/Target/Button', 'VelmoraCraftChoice/Container/Panel/BtnEquip', 'BtnCraft')
        game.drive('wait 2')
        return game.read('Wallet.Essence') < essence

    game.drive('wait 2')  # the first lesson begins
    expect(wait_until(craft), 'a tap crafts a spell')
    for angle in (90, 270):
        game.browser.turn(angle)
        expect(wait_until(craft), f'also on a phone that is turned by {angle} degrees')
    game.browser.turn(0)
    for _ in range(3):
        craft()
    expect(wait_until(lambda: game.drive('wait 5') and game.read('Progress') != '1-1', 12), 'a battle is won')


def play_tarnholm(game):
    """Buildings go where the lesson wants them, then where there may be room; of perks the first is taken."""
    tiles = [(58, 48), (42, 48), (26, 48), (74, 48), (10, 48), (90, 48), (34, 41), (50, 41), (66, 41), (18, 41), (82, 41), (26, 34), (42, 34), (74, 34)]
    game.drive('wait 4')
    if game.read('scene') == 'scene_main':  # a fast start leads straight into the first battle
        game.touch('BtnGold')
    expect(wait_until(lambda: game.read('scene') == 'scene_gameplay'), 'the first battle begins')
    game.drive('wait 4')
    game.browser.look_away(1)
    expect(wait_until(lambda: game.read('BattleReturn.shown')), 'after a call it waits for the player')
    game.touch('BattleReturn/Container/Anywhere')
    for turn in range(240):
        if game.read('BattleWin.shown'):
            break
        if game.read('BattleLose.shown'):
            game.drive('wait 1; tap "Try Again"; wait 4')
        x, y = tiles[turn % len(tiles)]
        game.drive('tap 18%,57%')
        place = 'LessonMark' if game.read('LessonMark.active') is True else f'{x}%,{y}%'
        game.drive(f'drag Slot{turn % 3 + 1} to {place} 0.4')
        game.drive('wait 3')
    expect(game.read('BattleWin.shown'), 'a battle is won')
    game.drive('wait 3')
    game.touch('BattleWin/BtnContinue')
    expect(wait_until(lambda: game.read('scene') == 'scene_main'), 'a tap leads to the map')
    game.drive('wait 6')


def check_back_key(browser):
    """Pressed twice within its time, it leaves the page."""
    hint = 'document.getElementById("hint")?.style.opacity'
    browser.touch((5, 5))  # browsers leave at once until then
    browser.press_back()
    expect(browser.wait(f'{hint} === "1"', 5) and browser.wait(f'{hint} === "0"', 5), 'the back key tells for a while how to leave')
    browser.press_back()
    browser.wait(f'{hint} === "1"', 5)
    browser.press_back()
    expect(wait_until(lambda: browser.ask('Page.getNavigationHistory')['currentIndex'] == 0), 'and leaves when it is pressed again')


def check_graphics(browser):
    """A phone may take them from a page that was away."""
    browser.evaluate('window.graphics = Module.canvas.getContext("webgl2").getExtension("WEBGL_lose_context"), graphics.loseContext()')
    time.sleep(1)
    browser.evaluate('graphics.restoreContext()')

    def shows_much():
        browser.picture('pictures/page-renewed.png')
        return os.path.getsize('pictures/page-renewed.png') > 20000

    expect(wait_until(shows_much), 'lost graphics are made anew')


def wait_until(holds, tries=100):
    for _ in range(tries):
        if holds():
            return True
        time.sleep(0.1)
    return False


PLAY = {'quillora': (play_quillora, ('Wallet.Essence', 'Power', 'Progress')), 'tarnholm': (play_tarnholm, ('Currencies/Coin/Text.Text', 'Ribbon/Text.Text'))}


BYTES_BEFORE_PLAY = '''performance.getEntriesByType('resource').filter(part => !part.name.includes('/song-'))
  .reduce((sum, part) => sum + part.encodedBodySize, 0)'''
ALL_SOUNDS_ARE_THERE = '''['game', 'hexgame'].map(name => `/assets/${name}/sounds`).filter(folder => Module.FS.analyzePath(folder).exists)
  .every(folder => Module.FS.readdir(folder).every(name => Module.FS.stat(`${folder}/${name}`).size > 0))'''


def errors_of(browser):
    """Also the game's own, but for steps that came to nothing."""
    return browser.errors + [line for line in browser.log if line.startswith('error:') and not line.startswith('error: step')]


def serve(name):
    """As players do it; answers the server and its port."""
    play = os.path.dirname(os.path.abspath(__file__)) + '/../../play'
    command = [play, *([] if name == 'quillora' else [name]), '--phone', '8300']
    server = subprocess.Popen(command, stdout=subprocess.PIPE, text=True)
    for line in server.stdout:
        if found := re.search(r'http://[\d.]+:(\d+)/', line):
            return server, found[1]
    raise RuntimeError(f'{" ".join(command)} ended with {server.wait()}')


def check(name):
    play, kept = PLAY[name]
    profile = tempfile.mkdtemp(prefix='page-')
    server, port = serve(name)
    address = f'http://127.0.0.1:{port}/{name}/'  # browsers keep pages for later only from this machine or by https
    browser = Browser(profile, density=0.5)  # a processor paints here
    try:
        game = Game(browser, address)
        megabytes = browser.evaluate(BYTES_BEFORE_PLAY) / 1e6
        expect(megabytes <= 8, f'{megabytes:.1f} MB come before the game begins')
        play(game)
        browser.picture(f'pictures/page-{name}.png')
        before = [game.read(value) for value in kept]
        browser.close_page()
        game = Game(browser, address)
        after = [game.read(value) for value in kept]
        expect(before == after, f'a closed page loses nothing: {before}, then {after}')

        browser.evaluate('navigator.serviceWorker.ready.then(() => true)')
        expect(browser.wait(ALL_SOUNDS_ARE_THERE, 60), 'all songs have come')
        before = [game.read(value) for value in kept]
        time.sleep(0.6)
        browser.kill()
        server.terminate()
        server.wait()
        errors = errors_of(browser)
        browser = Browser(profile, density=0.5)
        game = Game(browser, address)
        after = [game.read(value) for value in kept]
        expect(before == after, f'a killed browser neither, and goes on without a network: {before}, then {after}')
        errors += errors_of(browser)
        expect(not errors, f'no errors {errors[:3] or ""}')
    finally:
        server.terminate()
        browser.end()
        shutil.rmtree(profile, ignore_errors=True)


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


def check_faults():
    """What can befall the saved games of a page, and is survived."""
    server, port = serve('quillora')
    origin = f'http://127.0.0.1:{port}'
    address, profile = f'{origin}/quillora/', tempfile.mkdtemp(prefix='page-')
    browser = Browser(profile, density=0.5)

    def give_essence():
        game.drive('give Essence 100')
        time.sleep(1)
        return game.read('Wallet.Essence')

    def is_stored():
        return browser.evaluate('Module.saves.fault') == 0

    def open_again():
        browser.close_page()
        return Game(browser, address)

    try:
        game = Game(browser, address)
        browser.ask('Storage.clearDataForOrigin', origin=origin, storageTypes='indexeddb')
        essence = give_essence()
        was_closed = lambda: any('database was closed' in line for line in browser.log)
        expect(wait_until(lambda: was_closed() and is_stored()), 'a page whose database was taken away opens another')
        time.sleep(4)  # it may be taken away once more
        game = open_again()
        expect(game.read('Wallet.Essence') == essence, 'and stores all of it anew')

        old = browser.target, browser.session
        browser.open(address)
        expect(browser.wait('document.querySelector("#cover button")?.hidden === false', 30), 'a second tab offers to play there')
        browser.evaluate('document.querySelector("#cover button").click()')
        expect(browser.wait('!document.getElementById("cover")', 60) and game.read('Wallet.Essence') == essence, 'and takes the game over')
        new = browser.target, browser.session
        browser.target, browser.session = old
        browser.ask('Page.bringToFront')
        expect(browser.wait('document.querySelector("#cover button")?.hidden === false', 60), 'the first tab says so when it is looked at')
        browser.close_page()
        browser.target, browser.session = new

        browser.close_page()
        browser.open(f'{address}manifest.json')
        browser.evaluate(DAMAGE)
        game = open_again()
        expect(game.read('Wallet.Essence') == essence, 'a damaged saved game goes on from its copy')
        check_graphics(browser)
        check_back_key(browser)
    finally:
        server.terminate()
        browser.end()
        shutil.rmtree(profile, ignore_errors=True)


if __name__ == '__main__':
    os.makedirs('pictures', exist_ok=True)
    for game in sys.argv[1:] or PLAY:
        print(f'{game}:')
        check(game)
    if not sys.argv[1:]:
        print('saved games:')
        check_faults()
    print(f'page: {results.count(True)} passed, {results.count(False)} failed')
    sys.exit(not all(results))
