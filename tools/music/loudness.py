#!/usr/bin/env python3
"""Tells how loud a recorded game is: music, effects and both, what sounds how often, and what drowns what.

    ./play --headless --do "seed 3; record ../tape; stage 14-2; wait 60; record"
    python3 tools/music/loudness.py ../tape            --from 10 --to 40 for a part of it

Effects should be at most 3 dB louder than the music, no moment above -13 LUFS, nothing heard more than twice a
second. Needs Debian's python3-numpy and python3-scipy.
"""
import argparse
import collections
import os
import re

import numpy as np
from scipy import signal

RATE = 44100


def weighting():
    """How the ear hears: less of the deep, more of the bright (ITU-R BS.1770)."""
    k, q = np.tan(np.pi * 1681.974 / RATE), 0.70718
    high = 10 ** (4 / 20)
    band = high ** 0.49967
    a0 = 1 + k / q + k * k
    shelf = ([(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0],
             [1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0])
    k, q = np.tan(np.pi * 38.1355 / RATE), 0.50033
    a0 = 1 + k / q + k * k
    deep = [1, -2, 1], [1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0]
    return np.vstack([signal.tf2sos(*shelf), signal.tf2sos(*deep)])


def loudness(samples, seconds=0.4):
    """In LUFS, for each window, four of which overlap."""
    power = (signal.sosfilt(weighting(), samples, axis=0) ** 2).sum(1)
    size = min(int(seconds * RATE), len(power))
    sums = np.concatenate([[0], np.cumsum(power)])
    starts = np.arange(0, len(power) - size + 1, max(size // 4, 1))
    return -0.691 + 10 * np.log10((sums[starts + size] - sums[starts]) / size + 1e-12)


def average(windows):
    def mean(values):
        return 10 * np.log10(np.mean(10 ** (values / 10))) if len(values) else -99
    heard = windows[windows > -70]
    return mean(heard[heard > mean(heard) - 10])


def small_speaker(samples):
    return signal.sosfilt(signal.butter(2, 600, "highpass", fs=RATE, output="sos"), samples, axis=0)


def main():
    arguments = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    arguments.add_argument("folder")
    arguments.add_argument("--from", dest="start", type=float, default=0)
    arguments.add_argument("--to", dest="end", type=float, default=1e6)
    wanted = arguments.parse_args()

    def read(name):
        samples = np.fromfile(os.path.join(wanted.folder, name), np.float32, offset=44).reshape(-1, 2).astype(float)
        return samples[int(wanted.start * RATE):int(min(wanted.end * RATE, len(samples)))]

    tapes = {name: read(name + ".wav") for name in ("all", "music", "effects")}
    length = len(tapes["all"]) / RATE
    windows = {name: loudness(samples) for name, samples in tapes.items()}
    for name, samples in tapes.items():
        loudest = windows[name].argmax()
        print(f"{name:8} {average(windows[name]):6.1f} LUFS, loudest {windows[name][loudest]:6.1f} at "
              f"{wanted.start + loudest * 0.1:.1f} s; on a small speaker {average(loudness(small_speaker(samples))):6.1f}")
    above = average(windows["effects"]) - average(windows["music"])
    louder = np.mean(windows["effects"] > windows["music"])
    print(f"effects are {above:+.1f} dB above the music on average, and louder than it {louder:.0%} of the time")

    times = collections.defaultdict(list)
    with open(os.path.join(wanted.folder, "starts.tsv"), encoding="utf-8") as starts:
        for line in list(starts)[1:]:
            seconds, sound, _, heard = line.split()
            if heard == "yes" and wanted.start <= float(seconds) < wanted.end:
                times[re.sub(r"_\d$", "", sound)].append(float(seconds))
    print("\nsound              a minute  most in a second")
    for sound, at in sorted(times.items(), key=lambda entry: -len(entry[1])):
        most = max(sum(1 for other in at if start <= other < start + 1) for start in at)
        print(f"{sound:18} {60 * len(at) / length:8.1f}  {most}{'  too many' if most > 2 else ''}")


if __name__ == "__main__":
    main()
