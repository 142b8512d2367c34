"""The sounds of both games' battles."""
import numpy as np

from effect_parts import (BEND, chord, coin_ring, crackle, creak, line, room, run, sound, sparkle, vocal,
                          whoosh)
from instruments import (RATE, TURN, celesta, choir, clarinet, clock, fade, fall, full, glass, harp, horn, hz,
                         low, marimba, mix, noise, pizzicato, pop, puff, rng, slide, strings, thump, tone,
                         wood)


@sound("shots", 3, True)
def shot_Fire(k):
    b = BEND[k]
    return mix((0, 1, whoosh(.32, 280 * b, 1000 * b, 420 * b, q=1.1, top=.28)), (0, .8, thump(230 * b, 95, .16)),
               (.04, .25, crackle(.24, 9, 1300)))


@sound("shots", 3, True)
def shot_Lightning(k):
    jumps = np.repeat(rng.uniform(-1, 1, 60), int(.006 * RATE))[:int(.24 * RATE)]
    zap = tone(BEND[k] * slide(.24, 900, 260, .16) * 2 ** (jumps * .6), .24, [1 / n for n in range(1, 9)])
    return mix((0, .8, fall(low(zap, 2200), .26)), (0, .5, puff(1500, .05)), (0, .6, thump(420, 150, .1)),
               (.03, .35, crackle(.2, 14, 1700)))


@sound("shots", 3, True)
def shot_Ice(k):
    notes = ("B5 D6 F#6", "F#5 B5 D6", "D6 B5 F#6")[k]
    return mix((0, .9, run(lambda f, n, l: glass(f, .2, l), notes, .035, .2)),
               (0, .3, whoosh(.28, 900, 1900, 1300, top=.3)), (0, .5, pop(500, 800, .1)))


@sound("shots", 3, True)
def shot_Wind(k):
    b = BEND[k]
    return mix((0, 1, whoosh(.33, 380 * b, 1250 * b, 620 * b, q=3.5, top=.2)),
               (.02, .4, whoosh(.28, 700 * b, 1700 * b, 900, q=2, top=.3)), (0, .25, pop(260, 420, .12)))


@sound("shots", 3, True)
def shot_None(k):
    b = BEND[k]
    return mix((0, 1, fall(tone(slide(.22, 880 * b, 330 * b, .13), .22, (1, .2, .1)), .24)), (0, .4, puff(900, .07)),
               (0, .4, thump(300, 150, .1)))


@sound("hits", 3, True)
def hit_Fire(k):
    b = BEND[k]
    return mix((0, 1, thump(330 * b, 110, .2)), (0, 1, fall(low(noise(.33), 1100 * b), .32)),
               (0, .4, puff(1200, .06)), (.04, .35, crackle(.26, 12, 1200)))


@sound("hits", 3, True)
def hit_Lightning(k):
    flicker = np.repeat(rng.uniform(-1, 1, 40), 441)[:round(.22 * RATE)]
    buzz = tone(118 * BEND[k] * (1 + .3 * flicker), .22, [1 / n ** .7 for n in range(1, 16)])
    return mix((0, 1, puff(1400, .06, .7)), (0, .5, fall(full(low(buzz, 1800)), .24)), (0, .8, thump(320, 90, .14)),
               (.03, .4, crackle(.18, 10, 1800)))


@sound("hits", 3, True)
def hit_Ice(k):
    shards = [(.012 + .2 * rng.random() ** 1.6, rng.uniform(.3, .8), glass(hz(n), .16, .6))
              for n in "F#5 B5 D6 F#6 B6 D6 B5".split()]
    return mix((0, 1, thump(300 * BEND[k], 110, .13)), (0, .6, puff(1500, .04)), *shards,
               (.02, .25, crackle(.22, 9, 2000)))


@sound("hits", 3, True)
def hit_Wind(k):
    b = BEND[k]
    return mix((0, .9, puff(520 * b, .1, .8)), (0, .7, thump(260 * b, 110, .13)),
               (.02, .7, whoosh(.25, 1300 * b, 500 * b, 800 * b, q=3, top=.2)))


@sound("hits", 3, True)
def hit_None(k):
    b = BEND[k]
    return mix((0, 1, thump(330 * b, 120, .15)), (0, .5, puff(800 * b, .05)), (.015, .35, pop(480 * b, 700 * b, .08)))


