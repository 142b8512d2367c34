"""The first lands' songs, which others share, and the dungeons'. Every tune has the form A A' B A''."""
from instruments import bass, bassoon, celesta, choir, clarinet, flute, harp, horn, marimba, oud, pizzicato, strings
from song import Song


def music_battle():
    """Forest: a bright little march."""
    s = Song(108, """D A/C# Bm G   D/F# G Em7+A7 D    D A/C# Bm G     D/F# Em A7 D
                     G A F#m Bm    G D/F# Em A7       D A/C# Bm F#m   G D/F# Em+A7 D""")
    again = "d2de f2a2 | a2ba e4 | d2de f2d'2 | b3a g4 | f2fg a2f2 | g2fe B4 | c2cd e2g2 | f2e2 d4"
    s.tune(flute, "d2de f2a2 | a3f e4 | d2de f2b2 | b2ab g4 | a2af d2f2 | g2gf B2d2 | efge c2e2 | d2A2 d2z2",
           1, side=-.15)
    s.tune(flute, again, 9, side=-.15)
    s.tune(clarinet, "B6cd | e4 c4 | A6Bc | d4 B4 | B3d g3f | f4 d2A2 | B2ef g2e2 | a4 g2e2", 17, side=.15)
    s.tune(flute, "d2de f2a2 | a2fe e2a2 | b2ba f2d2 | c2cd f2e2 | d2ef g2b2 | a2af d'4 | b2ag e2c2 | d2A2 d2z2",
           25, .8, side=-.15)
    s.tune(celesta, again, 9, .5, .5, .3, up=12)
    s.answer(horn, (9, 16), 54, .55, 1, .35)
    s.answer(strings, (17, 24), 55, .6, 1.4, -.35)
    s.answer(horn, (25, 32), 54, .6, 1, .35)
    s.back(bass, "r...f...", (1, 32), .7, 1.3)
    s.back(pizzicato, "..x...x.", (1, 16), .6, 2, .3, low=57)
    s.back(harp, "01232123", (17, 24), .5, .5, .35, low=54)
    s.back(pizzicato, "..x..xx.", (25, 32), .6, 2, .3, low=57)
    s.back(None, "D...D...", (1, 16), .5, 1)
    s.back(None, "....B.......B.BB", (1, 16), .45, 1.8, .2)
    s.back(None, "S.S.S.S.", (9, 16), .4, 1.8, -.4)
    s.back(None, "D.....D.", (17, 24), .4, .9)
    s.back(None, "D...D.D.", (25, 32), .5, 1)
    s.back(None, "S.S.B.S.S.S.B.BB", (25, 32), .45, 1.8, .2)
    for bar in 8, 16, 24, 32:
        s.back(None, "..........TTT.T.", (bar, bar), .4, 1, .2)
    return s.finish()


def music_battle_2():
    """Desert: an oud over a hand drum, answered by a flute."""
    s = Song(98, """Bm Bm G F#   Bm Em F# Bm    Bm Bm G A    G Em F# Bm
                    D A Em Bm    G D Em F#      Bm Bm G A    G Em F# Bm""")
    last = "B3c dcB2 | f3g/f/ d2f2 | b3a g2d2 | c2de a4 | g2fe d2B2 | e3f g2e2 | f2ed c2^A2 | B4 z4"
    s.tune(oud, "B3c dcB2 | f3f/g/ f2d2 | d3e dcB2 | c6 z2 | B2cd f3e | g3f e2g2 | f2ed c2^A2 | B4 z2F2", 1, .8, 2.4)
    s.tune(oud, "B3c dcB2 | f3g/f/ d4 | g3f dBG2 | A2Bc e4 | d3e dcB2 | e2fg e2B2 | c3d/c/ ^A4 | B4 z4", 9, .8, 2.4)
    s.tune(flute, "a6 gf | e6 z2 | g6 fe | d6 z2 | B3d g2b2 | a4 f4 | g3f e2B2 | c4 ^A2c2", 17, .7, .9, .2)
    s.tune(oud, last, 25, .85, 2.4)
    s.tune(flute, last, 25, .5, .35, .3, up=12)
    s.answer(clarinet, (9, 16), 54, .5, .7, .35)
    s.answer(oud, (17, 24), 54, .6, 1.5, -.3)
    s.answer(strings, (25, 32), 54, .6, 1.3, .3)
    s.back(bass, "r..r..f.", (1, 32), .7, 1.2)
    s.back(strings, "x.......", (1, 8), .4, 1, -.3, low=54)
    s.back(harp, "0.12.1.2", (9, 16), .5, .6, -.35, low=54)
    s.back(harp, "01202120", (17, 24), .5, .55, .35, low=54)
    s.back(harp, "0.12.1.2", (25, 32), .5, .6, -.35, low=54)
    s.back(None, "DT.TD.T.", (1, 16), .5, 1, .1)
    s.back(None, "D..TD...", (17, 24), .45, .9, .1)
    s.back(None, "D.T...TTD...T.T.", (25, 32), .5, 1, .1)
    s.back(None, "..J...J.", (9, 16), .4, 4, -.4)
    s.back(None, "S.S.S.SS", (25, 32), .4, 1.6, -.4)
    for bar in 8, 16, 24:
        s.back(None, "..........TTD.TT", (bar, bar), .45, 1, .1)
    return s.finish()


