"""Songs: tunes, accompaniments and second voices, played by people who are never quite on time."""
import functools
import re

import numpy as np

from instruments import (RATE, band, fade, fall, full, high, hz, low, mix, noise, pitch, pop, puff, rng, thump,
                         tilt, wood)

PEAK = 10 ** (-3 / 20)  # -3 dB
LOUDNESS = -20  # of every song

# Tunes are in ABC letters with two sharps: C to B is the octave of middle C (F and C are sharp), c to b the next,
# , and ' go further. A number counts eighths, / halves, z rests, ^ raises, = takes the sharp away.

DRUMS = {
    # frame drum, big drum, rim of a hand drum, brush, shaker, wood block, sleigh bells, finger snap
    "d": lambda: mix((0, 1, thump(165, 88, .34, 40)), (0, .25, puff(500, .05))),
    "h": lambda: mix((0, 1, thump(130, 62, .6, 40)), (0, .3, puff(350, .1))),
    "t": lambda: mix((0, .7, pop(540, 430, .08)), (0, .5, puff(1700, .035))),
    "b": lambda: .6 * full(fade(fall(low(high(noise(.16), 900), 4500), .17), .006, .03)),
    "s": lambda: .4 * full(fade(low(high(noise(.07), 4200), 9000), .022, .045)),
    "w": lambda: .8 * wood("D5"),
    "j": lambda: .35 * full(fall(mix((0, 1, band(noise(.2), 6800, 4)), (.004, .6, band(noise(.2), 5200, 5))), .2)),
    "k": lambda: .7 * mix((0, .5, puff(1500, .025)), (.011, 1, puff(1900, .05))),
}


@functools.lru_cache(None)
def note(instrument, key, length, loud):
    return DRUMS[instrument]() if key is None else instrument(pitch(key), length, loud)


def read(text, bar):
    """Turns a tune into (start, length, key) in eighths, checking every bar's length."""
    at, notes = 0, []
    for i, measure in enumerate(text.replace("\n", " ").strip(" |").split("|")):
        for mark, name, octave, count, half in re.findall(r"([=^]?)([A-Ga-gz])([',]*)(\d*)(/?)", measure):
            length = int(count or 1) / (2 if half else 1)
            if name != "z":
                key = {"c": 61, "d": 62, "e": 64, "f": 66, "g": 67, "a": 69, "b": 71}[name.lower()]
                key += 12 * (name.islower() + octave.count("'") - octave.count(",")) + {"^": 1, "=": -1, "": 0}[mark]
                notes.append((at, length, key))
            at += length
        assert at == (i + 1) * bar, f"bar {i + 1} of the tune has {at - i * bar} eighths: {measure}"
    return notes