@sound("hits", 3, True)
def monster_hit(k):
    b = BEND[k]
    jelly = tone(slide(.17, 420 * b, 230 * b, .1) * (1 + .12 * np.sin(TURN * 27 * clock(.17))), .17, (1, .4, .2, .1))
    return mix((0, 1, fall(jelly, .2)), (0, .5, whoosh(.1, 1300 * b, 450, q=2, top=.1)),
               (.05, .4, pop(360 * b, 640 * b, .09)))


@sound("hits", 3, True)
def monster_die(k):
    b = BEND[k]
    path = line(.2, (0, 480 * b), (.05, 700 * b), (.2, 260 * b)) * (1 + .06 * np.sin(TURN * 24 * clock(.2)))
    yelp = tone(path, .2, (1, .5, .25, .12))
    return mix((0, .5, fade(yelp, .004, .15)), (0, .5, puff(700, .08)), (.11, .8, pop(240 * b, 760 * b, .14)),
               (.14, .5, whoosh(.19, 800, 1700, top=.2)))


@sound("hits", 3, True)
def melee_swing(k):
    b = BEND[k]
    return mix((0, 1, whoosh(.2, 380 * b, 1150 * b, 500 * b, q=2, top=.35)),
               (.02, .4, whoosh(.17, 260, 520, q=2, top=.5)))


@sound("hits", 3, True)
def melee_hit(k):
    b = BEND[k]
    return mix((0, 1, thump(360 * b, 130, .14)), (0, .8, puff(700 * b, .07, .8)), (.004, .4, wood(310 * b)),
               (0, .3, puff(1500, .02)))


@sound("hits", often=True)
def shield_hit():
    return mix((0, .9, glass(hz("D5"), .3, .4)), (0, .4, glass(hz("A5"), .2, .3)), (0, .6, thump(340, 190, .12)),
               (0, .4, puff(700, .05)))


@sound("hits", often=True)
def wizard_hurt():
    oof = vocal(line(.22, (0, 165), (.04, 215), (.22, 120)), .22, ((520, 1), (900, .7), (2300, .12)), .15)
    return mix((0, .8, fade(oof, .012, .16)), (0, 1, thump(230, 90, .14)), (0, .4, puff(600, .05)))


@sound("events")
def shield_up():
    hum = fade(tone(slide(.6, 220, 293.7, .25), .6, (1, .5, .3, .15, .1)), .12, .3)
    return room(mix((0, .5, hum), (.04, .7, run(celesta, "D5 A5 D6", .09, .4)),
                    (0, .5, whoosh(.5, 400, 1600, q=3, top=.6)), (.2, .5, pop(300, 520, .16))), .4, .15, .95)


@sound("events")
def power_up():
    return room(mix((0, .6, whoosh(.5, 350, 1300, 2600, top=.7)), (0, .7, thump(200, 110, .25)),
                    (.08, .7, run(horn, "D4 F#4 A4", .09, .2, .2)), (.3, .5, chord(celesta, "D6 F#6", .4)),
                    (.25, .25, sparkle(.4, 7))), .4, .13, .95)


@sound("events")
def heal():
    return room(mix((0, .8, run(harp, "D5 F#5 A5 D6 F#6", .085, .5)), (0, .7, chord(choir, "D4 A4", .4, .6)),
                    (.15, .3, whoosh(.6, 600, 1800, q=2, top=.5)), (.3, .3, sparkle(.5, 8))), .5, .18, 1.15)


@sound("events")
def curse():
    t = clock(.8)
    moan = sum(tone(slide(.8, f, f * .62, .7) * (1 + .03 * np.sin(TURN * 7 * t)), .8, (1, .6, .4, .25, .15, .1))
               for f in (247, 262))
    return room(mix((0, .7, full(fade(low(moan, 1500), .05, .4))), (0, .4, whoosh(.75, 1500, 500, 250, q=4, top=.4)),
                    (0, .6, thump(170, 70, .25)), (.1, .25, run(celesta, "B5 G5 E5 C#5", .1, .2))), .5, .18, 1.1)


@sound("events")
def stun():
    birds = [(.11 * i, .9 - .09 * i, mix((0, 1, celesta(hz("F#6" if i % 2 else "D6"))), (0, .3, pop(600, 900, .07))))
             for i in range(7)]
    return mix((0, 1, thump(420, 150, .13)), (0, .6, wood("B4")), (.06, .5, mix(*birds)),
               (.05, .35, fade(tone(500 + 130 * np.sin(TURN * 4.5 * clock(.8)), .8), .1, .4)))[:int(.95 * RATE)]


