"""Tarnholm's battles: a song for each island."""
from instruments import (bass, bassoon, celesta, choir, clarinet, flute, guitar, harp, horn, marimba, oud,
                         pizzicato, strings)
from song import Song


def roll(s, bars, drums="..........TTT.T.", side=.2):
    for bar in bars:
        s.back(None, drums, (bar, bar), .4, 1, side)


def music_meadow():
    """Home Meadow: the castle's own little march."""
    s = Song(116, """D D G A   D Bm Em A     D D G A   Bm G A7 D
                     G D/F# Em A   G D/F# Em A7   D D G A   Bm G A7 D""")
    again = "d2A2 d2ef | a3g f4 | b2ag f2d2 | e2fg e4 | f3e d2f2 | g2fe d2B2 | c2ef g2e2 | d6 z2"
    s.tune(clarinet, "d2A2 d2ef | f3e d4 | g2fe d2B2 | c2de A4 | d2A2 d2ef | f2ed B4 | B2cd e2g2 | f2e2 e4",
           1, .75, .95, -.1)
    s.tune(flute, again, 9, .75, .95, -.15)
    s.tune(horn, "B4 d2g2 | f4 d2A2 | G2AB e4 | c3d e4 | B2cd g2b2 | a4 f2d2 | e2fg f2e2 | c2B2 A4",
           17, .75, 1.1, .15, up=-12)
    s.tune(flute, again, 25, .8, .95, -.15)
    s.tune(celesta, again, 25, .45, .5, .3, up=12)
    s.answer(horn, (9, 16), 54, .55, .9, .35)
    s.answer(strings, (17, 24), 62, .5, 1.2, -.35)
    s.answer(clarinet, (25, 32), 55, .55, .75, .35)
    s.back(bass, "r...f...", (1, 32), .7, 1.2)
    s.back(pizzicato, "..x...x.", (1, 16), .6, 2, .3, low=57)
    s.back(guitar, "..x.x.x.", (17, 24), .5, 1, .3, low=54)
    s.back(pizzicato, "..x..xx.", (25, 32), .6, 2, .3, low=57)
    s.back(None, "D...D...", (1, 16), .5, 1)
    s.back(None, "D.D.D...", (17, 32), .5, 1)
    s.back(None, "....B.......B...", (1, 24), .45, 1.8, .2)
    s.back(None, "S.S.B.S.S.S.B.BB", (25, 32), .45, 1.8, .2)
    roll(s, (8, 16, 24, 32))
    return s.finish()


def music_fields():
    """Windmill Isle: a harvest dance in six."""
    s = Song(122, """D D G A   D Bm Em A7    D D G A   Bm G A7 D
                     Bm F#m G D   Em D A A7  D D G A   Bm G A7 D""", bar=6)
    again = "d2ed2A | d2ef2a | b2ag2d | e2fe2c | d2fb2a | g2fe2d | c2ef2e | d3d3"
    s.tune(flute, "d2ed2A | d2ef2d | g2fe2d | c2AA3 | d2ed2f | b2af2d | e2fg2e | c2ec3", 1, .75, .9, -.15, short=.9)
    s.tune(flute, again, 9, .75, .9, -.15, short=.9)
    s.tune(clarinet, "B2df2b | a2fc3 | B2dg2b | a2fd3 | g2eB2e | f2dA2d | c2de2f | e3a3", 17, .75, .95, .15, short=.92)
    s.tune(flute, again, 25, .8, .9, -.15, short=.9)
    s.tune(marimba, again, 25, .5, 1.2, .25)
    s.answer(clarinet, (9, 16), 54, .5, .75, .35)
    s.answer(strings, (17, 24), 55, .55, 1.3, -.3)
    s.answer(horn, (25, 32), 54, .5, .9, .35)
    s.back(bass, "r..f..", (1, 32), .7, 1.2)
    s.back(guitar, "..x..x", (1, 16), .55, 1.1, .3, low=55)
    s.back(pizzicato, ".xx.xx", (17, 24), .5, 1.6, .3, low=57)
    s.back(guitar, ".xx.xx", (25, 32), .55, .9, .3, low=55)
    s.back(None, "D..T..", (1, 16), .5, 1, .1)
    s.back(None, "D..T.T", (17, 32), .5, 1, .1)
    s.back(None, "S.SS.S", (9, 32), .4, 1.8, -.35)
    roll(s, (8, 16, 24, 32), "D.TTTT")
    return s.finish()


