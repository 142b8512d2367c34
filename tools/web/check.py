#!/usr/bin/env python3
"""Plays in a real browser what ./play --phone serves, as a phone would show it: tools/web/check.py [quillora|tarnholm ...]

Pictures of what it saw lie in pictures/."""
import argparse, os, random, shutil, sys, tempfile, time

from browser import Browser, Game
from faults import check_faults
from starts import check_starts
from trial import expect, results, serve, wait_until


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


PLAY = {'quillora': (play_quillora, ('Wallet.Essence', 'Power', 'Progress')), 'tarnholm': (play_tarnholm, ('Currencies/Coin/Text.Text', 'Ribbon/Text.Text'))}


BYTES_BEFORE_PLAY = '''performance.getEntriesByType('resource').filter(part => !part.name.includes('/song-'))
  .reduce((sum, part) => sum + part.encodedBodySize, 0)'''
ALL_SOUNDS_ARE_THERE = '''['game', 'hexgame'].map(name => `/assets/${name}/sounds`).filter(folder => Module.FS.analyzePath(folder).exists)
  .every(folder => Module.FS.readdir(folder).every(name => Module.FS.stat(`${folder}/${name}`).size > 0))'''


def errors_of(browser):
    """Errors of the page and of the game's log, except for steps that could not be done."""
    return browser.errors + [line for line in browser.log if line.startswith('error:') and not line.startswith('error: step')]


def check(name):
    play, kept = PLAY[name]
    profile = tempfile.mkdtemp(prefix='page-')
    server, port = serve(name)
    address = f'http://127.0.0.1:{port}/{name}/'  # browsers keep pages for later only from this machine or by https
    browser = Browser(profile, density=0.5)  # a processor paints here
    try:
        game = Game(browser, address, script='StorageManager.prototype.persist = async () => { window.isProtected = true; }')
        megabytes = browser.evaluate(BYTES_BEFORE_PLAY) / 1e6
        expect(megabytes <= 8, f'{megabytes:.1f} MB come before the game begins')
        play(game)
        expect(browser.evaluate('window.isProtected'), 'then the browser is asked to keep it')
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


if __name__ == '__main__':
    arguments = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    arguments.add_argument('game', nargs='*', choices=[[], *PLAY])
    arguments.add_argument('--starts', type=int, metavar='COUNT', help='so many starts of each game with storage that fails by chance, in place of all else')
    arguments.add_argument('--seed', type=int, default=random.randrange(1000000))
    wanted = arguments.parse_args()
    os.makedirs('pictures', exist_ok=True)
    for game in wanted.game or PLAY:
        print(f'{game}:')
        check_starts(game, PLAY[game][0], wanted.starts, wanted.seed) if wanted.starts else check(game)
    if not wanted.game and not wanted.starts:
        print('faults:')
        check_faults()
    print(f'page: {results.count(True)} passed, {results.count(False)} failed')
    sys.exit(not all(results))