@sound("events")
def wizard_die():
    path = line(.6, (0, 170), (.08, 235), (.6, 95)) * (1 + .02 * np.sin(TURN * 6 * clock(.6)))
    ohh = vocal(path, .6, ((500, 1), (850, .7), (2300, .1)), .12)
    return room(mix((0, .9, fade(ohh, .02, .25)),
                    (.1, .35, fade(tone(slide(.6, 780, 200, .6), .6, (1, .2)), .05, .15)),
                    (.62, 1, thump(170, 60, .3)), (.62, .5, puff(450, .12)), (.75, .4, thump(240, 130, .12)),
                    (.66, .5, run(clarinet, "F#4 D4 B3", .17, .13, .25))), .5, .15, 1.6)


@sound("events")
def boss_appear():
    roll = [(.075 * i, .25 + .06 * i, thump(150, 75, .2)) for i in range(10)]
    path = line(.9, (0, 70), (.3, 95), (.9, 58)) * (1 + .08 * np.sin(TURN * 23 * clock(.9)))
    growl = vocal(path, .9, ((420, 1), (800, .7), (1700, .25)), .4)
    return room(mix(*roll, (.75, 1, thump(160, 48, .6)), (.75, .5, puff(400, .25)),
                    (.75, 1.6, chord(horn, "B2 F#3 B3", .6, 1)), (1.3, 1.8, chord(horn, "G2 D3 G3 B3", .5, 1)),
                    (.85, .7, fade(growl, .1, .4))), .8, .2, 2.4)


@sound("events")
def wave_clear():
    return room(mix((0, 1.6, run(horn, "A4 A4 D5", .13, .08, .3)), (0, .6, run(marimba, "F#5 F#5 A5", .13)),
                    (.26, .8, chord(celesta, "F#5 A5 D6", .5)), (.26, .5, thump(180, 85, .2)),
                    (.3, .25, sparkle(.4, 7))), .5, .15, 1.2)


@sound("events")
def sfx_victory():
    tune = "A4 F#4 A4 D5 E5 C#5 D5".split()
    beats = (0, .15, .3, .45, .9, 1.05, 1.2)
    notes = [(t, 1.6, horn(hz(n), d, .8)) for n, t, d in zip(tune, beats, (.1, .1, .1, .38, .1, .1, 1))]
    return room(mix(*notes, (.45, 1.3, chord(horn, "F#4 A4", .35)), (.9, 1.1, chord(horn, "E4 A4", .25)),
                    (1.2, 1.4, chord(horn, "D3 A3 F#4 A4", 1)),
                    *((t, .6, thump(160, 75, .22)) for t in (0, .45, .9, 1.2)),
                    *((t, .25, puff(1500, .07)) for t in (0, .15, .3, .45, .9, 1.05, 1.2)),
                    (1.2, .7, chord(celesta, "A5 D6 F#6", 1)), (.45, .4, run(celesta, "A5 D6", .1)),
                    (1.25, .5, run(harp, "D5 F#5 A5 D6 F#6", .07, .8)), (1.3, .3, sparkle(1., 18))), .9, .2, 3)


@sound("events")
def sfx_lose():
    return room(mix((0, .9, run(clarinet, "F#4 E4 D4 B3", .36, .33, .5)), (0, .6, chord(pizzicato, "B3 D4", .3)),
                    (.36, .6, chord(pizzicato, "A3 C#4", .3)), (.72, .6, chord(pizzicato, "G3 B3", .3)),
                    (1.08, .8, chord(strings, "B2 F#3 D4", .8)), (1.08, .6, thump(130, 65, .3))), .8, .2, 2.6)


@sound("events")
def explosion():
    rumble = full(low(noise(.8), 420) * np.exp(-clock(.8) / .2))
    return room(mix((0, 1, thump(230, 50, .35)), (0, .8, rumble), (0, .6, puff(900, .15, .6)),
                    (.06, .3, crackle(.6, 22, 1100)), (0, .4, whoosh(.5, 1500, 350, q=1, top=.08))), .5, .15, 1)


@sound("towers")
def place_building():
    return mix((0, 1, thump(220, 85, .2)), (0, .5, puff(500, .09)), (.02, .4, marimba(hz("D4"), .2)),
               (.09, .5, thump(260, 150, .1)), (.05, .25, whoosh(.28, 1100, 500, top=.2)),
               (.1, .2, crackle(.2, 8, 1000)))


