#!/usr/bin/env python3
"""Writes those of the game's tables that follow rules. Change the numbers below, then run

    python3 tools/make_tables.py

The other tables in assets/game/tables are written by hand. Rows whose last cells are empty end in TABs: keep
them, with an editor that leaves trailing white space alone.
"""
import math
import os

FOLDER = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "assets", "game", "tables")

RARITIES = ["Common", "Uncommon", "Rare", "Epic", "Heroic", "Mythic", "Ancient", "Sacred", "Relic", "Divine"]
PET_RARITIES = ["Common", "Rare", "Epic", "Legendary", "Ultimate", "Mythic"]
ATTACK_ELEMENTS = ["Fire", "Lightning", "Ice", "Wind"]
DEFENSE_ELEMENTS = ["Earth", "Arcane", "Light", "Dark"]

# ------------------------------------------------------------------------------------------------- spells
# Each rarity is worth twice the one before, and its level 100 stays just below the next.

BASE_HP, BASE_ATTACK = 10, 3
MAX_LEVEL = 100
LEVEL_GROWTH = 0.01
SELL_GOLD = [4, 6, 10, 16, 25, 40, 65, 105, 170, 275]

# Shots a second and their range. Enemies' arms must be shorter than the shortest range.
SHOT_SPEED = {"Fire": (0.95, 5.0), "Lightning": (1.15, 5.4), "Ice": (1.0, 5.2), "Wind": (1.1, 5.8)}
# Projectiles and how many enemies each goes through, from Common to Divine. The spells' texts tell them too.
SHOTS = {
    "Fire": [(1, 1), (1, 1), (1, 2), (3, 1), (1, 2), (2, 1), (3, 1), (2, 2), (1, 3), (3, 3)],
    "Lightning": [(1, 1), (1, 1), (2, 1), (1, 2), (2, 1), (1, 3), (3, 1), (2, 2), (3, 2), (3, 3)],
    "Ice": [(1, 1), (1, 1), (1, 2), (3, 1), (1, 2), (1, 3), (3, 1), (2, 2), (2, 3), (3, 3)],
    "Wind": [(1, 1), (1, 1), (1, 2), (3, 1), (1, 2), (2, 1), (1, 3), (3, 1), (2, 3), (3, 3)],
}

# Every rarity brings this much more than the one before, so spells with many projectiles fire less often.
SHOTS_GROWTH = 1.1


def shots_worth(projectiles, penetration):
    """How much a shot does against a usual horde, compared with one that hits one enemy."""
    return projectiles**0.7 * (1 + 0.35 * (penetration - 1))


# Defence spells: seconds of rest and of effect, then the effect from Common to Divine.
DEFENSE_REST, DEFENSE_ACTIVE = 10, 5
EARTH_SHIELD = (0.10, 0.40)  # of the hit points
ARCANE_ATTACK = (0.15, 0.60)
LIGHT_HEAL = (0.01, 0.04)  # of the hit points, each second
DARK_TARGETS = (2, 6)
DARK_DAMAGE = (0.15, 0.60)  # what cursed enemies suffer more

# --------------------------------------------------------------------------------------------- spell book
# Level by level the middle of the drawn rarities climbs from the first number to the second.

BOOK_LEVELS = 30
BOOK_RARITY = (-0.2, 8.8)
BOOK_SPREAD = 0.95
MINUTE, HOUR = 60, 3600
BOOK_SECONDS = [10, MINUTE, 5 * MINUTE, 20 * MINUTE, HOUR] + [
    hours * HOUR for hours in (2.5, 5, 9, 13, 17, 21, 25, 28, 31, 34, 37, 40, 43, 46, 49, 52, 55, 58, 61, 64, 66, 68,
                               70, 72)]
BOOK_GOLD_PER_SECOND = (0.25, 2.5)  # of the first paid upgrade, and of the last
BOOK_SECONDS_PER_GEM = 360
BOOK_FREE_SKIPS = 2
# The first level that draws a rarity more than now and then gives a spell of it for sure.
BOOK_REWARDS = {4: "Wind", 5: "Earth", 6: "Lightning", 7: "Dark", 8: "Ice", 9: "Arcane", 10: "Fire"}
BOOK_REWARD_CHANCE = 0.01
BOOK_REWARD_LEVEL = 5

