"""Songs that belong to one land each. They have the form A A' B, and B leads back to the beginning.

Tempos divide the sampling rate well (84, 90, 98, 100, 105, 108, 112, 120, 144): others take minutes to make."""
from instruments import (bass, bassoon, celesta, choir, clarinet, flute, glass, guitar, harp, horn, marimba, oud,
                         pizzicato, strings)
from song import Song


def music_autumn():
    """Autumn: a clarinet walks through the leaves."""
    s = Song(98, """Bm G D A    Bm G Em F#    Bm G D A    G A Bm Bm
                    D A G D     Em Bm G F#""", swing=.25)
    s.tune(clarinet, "f3e d2B2 | d3B G4 | A2de f2a2 | e6 z2 | f3e d2B2 | g2fe d2B2 | e3d B2c2 | ^A4 z4", 1, .75, .9, -.1)
    s.tune(clarinet, "f3e d2B2 | d2ga b4 | a2fe d2f2 | e6 z2 | b3a g2d2 | c2de a4 | d2cB f2d2 | B6 z2", 9, .8, .9, -.1)
    s.tune(flute, "a4 f2d2 | e4 c2A2 | B2de g4 | f6 z2 | g3f e2B2 | d2cB f4 | b2ag d2B2 | c2^Ac f4", 17, .75, .9, .2)
    s.answer(bassoon, (9, 16), 50, .5, .7, .3)
    s.answer(clarinet, (17, 24), 54, .5, .7, -.2)
    s.back(guitar, "r.1.f.12", (1, 16), .55, 1., -.25, low=54)
    s.back(guitar, "r012f121", (17, 24), .5, .8, -.25, low=54)
    s.back(pizzicato, "..x...x.", (9, 24), .5, 1.7, .3, low=57)
    s.back(bass, "r...f...", (1, 24), .6, 1.1)
    s.back(None, "....B...", (1, 24), .4, 2.4, .2)
    s.back(None, "D.....D.", (9, 24), .45, .9)
    s.back(None, "S.SSS.SS", (17, 24), .35, 1.8, -.35)
    return s.finish()


def music_coast():
    """The coast: a shanty to row by, sung twice."""
    s = Song(144, """D Bm G D    Em A D A    D Bm G D    Em A D D
                     Bm F#m G D    Em D G A """ * 2, bar=6)
    verse = "d2f a2f | b2a f2d | g2b d'2b | a3 f3 | e2g b2g | a2g e2c | d2f e2c |"
    middle = "b3 d'3 | c'2a f3 | d'2b g2b | a6 | e2f g2b | a2f d2f | b2a g2e | a3 e3"
    s.tune(clarinet, verse + "A6", 1, .75, .9, -.1)
    s.tune(flute, verse + "d6", 9, .8, .9, .1)
    s.tune(clarinet, middle, 17, .75, .8, -.1)
    s.tune(oud, verse + "A6", 25, .8, 2.2, .1)
    s.tune(flute, verse + "d6", 33, .85, .9, .1)
    s.tune(horn, middle, 41, .75, 1., -.1, up=-12)
    s.answer(clarinet, (9, 16), 55, .55, .7, -.3)
    s.answer(horn, (17, 24), 54, .5, .8, .3)
    s.answer(clarinet, (33, 40), 55, .55, .7, -.3)
    s.back(guitar, "r.xf.x", (1, 48), .6, 1.2, -.3, low=54)
    s.back(oud, "..x..x", (9, 24), .5, 1.2, .35, low=57)
    s.back(pizzicato, "..x..x", (33, 48), .5, 1.8, .35, low=57)
    s.back(bass, "r..f..", (1, 48), .7, 1.1)
    s.back(None, "D.....", (1, 48), .5, 1)
    s.back(None, "...T.T", (1, 48), .4, 1, .2)
    s.back(None, "S.SS.S", (9, 48), .35, 1.7, -.4)
    return s.finish()


