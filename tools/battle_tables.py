"""Quillora's campaign: who comes where, how many and how strong. The numbers to turn stand first; make_tables.py writes
its tables."""
import math
import os
import statistics
import sys

from spell_tables import ATTACK_GROWTH, BASE_ATTACK, BASE_HP, HP_GROWTH, grown
from table_files import Tables, between, evenly, precise

TABLES = Tables("game")

# ----------------------------------------------------------------------------------------------- campaign
# Enemies are measured against a wizard whose eight spells are worth as much as those of some rarity at level 1: Rare
# ones at 3. `career` tells when players wear what.

# Stages. The first evening leads to chapter 11, a new land every six minutes; then each takes a day or two.
CHAPTERS = [10, 15, 5, 10, 10] + [8] * 5 + [16] * 6 + [20] * 18
ROOMS = 3
# What a stage asks for; it rises evenly from one of these to the next.
WORN = {
    (1, 1): -5,  # whoever has no more than his first spell shall win here too
    (1, 2): 1.14,
    (1, 3): 1.4,
    (1, 5): 1.6,
    (1, 9): 2.1,
    (2, 1): 2.3,
    (2, 5): 2.85,
    (2, 10): 3.35,
    (2, 15): 3.7,
    (3, 1): 3.95,
    (4, 5): 4.75,
    (5, 5): 5.25,
    (6, 1): 5.68,
    (6, 5): 5.84,
    (7, 7): 6.33,
    (9, 6): 7.22,
    (11, 7): 7.94,
    (12, 16): 8.61,
    (13, 16): 8.75,
    (14, 16): 8.91,
    (15, 16): 9.10,
    (16, 16): 9.17,
    (17, 20): 9.29,
    (18, 20): 9.42,
    (19, 20): 9.49,
    (20, 20): 9.58,
    (21, 20): 9.68,
    (22, 20): 9.81,
    (23, 20): 9.91,
    (24, 20): 10.03,
    (25, 20): 10.14,
    (26, 20): 10.24,
    (27, 20): 10.31,
    (28, 20): 10.40,
    (29, 20): 10.46,
    (30, 20): 10.52,
    (31, 20): 10.57,
    (32, 20): 10.59,
    (33, 20): 10.60,
    (34, 20): 10.60,
}
# The first great bosses ask for more than that: whoever comes straight to them should lose now and then, and win with
# what he crafts next.
BOSSES_AHEAD = {(1, 10): 0.3, (2, 5): 0.25, (2, 10): 0.15, (2, 15): 0.2, (3, 5): 0.35, (4, 5): 0.25,
                (4, 10): 0.36, (5, 5): 0.38, (5, 10): 0.3, (6, 4): 0.3, (6, 8): 0.45, (7, 4): 0.33, (7, 8): 0.48,
                (8, 4): 0.32, (8, 8): 0.25, (9, 4): 0, (9, 8): 0.05, (10, 4): 0, (10, 8): 0.03}
