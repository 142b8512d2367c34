#!/usr/bin/env python3
"""Puts a built game's page together: tools/web/pack.py quillora|tarnholm.

Assets are packed here, not by the web server, so that any server will do. Names tell what is in the parts: a browser that
has them never asks again, and never mixes two versions."""
import base64, gzip, hashlib, json, os, shutil, sys

FIRST_SONGS = {'music_battle', 'music_menu', 'music_meadow'}  # heard up to the first battle; the others come beside the game
SPRITES = ('ui_button_primary', 'ui_panel_dark')  # around the page's own words
ABOUT = {'quillora': 'Forge spells from a magic book, and let a small wizard fight his way through the monsters with them.',
         'tarnholm': 'Build a hill kingdom on hexagons, and hold it until the last gate of the horde has fallen.'}
COLORS = {'quillora': ('#241A50', '#3B2C7C', '#7A55E6'), 'tarnholm': ('#16386F', '#2658A9', '#3E8BEA')}  # dark to light

game = sys.argv[1]
built, page = f'build/page/{game}', os.path.dirname(__file__) + '/page'
top = 'build/page/site'  # of a server, with a folder for each game
site = f'{built}-site'  # until all is there


def find_later_songs(files):
    found = set()
    for file in files:
        if file.endswith('/AudioDatabase.json'):
            for sound in json.load(open(file))['database']:
                if sound.get('isLooping') and sound['audioClip'] not in FIRST_SONGS:
                    found.add(f'{os.path.dirname(file)}/{sound["audioClip"]}.ogg')
    return sorted(found)


def read(file):
    with open(file, 'rb') as source:
        return source.read()


def path_of(file):
    """Where the game looks for a file. The font comes from a folder of the system."""
    return file if file.startswith('assets/') else f'assets/common/fonts/{os.path.basename(file)}'


def pack_assets(files, others):
    """One file of all assets: the length of a list of [path, size], the list, then the contents. `others` are loaded on their
    own, so they are empty here."""
    contents = [b'' if file in others else read(file) for file in files]
    names = [path_of(file) for file in files] + ['assets/files.txt']  # which spares the game the browser's slow file system
    contents.append('\n'.join(name.removeprefix('assets/') for name in names).encode())
    head = json.dumps([[name, len(content)] for name, content in zip(names, contents)]).encode()
    return len(head).to_bytes(4, 'little') + head + b''.join(contents)


def add(name, content, end='bin'):
    file = f'{name}-{hashlib.sha256(content).hexdigest()[:10]}.{end}'
    with open(f'{site}/{file}', 'wb') as target:
        target.write(content)
    return {'file': file, 'bytes': len(content)}


def pack(content):
    return gzip.compress(content, 9, mtime=0)


def add_code(path):
    """Adds a file as it is, since browsers keep only such code compiled, and beside it a .gz for servers that can send that."""
    name, end = os.path.basename(path).split('.')
    content = read(path)
    code = add(name, content, end)
    with open(f'{site}/{code["file"]}.gz', 'wb') as target:
        target.write(pack(content))
    return code


shutil.rmtree(site, ignore_errors=True)
os.makedirs(site)
files = open(f'{built}-assets.txt').read().split('\n')
later = find_later_songs(files)
font = next(file for file in files if '/fonts/' in file)
parts = {'program': add_code(f'{built}.wasm'), 'script': add_code(f'{built}.js'), 'assets': add('assets', pack(pack_assets(files, [*later, font]))),
         'font': {'path': path_of(font), **add('font', read(font))}}
songs = [{'path': song, **add('song', read(song))} for song in later]
shutil.copy(f'{page}/{game}-preview.jpg', f'{site}/preview.jpg')
for size in (192, 512):
    shutil.copy(f'{page}/{game}-{size}.png', f'{site}/icon-{size}.png')
version = hashlib.sha256(json.dumps([parts, songs]).encode()).hexdigest()[:10]
values = {'GAME': game.capitalize(), 'ABOUT': ABOUT[game], 'PARTS': json.dumps(parts), 'SONGS': json.dumps(songs), 'VERSION': version,
          **dict(zip(('DARK', 'MIDDLE', 'LIGHT'), COLORS[game])),
          **{sprite: 'data:image/svg+xml;base64,' + base64.b64encode(read(f'assets/common/sprites/ui/{sprite}.svg')).decode() for sprite in SPRITES}}
scripts = {file: open(f'{page}/{file}').read() for file in ('lack.js', 'saves.js', 'pictures.js', 'device.js', 'upright.js', 'start.js')}


def fill(name, target):
    text = open(f'{page}/{name}').read()
    for mark, value in (*scripts.items(), *values.items()):
        text = text.replace(f'%{mark}%', value)
    with open(target, 'w') as file:
        file.write(text)


for name in ('worker.js', 'manifest.json', 'index.html'):
    fill(name, f'{site}/{name}')
shutil.rmtree(f'{top}/{game}', ignore_errors=True)
os.makedirs(top, exist_ok=True)
os.rename(site, f'{top}/{game}')
values['FIRST'] = next(game for game in ABOUT if os.path.exists(f'{top}/{game}'))
fill('top.html', f'{top}/index.html')
fill('top-worker.js', f'{top}/worker.js')
