#!/usr/bin/env python3
"""Puts a built game's page together: tools/web/pack.py quillora|tarnholm.

Program and assets are packed here, not by the web server, so that any server will do. Their names tell what is in them:
a browser that has them never asks again, and never mixes two versions."""
import glob, gzip, hashlib, json, os, shutil, sys

game = sys.argv[1]
built, site, page = f'build/page/{game}', f'build/page/site/{game}', os.path.dirname(__file__) + '/page'


def pack_assets():
    """The length of a list of [path, size], the list, then the files."""
    places, contents = [], []
    for file in open(f'{built}-assets.txt').read().split('\n'):
        with open(file, 'rb') as source:
            contents.append(source.read())
        places.append([file if file.startswith('assets/') else f'assets/common/fonts/{os.path.basename(file)}', len(contents[-1])])
    head = json.dumps(places).encode()
    return len(head).to_bytes(4, 'little') + head + b''.join(contents)


def add(name, content):
    packed = gzip.compress(content, 9, mtime=0)
    file = f'{name}-{hashlib.sha256(packed).hexdigest()[:10]}.bin'
    with open(f'{site}/{file}', 'wb') as target:
        target.write(packed)
    return {'file': file, 'bytes': len(packed)}


shutil.rmtree(site, ignore_errors=True)
os.makedirs(site)
parts = {'program': add('program', open(f'{built}.wasm', 'rb').read()),
         'script': add('script', open(f'{built}.js', 'rb').read()),
         'assets': add('assets', pack_assets())}
for size in (192, 512):
    shutil.copy(f'{page}/{game}-{size}.png', f'{site}/icon-{size}.png')
version = hashlib.sha256(json.dumps(parts).encode()).hexdigest()[:10]
values = {'GAME': game.capitalize(), 'PARTS': json.dumps(parts), 'VERSION': version}
scripts = {file: open(f'{page}/{file}').read() for file in ('saves.js', 'pictures.js', 'device.js', 'start.js')}
for name in ('worker.js', 'manifest.json', 'index.html'):  # the page itself last: it says that all is there
    text = open(f'{page}/{name}').read()
    for mark, value in (*scripts.items(), *values.items()):
        text = text.replace(f'%{mark}%', value)
    with open(f'{site}/{name}', 'w') as target:
        target.write(text)