BOSSES_AHEAD_UNTIL = 10
# After those lands a champion asks for a little more than the others, and a king for the most in his land: whoever comes
# once a day is stronger than who comes often when they meet them, and shall have something to fear, too. Were they much
# harder, they'd hold players for days; then luck decides, and whoever is thrown back must win what he has just won.
LAND_AHEAD, LAND_CHAMPIONS_AHEAD, LAND_KINGS_AHEAD = -0.075, 0, 0.07
LAND_GREETS = [-0.3, -0.15]  # behind each of them: nobody shall have to beat him again at once
# What such a wizard does to a single enemy and to five or more, in attacks a second, and how often a horde must take
# all his hit points. All three from `duel --wizards`, from Common to Divine; what spells have lost since then, WORN and
# the evened sizes make up for.
WIZARD_HARM_TO_ONE = [4.7, 5.4, 6.6, 8.4, 10.8, 16, 18, 28, 42, 70]
WIZARD_HARM_TO_FIVE = [4.8, 7.2, 12.2, 16, 24, 34, 45, 62, 105, 190]
WIZARD_ENDURES = [1.3, 1.4, 1.6, 1.6, 1.8, 2, 2.3, 2.6, 3, 3.5]
ROOM_SECONDS = (8, 11)  # that he needs to shoot down a usual horde: in the first stage, and from chapter 3 on
# How much of his hit points such a horde would take if all of it reached him at once. Nobody may be stuck before the
# idle reward opens and brings more essence; then it shall be exciting.
ROOM_HARM = {(1, 1): 0.12, (1, 5): 0.12, (1, 6): 0.27, (2, 1): 0.35, (4, 1): 0.39, (34, 20): 0.39}
# Whoever loses is thrown back by one stage, and has to win that again. So in later lands every other one strikes more
# weakly: else he is thrown back further and further, and sees nothing new for hours.
REST_HARM = 0.6
LEAST_ATTACK = 0.5  # a weaker hit would show as 0
ROOM_GROWTH = 0.12  # what each room of a stage has more than the one before
HORDE_SIZE = {"usual": 1.0, "last": 1.05, "boss": 1.15}
EVENNESS = 0.9  # 0: an enemy is equally strong wherever it stands in a stage; 1: equally many hold out equally long
GEMS_PER_STAGE, GEMS_PER_BOSS = 2, 5  # so the third nest, for 200, is there on the first or second day
GOLD_PER_ROOM = {(1, 1): 9, (10, 8): 40, (13, 16): 170, (16, 16): 650, (18, 20): 1400, (22, 20): 2600, (34, 20): 5800}

