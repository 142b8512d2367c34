"""What effects are made of besides instruments, and the list of them all."""
import numpy as np

from instruments import (RATE, TURN, band, clock, fade, fall, full, glass, high, hz, low, mix, noise, puff,
                         ring, rng, tone)

SOUNDS = {}  # name: (function, take, group, often)


def sound(group, takes=0, often=False):
    """Files a function's result under its name. Sounds heard often are kept short
    and mild. With takes, the function gets 0, 1, 2 and writes name_1, name_2, name_3."""
    def note_down(make):
        for k in range(takes) or [None]:
            SOUNDS[make.__name__ + (f"_{k + 1}" if takes else "")] = (make, k, group, often)
        return make
    return note_down


BEND = (1, .93, 1.07)  # how the three takes of a sound differ in pitch


def line(length, *points):
    """Straight lines through (second, value) points."""
    return np.interp(clock(length), *zip(*points))


def sweep(x, freqs, q=1.5):
    """A band filter whose frequency moves."""
    out, a, b = np.empty(len(x)), 0., 0.
    for i, (v, g) in enumerate(zip(x.tolist(), np.tan(np.pi * freqs / RATE).tolist())):
        mid = (a + g * (v - b)) / (1 + g * (g + 1 / q))
        bottom = b + g * mid
        a, b = 2 * mid - a, 2 * bottom - b
        out[i] = mid
    return out


def fm(freq, length, ratio, depth):
    """One sine bends another: glass, metal, sparks."""
    t = np.cumsum(np.full(round(length * RATE), freq) / RATE)
    return np.sin(TURN * t + depth * np.sin(TURN * ratio * t))


def whoosh(length, *freqs, q=1.5, top=.4):
    """Air rushing past; loudest at the `top` of its length."""
    path = np.exp(np.interp(clock(length), np.linspace(0, length, len(freqs)), np.log(freqs)))
    swell = line(length, (0, 0), (length * top, 1), (length, 0)) ** 1.5
    return full(sweep(noise(length), path, q) * swell)


def crackle(length, count, freq=1800):
    """Small random snaps, thinning out."""
    return full(mix(*((length * .85 * rng.random() ** 1.5, rng.uniform(.2, 1),
                       puff(freq * rng.uniform(.6, 1.5), .012)) for _ in range(count))))


def creak(length, *rates):
    """Old wood: irregular ticks, heard through a plank."""
    path = np.interp(clock(length), np.linspace(0, length, len(rates)), rates)
    path = path * (1 + .25 * low(noise(length), 12) * 40)
    ticks = np.diff(np.floor(np.cumsum(np.clip(path, 10, 400)) / RATE), prepend=0)
    body = sum(g * band(ticks, f, 6) for f, g in ((310, 1), (620, .8), (1150, .5), (1900, .2)))
    return full(fade(body, .03, .08))


def vocal(freqs, length, formants, rough=.1):
    """A voice: buzzing cords and breath through the mouth's resonances."""
    cords = tone(freqs, length, [1 / k for k in range(1, 40)]) + rough * noise(length)
    return full(sum(g * band(cords, f, 5) for f, g in formants))


def room(x, time, amount, length=9):
    """Puts a sound into a soft-walled room; keeps `length` seconds of it."""
    walls = low(high(fall(noise(time), time), 250), 4500)
    walls[:int(.008 * RATE)] = 0
    n = len(x) + len(walls)
    echo = np.fft.irfft(np.fft.rfft(x, n) * np.fft.rfft(walls, n), n)
    return mix((0, 1, x), (0, amount * np.abs(x).max() / np.abs(echo).max(), echo))[:round(length * RATE)]


def run(instrument, notes, step, length=.5, loud=.7, hold=0):
    """Notes one after the other, slightly growing; the last one held longer."""
    notes = notes.split()
    return mix(*((i * step, .75 + .25 * i / len(notes),
                  instrument(hz(n), length + hold * (i == len(notes) - 1), loud)) for i, n in enumerate(notes)))


def chord(instrument, notes, length, loud=.7):
    return mix(*((.008 * i, 1 / len(notes.split()) ** .5, instrument(hz(n), length, loud))
                 for i, n in enumerate(notes.split())))


def sparkle(length, count, notes="D6 F#6 A6 B6 D7"):
    """Stardust: tiny bells at random, thinning out."""
    notes = notes.split()
    return mix(*((length * rng.random() ** 1.3, rng.uniform(.3, 1), glass(hz(rng.choice(notes)), .35, .4))
                 for _ in range(count)))


def coin_ring(note="D6", time=.22):
    return fade(ring(hz(note), time, [(1, 1, time), (1.5, .5, time * .8), (4.3, .28, time * .45),
                                      (6.4, .12, time * .25)]), .0008, .03) * .6