# ----------------------------------------------------------------------------------------------- campaign
# Enemies are measured against a wizard who has what it takes: strength 0 is one with eight Common spells of
# level 1, and each 1 more doubles his attack and hit points. `balance` prints when players have how much,
# `balance --stages` how much a stage really takes.

CHAPTERS = [15, 20, 20, 20, 20, 20, 20, 25]  # stages
ROOMS = 5
STRENGTHS = {  # it rises evenly from one of these stages to the next
    (1, 1): -3.4,
    (1, 2): 0.5,
    (1, 3): 1.2,
    (1, 4): 1.45,
    (1, 8): 1.25,
    (1, 9): 0.8,
    (2, 1): 1.3,
    (2, 10): 2.8,
    (2, 15): 3.75,
    (3, 1): 4.25,
    (4, 1): 5.6,
    (5, 1): 7.0,
    (6, 1): 8.3,
    (7, 1): 9.3,
    (8, 1): 10.1,
    (8, 25): 10.8,
}
FIRST_DAMAGE, FIRST_HP = 56, 140  # a second, and in all, at strength 0
ROOM_SECONDS = 11  # that he needs to shoot down a usual horde
ROOM_HARM = 0.45  # of his hit points that such a horde would take if all of it reached him at once
# Until the idle reward opens, all essence is what a new player begins with, and nobody may be stuck: up to there
# enemies take long to beat but do little harm.
GENTLE_STAGES, GENTLE_HARM = 8, 0.12
ROOM_GROWTH = 0.12  # what each room of a stage has more than the one before
HORDE_SIZE = {"usual": 1.0, "last": 1.3, "boss": 1.5}
EVENNESS = 0.8  # 0: an enemy is equally strong wherever it stands in a stage; 1: equally many hold out equally long
GEMS_PER_STAGE = 2
GOLD_PER_ROOM = (3, 1.034)  # in the first stage, and how much more with each next one