# What stands in the rooms of each chapter: groups of an enemy and its places. The places are a grid of three
# rows and four columns, 1 to 12 from the upper right; 4, 8 and 12 stand nearest to the wizard. Stages go
# through them in turn, easy ones first; "last" holds those for the end of a stage, "boss" those for the
# end of each fifth. Behind the star stands how much smaller or larger than by the rules a horde is, because
# `duel --stages` found it harder or easier.
HORDES = {
    1: {
        "usual": ["Slime 4,8", "Slime 4,12 Bat 6", "Slime 3,8,11", "Bat 2,6,10 Slime 8", "Slime 4,8,12 Bat 2,10",
                  "Mushroom 7 Slime 4,12", "Bat 2,3,6,10,11", "Mushroom 7 Bat 1,9 Slime 4,12",
                  "Slime 3,4,7,11,12 Hornet 5", "Mushroom 4,12 Hornet 5 Slime 7"],
        "last": ["Slime 3,4,8", "Slime 3,4,7,11,12", "Mushroom 7 Slime 3,4,11,12 *0.78",
                 "Slime 4,8,12 Bat 2,6,10 *0.93", "Hornet 1,9 Mushroom 3,11 Slime 8 *0.89",
                 "Slime 4,8,12 Bat 3,11 Hornet 1,9 *1.11"],
        "boss": ["Bat_Elite 7 Bat 2,3,10,11 *0.62", "Mushroom_Elite 7 Hornet 1,9 Slime 4,12 *0.78"],
    },
    2: {
        "usual": ["Scorpion 3,8,11", "Cactus 6 Scorpion 4,12", "Bat 2,6,10 Mummy 8", "Hornet 1,9 Scorpion 4,12",
                  "Mummy 7 Scorpion 3,11", "Scorpion 3,4,8,11,12", "Mummy 4,8,12 Cactus 5", "Cactus 1,9 Mummy 4,12",
                  "Bat 2,3,6,10,11 Cactus 5", "Scorpion 3,4,11,12 Cactus 1,9"],
        "last": ["Mummy 4,8,12 Cactus 1,9 *1.13", "Scorpion 3,4,7,11,12 Cactus 5 *1.06", "Mummy 3,4,7,11,12 *1.11",
                 "Mummy 8 Scorpion 3,4,11,12 Cactus 1,9 *1.05"],
        "boss": ["Cactus_Elite 6 Mummy 4,8,12 *1.20", "Scorpion_Elite 7 Scorpion 2,4,10,12 *0.8",
                 "Mummy_Elite 7 Cactus 1,9 Scorpion 4,12 *0.79"],
    },
    3: {
        "usual": ["Snowman 2,6,10", "Wisp 2,3,6,10,11", "Yeti 7 Slime 4,12", "Snowman 1,9 Slime 3,4,8,11,12",
                  "Wisp 1,5,9 Snowman 2,10"],
        "last": ["Yeti 7 Snowman 1,5,9 *0.95", "Snowman 2,6,10 Wisp 1,9 *1.33", "Yeti 4,12 Wisp 1,9 *0.87",
                 "Snowman 1,5,9 Mushroom 4,8,12 *1.60"],
        "boss": ["Yeti_Elite 7 Snowman 1,5,9 *0.88"],
    },
    4: {
        "usual": ["Imp 3,4,7,11,12", "Salamander 3,8,11", "Golem 7 Imp 4,12", "Imp 2,4,6,8,10,12",
                  "Salamander 4,12 Imp 2,6,10", "Golem 7 Imp 3,4,11,12", "Salamander 3,4,7,11,12",
                  "Imp 2,3,10,11 Golem 6"],
        "last": ["Golem 7 Salamander 3,4,11,12 *0.99", "Imp 2,3,4,6,7,8,10,11,12 *1.07",
                 "Salamander 4,8,12 Imp 2,3,10,11 *0.96", "Golem 6,8 Imp 3,4,11,12 *0.96"],
        "boss": ["Salamander_Elite 7 Salamander 3,4,11,12 *0.93", "Golem_Elite 6 Imp 3,4,8,11,12 *0.92"],
    },
    5: {
        "usual": ["Snowman_Variant 2,6,10", "Hornet 1,5,9 Mushroom 4,12", "Slime_Elite 7 Slime 3,4,11,12",
                  "Imp_Variant 3,4,7,11,12", "Bat_Elite 7 Bat 2,3,6,10,11", "Mushroom 3,7,11 Hornet 1,9",
                  "Imp_Variant 4,8,12 Hornet 1,5,9"],
        "last": ["Mushroom_Elite 7 Imp_Variant 3,4,11,12 *1.03", "Slime_Elite 3,11 Hornet 1,5,9 *0.92",
                 "Imp_Variant 2,3,4,7,8,10,11,12 *1.16", "Snowman_Variant 1,5,9 Mushroom 4,8,12 *1.30"],
        "boss": ["Hornet_Elite 5 Imp_Variant 3,4,7,11,12 *0.84", "Yeti_Variant 7 Slime_Elite 4,12 Slime 2,10 *0.86"],
    },
}

