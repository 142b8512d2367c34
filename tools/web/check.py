#!/usr/bin/env python3
"""Plays the built pages in a real browser as a phone would show them: tools/web/check.py [quillora|tarnholm ...]

Pictures of what it saw lie in pictures/."""
import json, os, shutil, signal, sys, tempfile, threading, time

from browser import Browser
from serve import open_server

results = []


def expect(holds, what):
    results.append(bool(holds))
    print(f'{"ok    " if holds else "FAILED"} {what}', flush=True)


class Game:
    """A game's page, and what its own driver tells of it."""

    def __init__(self, browser, address):
        self.browser = browser
        browser.open(address)
        if not browser.wait('window.Module && !document.getElementById("cover")', 120):
            raise RuntimeError(f'nothing was drawn: {browser.errors or browser.log}')

    def drive(self, steps):
        return self.browser.evaluate(f"Module.ccall('Drive', 'boolean', ['string'], [{json.dumps(steps)}])")

    def read(self, value):
        start = len(self.browser.log)
        if not self.drive(f'print {value}'):
            return None  # there is no such thing now
        text = '\n'.join(self.browser.log[start:])
        try:
            return json.loads(text)
        except ValueError:
            return text

    def touch(self, *names):
        """The first that a finger can reach, by a real touch."""
        for _ in range(200):
            for name in names:
                place = self.read(f'{name}.place')
                if isinstance(place, list):
                    density, height = self.browser.evaluate('[Module.canvas.width / innerWidth, Module.canvas.height]')
                    return self.browser.touch((place[0] / density, (height - place[1]) / density))
            time.sleep(0.1)
        raise RuntimeError(f'{name} can not be touched: {place}')


def play_quillora(game):
    essence = game.read('Wallet.Essence')
    game.touch('Craft_TapButton/Target/Button', 'BtnCraft')
    expect(wait_until(lambda: game.read('Wallet.Essence') < essence), 'a tap crafts a spell')
    game.drive('wait 2')
    for _ in range(5):
        game.touch('Craft_TapButton/Target/Button', 'VelmoraCraftChoice/Container/Panel/BtnEquip', 'BtnCraft')
        game.drive('wait 2')
    expect(wait_until(lambda: game.drive('wait 5') and game.read('Progress') != '1-1', 12), 'a battle is won')


def play_tarnholm(game):
    game.touch('BtnGold')
    expect(wait_until(lambda: game.read('scene') == 'scene_gameplay'), 'a tap begins a battle')
    game.drive('wait 2; player on')
    expect(wait_until(lambda: game.drive('wait 10') and game.read('Battle.Won'), 60), 'a battle is won')
    game.drive('wait 2')


PLAY = {'quillora': (play_quillora, ('Wallet.Essence', 'Power', 'Progress')), 'tarnholm': (play_tarnholm, ("Coin/Text.Label.Text", "Ribbon/Text.Label.Text"))}


def wait_until(holds, tries=100):
    for _ in range(tries):
        if holds():
            return True
        time.sleep(0.1)
    return False


def check(name, address):
    play, kept = PLAY[name]
    profile = tempfile.mkdtemp(prefix='page-')
    browser = Browser(profile, density=1)  # a processor paints here
    try:
        game = Game(browser, address)
        play(game)
        browser.picture(f'pictures/page-{name}.png')
        before = [game.read(value) for value in kept]
        browser.close_page()
        game = Game(browser, address)
        after = [game.read(value) for value in kept]
        expect(before == after, f'a closed page loses nothing: {before}, then {after}')
        expect(not browser.errors, f'no errors {browser.errors[:3] or ""}')
    finally:
        browser.end()
        shutil.rmtree(profile, ignore_errors=True)


if __name__ == '__main__':
    os.makedirs('pictures', exist_ok=True)
    server = open_server(8300)
    threading.Thread(target=server.serve_forever, daemon=True).start()
    for game in sys.argv[1:] or PLAY:
        print(f'{game}:')
        check(game, f'http://127.0.0.1:{server.server_port}/{game}/')
    print(f'page: {results.count(True)} passed, {results.count(False)} failed')
    sys.exit(not all(results))