def music_crystal():
    """The crystal cave: glass, drops and a flute far below."""
    s = Song(84, """Bm A G D/F#    Em D G A    Bm A G D/F#    Em A Bm Bm
                    G A F#m Bm     G D Em F#""")
    s.tune(glass, "b4 f2d2 | a4 e2c2 | g2b2 d'4 | a6 z2 | g4 e2B2 | f2d2 a4 | d'2b2 g2b2 | a6 z2", 1, .7, 1.5, -.1, .6)
    s.tune(celesta, "b4 f2d2 | a4 e2c2 | g2b2 d'4 | f'4 d'4 | e'3d' b2g2 | c'2a2 e'4 | d'2c'b f2b2 | b6 z2",
           9, .75, 1.5, .1, .6)
    s.tune(flute, "d3e g2b2 | a4 e4 | f3e c2f2 | d6 z2 | B2de g3f | a4 f2d2 | g2fe B2e2 | c2^A2 F4", 17, .7, .9, -.15, .6)
    s.answer(flute, (9, 16), 60, .45, .6, -.3, .6)
    s.answer(choir, (17, 24), 54, .4, .9, .2, .5)
    s.back(harp, "r.0.1.2.", (1, 8), .5, .8, .3, low=57)
    s.back(harp, "r0120121", (9, 24), .5, .55, .3, low=57)
    s.back(strings, "x.......", (9, 24), .4, 1., -.25, low=54)
    s.back(bass, "r.......", (9, 24), .5, 1)
    s.back(None, "W.....W.....W...", (1, 24), .25, .7, .5, .8)
    s.back(None, "..J...J.", (17, 24), .35, 3, -.4)
    return s.finish()


def music_blossom():
    """Cherry blossom: five notes for plucked strings, and a flute in the wind."""
    s = Song(84, """D Bm G D    Bm A G A    D Bm G D    G A D D
                    Bm D G A    Bm G Em A""")
    s.tune(oud, "a3b a2f2 | f2ed B4 | B2de d2B2 | A6 z2 | d3e f2a2 | a2bf e4 | d2ed B2A2 | A2B2 e4", 1, .75, 2.2, -.1)
    s.tune(oud, "a3b a2f2 | f2ed B4 | b3a d'2b2 | a6 z2 | b2ab d'2b2 | a2fe a4 | f2ed a2f2 | d6 z2", 9, .8, 2.2, -.1)
    s.tune(flute, "f4 d2B2 | a3f d4 | b3a b2d'2 | a4 e4 | d'3a b2f2 | b2ab d4 | e2fe B2e2 | a6 z2", 17, .75, .9, .2, .5)
    s.tune(flute, "z8 | z8 | z8 | z4 a2d'2 | z8 | z8 | z8 | z4 a2b2", 9, .5, .6, .3, .6)
    s.answer(harp, (17, 24), 57, .5, 1., -.3)
    s.back(harp, "r...0.2.", (1, 8), .5, .8, .3, low=57)
    s.back(harp, "r.0121..", (9, 24), .5, .7, .3, low=57)
    s.back(strings, "x.......", (17, 24), .4, 1., -.25, low=54)
    s.back(bass, "r.......", (9, 24), .5, 1)
    s.back(None, "D.......", (1, 24), .45, 1)
    s.back(None, "......W.", (1, 24), .3, .7, .4, .5)
    s.back(None, "D..T..T.", (17, 24), .4, .8, .1)
    return s.finish()