class Song:
    """A loop. Whatever rings past its end is heard at its beginning."""

    def __init__(self, tempo, chords, bar=8, swing=0.):
        self.eighth, self.bar, self.swing, self.chords = 30 / tempo, bar, swing, chords.split()
        self.size = round(len(self.chords) * bar * self.eighth * RATE)
        self.near, self.far, self.notes = np.zeros((2, self.size)), np.zeros(self.size), []

    def put(self, instrument, key, at, length, loud, gain, side, far):
        """One note, played by a human: never quite on time, never quite as loud as the last."""
        accent = 1 if at % self.bar == 0 else .93 if at % 4 == 0 else .86 if at % 2 == 0 else .8
        level = round(min(1, max(.2, loud * accent + rng.normal(0, .03))) * 16) / 16
        x = note(instrument, key, round(length * self.eighth, 2), level)
        if key is None:
            x = x * level
        at += self.swing * (at % 2 == 1)
        where = (int((at * self.eighth + .012 + rng.normal(0, .0035)) * RATE) + np.arange(len(x))) % self.size
        self.near[0][where] += gain * np.cos((side + 1) * np.pi / 4) * x
        self.near[1][where] += gain * np.sin((side + 1) * np.pi / 4) * x
        self.far[where] += gain * far * x

    def tones(self, at):
        """The chord at a moment: pitch classes with the bass note first."""
        halves = self.chords[int(at // self.bar) % len(self.chords)].split("+")
        name = halves[int(at % self.bar * len(halves) / self.bar)]
        root, minor, seventh, under = re.fullmatch(r"([A-G]#?)(m?)(7?)(?:/([A-G]#?))?", name).groups()
        step = lambda n: round(12 * np.log2(hz(n + "4") / hz("C4"))) % 12
        notes = [(step(root) + i) % 12 for i in (0, 3 if minor else 4, 7, 10)[:4 if seventh else 3]]
        return (step(under) if under else notes[0]), notes

    def tune(self, instrument, text, first, loud=.75, gain=1., side=0., far=.3, up=0, short=1.):
        """A written tune, from bar `first` on; phrases of four bars swell and ebb."""
        for at, length, key in read(text, self.bar):
            swell = .1 * np.sin(np.pi * (at / self.bar % 4) / 4)
            at += (first - 1) * self.bar
            self.put(instrument, key + up, at, length * short, loud - .05 + swell, gain, side, far)
            self.notes.append((at, length, key + up))

    def back(self, instrument, pattern, bars, loud=.6, gain=1., side=0., far=.25, low=50):
        """An accompaniment, one sign per eighth (or finer): r root, f fifth, o octave, t third
        of the bass; 0 1 2 notes of the chord from below, x all; letters of DRUMS in capitals."""
        chord, width = None, self.bar / len(pattern)
        for bar in range(bars[0] - 1, bars[1]):
            for i, sign in enumerate(pattern):
                if sign == ".":
                    continue
                at = bar * self.bar + i * width
                if sign.isupper():
                    self.put(sign.lower(), None, at, 0, loud, gain, side, far)
                    continue
                rest = len(pattern[i + 1:]) - len(pattern[i + 1:].lstrip("."))
                bottom, notes = self.tones(at)
                if sign in "rfot":
                    root = 38 + (bottom - 38) % 12
                    fifth = 7 if (bottom + 7) % 12 in notes else 8 if (bottom + 8) % 12 in notes else 9
                    third = next(k for k in (3, 4, 5, 6) if (bottom + k) % 12 in notes)
                    keys = [root + {"r": 0, "f": fifth, "o": 12, "t": third}[sign]]
                    keys = [k - 12 if k > 52 else k for k in keys]
                else:
                    chord = self.near_chord(chord, notes[-3:] if len(notes) > 3 else notes, low)
                    keys = chord if sign == "x" else [chord[int(sign) % 3] + 12 * (int(sign) // 3)]
                for k in keys:
                    self.put(instrument, k, at, (rest + 1) * width, loud, gain / len(keys) ** .5, side, far)

    @staticmethod
    def near_chord(before, notes, low):
        """The position of a chord that is reached with the least movement."""
        places = []
        for i in range(3):
            first = low + (notes[i] - low) % 12
            second = first + (notes[(i + 1) % 3] - first) % 12
            third = second + (notes[(i + 2) % 3] - second) % 12
            places += [[first, second, third], [first - 12, second - 12, third - 12]]
        aim = before or [low + 3, low + 7, low + 11]
        return min(places, key=lambda p: sum(abs(a - b) for a, b in zip(p, aim))
                   + 2 * max(0, low - p[0]) + 2 * max(0, p[2] - low - 19))

    def sung(self, at):
        """The tune's note at a moment."""
        return next((key for start, length, key in self.notes if start <= at < start + length), None)

    def answer(self, instrument, bars, low, loud=.6, gain=1., side=0., far=.35):
        """A second voice under the tune by the rules of counterpoint: chord notes on strong beats,
        small steps, against the tune's direction, no parallel fifths or octaves, thirds joined up."""
        half = 4 if self.bar == 8 else self.bar
        spots = range((bars[0] - 1) * self.bar, bars[1] * self.bar, half)

        def parallel(top, bottom, at, next_at):
            """Do both voices move, from one fifth or octave to the next?"""
            a, b = self.sung(at), self.sung(next_at)
            return bool(a and b and a != b and top != bottom and (a - top) % 12 == (b - bottom) % 12 in (0, 7))

        best = {None: (0, [])}
        for at in spots:
            tune = [self.sung(at + i) or 90 for i in range(half)]
            reach = {}
            for key in (k for k in range(low, low + 16) if k % 12 in self.tones(at)[1]):
                alone = {0: 4, 7: 1.5, 5: 2, 6: 1.5, 3: 0, 4: 0, 8: 0, 9: 0}.get((tune[0] - key) % 12, 4)
                alone += 8 * (min(tune) - key < 3) + .12 * abs(key - low - 7)

                def cost(last):
                    if last is None:
                        return alone
                    move, rise = key - last, tune[0] - (self.sung(at - half) or tune[0])
                    return (alone + (2, .2, 0, .6, .8, 2, 4, 4, 10)[min(abs(move), 8)] + .8 * (move * rise > 0)
                            + 20 * parallel(last, key, at - half, at))
                reach[key] = min(((total + cost(last), path + [key]) for last, (total, path) in best.items()),
                                 key=lambda b: b[0])
            best = reach
        path = min(best.values(), key=lambda b: b[0])[1]
        written, short = [], 1 if self.bar == 8 else 2
        for at, key, after in zip(spots, path, path[1:] + [path[-1]]):
            late = at + half - short
            between = [k for k in range(min(key, after) + 1, max(key, after)) if k % 12 in (1, 2, 4, 6, 7, 9, 11)
                       and ((self.sung(late) or k) - k) % 12 not in (1, 2, 10, 11)
                       and not parallel(k, after, late, at + half)]
            join = len(between) == 1 and abs(key - after) < 5
            written.append((at, half - short * join, key))
            if join:
                written.append((late, short, between[0]))
        for at, length, key in written:
            self.put(instrument, key, at, length * .97, loud, gain, side, far)
        return written

    def finish(self):
        """Adds the hall and brings the song to the loudness of all music."""
        t = np.arange(int(2.2 * RATE)) / RATE
        walls = rng.standard_normal((2, len(t))) * (np.exp(-t * 6.9 / 1.9) * np.minimum(1, t / .02))
        walls = low(high(walls, 220), 3800)
        walls /= np.sqrt((walls ** 2).sum(1, keepdims=True))
        hall = np.fft.irfft(np.fft.rfft(self.far) * np.fft.rfft(walls, self.size), self.size)
        x = low(high(self.near + hall, 45, loop=True), 13000, loop=True)
        x = tilt(tilt(x, 90, .75, loop=True), 5000, 1.6, .5, loop=True)
        heard = high(x, 150, loop=True)
        x *= 10 ** (LOUDNESS / 20) / np.sqrt((heard ** 2).mean())
        return PEAK * np.tanh(x / PEAK)
