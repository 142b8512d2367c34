"""Starts a page again and again while its storage fails by chance: for a moment or for good, at a start or in a write. What was seen some
seconds before an end is there again, or the player has read that it can't be saved."""
import random, shutil, tempfile, time

from browser import Browser, Game
from faults import FAULTS
from trial import expect, serve

SECONDS = 4  # that may be lost where an end comes without warning
GEMS = {'quillora': ('Wallet.Gem', 'give Gem 10'), 'tarnholm': ('Currencies/Gem/Text.Text', 'call Scene.CheatCurrency')}
SHOWN = 'window.Module && !window.isOld && !document.getElementById("cover")'
ALWAYS = '1e9'
AT_START = [''] * 5 + ['faults.open = 1', 'faults.open = 3', 'faults.read = 2', f'faults.open = {ALWAYS}', f'faults.read = {ALWAYS}']
IN_PLAY = [''] * 5 + ['faults.put = 1', 'faults.put = 3', 'faults.full = 1', f'faults.put = {ALWAYS}', f'faults.full = {ALWAYS}', 'connections.at(-1).close()',
                      f'faults.open = {ALWAYS}; connections.at(-1).close()', 'connections.at(-1).close(); connections.at(-1).dispatchEvent(new Event("close"))']


class Visits(Game):
    """The visits of one player, who gets more gems all the time."""

    def __init__(self, name, address, luck):
        self.address, self.luck = address, luck
        self.value, self.gift = GEMS[name]
        self.profile = tempfile.mkdtemp(prefix='page-')
        self.browser = Browser(self.profile, density=0.5)
        self.seen = []  # when, and how many gems
        self.is_told = False
        self.told = self.lost = 0
        self.story = []

    def wait_until_shown(self):
        """Touches the page whenever it shows a sentence in place of the game."""
        for _ in range(20):
            if self.browser.wait(SHOWN, 8):
                return
            words = self.browser.evaluate('document.querySelector("#cover p")?.textContent')
            if words:
                self.story.append(f'  reads: {words}')
                self.browser.touch((200, 200))
        raise RuntimeError(f'the page isn\'t shown: {self.story[-5:]} {self.browser.errors[-3:]}')

    def open(self):
        fault = self.luck.choice(AT_START)
        self.story.append(f'opened with {fault or "nothing"}')
        self.browser.open(self.address, script=f'{FAULTS} if (!sessionStorage.isLater) {{ {fault} }} sessionStorage.isLater = true;')
        self.wait_until_shown()

    def count_gems(self):
        for _ in range(50):
            gems = self.read(self.value)
            if gems is not None:
                return int(str(gems).replace(',', ''))
            self.drive('wait 0.2')
        raise RuntimeError('the gems can\'t be read')

    def listen(self):
        while self.read('MessageBox.shown') is True:
            self.drive('wait 1')  # it may only be coming
            if self.read('MessageBox/Container/Panel/Banner/Text.Text') == 'Saved game':
                self.is_told = True
                self.told += 1
                self.story.append(f'  reads: {self.read("MessageBox/Container/Panel/Message.Text")}')
            self.drive('call MessageBox.OnOKClick; wait 1')

    def judge(self):
        """False if gems are missing without a word."""
        gems, safe = self.count_gems(), max((gems for when, gems in self.seen if when <= self.end - SECONDS), default=0)
        self.listen()
        is_lost = gems < safe
        self.lost += is_lost
        self.story.append(f'  {gems} gems, of {safe}{", told" if self.is_told else ""}')
        is_fine = not is_lost or self.is_told
        self.seen, self.is_told = [(0, gems)], False
        return is_fine

    def play(self):
        for _ in range(self.luck.randint(1, 4)):
            fault = self.luck.choice(IN_PLAY)
            if fault:
                self.story.append(f'  {fault}')
                self.browser.evaluate(f'{fault}, 0')
            self.drive(self.gift)
            self.seen.append((time.monotonic(), self.count_gems()))
            self.browser.evaluate(f'new Promise(done => setTimeout(done, {self.luck.choice([0, 100, 500, 1500, 5000])}))')
            self.listen()

    def leave(self):
        how = self.luck.choice(['closed', 'closed', 'loaded again', 'killed', 'aborted'])
        self.story.append(f'  {how}')
        self.end = time.monotonic()
        if how in ('closed', 'killed'):
            self.browser.close_page() if how == 'closed' else self.browser.kill()
            if how == 'killed':
                self.browser = Browser(self.profile, density=0.5)
            return self.open()
        self.browser.evaluate('window.isOld = true, ' + ('location.reload()' if how == 'loaded again' else 'setTimeout(() => abort("no memory"))'))
        self.wait_until_shown()


def check_starts(name, play, count, seed):
    server, port = serve(name)
    visits = Visits(name, f'http://127.0.0.1:{port}/{name}/', random.Random(seed))
    try:
        play(Game(visits.browser, visits.address))  # past the first lessons
        visits.browser.close_page()
        visits.open()
        start = 0
        while start < count:
            start += 1
            visits.play()
            visits.leave()
            if not visits.judge():
                break
        else:
            start = 0
        expect(not start, f'{count} starts with failing storage, {visits.lost} with something missing, {visits.told} sentences')
        if start:
            print(f'start {start} of seed {seed}:', *visits.story[-40:], sep='\n')
    finally:
        server.terminate()
        visits.browser.end()
        shutil.rmtree(visits.profile, ignore_errors=True)