def music_sweets():
    """Sweets: a music box with hiccups."""
    s = Song(120, """D D A A    D G A D    D D A A    G D A D
                     G D A D    G D Em A""", swing=.2)
    s.tune(celesta, "dzfz a2f2 | a2ba f2a2 | ezgz c'2a2 | c'2ag e4 | dzfz a2d'2 | b2gb d'2b2 | a2ge c2e2 | d2f2 d2z2",
           1, .75, 1.7, up=0, short=.7)
    s.tune(celesta, "dzfz a2f2 | a2ba f2a2 | ezgz c'2a2 | c'2ag e4 | b2d'b g2b2 | a2fa d2f2 | e2fe a2c2 | d4 z4",
           9, .75, 1.7, short=.7)
    s.tune(clarinet, "B3d g2b2 | a3f d2f2 | e3f a2e2 | f6 z2 | b3a g2d2 | f2ga f2d2 | e2fg b2g2 | a2^g2 a2z2",
           17, .75, .9, -.15)
    s.answer(bassoon, (9, 16), 50, .5, .7, -.3)
    s.answer(marimba, (17, 24), 57, .5, 1.4, .3)
    s.back(pizzicato, "r.x.f.x.", (1, 24), .6, 1.8, .25, low=57)
    s.back(bass, "r...f...", (9, 24), .6, 1.1)
    s.back(None, "W..W..W.", (1, 8), .3, .8, -.4)
    s.back(None, "..B...B.", (9, 24), .4, 2, .2)
    s.back(None, "D...D...", (9, 24), .45, .9)
    s.back(None, "..J...J.", (17, 24), .35, 3, -.4)
    return s.finish()


def music_clouds():
    """Above the clouds: harp and strings, and a horn from somewhere below."""
    s = Song(90, """D A/C# Bm F#m    G D Em A    D A/C# Bm F#m    G A D D
                    Bm F#m G D       Em Bm G A""")
    s.tune(flute, "f4 a4 | e3f c'4 | b3a f2d2 | a6 z2 | b2d'2 b2g2 | a4 f2d2 | e3f g2b2 | a6 z2", 1, .7, .9, -.1, .5)
    s.tune(flute, "f4 a4 | e3f c'4 | d'3c' b2f2 | a6 z2 | b2d'2 b2g2 | c'3b a2e2 | f2a2 d'2a2 | d'6 z2",
           9, .75, .9, -.1, .5)
    s.tune(horn, "d4 B4 | c3B A4 | B2d2 g4 | f6 z2 | e3f g2B2 | d4 f4 | b3a g2d2 | e6 z2", 17, .7, 1., .2, .6)
    s.answer(strings, (9, 16), 57, .5, 1.1, .3)
    s.answer(clarinet, (17, 24), 54, .45, .6, -.3)
    s.back(harp, "r0121012", (1, 16), .5, .6, .3, low=57)
    s.back(harp, "r0123210", (17, 24), .5, .6, .3, low=57)
    s.back(strings, "x.......", (1, 24), .45, 1.1, -.25, low=54)
    s.back(bass, "r...f...", (9, 24), .5, 1)
    s.back(None, "J...J...", (9, 24), .3, 3, .4)
    s.back(None, "D.......", (17, 24), .45, 1)
    return s.finish()


def music_aurora():
    """Northern lights: voices in the sky, a celesta on the ice."""
    s = Song(84, """Bm G D A    Bm G Em F#    Bm G D A    G A Bm Bm
                    D A Em Bm    G D Em F#""", bar=6)
    s.tune(celesta, "f3ed2 | b4g2 | a3fd2 | e6 | f3ed2 | g2b2d'2 | b3ag2 | f4^a2", 1, .7, 1.7, .1, .5)
    s.tune(celesta, "f3ed2 | b4g2 | a3fd2 | e6 | d'3bg2 | c'3ba2 | b3af2 | b6", 9, .75, 1.7, .1, .5)
    s.tune(flute, "a4f2 | e4c2 | g3fe2 | d6 | B2d2g2 | f4a2 | g3fe2 | f6", 17, .7, .9, -.15, .5)
    s.answer(choir, (9, 16), 57, .45, 1., -.2, .6)
    s.answer(choir, (17, 24), 57, .5, 1.1, .2, .6)
    s.back(harp, "r.0.1.", (1, 8), .5, .75, .3, low=57)
    s.back(harp, "r01210", (9, 24), .5, .5, .3, low=57)
    s.back(strings, "x.....", (1, 24), .4, 1.1, -.25, low=54)
    s.back(bass, "r.....", (9, 24), .5, 1)
    s.back(None, "J.....", (1, 24), .35, 3, .4)
    s.back(None, "D.....", (17, 24), .45, 1.1)
    return s.finish()