def music_birches():
    """Birch Wood: on soft moss between white trunks."""
    s = Song(104, """Em Bm Em Bm   G D A Bm      Em Bm Em Bm   G A Bm Bm
                     D A G D       Em Bm F#m F#  Em Bm Em Bm   G A Bm Bm""", swing=.15)
    again = "B2ef g3f | f2ed B4 | e2fg b3a | f2dc B4 | d2gb d'2b2 | c'2ae a4 | b3a f2d2 | B6 z2"
    s.tune(clarinet, "B2ef g3f | f2ed B4 | e2fg b3a | f2dc B4 | d2gb a2g2 | f2ad' a2f2 | e2fg e2c2 | d2c2 B4",
           1, .7, .95, .1)
    s.tune(flute, again, 9, .72, .9, -.15)
    s.tune(strings, "a4 f2d2 | e4 c2A2 | B2dg b2a2 | f6 z2 | g4 e2B2 | f4 d2B2 | A2ce c2A2 | ^A6 z2", 17, .7, 1.5, -.2)
    s.tune(flute, again, 25, .75, .9, -.15)
    s.answer(bassoon, (9, 16), 47, .5, .8, .35)
    s.answer(clarinet, (17, 24), 54, .5, .7, .35)
    s.answer(strings, (25, 32), 54, .5, 1.2, .3)
    s.back(pizzicato, "r..r..f.", (1, 16), .65, 1.8)
    s.back(bass, "r.....f.", (9, 32), .6, 1)
    s.back(harp, "..0.1.2.", (1, 16), .5, .8, .3, low=57)
    s.back(harp, "01232123", (17, 24), .45, .5, .3, low=54)
    s.back(harp, ".012.012", (25, 32), .5, .6, .3, low=57)
    s.back(None, "W.....W.", (1, 16), .3, .9, -.4)
    s.back(None, "D.....D.", (9, 32), .4, .9)
    s.back(None, "S...S.S.", (9, 32), .35, 1.8, -.3)
    return s.finish()


def music_river():
    """The River: a song for two oars."""
    s = Song(90, """D G D A   Bm G Em A    D G D A   Bm G A7 D
                    G D Em Bm   G D Em A7  D G D A   Bm G A7 D""", bar=6)
    again = "f4e2 | d2B2d2 | a3ba2 | e6 | f3ga2 | b2g2d2 | c2e2g2 | f4z2"
    s.tune(guitar, "f4e2 | d3ed2 | f2a2f2 | e6 | d3ef2 | g2b2g2 | e3fg2 | e6", 1, .8, 1.8, -.1)
    s.tune(flute, again, 9, .7, .85, -.15)
    s.tune(clarinet, "B3dg2 | f4d2 | e3fg2 | b6 | b3ag2 | a2f2d2 | e3dc2 | A6", 17, .7, .95, .15)
    s.tune(flute, again, 25, .75, .85, -.15)
    s.tune(celesta, again, 25, .4, .5, .35, up=12)
    s.answer(clarinet, (9, 16), 55, .5, .65, .35)
    s.answer(strings, (17, 24), 57, .5, 1.2, -.3)
    s.answer(horn, (25, 32), 54, .5, .85, .3)
    s.back(harp, "r01210", (1, 16), .5, .55, .25, low=54)
    s.back(harp, "r12321", (17, 32), .5, .5, .25, low=54)
    s.back(strings, "x.....", (9, 32), .4, 1, -.25, low=54)
    s.back(bass, "r..f..", (9, 32), .55, 1)
    s.back(None, "D..B..", (9, 32), .4, 1.2, .1)
    s.back(None, "S.SS.S", (25, 32), .35, 1.8, -.35)
    return s.finish()