# What stands in the rooms of each chapter: groups of an enemy and its places. The places are a grid of three
# rows and four columns, 1 to 12 from the upper right; 4, 8 and 12 stand nearest to the wizard. Stages go
# through the rooms in turn, easy ones first; "last" holds those for the end of a stage, "boss" those for the
# end of each fifth.
HORDES = {
    1: {
        "usual": ["Slime 4,8", "Slime 4,12 Bat 6", "Slime 3,8,11", "Bat 2,6,10 Slime 8", "Slime 4,8,12 Bat 2,10",
                  "Mushroom 7 Slime 4,12", "Bat 2,3,6,10,11", "Mushroom 7 Bat 1,9 Slime 4,12",
                  "Slime 3,4,7,11,12 Hornet 5", "Mushroom 4,12 Hornet 5 Slime 7"],
        "last": ["Slime 3,4,8", "Slime 3,4,7,11,12", "Mushroom 7 Slime 3,4,11,12", "Slime 4,8,12 Bat 2,6,10",
                 "Hornet 1,9 Mushroom 3,11 Slime 8", "Slime 4,8,12 Bat 3,11 Hornet 1,9"],
        "boss": ["Slime_Elite 7 Slime 3,4,11,12", "Bat_Elite 7 Bat 2,3,10,11",
                 "Mushroom_Elite 7 Hornet 1,9 Slime 4,12"],
    },
    2: {
        "usual": ["Scorpion 3,8,11", "Cactus 6 Scorpion 4,12", "Mummy 7 Scorpion 3,11", "Scorpion 3,4,8,11,12",
                  "Mummy 4,8,12 Cactus 5", "Cactus 1,9 Mummy 4,12", "Bat 2,3,6,10,11 Cactus 5",
                  "Scorpion 3,4,11,12 Cactus 1,9"],
        "last": ["Mummy 4,8,12 Cactus 1,9", "Scorpion 3,4,7,11,12 Cactus 5", "Mummy 3,4,7,11,12",
                 "Mummy 8 Scorpion 3,4,11,12 Cactus 1,9"],
        "boss": ["Scorpion_Elite 7 Scorpion 2,4,10,12", "Cactus_Elite 6 Mummy 4,8,12",
                 "Mummy_Elite 7 Scorpion 2,3,10,11", "Mummy_Elite 7 Cactus 1,9 Scorpion 4,12"],
    },
    3: {
        "usual": ["Snowman 2,6,10", "Wisp 2,3,6,10,11", "Yeti 7 Slime 4,12", "Snowman 1,9 Slime 3,4,8,11,12",
                  "Wisp 1,5,9 Snowman 2,10", "Yeti 7 Wisp 1,5,9", "Snowman 1,2,6,9,10", "Bat 3,4,8,11,12 Wisp 5"],
        "last": ["Yeti 7 Snowman 1,5,9", "Snowman 2,6,10 Wisp 1,9", "Yeti 4,12 Wisp 1,9",
                 "Snowman 1,5,9 Mushroom 4,8,12"],
        "boss": ["Snowman_Elite 6 Snowman 1,4,9,12", "Wisp_Elite 5 Yeti 7 Wisp 2,10", "Yeti_Elite 7 Wisp 1,5,9",
                 "Yeti_Elite 7 Snowman 1,5,9"],
    },
    4: {
        "usual": ["Imp 3,4,7,11,12", "Salamander 3,8,11", "Golem 7 Imp 4,12", "Imp 2,4,6,8,10,12",
                  "Salamander 4,12 Imp 2,6,10", "Golem 7 Imp 3,4,11,12", "Salamander 3,4,7,11,12",
                  "Imp 2,3,10,11 Golem 6"],
        "last": ["Golem 7 Salamander 3,4,11,12", "Imp 2,3,4,6,7,8,10,11,12", "Salamander 4,8,12 Imp 2,3,10,11",
                 "Golem 6,8 Imp 3,4,11,12"],
        "boss": ["Imp_Elite 7 Imp 2,3,4,10,11,12", "Salamander_Elite 7 Salamander 3,4,11,12",
                 "Golem_Elite 6 Imp 3,4,8,11,12", "Golem_Elite 6 Salamander 3,4,11,12"],
    },
    5: {
        "usual": ["Snowman_Variant 2,6,10", "Hornet 1,5,9 Mushroom 4,12", "Slime_Elite 7 Slime 3,4,11,12",
                  "Imp_Variant 3,4,7,11,12", "Bat_Elite 7 Bat 2,3,6,10,11", "Mushroom 3,7,11 Hornet 1,9",
                  "Imp_Variant 4,8,12 Hornet 1,5,9"],
        "last": ["Mushroom_Elite 7 Imp_Variant 3,4,11,12", "Slime_Elite 3,11 Hornet 1,5,9",
                 "Imp_Variant 2,3,4,7,8,10,11,12", "Snowman_Variant 1,5,9 Mushroom 4,8,12"],
        "boss": ["Hornet_Elite 5 Imp_Variant 3,4,7,11,12", "Mushroom_Elite 3,11 Hornet 1,5,9",
                 "Yeti_Variant 7 Slime_Elite 4,12 Slime 2,10", "Yeti_Variant 7 Hornet_Elite 1,9 Slime 4,12"],
    },
    6: {
        "usual": ["Mummy 3,4,7,11,12", "Salamander_Variant 3,8,11", "Cactus 1,5,9 Scorpion 4,12",
                  "Wisp_Variant 2,3,6,10,11", "Scorpion 3,4,8,11,12", "Salamander_Variant 4,12 Wisp_Variant 1,5,9",
                  "Mummy 4,8,12 Cactus 1,9"],
        "last": ["Scorpion_Elite 7 Mummy 3,4,11,12", "Cactus_Elite 5 Salamander_Variant 3,4,11,12",
                 "Mummy_Elite 7 Wisp_Variant 1,5,9", "Scorpion 3,4,8,11,12 Cactus 1,5,9"],
        "boss": ["Scorpion_Elite 3,11 Cactus_Elite 5 Scorpion 8", "Golem_Variant 7 Scorpion 3,4,11,12",
                 "Mummy_Elite 3,11 Wisp_Variant 1,5,9", "Golem_Variant 7 Mummy_Elite 4,12"],
    },
    7: {
        "usual": ["Yeti 3,11 Slime 8", "Wisp 1,5,9 Snowman_Variant 2,10", "Golem_Variant 7 Wisp 1,9",
                  "Salamander_Variant 3,4,7,11,12", "Snowman 1,5,9 Imp_Variant 4,8,12",
                  "Yeti_Variant 7 Wisp_Variant 1,5,9", "Golem_Variant 7 Snowman 1,5,9"],
        "last": ["Yeti 3,7,11 Wisp 1,9", "Snowman_Elite 5 Yeti_Variant 4,12", "Golem_Variant 7 Wisp_Elite 1,9",
                 "Salamander_Variant 3,4,8,11,12 Snowman 5"],
        "boss": ["Yeti_Elite 7 Snowman_Elite 1,9", "Golem_Variant 3,11 Wisp_Elite 1,9",
                 "Yeti_Elite 7 Yeti 4,12 Wisp 1,9", "Yeti_Elite 3,11 Wisp_Elite 1,9"],
    },
    8: {
        "usual": ["Golem 3,11 Imp 8", "Imp 2,3,4,6,7,8,10,11,12", "Salamander 3,4,8,11,12",
                  "Imp_Elite 7 Imp 2,3,4,10,11,12", "Golem 7 Salamander_Elite 4,12",
                  "Wisp_Elite 1,9 Golem 7 Imp 4,12", "Salamander_Elite 3,11 Imp 4,6,8,12"],
        "last": ["Golem_Elite 7 Imp 3,4,8,11,12", "Salamander_Elite 3,7,11 Wisp_Elite 5",
                 "Golem 3,11 Imp_Elite 4,8,12", "Yeti_Elite 7 Golem 4,12"],
        "boss": ["Golem_Elite 7 Imp_Elite 3,4,11,12", "Golem_Elite 3,11 Salamander_Elite 8",
                 "Yeti_Elite 3 Golem_Elite 11 Imp_Elite 4,8,12", "Golem_Elite 3,11 Wisp_Elite 1,9",
                 "Boss 7 Imp_Elite 3,4,11,12"],
    },
}

