"""The sounds of screens, crafting and rewards."""
from effect_parts import (BEND, chord, coin_ring, crackle, creak, fm, line, room, run, sound, sparkle, whoosh)
from instruments import (RATE, bassoon, celesta, choir, fade, fall, glass, harp, horn, hz, marimba, mix, pop,
                         puff, rng, thump, tone, wood)


@sound("interface", often=True)
def TapButton():
    return mix((0, 1, pop(330, 590, .11)), (0, .35, wood("D5")), (0, .2, puff(1300, .02)))


@sound("interface", often=True)
def button():
    return mix((0, .9, pop(420, 210, .14)), (0, .5, wood("B4", .12)), (.045, .35, pop(300, 620, .08)),
               (0, .25, puff(1000, .03)))


@sound("interface", often=True)
def Tap():
    return mix((0, 1, pop(760, 480, .07)), (0, .3, puff(1500, .015)))


@sound("interface")
def popup_open():
    return room(mix((0, .45, whoosh(.28, 300, 700, 1700, top=.5)), (.02, .5, pop(240, 520, .12)),
                    (.05, .8, marimba(hz("D5"), .2)), (.12, .9, marimba(hz("A5"), .3))), .25, .1)


@sound("interface")
def popup_close():
    return room(mix((0, .8, marimba(hz("A5"), .2)), (.07, .9, marimba(hz("D5"), .2)),
                    (.02, .4, whoosh(.22, 1500, 600, 260, top=.3)), (.08, .5, pop(420, 190, .12))), .2, .08)


@sound("interface", often=True)
def tab():
    return mix((0, .45, whoosh(.09, 900, 1800, top=.5)), (.035, 1, pop(460, 640, .09)), (.035, .4, wood("F#5")))


@sound("interface", often=True)
def toggle():
    return mix((0, .7, pop(520, 430, .06)), (0, .25, puff(1200, .015)), (.06, 1, pop(620, 780, .08)),
               (.06, .3, wood("B5")))


@sound("interface")
def error():
    return mix((0, .9, bassoon(hz("G3"), .05, .8)), (.13, 1, bassoon(hz("F#3"), .1, .8)),
               (0, .5, thump(240, 150, .09)), (.13, .5, thump(210, 130, .1)))


@sound("interface")
def notify():
    return room(mix((0, .8, fall(celesta(hz("A5")), .5)), (0, .5, wood("A4")), (.12, 1, fall(celesta(hz("D6")), .6)),
                    (.12, .6, wood("D5"))), .4, .1, .7)


@sound("interface", often=True)
def tick():
    return mix((0, 1, pop(980, 720, .045)), (0, .35, puff(1600, .012)))


@sound("interface", often=True)
def count_up():
    return mix((0, 1, fall(wood("D5"), .12)), (0, .3, fall(celesta(hz("D6"), .1), .1)))[:int(.09 * RATE)]


@sound("crafting", 3)
def craft_start(k):
    pages = [(.12 + .07 * i ** .9, .22 + .02 * i, whoosh(.07, 900 + 150 * i, 2000 + 200 * i, top=.3))
             for i in range(8)]
    notes = ("D4 A4 D5 F#5 A5 B5 D6 F#6 A6", "B3 F#4 B4 D5 F#5 A5 B5 D6 F#6", "G4 B4 D5 G5 B5 D6 E6 G6 B6")[k]
    return room(mix((0, .9, thump(210 * BEND[k], 95, .2)), (0, .35, puff(600, .07)), (.02, .2, creak(.14, 60, 130)),
                    *pages, (.2, .5, run(harp, notes, .075, .3)), (.25, .3, whoosh(.85, 500, 1500, 4200, top=.85)),
                    (.5, .25, sparkle(.5, 9))), .5, .15, 1.3)


@sound("crafting", often=True)
def craft_common():
    return mix((0, .8, pop(260, 620, .14)), (.02, .7, wood("D5", .2)), (.085, .9, marimba(hz("A5"))),
               (.085, .3, celesta(hz("D5"))))


@sound("crafting")
def craft_rare():
    return room(mix((0, .8, pop(240, 640, .16)), (.03, .8, run(celesta, "D5 F#5 A5 D6", .08, .4)),
                    (.03, .5, run(marimba, "D5 F#5 A5 D6", .08)), (.3, .3, sparkle(.35, 6))), .5, .16, 1.15)


@sound("crafting")
def craft_epic():
    return room(mix((0, .8, thump(150, 60, .3)), (0, .4, whoosh(.4, 400, 2200, top=.6)),
                    (.05, .7, run(harp, "D4 A4 D5 F#5 A5 D6", .06, .6)), (.38, .8, chord(celesta, "F#5 A5 D6", .8)),
                    (.36, 1.1, chord(horn, "D4 F#4 A4", .55, .7)), (.4, .35, sparkle(.8, 14))), .7, .2, 1.8)


@sound("crafting")
def craft_divine():
    return room(mix((0, .5, whoosh(.5, 300, 900, 3000, top=.9)),
                    (0, .6, run(harp, "D4 F#4 A4 B4 D5 F#5 A5 B5 D6", .05, .5)), (.47, 1, thump(130, 48, .5)),
                    (.47, .3, puff(500, .2)), (.45, 1, chord(choir, "D4 A4 D5 F#5", 1.1, .8)),
                    (.45, 1.1, chord(horn, "D3 A3 F#4", .9, .8)), (.5, .8, chord(celesta, "A5 D6 F#6", 1)),
                    (.75, .6, run(celesta, "B5 D6 F#6 A6", .13, .5)), (.6, .4, sparkle(1.5, 30))), 1, .25, 2.9)