def music_autumn():
    """Amber Wood: leaves whirl, and somebody dances with them."""
    s = Song(114, """Bm Bm G F#   Bm Em F# Bm   Bm Bm G F#   G A F# Bm
                     D A Bm F#m   G D Em F#     Bm Bm G F#   G A F# Bm""")
    again = "B2dB f2ed | c2dc B4 | d2gd b2ag | f2fg f2^A2 | B2dg b2a2 | a2ge c2e2 | f2ed c2^A2 | B4 z4"
    s.tune(clarinet, "B2dB f2ed | c2dc B4 | d2gd b2ag | f2fg f2^A2 | B2dB f2ed | g2fe B4 | c2de ^A2c2 | B4 z2F2",
           1, .75, .95, .1, short=.92)
    s.tune(clarinet, again, 9, .75, .95, .1, short=.92)
    s.tune(strings, "a3f d2f2 | e3c A4 | d3B F2B2 | c6 z2 | B3d g2b2 | a2f2 d4 | e2fg b2g2 | f2e2 ^A4", 17, .75, 1.5, -.2)
    s.tune(flute, again, 25, .8, .9, -.15, short=.92)
    s.tune(pizzicato, again, 25, .6, 1.5, .2)
    s.answer(bassoon, (9, 16), 47, .55, .85, -.3)
    s.answer(horn, (17, 24), 52, .5, .85, .3)
    s.answer(clarinet, (25, 32), 54, .55, .75, .35)
    s.back(bass, "r...f...", (1, 32), .7, 1.2)
    s.back(guitar, "..x...x.", (1, 16), .55, 1.2, .3, low=55)
    s.back(harp, "01232123", (17, 24), .5, .5, .35, low=54)
    s.back(guitar, "..x..xx.", (25, 32), .55, 1.1, .3, low=55)
    s.back(None, "D..TD.T.", (1, 16), .45, .9, .1)
    s.back(None, "D...D...", (17, 24), .45, .9, .1)
    s.back(None, "D.T.D.TT", (25, 32), .5, .9, .1)
    s.back(None, "S.S.S.SS", (9, 32), .38, 1.7, -.35)
    roll(s, (8, 16, 24), "........T.T.TTTT")
    return s.finish()


def music_canyon():
    """Red Canyon: an oud among hot stones."""
    s = Song(100, """Bm Bm C Bm   Em C F# Bm   Bm Bm C Bm   G C F# Bm
                     Em Em Bm Bm  G G F# F#    Bm Bm C Bm   G C F# Bm""")
    again = "B3=c B2F2 | B2=cd f4 | g2fe =c3e | d2=c2 B4 | d3g b2g2 | e2d=c =c2G2 | F2^Ac e2c2 | B6 z2"
    s.tune(oud, "B3=c B2F2 | B2=cd f4 | e2dB =c3d | B6 z2 | g3f e2B2 | =c2d=c =c2G2 | F2^Ac f2e2 | d=cBz B4", 1, .8, 2.4)
    s.tune(oud, again, 9, .8, 2.4)
    s.tune(flute, "b4 g2e2 | e6 z2 | f4 d2B2 | B6 z2 | b3a g2d2 | d2gb g4 | f3e c2^A2 | f6 z2", 17, .7, .9, .2)
    s.tune(oud, again, 25, .85, 2.3)
    s.tune(flute, again, 25, .5, .4, .3, up=12)
    s.answer(bassoon, (9, 16), 47, .5, .8, .35)
    s.answer(oud, (17, 24), 54, .6, 1.5, -.3)
    s.answer(strings, (25, 32), 54, .55, 1.2, .3)
    s.back(bass, "r..r..r.", (1, 32), .7, 1.2)
    s.back(strings, "x.......", (1, 16), .4, .9, -.3, low=54)
    s.back(harp, "0.12.1.2", (17, 32), .5, .55, -.35, low=54)
    s.back(None, "D.TTD.T.", (1, 16), .5, 1, .1)
    s.back(None, "D..TD...", (17, 24), .45, .9, .1)
    s.back(None, "D.T...TTD...T.TT", (25, 32), .5, 1, .1)
    s.back(None, "..J...J.", (9, 32), .35, 3.2, -.4)
    roll(s, (8, 16, 24), "..........TTD.TT", .1)
    return s.finish()