# From chapter 6 on, every land has monsters of its own, here with their letters below: small ones, those who shoot,
# middling and big ones, the champion who waits in the middle, and the king who waits at the end. Behind them, who greets
# the player in the first two rooms, each time in other places.
LANDS = {
    # S, F, M, B, C, K
    6: ("Scorpion Cactus Mummy Golem_Variant Mummy_Captain Scorpion_King",  # the desert by night
        "F 1,9 S 6,8", "M 8 S 2,3,10,11"),
    7: ("Slime_Variant Wisp_Variant Mushroom Yeti_Variant Mushroom_Captain Mushroom_King",  # giant mushrooms
        "M 3,6,8,11", "F 1,2,9,10 M 8"),
    8: ("HammerThief Hornet Scorpion_Variant HammerThief_Elite Scorpion_Captain HammerThief_King",  # the coast
        "S 4,8,12", "M 3,11 S 6"),
    9: ("Bat_Variant Snowman_Variant Wisp Yeti Snowman_Captain Yeti_King",  # snow at sunset
        "F 1,2,9,10", "B 8 S 1,2,9,10"),
    10: ("Slime Hornet_Variant Mushroom_Variant Slime_Elite Hornet_Captain Slime_King",  # the swamp
         "S 2,4,6,8,10,12", "B 4,12 F 5"),
    11: ("Bat Wisp_Variant Imp_Variant Golem_Variant Bat_Captain Golem_King",  # the crystal cave
         "S 1,2,3,6,9,10,11", "B 8 F 1,9"),
    12: ("Bat_Variant Hornet Mummy_Variant Mushroom_Elite Mummy_Champion Hornet_King",  # the harvest
         "M 7 F 1,2,9,10", "S 2,3,6,10,11 M 8"),
    13: ("Imp Wisp Salamander Golem Imp_Champion Salamander_King",  # poisonous volcanoes
         "M 4,12 S 5,7", "B 7 M 2,10"),
    14: ("Slime_Variant Wisp_Variant HammerThief_Variant Yeti_Variant HammerThief_Champion Wisp_King",  # cherry blossom
         "F 1,2,5,9,10", "M 8 S 3,4,11,12"),
    15: ("Bat Wisp Mummy Mummy_Elite Wisp_Champion Bat_King",  # the graveyard
         "M 3,7,11", "F 5 S 2,4,10,12"),
    16: ("Mushroom_Variant Snowman_Variant Slime_Elite Yeti Mushroom_Champion Snowman_King",  # sweets
         "M 4,12 F 5,6", "F 1,9 S 3,8,11"),
    17: ("Scorpion Cactus Salamander Golem Golem_Champion Cactus_King",  # dragon bones
         "M 7,8 F 2,10", "B 4,12"),
    18: ("Slime Wisp_Variant Salamander_Variant Scorpion_Elite Slime_Champion Scorpion_Tyrant",  # the reef
         "B 8 S 2,3,10,11", "M 4,12 F 1,5,9"),
    19: ("Slime Hornet_Variant Mummy_Variant Mushroom_Elite Scorpion_Champion Mushroom_Tyrant",  # toadstools at noon
         "B 4,8,12", "S 2,3,4,10,11,12 F 5"),
    20: ("Bat_Variant Hornet Imp Yeti Bat_Champion Imp_King",  # above the clouds
         "S 3,7,11 F 1,5,9", "M 2,4,6,10,12"),
    21: ("Imp Hornet_Variant HammerThief_Variant Golem Salamander_Champion Boss",  # the battlefield
         "M 4,8,12 S 2,6,10", "B 8 S 3,4,11,12"),
    22: ("Bat Wisp Mushroom_Variant Yeti_Variant Hornet_Champion Bat_Tyrant",  # the meadow by moonlight
         "M 8 S 1,3,5,9,11", "F 1,2,5,9,10"),
    23: ("Salamander_Variant Snowman Wisp_Variant Yeti_Variant Snowman_Champion Yeti_Tyrant",  # northern lights
         "M 1,3,5,9,11", "B 3,11"),
    24: ("Imp_Variant Wisp Mummy HammerThief_Elite Wisp_Elite Mummy_King",  # the library
         "M 8 F 2,5,10", "B 4 S 6,10,12"),
    25: ("Scorpion_Variant Cactus HammerThief Golem_Variant Cactus_Champion HammerThief_Tyrant",  # the coast at sunset
         "S 3,8,11 F 5", "M 4,6,12"),
    26: ("Mushroom Cactus_Variant Scorpion_Variant Golem Yeti_Champion Golem_Tyrant",  # the jungle
         "B 7 F 1,5,9", "M 2,8,10 S 4,12"),
    27: ("Scorpion Hornet_Variant HammerThief Golem_Variant Golem_Captain Hornet_Tyrant",  # the clockworks
         "B 4,12 S 6", "M 3,7,11 F 1,9"),
    28: ("Slime_Variant Snowman_Variant Mummy_Variant Yeti Slime_Captain Snowman_Tyrant",  # mint and chocolate
         "F 2,6,10 S 4,12", "B 7 S 2,3,10,11"),
    29: ("Slime_Variant Wisp_Variant Salamander_Variant Slime_Elite Yeti_Captain Slime_Tyrant",  # the moon
         "B 8 S 1,4,9,12", "F 1,2,9,10 M 7"),
    30: ("Mushroom_Variant Hornet Cactus_Variant Yeti_Variant Hornet_Elite Cactus_Tyrant",  # the queen's garden
         "M 2,10 S 4,7,12", "F 1,2,5,9,10"),
    31: ("Imp_Variant Wisp HammerThief_Variant Mummy_Elite Bat_Elite Imp_Tyrant",  # cherry blossom by night
         "F 1,5,9 M 4,12", "S 2,3,4,6,10,11,12"),
    32: ("Slime Wisp_Variant Salamander Scorpion_Elite Salamander_Elite Salamander_Tyrant",  # the deep sea
         "M 3,11 F 5,6", "B 4,12 S 7"),
    33: ("Bat Wisp_Elite Imp Mummy_Elite Imp_Captain Wisp_Tyrant",  # the wood of thorns
         "F 5 M 2,3,10,11", "B 8 S 1,2,9,10"),
    34: ("Imp Wisp_Elite Salamander_Elite Golem_Elite Yeti_Elite Boss_King",  # the last castle
         "M 4,12 S 2,7,10", "B 8 F 1,9"),
}
LAND_HORDES = {
    "usual": ["S 3,4,7,11,12", "M 3,8,11", "F 1,5,9 S 4,12", "M 4,12 S 2,6,10", "B 7 S 4,12", "M 4,12 F 5",
              "S 2,4,6,10,12", "F 2,10 M 7", "S 3,4,8,11,12 F 1,9", "M 4,8,12", "B 7 F 1,9"],
    "last": ["M 4,8,12 S 2,10", "M 4,8,12 F 1,9", "B 7 M 4,12", "S 2,3,4,6,10,11,12 M 8", "B 3,11 S 8", "B 4,12 F 5"],
    "boss": ["C 7 S 3,4,11,12", "K 7 M 4,12"],
}