# ----------------------------------------------------------------------------------------------- dungeons

DUNGEON_CHAPTERS, DUNGEON_STAGES, DUNGEON_WAVES = 6, 5, 3
DUNGEON_STRENGTH = (2.0, 10.6)  # in the first and in the last stage
DUNGEON_SIZE = (1.2, 1.6, 2.4)  # of the three waves, in usual hordes
DUNGEON_HORDES = {
    "HammerThief": [
        ["Slime 4,12 HammerThief 7", "HammerThief 3,11", "HammerThief 7 Bat 2,6,10", "HammerThief 4,12 Slime 3,7,11"],
        ["HammerThief 3,7,11", "HammerThief_Variant 7 HammerThief 4,12", "HammerThief_Variant 3,11 Imp 4,8,12"],
        ["HammerThief_Elite 7", "HammerThief_Elite 7 HammerThief 4,12", "HammerThief_Elite 3,11"],
    ],
    "BossRush": [
        ["Mushroom_Elite 7", "Mummy_Elite 7", "Scorpion_Elite 7 Bat 2,10", "Yeti 7"],
        ["Yeti 7 Bat 2,10", "Golem 7", "Yeti_Elite 7", "Golem_Elite 7"],
        ["Boss 7", "Boss_Variant 7", "Boss 7 Imp 4,12", "Boss_Elite 7"],
    ],
}
THIEF_GOLD = (500, 1.18)  # in the first stage, and how much more with each next one
THIEF_ESSENCE = (20, 4)  # in the first stage, and how much is added with each next one