def music_library():
    """The library: a clarinet reads aloud, others know the book by heart."""
    s = Song(100, """Bm F# Bm Em    A D G F#    Bm F# Bm Em    A D F# Bm
                     D A Bm F#m     G D Em F#""")
    first = "B2f2 d2B2 | ^A2cd f2c2 | d2cB f2ed | efga b2g2 | a2gf e2c2 | f2ed a2f2 |"
    s.tune(clarinet, first + "gfed B2g2 | f2c2 ^A2F2", 1, .7, .9, -.15, short=.85)
    s.tune(flute, first + "f2ec ^A2c2 | B6 z2", 9, .75, .9, .15, short=.85)
    s.tune(bassoon, "d2fa d'2a2 | c'2ba e2a2 | b2af d2f2 | c2fa c'4 | b2gd B2d2 | a2fd A2d2 | g2eB g2b2 | ^a2f2 c2f2",
           17, .75, 1.3, -.1, up=-12, short=.8)
    s.answer(bassoon, (9, 16), 49, .55, .9, -.3)
    s.answer(clarinet, (17, 24), 57, .5, .65, .3)
    s.back(pizzicato, "r.f.o.f.", (1, 24), .6, 1.9, .1)
    s.back(pizzicato, "..x...x.", (9, 24), .5, 1.7, .35, low=57)
    s.back(celesta, "..0.1.2.", (17, 24), .4, .7, .35, low=66)
    s.back(None, "W.......", (1, 24), .3, .8, -.4)
    s.back(None, "....B...", (9, 24), .35, 2, .2)
    return s.finish()


def music_jungle():
    """The jungle: a marimba among hand drums."""
    s = Song(108, """Bm Bm A A    G G A Bm    Bm Bm A A    G A Bm Bm
                     D A Em Bm    D A G F#""")
    s.tune(marimba, "f2ze dzB2 | B2zd f4 | e2zd czA2 | A2zc e4 | d2zc BzG2 | g2zg b4 | a2zg ezc2 | f2d2 B2z2",
           1, .8, 2.4, -.1)
    s.tune(marimba, "f2ze dzB2 | B2zd f4 | e2zd czA2 | A2zc e4 | d2zd gzb2 | c'2za ezc2 | d2zf bzf2 | B4 z4",
           9, .8, 2.4, -.1)
    s.tune(flute, "a3f d2f2 | e6 z2 | g3e B2e2 | d6 z2 | f2ga d'2a2 | c'3b a2e2 | b3a g2d2 | c2^Ac f4", 17, .75, .9, .15)
    s.answer(flute, (9, 16), 62, .5, .7, .3)
    s.answer(marimba, (17, 24), 54, .55, 1.6, -.3)
    s.back(bass, "r..r..f.", (1, 24), .7, 1.2)
    s.back(marimba, "..0.12..", (9, 24), .45, 1.2, .3, low=57)
    s.back(None, "D..D.TD.", (1, 16), .5, 1, .1)
    s.back(None, "D.T.D.TTD.T.DTTT", (17, 24), .5, 1, .1)
    s.back(None, "..W..W..", (1, 24), .35, .9, -.4)
    s.back(None, "S.SSS.SS", (9, 24), .35, 1.7, .4)
    for bar in 8, 16:
        s.back(None, "........TTD.TTDT", (bar, bar), .45, 1, .1)
    return s.finish()