# What is left of unevenness, mostly from the rooms before the last: how much smaller or larger all hordes of each
# stage are. make_tables.py tells how to turn these after larger changes.
EVENED = os.path.join(os.path.dirname(os.path.abspath(__file__)), "evened_stages.tsv")
EVENED_NEAR = 8  # neighbours on each side that a stage is measured against
EVENED_SIZE = 0.3  # how much smaller hordes become for one rarity too much, as a logarithm
EVENED_DEFEATS = 0.012  # the same for one defeat more than others cost

# -------------------------------------------------------------------------------------------------------------- tables

ENEMIES = {row["Id"]: row for row in TABLES.read("QL_ConfigEnemy")}


def groups(horde):
    """"Slime 4,12 Bat 2 *0.9" as pairs of an enemy and its places."""
    words = horde.partition("*")[0].split()
    return [(enemy, places.split(",")) for enemy, places in zip(words[::2], words[1::2])]


def by_rarity(values, worn):
    """The value for a rarity from a list for Common to Divine; it may lie between two rarities."""
    worn = min(worn, len(values))
    low = min(max(int(worn), 1), len(values) - 1)
    return values[low - 1] * (values[low] / values[low - 1]) ** (worn - low)


def fight(horde, worn):
    """How long this horde holds out against a wizard with such spells and an attack of 1, and how hard it strikes."""
    rows = [ENEMIES[enemy] for enemy, places in groups(horde) for _ in places]
    enemies = sorted((float(row["HP"]), float(row["Attack"]) * float(row["AttackSpeed"])) for row in rows)
    one, five = by_rarity(WIZARD_HARM_TO_ONE, worn), by_rarity(WIZARD_HARM_TO_FIVE, worn)
    seconds = strikes = before = 0
    for i, (hp, strike) in enumerate(enemies):  # he hurts them all, so the weakest falls first
        left = len(enemies) - i
        seconds += (hp - before) * left / between((one, five), min(left, 5) - 1, 5)
        strikes += strike * seconds
        before = hp
    return seconds, strikes / seconds