# --------------------------------------------------------------------------------------------------- pets

PET_LEVELS = 20
PET_EXPERIENCE = 5  # times rarity, level and the level before
PET_GROWTH = 0.1  # of damage and hit points, per level
PET_PASSIVES = {  # the range of a Common pet, as fractions; other rarities multiply it by 2 to 6
    "FireDamageBonus": (0.02, 0.04),
    "LightningDamageBonus": (0.02, 0.04),
    "IceDamageBonus": (0.02, 0.04),
    "WindDamageBonus": (0.02, 0.04),
    "PercentDMGBonus": (0.01, 0.02),
    "PercentHPBonus": (0.01, 0.03),
    "ShieldBonus": (0.01, 0.03),
    "HealBonus": (0.02, 0.05),
    "CritRate": (0.01, 0.02),
    "CritDMG": (0.02, 0.06),
    "DoubleCastChance": (0.01, 0.02),
    "BlockChance": (0.01, 0.01),
}

# ------------------------------------------------------------------------------------------------- tables


def number(value):
    """Short, and never in powers of ten."""
    if isinstance(value, str):
        return value
    return f"{value:.4f}".rstrip("0").rstrip(".") if isinstance(value, float) else str(value)


def precise(value, digits=3):
    """Rounded to a few leading digits, so that rows stay readable."""
    places = digits - 1 - math.floor(math.log10(value))
    return round(value, places) if places > 0 else int(round(value, places))


def write(name, header, rows):
    with open(os.path.join(FOLDER, name + ".tsv"), "w", encoding="utf-8", newline="\n") as file:
        for row in [header.split(), *rows]:
            assert len(row) == len(header.split()), (name, row)
            file.write("\t".join(number(cell) for cell in row) + "\n")


def read(name):
    with open(os.path.join(FOLDER, name + ".tsv"), encoding="utf-8") as file:
        header, *rows = [line.rstrip("\n").split("\t") for line in file]
    return [dict(zip(header, row)) for row in rows]


def between(ends, step, steps):
    return ends[0] + (ends[1] - ends[0]) * step / (steps - 1)


def write_spells():
    spells, weapons, effects = [], [], []
    for element in ATTACK_ELEMENTS:
        for r, rarity in enumerate(RARITIES):
            spell = f"{element}_{r + 1}a"
            speed, reach = SHOT_SPEED[element]
            spells.append([spell, "Attack", rarity, 0, 0, element, SELL_GOLD[r]])
            shots = SHOTS[element][r]
            weapons.append([spell, round(speed * SHOTS_GROWTH**r / shots_worth(*shots), 2), reach, *shots, 0, 0])
    for element in DEFENSE_ELEMENTS:
        for r, rarity in enumerate(RARITIES):
            spell = f"{element}_{r + 1}a"
            spells.append([spell, "Defense", rarity, 0, 0, "", SELL_GOLD[r]])
            value = lambda ends: round(between(ends, r, 10), 3)
            effects.append([
                spell, DEFENSE_REST, DEFENSE_ACTIVE,
                value(EARTH_SHIELD) if element == "Earth" else 0,
                value(ARCANE_ATTACK) if element == "Arcane" else 0,
                value(LIGHT_HEAL) if element == "Light" else 0,
                round(between(DARK_TARGETS, r, 10)) if element == "Dark" else 0,
                value(DARK_DAMAGE) if element == "Dark" else 0,
                f"fx_{element}",
            ])
    write("QL_ConfigSpell", "SpellId SpellType Rarity HpBonus AttackBonus WeaponId SellGold", spells)
    write("QL_ConfigAttackSpellWeapon",
          "SpellId AttackSpeed AttackRange ProjectileNumber Penetration MaxReloadCount ReloadTime", weapons)
    write("QL_ConfigDefenseSpellEffect",
          "SpellId CooldownSeconds ActiveSeconds ShieldValue AttackAddPercent HPRecoveryMaxHPPercent "
          "DebuffTargetCount TakeDamageAddPercent UnitEffectId", effects)
    write("QL_ConfigRarityStat", "Rarity MaxLevel BaseHp BaseAttack HpPerLevel AttackPerLevel",
          [[rarity, MAX_LEVEL, BASE_HP * 2**r, BASE_ATTACK * 2**r, BASE_HP * 2**r * LEVEL_GROWTH,
            BASE_ATTACK * 2**r * LEVEL_GROWTH] for r, rarity in enumerate(RARITIES)])