def music_clockwork():
    """The clockworks: everything ticks."""
    s = Song(112, """Bm Bm D D    G G F# F#    Bm Bm D D    G A Bm Bm
                     Em Em Bm Bm    G D Em F#""")
    s.tune(marimba, "BzdzfzdB | fzdz B4 | dzfzazfd | azfz d4 | gzbzgzdB | gzdz B4 | fzczfz^ac | f2z2 F2z2",
           1, .75, 2.3, -.1, short=.8)
    s.tune(marimba, "BzdzfzdB | fzdz B4 | dzfzazfd | azfz d4 | gzbzd'zbg | azc'ze'zc'a | b2af d2f2 | B4 z4",
           9, .8, 2.3, -.1, short=.8)
    s.tune(bassoon, "E2GB e2B2 | g3f e4 | d2fb f2d2 | b3a f4 | g2bg d2B2 | a2fd A2d2 | e2ge B2e2 | c2e^a f2c2",
           17, .8, 1.3, .1, up=-12)
    s.answer(clarinet, (9, 16), 54, .5, .7, .3)
    s.answer(celesta, (17, 24), 66, .5, 1., -.3)
    s.back(pizzicato, "r.f.r.f.", (1, 24), .65, 1.9, .1)
    s.back(strings, "x.......", (17, 24), .45, 1.1, -.3, low=54)
    s.back(None, "W.K.W.K.", (1, 24), .35, 1, .4)
    s.back(None, "S.S.S.S.S.S.S.SS", (9, 24), .35, 1.6, -.4)
    s.back(None, "D.....D.", (9, 24), .5, 1)
    s.back(None, "....J...", (1, 24), .35, 3, -.3)
    return s.finish()


def music_garden():
    """The queen's garden: a minuet, with the chin up."""
    s = Song(105, """D A D G    D/F# A D A    D A D G    D/F# A D D
                     A D A D    Bm Em A A""", bar=6)
    s.tune(harp, "a2d2ef | e2c2c2 | f2defg | b2g2g2 | a2gfed | e2c2A2 | d2f2d2 | e6", 1, .75, 1.5, -.1)
    s.tune(flute, "a2d2ef | e2c2c2 | f2defg | b2g2g2 | a2gfed | c2efec | d2A2f2 | d6", 9, .75, .9, .1)
    s.tune(clarinet, "e2a2ga | f2d2d2 | c2e2ag | f4z2 | d2fgab | b2g2e2 | c2efga | e4A2", 17, .75, .9, -.1)
    s.answer(clarinet, (9, 16), 57, .5, .7, -.3)
    s.answer(flute, (17, 24), 62, .5, .65, .3)
    s.back(harp, "r.0.1.", (1, 24), .5, .8, .3, low=57)
    s.back(pizzicato, "..x.x.", (9, 24), .5, 1.8, -.3, low=57)
    s.back(strings, "x.....", (17, 24), .4, 1., .25, low=54)
    s.back(bass, "r.....", (9, 24), .6, 1.1)
    s.back(None, "..J.J.", (17, 24), .3, 3, .4)
    return s.finish()


def music_castle():
    """The last castle: horns and a great drum before the gate."""
    s = Song(112, """Bm Bm G A    Bm D Em F#    Bm Bm G A    G A Bm Bm
                     G D Em Bm    C G F# F#""")
    s.tune(horn, "B3B B2f2 | d3c B4 | G2Bd g2fe | c4 e4 | B3B d2f2 | a3f d4 | e2dB G2E2 | F6 z2", 1, .85, 1.1, .1)
    s.tune(horn, "B3B B2f2 | d3c B4 | G2Bd g2fe | c4 e4 | g3f d2B2 | a3g e2c2 | b2af d2f2 | B6 z2", 9, .9, 1.1, .1)
    s.tune(strings, "d4 B4 | f4 a4 | g3f e2B2 | d6 z2 | e3d =c2G2 | d4 B4 | c3B ^A2F2 | c2^A2 F4", 17, .8, 1.7, -.15)
    s.answer(bassoon, (1, 8), 47, .55, .8, -.3)
    s.answer(strings, (9, 16), 50, .65, 1.3, -.3)
    s.answer(choir, (17, 24), 54, .55, 1.2, .2)
    s.back(pizzicato, "rrorrorf", (1, 24), .75, 1.6, -.2)
    s.back(bass, "r..r..r.", (1, 24), .7, 1.2)
    s.back(choir, "x.......", (9, 24), .5, 1.1, .2, low=57)
    s.back(None, "H..H..H.", (1, 24), .6, 1)
    s.back(None, "..T.TT....T.TTTT", (9, 24), .4, .8, .3)
    s.back(None, "S.S.S.S.S.S.S.SS", (9, 24), .4, 1.6, .35)
    for bar in 8, 16, 24:
        s.back(None, "........H.H.HH.H", (bar, bar), .5, .9, .1)
    return s.finish()