def scale(measured, usual, size):
    """A factor by which a usual horde would measure 1, and this one about its size."""
    return (size * usual / measured) ** EVENNESS / usual


def scales(horde, hordes, worn, size, harm, seconds=ROOM_SECONDS[1]):
    """Factors for hit points and attacks that make this horde right for a wizard with such spells."""
    attack = 5 + 4 * BASE_ATTACK * grown(ATTACK_GROWTH, worn)
    hp = 100 + 4 * BASE_HP * grown(HP_GROWTH, worn)
    fights = [fight(other, worn) for other in hordes]
    toughness, ferocity = (scale(measured, sum(all_measured) / len(hordes), size)
                           for measured, all_measured in zip(fight(horde, worn), zip(*fights)))
    return (precise(attack * seconds * toughness),
            max(LEAST_ATTACK, precise(hp * by_rarity(WIZARD_ENDURES, worn) * harm / seconds * ferocity)))


def read_evened():
    with open(EVENED, encoding="utf-8") as file:
        return {stage: float(size) for stage, size in (line.split() for line in file)}


def write_evened(changes):
    """`changes` are logarithms by stage. They are applied in small steps, since they are partly due to luck."""
    evened = read_evened()
    for stage, change in changes.items():
        evened[stage] = round(evened.get(stage, 1) * math.exp(min(max(change, -0.1), 0.1)), 3)
    with open(EVENED, "w", encoding="utf-8", newline="\n") as file:
        file.writelines(f"{stage}\t{size}\n" for stage, size in evened.items())


def even_out(lines):
    """Makes stages smaller that ask for more than their neighbours, and others larger."""
    asked = [(stage, float(worn)) for stage, worn in (line.split() for line in lines)]
    over = [worn - stage_worn(*map(int, stage.split("-"))) for stage, worn in asked]
    rests = [is_rest(*map(int, stage.split("-"))) for stage, _ in asked]
    near = [statistics.median(over[other] for other in range(max(0, i - EVENED_NEAR), min(len(over), i + EVENED_NEAR + 1))
                              if rests[other] == rests[i]) for i in range(len(over))]
    write_evened({stage: EVENED_SIZE * (near[i] - over[i]) for i, (stage, worn) in enumerate(asked) if worn > 1})


def even_out_by_careers(courses):
    """Makes stages smaller at which players lose more often than elsewhere, and others larger. Bosses are compared with
    bosses, and rests with rests."""
    defeats = {}
    for course in courses:
        with open(course, encoding="utf-8") as file:
            rows = [line.split("\t") for line in file]
        for (name, *_), (*_, before) in zip(rows, rows[1:]):
            chapter, stage = map(int, name.split("-"))
            has_boss = stage in boss_stages(CHAPTERS[chapter - 1], chapter in LANDS)
            kind = has_boss, is_rest(chapter, stage)
            if chapter > 2: defeats.setdefault(kind, {}).setdefault(name, []).append(int(before))
    changes = {}
    for stages in defeats.values():
        means = {stage: statistics.mean(each) for stage, each in stages.items()}
        usual = statistics.mean(means.values())
        changes |= {stage: EVENED_DEFEATS * min(usual - mean, 0.5) for stage, mean in means.items()}
    write_evened(changes)


def at_stage(values, chapter, stage):
    number = lambda place: sum(CHAPTERS[:place[0] - 1]) + place[1]
    return evenly({number(place): value for place, value in values.items()}, number((chapter, stage)))


