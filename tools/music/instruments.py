"""Instruments, made of nothing but numbers. Each takes (frequency, seconds held, loudness 0..1); louder is also
brighter."""
import zlib

import numpy as np

RATE = 44100
TURN = 2 * np.pi
rng = np.random.default_rng(0)  # begun anew with each song


def begin(name):
    """The same song always sounds the same."""
    rng.bit_generator.state = np.random.default_rng(zlib.crc32(name.encode())).bit_generator.state


def hz(note):
    """The frequency of a note such as "F#5"."""
    step = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}[note[0]]
    return pitch(12 * int(note[-1]) + 12 + step + note.count("#"))


def pitch(key):
    """The frequency of a piano key; 69 is the A of 440 Hz."""
    return 440 * 2 ** ((key - 69) / 12)


def clock(length):
    return np.arange(round(length * RATE)) / RATE


def slide(length, start, end, time):
    """From start towards end, fast at first; most of the way after `time`."""
    return end + (start - end) * np.exp(-2 * clock(length) / time)


def fade(x, attack, release):
    """Soft start and end."""
    x = np.array(x, float)
    for side, time in ((x, attack), (x[::-1], release)):
        n = min(len(x), int(time * RATE))
        side[:n] *= .5 - .5 * np.cos(np.pi * np.arange(n) / max(n, 1))
    return x


def fall(x, time):
    """Dies away; silent (-60 dB) after `time`."""
    return x * np.exp(-6.9 * np.arange(len(x)) / RATE / time)


def full(x):
    return x / max(np.abs(x).max(), 1e-9)


def mix(*layers):
    """Adds (second, loudness, sound) layers."""
    out = np.zeros(max(int(at * RATE) + len(x) for at, _, x in layers))
    for at, loud, x in layers:
        out[int(at * RATE):int(at * RATE) + len(x)] += loud * x
    return out


def analog(x, response, loop=False):
    """Filters x by the response of an analog circuit at s = j * frequency."""
    n = x.shape[-1] if loop else x.shape[-1] + RATE // 4
    s = 1j * np.fft.rfftfreq(n, 1 / RATE)
    return np.fft.irfft(np.fft.rfft(x, n) * response(s), n)[..., :x.shape[-1]]


def low(x, freq, q=.7, loop=False):
    return analog(x, lambda s: 1 / (1 + s / freq / q + (s / freq) ** 2), loop)


def high(x, freq, q=.7, loop=False):
    return analog(x, lambda s: (s / freq) ** 2 / (1 + s / freq / q + (s / freq) ** 2), loop)


def band(x, freq, q=1.5):
    return analog(x, lambda s: s / freq / q / (1 + s / freq / q + (s / freq) ** 2))


def tilt(x, freq, gain, q=.8, loop=False):
    """Raises or lowers the surroundings of one frequency."""
    return analog(x, lambda s: (1 + gain * s / freq / q + (s / freq) ** 2)
                  / (1 + s / freq / q + (s / freq) ** 2), loop)


def noise(length):
    return rng.standard_normal(round(length * RATE))


def tone(freq, length, harmonics=(1,)):
    """A steady or sliding note from the strengths of its harmonics."""
    turns = np.cumsum(np.full(round(length * RATE), freq) / RATE)
    top = int(16000 / np.max(freq))
    x = np.arange(2049) / 2048
    cycle = sum(s * np.sin(TURN * k * x) for k, s in enumerate(harmonics[:max(top, 1)], 1))
    return np.interp(turns % 1, x, cycle)


def ring(freq, length, table):
    """A struck body: (pitch ratio, strength, seconds to silence) for each partial."""
    t = clock(length)
    return sum(s * np.sin(TURN * freq * r * t) * np.exp(-6.9 * t / d)
               for r, s, d in table if freq * r < 15000)


def pop(start, end, time):
    """A round drop or thump: a sine that slides while it dies away."""
    return fade(fall(tone(slide(time, start, end, time * .5), time, (1, .25, .08)), time * 1.1), .001, .01)


def thump(start, end, time, floor=130):
    """A blow with body; its overtones also reach small speakers."""
    return .75 * full(high(np.tanh(2.5 * pop(start, end, time)), floor))


def wood(note, time=.11):
    """A dry knock on a small block."""
    f = hz(note) if isinstance(note, str) else note
    return fade(ring(f, time, [(1, 1, time), (2.75, .3, time * .5), (5.4, .12, time * .25)]), .0008, .02)


def puff(freq, time, q=1.):
    """A short burst of coloured noise."""
    return full(fade(fall(band(noise(time), freq, q), time * 1.1), .001, .005))