def music_battle_3():
    """Snow: a slow waltz for the celesta."""
    s = Song(92, """D G D/F# A   Bm G Em A     D G D/F# A   Bm G A7 D
                    Em Bm G D    Em F#m G A    D G D/F# A   Bm G A7 D""", bar=6)
    s.tune(celesta, "a4f2 | b3ag2 | a2d'4 | c'6 | b3af2 | g2a2b2 | b2g2e2 | a6", 1, .75, 1.7)
    s.tune(celesta, "a4f2 | b3ag2 | a2d'2f'2 | e'4c'2 | d'3c'b2 | g2a2b2 | c'2a2g2 | f4z2", 9, .75, 1.7)
    s.tune(flute, "e6 | f2d2B2 | g4ab | a6 | b3ag2 | a3fc2 | d2g2b2 | a4z2", 17, .7, .8, -.15)
    s.tune(celesta, "a4f2 | b3ag2 | a2d'4 | c'2e'4 | d'3c'b2 | g2a2b2 | g2e2c2 | d6", 25, .8, 1.7)
    s.answer(clarinet, (9, 16), 57, .5, .75, .35)
    s.answer(clarinet, (17, 24), 54, .5, .75, .35)
    s.answer(flute, (25, 32), 62, .55, .7, -.3)
    s.back(harp, "r.0.1.", (1, 8), .55, .75, .25, low=57)
    s.back(harp, "r01210", (9, 16), .55, .5, .25, low=57)
    s.back(celesta, ".01234", (17, 24), .45, .7, .3, low=62)
    s.back(harp, "r.....", (17, 24), .6, 1.2)
    s.back(harp, "r01232", (25, 32), .55, .5, .25, low=57)
    s.back(strings, "x.....", (9, 32), .45, 1.1, -.25, low=54)
    s.back(bass, "r.....", (9, 32), .55, 1)
    s.back(None, "..J.J.", (1, 16), .4, 3.5, .3)
    s.back(None, "D.....", (9, 32), .4, 1.1)
    s.back(None, "..J.J.", (25, 32), .4, 3.5, .3)
    return s.finish()