def stage_worn(chapter, stage):
    half = CHAPTERS[chapter - 1] // 2
    if chapter <= BOSSES_AHEAD_UNTIL:
        ahead, greeting = BOSSES_AHEAD.get((chapter, stage), 0), stage if chapter > 1 else 0
    else:
        ahead, greeting = LAND_AHEAD, stage % half
        if greeting == 0: ahead = LAND_CHAMPIONS_AHEAD if stage == half else LAND_KINGS_AHEAD
    if 0 < greeting <= len(LAND_GREETS): ahead += LAND_GREETS[greeting - 1]
    return at_stage(WORN, chapter, stage) + ahead


def land_hordes(monsters, *first):
    names = dict(zip("SFMBCK", monsters.split()))
    return {kind: [" ".join(names.get(word, word) for word in horde.split()) for horde in hordes]
            for kind, hordes in (LAND_HORDES | {"usual": [*first, *LAND_HORDES["usual"]]}).items()}


class Rooms:
    """Hands out a chapter's hordes in turn."""

    def __init__(self, chapter, hordes):
        self._chapter, self._hordes, self._given = chapter, hordes, dict.fromkeys(hordes, 0)

    def next(self, kind):
        self._given[kind] += 1
        return self._hordes[kind][(self._given[kind] - 1) % len(self._hordes[kind])]

    def check(self):
        """Ends the program if a horde is in no stage: nobody would meet it."""
        for kind, hordes in self._hordes.items():
            if left := hordes[self._given[kind]:]:
                sys.exit(f"battle_tables.py: chapter {self._chapter} has no stage for its \"{kind}\" {left}")


def boss_stages(stages, in_land):
    """Which stages end with a boss: each fifth one, and in the lands the middle and the last one."""
    return (stages // 2, stages) if in_land else range(5, stages + 1, 5)


def is_rest(chapter, stage):
    return chapter > BOSSES_AHEAD_UNTIL and stage % 2 == 1


def write_campaign():
    rows, stage_number, evened, before_third = [], 0, read_evened(), sum(CHAPTERS[:2])
    gold_growth = {place: math.log(gold) for place, gold in GOLD_PER_ROOM.items()}
    for chapter, stages in enumerate(CHAPTERS, 1):
        hordes = HORDES.get(chapter) or land_hordes(*LANDS[chapter])
        rooms, bosses = Rooms(chapter, hordes), boss_stages(stages, chapter in LANDS)
        for stage in range(1, stages + 1):
            stage_number += 1
            harm = at_stage(ROOM_HARM, chapter, stage) * (REST_HARM if is_rest(chapter, stage) else 1)
            room_count = min(ROOMS, 2 + max(0, stage_number - 15) // 30)  # he sees his first ones cleared soon
            for room in range(1, room_count + 1):
                kind = "usual" if room < room_count else "boss" if stage in bosses else "last"
                horde = rooms.next(kind)
                size = HORDE_SIZE[kind] * (1 + ROOM_GROWTH * (room - 1)) * float(horde.partition("*")[2] or 1)
                size *= evened.get(f"{chapter}-{stage}", 1)
                seconds = between(ROOM_SECONDS, min(stage_number, before_third) - 1, before_third)
                hp, attack = scales(horde, hordes["usual"], stage_worn(chapter, stage), size, harm, seconds)
                enemies = sum(len(places) for _, places in groups(horde))
                gems = GEMS_PER_BOSS if kind == "boss" else GEMS_PER_STAGE
                gold = max(1, round(math.exp(at_stage(gold_growth, chapter, stage)) / enemies))
                for enemy, places in groups(horde):
                    rows.append([chapter, stage, room, enemy, ";".join(places), hp, attack, gold,
                                 gems if room == room_count else 0, 0])
        rooms.check()
    TABLES.write("QL_ConfigBattleStageWave",
                 "Chapter Stage Wave EnemyUnitId EnemySpawnSlots EnemyHpScale EnemyAtkScale RewardGold RewardGem "
                 "StageUniqueId", rows)