def music_heath():
    """Misty Moor: the old stones hum."""
    s = Song(88, """Bm G D A   Em G F#m F#m   Bm G D A   Em A Bm Bm
                    G D A Bm   G D Em F#      Bm G D A   Em A Bm Bm""", bar=6)
    again = "f4d2 | g2b2d'2 | a3ba2 | e4c2 | e3fg2 | e2c2A2 | B6 | B4z2"
    s.tune(flute, "f4d2 | g3fd2 | a4f2 | e6 | g3fe2 | d2g2b2 | a4f2 | c6", 1, .65, .9, -.15, far=.5)
    s.tune(flute, again, 9, .7, .9, -.15, far=.5)
    s.tune(choir, "b4g2 | a3fd2 | e2c2e2 | d6 | b3ag2 | f2d2A2 | G2B2e2 | ^A6", 17, .7, 1.6, .1, far=.5)
    s.tune(clarinet, again, 25, .72, .9, .1, far=.4)
    s.answer(choir, (9, 16), 54, .5, 1.1, .3)
    s.answer(bassoon, (17, 24), 47, .5, .8, -.3)
    s.answer(strings, (25, 32), 54, .55, 1.2, -.3)
    s.back(harp, "r.0.1.", (1, 16), .5, .8, .25, low=54)
    s.back(harp, "r01210", (17, 32), .5, .55, .25, low=54)
    s.back(choir, "x.....", (1, 16), .35, .9, -.2, low=50)
    s.back(strings, "x.....", (17, 32), .4, 1, -.25, low=50)
    s.back(bass, "r.....", (9, 32), .55, 1)
    s.back(None, "H.....", (1, 32), .4, .9)
    s.back(None, "....T.", (9, 32), .3, .8, .3)
    return s.finish()


def music_snow():
    """Snow: bells on a sleigh."""
    s = Song(120, """D A/C# Bm F#m   G D Em A    D A/C# Bm F#m   G D A7 D
                     G A F#m Bm      Em A D A7   D A/C# Bm F#m   G D A7 D""")
    again = "f2df a2fd | e2ce a4 | d2Bd f2dB | c2Ac f4 | B2dg b2d'2 | a2fd f2a2 | g2ec e2g2 | d4 z4"
    s.tune(celesta, "f2df a2fd | e2ce a4 | d2Bd f2dB | c2Ac f4 | B2dg b2gd | A2df a2f2 | g2ec B2e2 | c2A2 e4", 1, .75, 1.7, up=12)
    s.tune(celesta, again, 9, .75, 1.5, up=12)
    s.tune(flute, again, 9, .6, .55, -.2)
    s.tune(flute, "b4 g4 | a4 e4 | f3a c'2a2 | b6 z2 | g4 e2b2 | a4 e2c2 | d3f a2f2 | e4 a4", 17, .7, .9, -.15)
    s.tune(celesta, again, 25, .8, 1.6, up=12)
    s.answer(clarinet, (9, 16), 54, .5, .7, .35)
    s.answer(horn, (17, 24), 54, .5, .85, .3)
    s.answer(clarinet, (25, 32), 55, .55, .75, .35)
    s.back(pizzicato, "r...f...", (1, 16), .65, 1.8)
    s.back(bass, "r...f...", (9, 32), .6, 1.1)
    s.back(pizzicato, "..x...x.", (9, 32), .5, 1.6, .3, low=57)
    s.back(strings, "x.......", (17, 32), .4, 1, -.25, low=54)
    s.back(None, "J.J.J.J.", (1, 32), .38, 3, .3)
    s.back(None, "D...D...", (9, 32), .4, 1)
    s.back(None, "W.W.W.WW", (25, 32), .25, .8, -.4)
    return s.finish()


