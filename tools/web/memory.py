#!/usr/bin/env python3
"""Plays a built page for an hour and tells what memory it takes meanwhile: tools/web/memory.py quillora|tarnholm [MINUTES]"""
import shutil, sys, tempfile, threading, time

from browser import Browser, Game
from frames import PLAY, WATCH
from serve import open_server

WHERE = {'quillora': 'Progress', 'tarnholm': 'Ribbon/Text.Text'}
name, minutes = sys.argv[1], int(sys.argv[2]) if len(sys.argv) > 2 else 60
server = open_server()
threading.Thread(target=server.serve_forever, daemon=True).start()
folder = tempfile.mkdtemp(prefix='page-')
browser = Browser(folder)
try:
    game = Game(browser, f'http://127.0.0.1:{server.server_port}/{name}/', script=WATCH)
    # What the program has taken from its memory; scripts and files come on top of that.
    print(' minute   in use  program  scripts    files  pages of pictures  where', flush=True)
    for minute in range(minutes + 1):
        browser.ask('HeapProfiler.collectGarbage')
        stats, heap = game.read('stats'), browser.ask('Runtime.getHeapUsage')
        program = browser.evaluate('Module.HEAPU8.length')
        megabytes = [stats['Megabytes'], program / 2**20, heap['usedSize'] / 2**20, heap['backingStorageSize'] / 2**20]
        print(f'{minute:7}', *(f'{value:5.0f} MB' for value in megabytes), f'{stats["AtlasPages"]:18}  {game.read(WHERE[name])}', flush=True)
        if minute < minutes:
            PLAY[name](game, 1 + (minute >= minutes / 2), time.monotonic() + 60)
    if browser.errors:
        print(*browser.errors, sep='\n')
finally:
    browser.end()
    shutil.rmtree(folder, ignore_errors=True)
