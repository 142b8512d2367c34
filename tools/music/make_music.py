#!/usr/bin/env python3
"""Makes the battles' music, as OGG files in assets/game/sounds:

    python3 tools/music/make_music.py                 all songs, in about a minute
    python3 tools/music/make_music.py music_castle    only this one

Needs Debian's python3-numpy and vorbis-tools.
"""
import os
import subprocess
import sys
from concurrent.futures import ProcessPoolExecutor

import numpy as np

import first_songs
import instruments
import land_songs
import song

FOLDER = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "assets", "game", "sounds")
# A land's own song is heard for a day or two, the others for weeks: these are stored better.
QUALITIES = {first_songs: 2, land_songs: 0}
SONGS = {name: module for module in QUALITIES for name in vars(module) if name.startswith("music_")}


def make(name):
    instruments.begin(name)
    song.note.cache_clear()
    sound = getattr(SONGS[name], name)()
    samples = np.round(sound.T * 32767).astype("<i2").tobytes()
    subprocess.run(["oggenc", "-Q", "-r", "-B", "16", "-C", "2", "-R", str(instruments.RATE), "-s", "1", "-q",
                    str(QUALITIES[SONGS[name]]), "-o", os.path.join(FOLDER, name + ".ogg"), "-"],
                   input=samples, check=True)
    return name


if __name__ == "__main__":
    with ProcessPoolExecutor(int(os.environ.get("JOBS", os.cpu_count()))) as workers:
        for done in workers.map(make, sys.argv[1:] or SONGS):
            print(done)