def music_battle_4():
    """Volcano: a horn call over restless low strings."""
    s = Song(102, """Bm Bm G A    Bm Em F# Bm    Bm Bm G D    Em C F# Bm
                     Em Bm G D    Em G C F#      Bm Bm A D    G Em F# Bm""")
    s.tune(horn, "F4 B3c | d6 cB | B2AB G4 | A3B c2e2 | d4 B2F2 | G2GF E2G2 | F6 z2 | B6 z2", 1, .8, 1.1, .15)
    s.tune(horn, "F4 B3c | d3e f4 | d2cd B2G2 | A2Bc d2f2 | e6 dB | =c4 G4 | F2FG ^A2c2 | B6 z2", 9, .85, 1.1, .15)
    s.tune(clarinet, "E3F G4 | F6 z2 | G3A B4 | A6 z2 | B2AG E2B2 | d4 B4 | =c3B G2E2 | F6 z2", 17, .75, 1., -.15)
    s.tune(horn, "F4 B3c | d2cd B2d2 | e3d c2A2 | f3e d2A2 | B3c d2B2 | G2AB G2E2 | F2^A2 c2e2 | d4 B4",
           25, .9, 1.1, .15)
    s.answer(bassoon, (9, 16), 47, .6, .8, -.3)
    s.answer(choir, (17, 24), 54, .5, 1.2, .2)
    s.answer(strings, (25, 32), 47, .7, 1.3, -.3)
    s.back(pizzicato, "rrorrorf", (1, 16), .7, 1.6, -.2)
    s.back(pizzicato, "r.o.r.f.", (17, 24), .6, 1.6, -.2)
    s.back(pizzicato, "rrorrorf", (25, 32), .8, 1.6, -.2)
    s.back(bass, "r.....r.", (1, 32), .7, 1.2)
    s.back(strings, "x.......", (1, 16), .5, 1.1, -.3, low=50)
    s.back(harp, "0.1.2.1.", (17, 24), .5, .65, .35, low=54)
    s.back(choir, "x.......", (25, 32), .5, 1, .2, low=57)
    s.back(None, "H.....H.", (1, 16), .6, 1)
    s.back(None, "H.......", (17, 24), .5, 1)
    s.back(None, "H..H..H.", (25, 32), .6, 1)
    s.back(None, "....T.....T.T...", (9, 16), .4, .8, .3)
    s.back(None, "S.S.S.S.S.S.S.SS", (25, 32), .4, 1.6, .35)
    for bar in 8, 16, 24:
        s.back(None, "........H.H.HH..", (bar, bar), .45, .9, .1)
    return s.finish()


def music_dungeon():
    """On tiptoe: a bassoon between plucked strings."""
    s = Song(104, """Bm Bm Em Bm    Em Bm F# Bm    Bm Bm Em Em    G Em F# Bm
                     G D Em Bm      G D Em F#      Bm Bm Em Bm    Em Bm F# Bm""", swing=.3)
    s.tune(bassoon, "BzdzfzB2 | fzezd4 | ezgzbzg2 | fzezd4 | g2feBzez | f2edBzdz | czcdc2^A2 | B2z6",
           1, .75, 1.5, -.1, up=-12, short=.8)
    s.tune(marimba, "Bzdzfzb2 | bzfzd4 | ezgzbzg2 | gzezB4 | b2agdzgz | g2feBzez | f2edc2^A2 | B2z2Bzz2",
           9, .75, 2.3, .2)
    s.tune(clarinet, "d3e d2B2 | A4 d2f2 | e3f g2e2 | d4 B4 | B3c d2g2 | f4 d2A2 | G2B2 e2g2 | f2z2 ^Azcz",
           17, .65, .9, .1)
    s.tune(bassoon, "BzdzfzB2 | fzezd4 | ezgzbzg2 | fzdzB4 | g2feBzez | f2edBzdz | cz^AzFzcz | B2z6",
           25, .8, 1.4, -.1, up=-12, short=.8)
    s.tune(marimba, "BzdzfzB2 | fzezd4 | ezgzbzg2 | fzdzB4 | g2feBzez | f2edBzdz | cz^AzFzcz | B2z4Bz", 25, .6, 1.2, .3)
    s.answer(clarinet, (9, 16), 52, .45, .8, -.3)
    s.answer(strings, (17, 24), 54, .5, 1.2, -.3)
    s.back(pizzicato, "r.f.o.f.", (1, 16), .7, 1.9)
    s.back(pizzicato, "r...f...", (17, 24), .7, 1.9)
    s.back(pizzicato, "r.f.o.t.", (25, 32), .75, 1.8)
    s.back(pizzicato, "...x...x", (1, 16), .45, 1.6, .35, low=59)
    s.back(celesta, "..0.1.2.", (17, 24), .45, .7, .35, low=66)
    s.back(pizzicato, "...x...x", (25, 32), .5, 1.6, .35, low=59)
    s.back(None, "..K...K.", (1, 16), .45, 2.5, .25)
    s.back(None, "..S...S.", (17, 24), .4, 2.4, .25)
    s.back(None, "..K...K.", (25, 32), .45, 2.5, .25)
    s.back(None, "D....D..", (25, 32), .45, 1)
    s.back(None, "W......W", (9, 16), .35, 1, -.4)
    return s.finish()