def string(freq, length, loud, last, soft, spot=.22):
    """A plucked string that rings for `last` seconds; high harmonics die first."""
    table = [(k * (1 + .00006 * k * k), abs(np.sin(np.pi * k * spot)) / k * np.exp(-k * soft * (1.4 - loud)),
              last / (1 + .13 * k)) for k in range(1, 36) if k * freq < 9000]
    x = ring(freq, min(length + .12, last), table)
    return loud * fade(mix((0, 1, full(x)), (0, .10 * loud, puff(min(freq * 4, 2500), .012))), .0015, .1)


def harp(freq, length, loud=.7):
    return string(freq, length + .8, loud, 2.2 * (300 / freq) ** .3, .22, .4)


def guitar(freq, length, loud=.7):
    return string(freq, length, loud, 2.0 * (250 / freq) ** .4, .13)


def pizzicato(freq, length, loud=.7):
    return string(freq, .3, loud, .55 * (250 / freq) ** .4, .2, .3)


def oud(freq, length, loud=.7):
    twin = [string(freq * d, length, loud, 1.3 * (250 / freq) ** .3, .09, .15) for d in (.9988, 1.0012)]
    return mix((0, .6, twin[0]), (.004, .5, twin[1]))


def bass(freq, length, loud=.7):
    x = string(freq, length, loud, 1.8, .2, .3)
    return .9 * np.tanh(1.6 * x)          # adds the overtones that small speakers need


def celesta(freq, length=.3, loud=.7):
    x = ring(freq, 1.5, [(1, 1, 1.5), (2, .12, .9), (3, .05, .5), (4, .16 * loud, .3), (7.1, .04 * loud, .08)])
    return loud * fade(x, .002, .3) * .8


def glass(freq, length, loud=.7):
    x = ring(freq, length, [(1, 1, length), (2.32, .35, length * .6), (4.25, .2 * loud, length * .35),
                            (6.63, .1 * loud, length * .2)])
    return loud * fade(x, .001, length * .3) * .7


def marimba(freq, length=.3, loud=.7):
    x = ring(freq, .5, [(1, 1, .55 * (400 / freq) ** .4), (3.93, .22 * loud, .12), (9.2, .06 * loud, .04)])
    return loud * fade(mix((0, 1, x), (0, .08, puff(900, .01))), .001, .1) * .85


def breath(freq, length, loud, harmonics, attack=.05, release=.09, shake=.004):
    """A blown or bowed note; its vibrato comes in late."""
    length += release
    t = clock(length)
    late = np.clip((t - .22) / .3, 0, 1)
    wave = np.sin(TURN * 5.1 * t + rng.uniform(0, 6))
    x = tone(freq * (1 + shake * late * wave - .006 * np.exp(-t / .02)), length, harmonics)
    return .5 * loud * fade(full(x) * (1 + .08 * late * wave), attack, release)


def flute(freq, length, loud=.7):
    x = breath(freq, length, loud, (1, .34 * loud, .16 * loud, .05 * loud, .03 * loud))
    air = band(noise(len(x) / RATE), min(2 * freq, 2400), 1)
    return x + fade(full(air), .02, .09) * .022 * loud


def clarinet(freq, length, loud=.7):
    return breath(freq, length, loud, (1, .03, .42, .05, .2 * loud, .04, .12 * loud, .02, .05 * loud), .04, .08, .002)


def bassoon(freq, length, loud=.7):
    shape = [.25 + np.exp(-((k * freq - 480) / 260) ** 2) + .3 * np.exp(-((k * freq - 1150) / 300) ** 2)
             for k in range(1, 24)]
    return breath(freq, length, loud, [s / k ** .6 * np.exp(-k * .12) for k, s in enumerate(shape, 1)], .03, .07, .002)


def horn(freq, length, loud=.7):
    dark, light = ([np.exp(-k * d) for k in range(14)] for d in (1.1, .5))
    a, b = (breath(freq, length, loud, h, .07, .14, 0) for h in (dark, light))
    return a + (b - a) * np.minimum(1, np.arange(len(a)) / RATE / .12) * loud * .6


def strings(freq, length, loud=.7):
    """A small string section."""
    reach = 2600 / freq
    shape = [1 / k / (1 + (k / reach) ** 2) for k in range(1, 26)]
    return sum(breath(freq * d, length, loud * .4, shape, .22, .4, .003) for d in (.9965, 1, 1.0032))


def choir(freq, length, loud=.7):
    """Soft voices singing "ah"."""
    mouth = ((700, 1), (1150, .5), (2700, .12))
    shape = [sum(g / (1 + ((k * freq - f) / 130) ** 2) for f, g in mouth) + .3 / k ** 2 for k in range(1, 24)]
    return sum(breath(freq * d, length, loud * .4, shape, .18, .4, .006) for d in (.996, 1, 1.004))
