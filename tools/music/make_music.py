#!/usr/bin/env python3
"""Makes the battles' music of both games, as OGG files in their sounds:

    python3 tools/music/make_music.py                      all songs, in some minutes
    python3 tools/music/make_music.py game/music_castle    only this one

Needs Debian's python3-numpy and vorbis-tools.
"""
import os
import subprocess
import sys
from concurrent.futures import ProcessPoolExecutor

import numpy as np

import first_songs
import instruments
import island_songs
import land_songs
import song

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "assets")
# A land's own song is heard for a day or two, the others for weeks: these are stored better.
SONGS = {f"{game}/{name}": (getattr(songs, name), quality)
         for songs, game, quality in ((first_songs, "game", 2), (land_songs, "game", 0), (island_songs, "hexgame", 2))
         for name in vars(songs) if name.startswith("music_")}


def make(path):
    game, name = path.split("/")
    play, quality = SONGS[path]
    instruments.begin(name)
    song.note.cache_clear()
    samples = np.round(play().T * 32767).astype("<i2").tobytes()
    subprocess.run(["oggenc", "-Q", "-r", "-B", "16", "-C", "2", "-R", str(instruments.RATE), "-s", "1", "-q",
                    str(quality), "-o", os.path.join(ASSETS, game, "sounds", name + ".ogg"), "-"],
                   input=samples, check=True)
    return path


if __name__ == "__main__":
    with ProcessPoolExecutor(int(os.environ.get("JOBS", os.cpu_count()))) as workers:
        for done in workers.map(make, sys.argv[1:] or SONGS):
            print(done)
