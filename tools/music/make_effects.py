#!/usr/bin/env python3
"""Makes the effects of both games, as OGG files in their sounds:

    python3 tools/music/make_effects.py                 all of them, in a minute
    python3 tools/music/make_effects.py coin hit_       only names that begin so

Every tuned sound is in D major or B minor, the key of all the music. `loudness.py` tells how they sound together.
Needs Debian's python3-numpy and vorbis-tools.
"""
import glob
import os
import subprocess
import sys
from concurrent.futures import ProcessPoolExecutor

import numpy as np

import battle_effects  # noqa: F401  (they list themselves)
import instruments
import screen_effects  # noqa: F401
from effect_parts import SOUNDS
from instruments import RATE, fade, full, high, low, tilt

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "assets")
PEAK = 10 ** (-3 / 20)  # -3 dB

# How loud each group is, in dB: the loudest tenth of a second, as a phone gives it.
LOUDNESS = {"interface": -14.5, "crafting": -11, "rewards": -11.5, "shots": -12.5, "hits": -13.5, "events": -12,
            "towers": -13}
LOST = 3  # dB that a phone's small speaker may take from a sound


def loudness(x):
    """The loudest tenth of a second, weighed like an ear at a phone's small speaker."""
    heard = tilt(high(np.pad(x, round(.1 * RATE)), 220), 3000, 1.4)
    energy = np.concatenate(([0], np.cumsum(heard ** 2)))
    n = round(.1 * RATE)
    return 10 * np.log10((energy[n:] - energy[:-n]).max() / n + 1e-12)


def with_overtones(x):
    """Deep sounds are bent until enough of them lies where a small speaker reaches."""
    def lost(y):
        return 10 * np.log10(np.sum(y ** 2) / np.sum(high(y, 600) ** 2))
    y, deep = x, full(low(x, 700))
    for strength in np.arange(.1, 3, .1):
        if lost(y) <= LOST:
            break
        y = x + strength * np.abs(x).max() * low(high(np.tanh(5 * deep) - deep, 900), 3200)
    return y


def even(x, target):
    """Makes x as loud as its group with its peak at -3 dB: weak sounds are saturated,
    which also makes them chunkier; strong ones get a clearer attack and a lighter tail."""
    n = int(.012 * RATE)
    shape = np.sqrt(np.convolve(x ** 2, np.hanning(n) / n, "same"))
    shape = np.maximum(shape / shape.max(), .03)
    weak, strong = -1, 1.4
    for _ in range(14):
        p = (weak + strong) / 2
        y = full(x * shape ** (1.2 * p if p > 0 else .25 * p))
        y = PEAK * full(np.tanh((1.2 - 4 * min(p, 0)) * y))
        weak, strong = (p, strong) if loudness(y) > target else (weak, p)
    return y


def finish(x, group, often):
    x = high(x, 70)
    if often:  # mild between 2 and 4 kHz, and short
        x = low(tilt(x, 2900, .45), 7500)[:int(.34 * RATE)]
    x = even(fade(with_overtones(x), .0008, .03), LOUDNESS[group])
    loud = np.nonzero(np.abs(x) > .004)[0]
    x = x[max(loud[0] - 20, 0):loud[-1] + 1]
    x = fade(x, .0015, min(.05, len(x) / RATE / 3))
    return full(x - x.mean() * np.hanning(len(x)) * 2) * PEAK


def write(name, x):
    """Encoding shifts the peaks of short sounds a little, so they are decoded again and corrected; the best try
    is kept."""
    beside = glob.glob(os.path.join(ASSETS, "*", "sounds", name + ".ogg"))
    path = beside[0] if beside else name + ".ogg"  # a new one has to be put where it belongs

    def peak(gain):
        subprocess.run(["oggenc", "-Q", "-r", "-B", "16", "-C", "1", "-R", str(RATE), "-s", "1", "-q", "3", "-o", path,
                        "-"], input=np.round(x * gain * 32767).astype("<i2").tobytes(), check=True)
        heard = subprocess.run(["oggdec", "-Q", "-R", "-o", "-", path], capture_output=True, check=True).stdout
        return np.abs(np.frombuffer(heard, "<i2").astype(float)).max() / 32767

    tries, gain = [], 1.
    for _ in range(8):
        error = PEAK / peak(gain)
        tries.append((abs(error - 1), gain))
        if tries[-1][0] < .015:
            break
        gain *= error ** .8
    if min(tries) != tries[-1]:
        peak(min(tries)[1])
    return path


def make(name):
    instruments.begin(name)
    function, take, group, often = SOUNDS[name]
    return write(name, finish(function() if take is None else function(take), group, often))


def main():
    wanted = [name for name in SOUNDS if not sys.argv[1:] or name.startswith(tuple(sys.argv[1:]))]
    with ProcessPoolExecutor() as workers:
        for path in workers.map(make, wanted):
            print(os.path.relpath(path))


if __name__ == "__main__":
    main()