@sound("crafting", often=True)
def equip():
    return mix((0, .8, thump(280, 140, .13)), (0, .5, puff(800, .06)), (.05, .5, glass(hz("F#5"), .3, .6)),
               (.055, .3, glass(hz("B5"), .25, .5)), (.05, .5, pop(420, 640, .08)))


@sound("crafting", often=True)
def sell():
    return mix((0, .7, pop(520, 220, .14)), (0, .3, puff(900, .05)), (.06, .7, coin_ring("B5")),
               (.11, .8, coin_ring("D6")), (.17, .6, coin_ring("F#5")))


@sound("crafting")
def level_up():
    return room(mix((0, .7, run(marimba, "D4 F#4 A4 D5 F#5 A5", .07)), (0, .9, run(horn, "D4 A4", .21, .16, .8)),
                    (.42, 1.6, chord(horn, "D4 F#4 A4 D5", .6, .8)), (.42, .8, chord(celesta, "A5 D6", .6)),
                    (.42, .5, thump(170, 80, .22)), (.45, .3, sparkle(.6, 12))), .6, .18, 1.7)


@sound("crafting")
def upgrade_done():
    blow = mix((0, .8, thump(230, 120, .12)), (0, .4, glass(hz("D5") * 1.5, .22, .7)), (0, .3, puff(1100, .03)))
    return room(mix((0, .7, blow), (.16, .9, blow), (.36, .9, run(celesta, "A5 D6 F#6", .09, .4)),
                    (.36, .5, run(marimba, "A4 D5 F#5", .09)), (.55, .25, sparkle(.4, 7))), .5, .15, 1.3)


@sound("rewards", often=True)
def coin():
    return mix((0, .6, coin_ring("B5", .14)), (.045, 1, coin_ring("D6", .24)), (0, .25, pop(500, 700, .05)))


@sound("rewards")
def coins():
    drops = [(.055 * i + rng.uniform(0, .03), rng.uniform(.5, 1), coin_ring(rng.choice(["B5", "D6", "F#6", "A5"]), .24))
             for i in range(11)]
    return room(mix(*drops, (0, .3, puff(1200, .08)), (.3, .25, crackle(.3, 8, 2600))), .25, .1)


@sound("rewards")
def gem():
    return room(mix((0, .8, glass(hz("F#5"), .5)), (.07, 1, glass(hz("B5"), .7)),
                    (.07, .4, fall(fm(hz("F#6"), .4, 1.41, 1.2), .35)), (.12, .25, sparkle(.3, 5))), .45, .15, .9)


@sound("rewards", often=True)
def essence():
    return mix((0, .6, pop(380, 700, .1)), (.07, 1, pop(520, 1180, .14)), (.08, .35, celesta(hz("D6"), .1)))


@sound("rewards")
def chest():
    return room(mix((0, .7, wood("B4")), (0, .5, puff(1600, .03)), (.03, .35, glass(hz("F#5"), .12)),
                    (.1, .5, creak(.38, 60, 90, 170)), (.46, 1, thump(200, 85, .2)), (.46, .4, puff(500, .09)),
                    (.5, .6, run(celesta, "D5 A5 D6 F#6", .07, .5)), (.45, .3, whoosh(.6, 500, 2500, top=.4)),
                    (.6, .3, sparkle(.5, 10))), .5, .15, 1.5)


@sound("rewards")
def egg_wobble():
    knock = [mix((0, 1, pop(f, f * .72, .09)), (0, .4, wood(f * 1.5, .07)), (0, .2, puff(1500, .015)))
             for f in (560, 470, 610)]
    return mix((0, .8, knock[0]), (.12, .7, knock[1]), (.23, 1, knock[2]), (.0, .12, creak(.3, 90, 140, 80)))


@sound("rewards")
def egg_hatch():
    cracks = [(t, g, mix((0, 1, puff(1900, .03)), (0, .6, pop(700, 420, .05))))
              for t, g in ((0, .5), (.14, .6), (.24, .8), (.31, 1))]
    chirp = fade(tone(line(.2, (0, 900), (.07, 1500), (.2, 1150)), .2, (1, .3, .1)), .02, .08)
    return room(mix(*cracks, (.32, .5, crackle(.25, 12)), (.36, 1, pop(260, 800, .18)), (.55, .3, chirp),
                    (.78, .35, chirp), (.45, .8, run(celesta, "A5 D6 F#6", .08, .4)),
                    (.5, .25, sparkle(.5, 8))), .4, .12, 1.4)


@sound("rewards")
def pet_join():
    chirp = fade(tone(line(.16, (0, 1000), (.06, 1650), (.16, 1300)), .16, (1, .25, .08)), .015, .07)
    return room(mix((0, .3, chirp), (.17, .4, chirp), (.34, 1, run(marimba, "D5 F#5 A5 D6", .09)),
                    (.34, .5, run(celesta, "D5 F#5 A5 D6", .09, .5)), (.6, .25, sparkle(.4, 7))), .4, .14, 1.3)


@sound("rewards")
def reward():
    return room(mix((0, .6, run(harp, "A4 D5 F#5 A5 D6", .045, .5)), (.22, .9, run(horn, "F#4 A4", .14, .1, .4)),
                    (.36, .7, chord(horn, "D4 F#4", .45)), (.36, .9, chord(celesta, "A5 D6 F#6", .7)),
                    (.36, .5, thump(180, 85, .2)), (.4, .3, sparkle(.6, 12))), .55, .16, 1.5)