def music_ruins():
    """Old Ruins: marble in the evening sun."""
    s = Song(98, """D A/C# Bm F#m   G D Em A    D A/C# Bm F#m   G A D D
                    Bm F#m G D      Em Bm G A   D A/C# Bm F#m   G A D D""")
    again = "A4 d3e | e6 c2 | d3e f2b2 | a6 z2 | b3a g2d2 | e3f g2e2 | f4 e2d2 | d6 z2"
    s.tune(horn, "A4 d3e | c6 A2 | B3c d2f2 | c6 z2 | B3d g3f | f4 d4 | G2B2 e3d | c6 z2", 1, .75, 1.1, .1, far=.4)
    s.tune(strings, again, 9, .72, 1.5, -.15, far=.4)
    s.tune(flute, "f4 b3a | a4 f2c2 | B4 d2g2 | f6 z2 | g4 e2g2 | f4 d2B2 | B3d g2b2 | a6 z2", 17, .7, .9, -.15, far=.4)
    s.tune(horn, again, 25, .8, 1.1, .1, far=.4, up=-12)
    s.tune(strings, again, 25, .6, 1.1, -.2, far=.4)
    s.answer(clarinet, (9, 16), 55, .5, .7, .35)
    s.answer(horn, (17, 24), 52, .5, .85, .3)
    s.answer(choir, (25, 32), 57, .5, 1.1, .3)
    s.back(harp, "r0121012", (1, 16), .5, .55, .25, low=54)
    s.back(harp, "r1232123", (17, 32), .5, .5, .25, low=54)
    s.back(bass, "r.....f.", (1, 32), .6, 1.1)
    s.back(strings, "x.......", (17, 24), .4, 1, .25, low=54)
    s.back(None, "H.......", (1, 16), .4, .9)
    s.back(None, "H...D...", (17, 32), .45, .9)
    s.back(None, "....B...", (9, 32), .35, 2, .2)
    return s.finish()


def music_lava():
    """The Horde's Isle: drums before the last gate."""
    s = Song(124, """Bm Bm G A   Bm Bm Em F#   Bm Bm G A   Bm Bm F# Bm
                     G G A A     Em C F# F#    Bm Bm G A   Bm Bm F# Bm""")
    again = "B3B B2cd | f4 d4 | g3g g2fd | e3c A4 | d3d f2ed | b4 f4 | e2fg f2^A2 | B6 z2"
    s.tune(horn, "B3B B2cd | F4 B4 | G3G G2AB | A3c e4 | d3d d2cB | f4 d4 | e3g b2g2 | f6 ^A2", 1, .85, 1.1, .15, up=-12)
    s.tune(horn, again, 9, .88, 1.1, .15, up=-12)
    s.tune(strings, again, 9, .55, .8, -.2)
    s.tune(clarinet, "d4 c2B2 | G6 z2 | e4 d2c2 | A6 z2 | g3f e2d2 | =c4 G4 | F2^A2 c2e2 | f6 z2", 17, .75, 1, -.15)
    s.tune(horn, again, 25, .92, 1.1, .15, up=-12)
    s.tune(flute, again, 25, .65, .6, -.25)
    s.answer(bassoon, (9, 16), 43, .6, .8, -.3)
    s.answer(choir, (17, 24), 54, .5, 1.2, .2)
    s.answer(strings, (25, 32), 47, .7, 1.2, -.3)
    s.back(pizzicato, "rrorrorf", (1, 16), .7, 1.5, -.2)
    s.back(pizzicato, "r.r.o.f.", (17, 24), .65, 1.5, -.2)
    s.back(pizzicato, "rrorrorf", (25, 32), .8, 1.5, -.2)
    s.back(bass, "r..r..r.", (1, 32), .7, 1.2)
    s.back(choir, "x.......", (25, 32), .5, 1, .2, low=57)
    s.back(None, "H..H..H.", (1, 16), .55, 1)
    s.back(None, "H.....H.", (17, 24), .5, 1)
    s.back(None, "H..HH.H.", (25, 32), .6, 1)
    s.back(None, "....T.....T.T...", (1, 32), .4, .8, .3)
    s.back(None, "S.S.S.S.S.S.S.SS", (9, 32), .4, 1.5, .35)
    roll(s, (8, 16, 24), "........H.H.HH..", .1)
    return s.finish()