@sound("towers")
def build_done():
    knock = mix((0, 1, pop(380, 240, .08)), (0, .5, wood("F#4")), (0, .3, puff(1100, .02)))
    return room(mix((0, .7, knock), (.13, .9, knock), (.3, .8, run(marimba, "A4 D5 F#5", .07)),
                    (.3, .7, run(celesta, "A5 D6", .14, .4)), (.3, .5, thump(190, 90, .18))), .4, .13, .95)


@sound("towers")
def sell_building():
    return mix((0, .9, thump(260, 90, .2)), (0, .4, puff(600, .12)), (.03, .4, crackle(.3, 16, 900)),
               (.22, .6, coin_ring("B5")), (.3, .7, coin_ring("F#6")), (.39, .6, coin_ring("D6", .25)))


@sound("towers", 3)
def barracks_spawn(k):
    b, notes = BEND[k], ("D4 A4", "F#4 B4", "A4 D5")[k]
    return room(mix((0, .7, thump(300 * b, 170, .12)), (.1, .7, thump(300 * b, 170, .12)),
                    (.1, 1.4, run(horn, notes, .13, .09, .12)), (.2, .6, thump(320 * b, 160, .14)),
                    (0, .2, puff(1400, .05)), (.1, .2, puff(1400, .05))), .3, .1, .65)


# A house of one's own breaks: wood first, then stones that roll away.
@sound("towers")
def building_falls():
    beams = [(.02 + .07 * i, .5 - .06 * i, wood(note, .14)) for i, note in enumerate("F#4 D4 B3 A3 F#3".split())]
    return room(mix((0, 1, thump(240, 70, .3)), (0, .7, puff(900, .14, .7)), (0, .5, creak(.4, 90, 40)), *beams,
                    (.12, .5, crackle(.6, 20, 1500)), (.35, .5, thump(170, 80, .2))), .5, .15, 1.1)


# The alarm: a bell's low fifth over falling walls.
@sound("events")
def castle_falls():
    walls = [(.16 * i, .9 - .1 * i, mix((0, 1, thump(220 - 20 * i, 60, .35)), (0, .6, puff(800, .16, .7))))
             for i in range(5)]
    return room(mix(*walls, (0, .5, crackle(1.2, 40, 1300)), (.1, 1, chord(horn, "B3 D4 F4", .7, 1)),
                    (.8, .9, chord(horn, "A#3 C#4 E4", .9, 1))), .7, .2, 2.2)


@sound("towers", often=True)
def arrow():
    twang = tone(slide(.14, 250, 190, .08), .14, [1 / n for n in range(1, 9)])
    return mix((0, .8, fall(low(twang, 1500), .15)), (.01, .8, whoosh(.22, 900, 1700, 800, q=2, top=.25)),
               (0, .4, pop(480, 260, .06)))


@sound("towers", often=True)
def cannon():
    return mix((0, 1, thump(330, 90, .25)), (0, .7, puff(500, .14, .6)),
               (0, .8, fall(full(low(noise(.33), 900)), .3)), (0, .3, puff(1300, .04)))


@sound("towers", often=True)
def gold_income():
    return mix((0, .7, coin_ring("F#5", .2)), (.06, .8, coin_ring("B5", .22)), (.11, .6, coin_ring("D6", .2)),
               (0, .4, pop(300, 480, .1)))


@sound("towers")
def perk_choice():
    return room(mix((0, .4, whoosh(.3, 500, 1800, top=.5)), (.05, .5, run(harp, "D4 A4 D5 F#5 A5", .07, .6)),
                    (.4, .6, chord(celesta, "F#5 B5 D6", .6)), (.4, 1, thump(320, 150, .14)),
                    (.35, .2, chord(choir, "D4 F#4", .3, .6)), (.4, .25, sparkle(.4, 7))), .5, .16, 1.3)


@sound("towers")
def gate_open():
    chain = [(.1 + .085 * i, rng.uniform(.3, .6), glass(rng.uniform(620, 900), .1, .5)) for i in range(9)]
    return room(mix((0, .8, thump(240, 110, .14)), (0, .4, puff(900, .04)), (.08, .7, creak(.85, 35, 55, 80, 48)),
                    *chain, (.1, .35, fade(full(low(noise(.85), 260)), .2, .2)), (.95, 1, thump(180, 60, .32)),
                    (.95, .6, puff(420, .14))), .5, .14, 1.5)