def write_spell_book():
    rows, given = [], set()
    for level in range(1, BOOK_LEVELS + 1):
        middle = between(BOOK_RARITY, level - 1, BOOK_LEVELS)
        chances = [math.exp(-(((r - middle) / BOOK_SPREAD) ** 2) / 2) for r in range(1, 11)]
        weights = [round(1000 * chance / sum(chances)) for chance in chances]
        weights[weights.index(max(weights))] += 1000 - sum(weights)
        new = [r for r in BOOK_REWARDS if weights[r - 1] >= 1000 * BOOK_REWARD_CHANCE and r not in given]
        reward = f"{BOOK_REWARDS[new[0]]}_{new[0]}a" if new else ""
        given.update(new)
        last = level == BOOK_LEVELS
        seconds = 0 if last else BOOK_SECONDS[level - 1]
        gold = 0 if last or level == 1 else precise(seconds * between(BOOK_GOLD_PER_SECOND, level, BOOK_LEVELS), 2)
        gems = 0 if last or level <= BOOK_FREE_SKIPS else math.ceil(seconds / BOOK_SECONDS_PER_GEM)
        rows.append([level, gold, seconds, gems, ";".join(map(str, weights)), min(10, 1 + level // 3), reward,
                     BOOK_REWARD_LEVEL if reward else 0])
    write("QL_ConfigProbabilityLevel",
          "Level UpgradeGoldCost UpgradeSeconds SpeedUpGemCost RarityWeights AutoCraftBatchCount RewardSpellId "
          "RewardLevel", rows)


ENEMIES = {row["Id"]: row for row in read("QL_ConfigEnemy")}


def groups(horde):
    """"Slime 4,12 Bat 2" as pairs of an enemy and its places."""
    words = horde.split()
    return [(enemy, places.split(",")) for enemy, places in zip(words[::2], words[1::2])]


def toughness(horde):
    return sum(float(ENEMIES[enemy]["HP"]) * len(places) for enemy, places in groups(horde))


def ferocity(horde):
    return sum(float(ENEMIES[enemy]["Attack"]) * float(ENEMIES[enemy]["AttackSpeed"]) * len(places)
               for enemy, places in groups(horde))


def scale(measure, horde, hordes, size):
    """What makes a usual horde measure 1, and this one about its size."""
    usual = sum(map(measure, hordes)) / len(hordes)
    return (size * usual / measure(horde)) ** EVENNESS / usual


def scales(horde, hordes, strength, size, harm):
    """What makes this horde right for a wizard of that strength: factors for its hit points and attacks."""
    return (precise(FIRST_DAMAGE * 2**strength * ROOM_SECONDS * scale(toughness, horde, hordes, size)),
            precise(FIRST_HP * 2**strength * harm / ROOM_SECONDS * scale(ferocity, horde, hordes, size)))


def stage_strength(chapter, stage):
    """From the two stages around it."""
    number = lambda place: sum(CHAPTERS[:place[0] - 1]) + place[1]
    here = number((chapter, stage))
    before = max((place for place in STRENGTHS if number(place) <= here), key=number)
    after = min((place for place in STRENGTHS if number(place) >= here), key=number)
    share = (here - number(before)) / max(1, number(after) - number(before))
    return STRENGTHS[before] + (STRENGTHS[after] - STRENGTHS[before]) * share


def write_campaign():
    rows, stage_number = [], 0
    for chapter, stages in enumerate(CHAPTERS, 1):
        hordes = HORDES[chapter]
        for stage in range(1, stages + 1):
            stage_number += 1
            room_count = min(ROOMS, stage_number + 1)  # a new player sees the first ones cleared soon
            for room in range(1, room_count + 1):
                if room < room_count:
                    kind = "usual"
                    known = 3 + (len(hordes["usual"]) - 3) * stage // stages  # the hard ones come later
                    horde = hordes["usual"][((stage - 1) * 2 + room - 1) % known]
                elif stage % 5 == 0:
                    kind = "boss"
                    horde = hordes["boss"][min(stage // 5, len(hordes["boss"])) - 1]
                else:
                    kind = "last"
                    horde = hordes["last"][(stage - 1 - stage // 5) % len(hordes["last"])]
                size = HORDE_SIZE[kind] * (1 + ROOM_GROWTH * (room - 1))
                harm = GENTLE_HARM if stage_number <= GENTLE_STAGES else ROOM_HARM
                hp, attack = scales(horde, hordes["usual"], stage_strength(chapter, stage), size, harm)
                enemies = sum(len(places) for _, places in groups(horde))
                gold = max(1, round(GOLD_PER_ROOM[0] * GOLD_PER_ROOM[1] ** (stage_number - 1) / enemies))
                for enemy, places in groups(horde):
                    rows.append([chapter, stage, room, enemy, ";".join(places), hp, attack, gold,
                                 GEMS_PER_STAGE if room == room_count else 0, 0])
    write("QL_ConfigBattleStageWave",
          "Chapter Stage Wave EnemyUnitId EnemySpawnSlots EnemyHpScale EnemyAtkScale RewardGold RewardGem "
          "StageUniqueId", rows)


def write_dungeons():
    waves, rewards = [], []
    count = DUNGEON_CHAPTERS * DUNGEON_STAGES
    for mode, hordes in DUNGEON_HORDES.items():
        for ordinal in range(count):
            chapter, stage = ordinal // DUNGEON_STAGES + 1, ordinal % DUNGEON_STAGES + 1
            strength = between(DUNGEON_STRENGTH, ordinal, count)
            for wave in range(1, DUNGEON_WAVES + 1):
                choice = hordes[wave - 1]
                horde = choice[ordinal * len(choice) // count]
                usual = [h for choices in hordes[:2] for h in choices]
                hp, attack = scales(horde, usual, strength, DUNGEON_SIZE[wave - 1], ROOM_HARM)
                for enemy, places in groups(horde):
                    waves.append([mode, chapter, stage, wave, enemy, ";".join(places), hp, attack])
            if mode == "HammerThief":
                rewards.append([mode, chapter, stage, precise(THIEF_GOLD[0] * THIEF_GOLD[1] ** ordinal),
                                THIEF_ESSENCE[0] + THIEF_ESSENCE[1] * ordinal])
    write("QL_DungeonStageWave",
          "ModeId Chapter Stage Wave EnemyId EnemySpawnSlots EnemyHpScale EnemyAtkScale", waves)
    write("QL_DungeonStageReward", "ModeId Chapter Stage Gold Essence", rewards)


def write_pets():
    factors = [rarity + kind for rarity in PET_RARITIES for kind in ("DMG", "HP")]
    write("QL_ConfigPetLevelUp",
          " ".join(["Level"] + ["Exp" + rarity for rarity in PET_RARITIES] + factors),
          [[level, *(PET_EXPERIENCE * r * level * (level - 1) for r in range(1, 7)),
            *([round(1 + PET_GROWTH * (level - 1), 2)] * len(factors))] for level in range(1, PET_LEVELS + 1)])
    write("QL_ConfigPetPassive", "Id Rarity Min Max",
          [[passive, rarity, round(low * r, 2), round(high * r, 2)]
           for passive, (low, high) in PET_PASSIVES.items() for r, rarity in enumerate(PET_RARITIES, 1)])


if __name__ == "__main__":
    write_spells()
    write_spell_book()
    write_campaign()
    write_dungeons()
    write_pets()
