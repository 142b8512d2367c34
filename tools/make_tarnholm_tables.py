#!/usr/bin/env python3
"""Writes those of Tarnholm's tables that follow rules. Change the numbers below, then run

    python3 tools/make_tarnholm_tables.py && python3 tools/check_tarnholm_tables.py

The stages, their boards and all other tables in assets/hexgame/tables are edited by hand. Of the stages this
changes only RedBuildingAtkScale: the horde's towers are as strong as its fighters.
"""
import math
import os
import re

TABLES = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "assets", "hexgame", "tables")

# Curves name the value at some stages; in between it rises evenly.

# ------------------------------------------------------------------------------------------------------------- the horde
# An army grows by a third while the next wave is on its way, and so does the horde: each time more of them come, and
# each of them is stronger. A wave's size is the experience that its enemies give.

WAVES = {1: 6, 11: 9, 31: 11, 100: 13}
WAVE_SIZE = {1: 5, 11: 8, 100: 10}
WAVE_GROWTH = 1.15
ENEMY_STRENGTH = {1: 0.75, 11: 0.72, 41: 1.8, 71: 3.3, 100: 4.8}  # times hit points and attack of ConfigEnemy
ENEMY_GROWTH = 1.17  # from wave to wave
HP_SHARE = 0.6  # of all that: hit points grow faster than attack, or houses would be paper on the later islands
CASTLE_STAR_STRENGTH = 1.4  # where the player begins with a better castle
FIRST_WAVE = {1: 36, 3: 36, 4: 24, 11: 18, 100: 15}  # seconds
WAVE_PAUSE = 15
LAST_WAVES = 2  # come again and again after the others
LEADERS_EVERY = 3  # waves; they make up half of it

# Of each stage: how large its horde is, who comes / and who leads every third wave, and what differs from the rules:
# first=N and pause=N seconds before the first wave and between them, growth=N times as many each time, strength=N
# times as strong as usual, without=A,B in the shop.
HORDES = """
  1  0.643  Normal1
  2  0.541  Normal1
  3  0.465  Normal1
  4  0.601  Normal1
  5  0.717  Normal1 / Elite1
  6  0.672  Normal1 / Elite1
  7  0.853  Normal1 Range1
  8  1.036  Normal1 Range1 / Elite1
  9  0.972  Range1 Normal1 / Elite1
 10  1.315  Normal1 Range1 / Elite1
 11  0.962  Normal1 Wolf
 12  1.141  Wolf Range1 / Elite1                                 without=Blacksmith,Armory
 13  1.45   Normal1 Range1                                       strength=1.2
 14  1.047  Slime Normal1
 15  1.047  Normal1 Slime / Bomb1
 16  1.025  Range1 Wolf / Elite1
 17  0.981  Wolf Slime / Bomb1 Elite1
 18      1  Normal1 Wolf Range1 / Elite1
 19    2.4  Slime Range1 / Bomb1                                 first=32 growth=1.2 strength=1.3
 20  1.547  Normal1 Range1 / Elite2
 21  1.273  Bird1 Normal1
 22  1.274  Range1 Bird1 / Elite1
 23  1.581  Slime Wolf                                           strength=1.6
 24  1.047  Normal1 Wolf / Elite1
 25  1.302  Slime Range1 / Rider1
 26  1.302  Bird1 Range1 / Rider1                                without=Blacksmith,Armory
 27  1.219  Slime Bird1 / Bomb1 Elite2                           strength=1.6
 28  1.047  AxeThrower Normal1 / Elite1
 29  0.665  Wolf Bird1 / Rider1                                  first=8 pause=10 growth=1.1 strength=0.7
 30  1.071  AxeThrower Slime / Elite2 Rider1
 31   1.33  Normal1 AxeThrower / Rider1
 32  1.193  Wolf Range1 / Elite2                                 without=Stables,TowerArrow
 33    1.3  Slime Normal1 Range1
 34  1.301  Bird1 Wolf / Elite1 Bomb1
 35  1.547  Range2 Normal1 / Elite1
 36   1.33  AxeThrower Slime / Rider1
 37  1.193  Range2 Bird1 / Elite2
 38  2.385  Wolf AxeThrower / Rider1 Bomb1                       first=30 strength=1.8
 39  1.273  Range2 Slime / Elite2
 40  1.547  AxeThrower Range2 / Elite2 Rider1
 41  1.418  Slime Normal1 Wolf / Elite1
 42  1.329  Bird1 AxeThrower / Rider1
 43  1.245  Slime Range1 / Elite1
 44   1.07  Normal1 Range2 / Sandshaman
 45  1.142  AxeThrower Wolf / Sandshaman Elite2
 46  1.273  Normal1 Slime / Barrack
 47   1.33  Bird1 Range2 / Sandshaman
 48   0.96  AxeThrower Slime / Barrack Rider1
 49  1.094  Bird1 Wolf / Sandshaman Bomb1
 50  1.389  Range2 AxeThrower / Barrack Elite2
 51  1.514  Normal1 Wolf / Elite2
 52   1.45  AxeThrower Bird1 / Rider1
 53  1.449  Slime Range1 / Elite1
 54  1.387  Range2 Normal1 / Sandshaman
 55  1.301  AxeThrower Slime / Rider2
 56  1.581  Bird1 Range2 / Rider2
 57  1.547  Wolf AxeThrower / Barrack
 58  0.709  Range1 Normal1 / Elite2                              growth=1.02 strength=2.5
 59  1.273  Slime Bird1 / Rider2 Bomb1
 60  1.759  AxeThrower Range2 / Rider2 Elite2
 61  1.515  Normal1 Slime / RockTitan
 62  1.481  Bird1 AxeThrower / Sandshaman
 63  1.388  Wolf Slime / Elite2
 64  1.418  Range2 Normal1 / RockTitan
 65  1.451  Bird1 Range2 / Sandshaman RockTitan
 66  1.761  AxeThrower Wolf / Rider2                             without=Farmland,WindmillBarn
 67  1.799  Slime Range2 / Barrack                               without=Farmland,WindmillBarn
 68   1.45  AxeThrower Bird1 / RockTitan
 69  2.094  Wolf Range2 / Sandshaman Rider2                      first=35 growth=1.25
 70  1.357  AxeThrower Slime / RockTitan Elite2
 71  1.725  Wolf Normal1 / WinterWolf
 72   1.45  Range1 Range2 / WinterWolf
 73  1.481  Slime Normal1 / Elite1
 74  1.514  Bird1 Wolf / WinterWolf Rider1
 75  1.219  AxeThrower Range2 / WinterWolf
 76  1.481  Wolf Bird1 / Rider2
 77  0.981  Slime AxeThrower / RockTitan
 78  1.358  Range2 Bird1 / WinterWolf Elite2
 79   0.92  AxeThrower Wolf / Barrack WinterWolf                 first=8 pause=10 growth=1.1 strength=0.7
 80  1.359  Slime Bird1 / RockTitan WinterWolf
 81  1.482  Normal1 AxeThrower / Elite2
 82  1.482  Range2 Wolf / Sandshaman
 83  1.003  Slime Bird1 / Rider1
 84  1.166  AxeThrower Range2 / Rider2
 85  1.047  Wolf Bird1 / RockTitan Bomb1
 86   0.92  Slime AxeThrower / Barrack
 87  0.982  Range2 Normal1 / WinterWolf Sandshaman
 88  1.095  Bird1 Wolf / Rider2 Elite2
 89  0.845  AxeThrower Slime / RockTitan
 90   1.42  Range2 Bird1 / Elite2 Rider2
 91  1.302  Normal1 AxeThrower / Rider2
 92  1.388  Wolf Range2 / Sandshaman Barrack
 93    0.9  Slime Normal1 / Elite1
 94  1.581  Bird1 AxeThrower / RockTitan
 95  0.773  Wolf AxeThrower / Rider2 Elite2                      first=8 pause=10 growth=1.1 strength=0.6
 96  1.418  Range2 Slime / WinterWolf Rider2
 97  1.388  Bird1 AxeThrower / Barrack RockTitan
 98  1.724  Range2 Wolf / Bomb1 Sandshaman
 99  1.358  AxeThrower Slime / Elite2 WinterWolf
100   1.88  Normal1 AxeThrower Range2 / Elite2 RockTitan Rider2
"""

# -------------------------------------------------------------------------------------------------------------- the shop

FIRST_OFFER = {  # from which stage on
    "Farmland": 1, "SwordsmanBarracks": 1, "WindmillBarn": 2, "Blacksmith": 4, "ArcheryBarracks": 6, "Armory": 9,
    "TowerArrow": 12, "Bank": 16, "KnightBarracks": 24, "Stables": 26, "EngineerGuild": 32, "WizardUniversity": 41,
    "Mine": 51}
NEW_OFFER = 3  # times as often in its first stage
# How often each place offers what, and at most how many times in a battle (0: no end).
CAMP = {"SwordsmanBarracks": (4, 8), "ArcheryBarracks": (4, 0), "KnightBarracks": (3, 0), "WizardUniversity": (3, 0)}
FIELDS = {"Farmland": (5, 5), "WindmillBarn": (3, 2), "Bank": (2, 2), "Mine": (2, 2)}
START = {"SwordsmanBarracks": (2, 8), "Farmland": (2, 5), "Blacksmith": (1, 1), "Armory": (1, 1)}
CRAFT = {"Blacksmith": (3, 2), "Armory": (3, 2), "Stables": (3, 2), "EngineerGuild": (3, 2), "TowerArrow": (2, 0)}
SHOP = {  # from which perk level on
    1: {"Camp": CAMP, "Fields": FIELDS, "Start": START},
    2: {"Camp": CAMP, "Fields": FIELDS, "Craft": CRAFT},
}

# ----------------------------------------------------------------------------------------------------------------- perks
# What a perk brings with one, two and three stars, for Rare, Epic and Legendary. A player can have all three at once.

STRONGER = (0.25, 0.45, 0.6), (0.45, 0.75, 1.0), (0.9, 1.4, 1.8)  # one kind of troop
ALL_STRONGER = (0.15, 0.25, 0.35), (0.25, 0.4, 0.55), (0.5, 0.8, 1.0)
SOONER = (0.05, 0.07, 0.08), (0.08, 0.1, 0.11), (0.12, 0.14, 0.15)  # one kind of barracks
ALL_SOONER = (0.02, 0.03, 0.04), (0.03, 0.04, 0.05), (0.05, 0.06, 0.07)
PERKS = [  # with their first stages
    ("TroopHp", 1, ALL_STRONGER, "All troops have +{0}% health"),
    ("TroopAtk", 1, ALL_STRONGER, "All troops hit {0}% harder"),
    ("BuildingSpawnSpeed", 1, ALL_SOONER, "All buildings work {0}% faster"),
    ("SwordsmanHp", 1, STRONGER, "Soldiers have +{0}% health"),
    ("SwordsmanAtk", 1, STRONGER, "Soldiers hit {0}% harder"),
    ("SwordsmanBarracksSpawnSpeed", 1, SOONER, "Soldiers come {0}% sooner"),
    ("ArcherHp", 6, STRONGER, "Archers have +{0}% health"),
    ("ArcherAtk", 6, STRONGER, "Archers hit {0}% harder"),
    ("ArcheryBarracksSpawnSpeed", 6, SOONER, "Archers come {0}% sooner"),
    ("KnightHp", 24, STRONGER, "Knights have +{0}% health"),
    ("KnightAtk", 24, STRONGER, "Knights hit {0}% harder"),
    ("KnightBarracksSpawnSpeed", 24, SOONER, "Knights come {0}% sooner"),
    ("PlayerTokenPer20s", 1, ((10, 15, 20), (18, 28, 36), (30, 45, 60)), "+{0} gold every 20 seconds"),
    ("PlayerTokenReceive", 1, ((15, 20, 25), (25, 35, 45), (45, 60, 75)), "{0} gold at once"),
]
RARITIES = {"Rare": 10, "Epic": 5, "Legendary": 2}  # how often they are offered
PERK_LEVELS = 30
PERK_EXP = lambda level: 5 * (level - 1) ** 2 + 3 * (level - 1)

# -------------------------------------------------------------------------------------------------------------- the menu

COINS = {1: 20, 100: 420}  # for a win, as ConfigStage has it
TROOP_LEVELS = 30
LEVEL_GAIN = 0.1
LEVEL_STAGES = 2  # from one level to the next: only stops those who play old stages all day
LEVEL_COINS = 27  # for the second level, twice that for the third, and so on
SKILLS = {"TroopHP": 0.02, "TroopDMG": 0.02, "CoinBonus": 0.04, "BuildingHP": 0.08}  # what each step adds, in turn
SKILL_COUNT, SKILL_STAGES = 48, 2  # one every two stages
SKILL_COINS = 0.4  # of a win


def curve(points, stage):
    before = max(s for s in points if s <= stage)
    after = min((s for s in points if s >= stage), default=before)
    share = (stage - before) / max(1, after - before)
    return points[before] + (points[after] - points[before]) * share


def read_table(name):
    with open(os.path.join(TABLES, name + ".tsv"), encoding="utf-8") as file:
        header, *rows = [line.rstrip("\n").split("\t") for line in file]
    return [dict(zip(header, row)) for row in rows]


def cell(value):
    if isinstance(value, bool):
        return str(value).upper()
    return f"{value:.3f}".rstrip("0").rstrip(".") if isinstance(value, float) else str(value)


def write_table(name, header, rows):
    with open(os.path.join(TABLES, name + ".tsv"), "w", encoding="utf-8", newline="\n") as file:
        for row in [header.split(), *rows]:
            assert len(row) == len(header.split()), (name, row)
            file.write("\t".join(map(cell, row)) + "\n")


# ---------------------------------------------------------------------------------------------------------------- stages

ENEMY_SIZE = {row["Id"]: int(row["RogueliteExp"]) for row in read_table("ConfigEnemy")}


def hp_and_attack(strength):
    return strength ** (2 * HP_SHARE), strength ** (2 - 2 * HP_SHARE)


def waves(stage, gate, gates, size, strength, enemies, rules):
    """All waves of a gate with their numbers: who comes when, how many, how strong."""
    crowd, leaders = (enemies.split("/") + [""])[:2]
    crowd, leaders = crowd.split(), leaders.split()
    count = round(curve(WAVES, stage))
    for wave in range(count + LAST_WAVES):
        step = min(wave, count - 1)
        weight = size * curve(WAVE_SIZE, stage) * float(rules.get("growth", WAVE_GROWTH)) ** step / gates**0.7
        power = strength * ENEMY_GROWTH**step
        delay = float(rules.get("pause", WAVE_PAUSE))
        if wave == 0:
            delay = float(rules.get("first", curve(FIRST_WAVE, stage))) + 5 * gate
        groups = [(crowd if wave % 3 == 0 else [crowd[wave % len(crowd)]], weight, 0.25)]
        if leaders and wave % LEADERS_EVERY == LEADERS_EVERY - 1:
            leader = leaders[wave // LEADERS_EVERY % len(leaders)]
            groups = [([leader], weight / 2, 0.5), (groups[0][0], weight / 2, 0.25)]
        for kinds, share, interval in groups:
            wanted = share * len(kinds) / sum(ENEMY_SIZE[kind] for kind in kinds)
            number = max(1, round(wanted))
            exact = power * (wanted / number) ** 0.5  # strength makes up for what rounding takes or gives
            yield wave, count, [delay, ";".join(kinds), number, interval, *hp_and_attack(exact)]


def offers(stage, shop, without):
    """What a place of the shop offers at that stage, as rows of its box."""
    return tuple((building, 1, rate * (NEW_OFFER if stage == FIRST_OFFER[building] > 1 else 1), most)
                 for building, (rate, most) in shop.items()
                 if FIRST_OFFER[building] <= stage and building not in without)


def write_stages():
    stages, placed = read_table("ConfigStage"), read_table("ConfigStageBuilding")
    hordes = dict((int(line[:3]), re.split("  +", line[4:].strip()) + [""]) for line in HORDES.strip("\n").split("\n"))
    main, last, shops, boxes = [], [], [], {}
    for row in stages:
        stage = int(row["Stage"])
        size, enemies, rules = hordes[stage][:3]
        rules = dict(re.findall(r"(\w+)=(\S+)", rules))
        here = [building for building in placed if building["Stage"] == row["Stage"]]
        castle = max(int(building["Star"]) for building in here if building["Id"] == "Castle")
        strength = curve(ENEMY_STRENGTH, stage) * float(rules.get("strength", 1)) * CASTLE_STAR_STRENGTH ** (castle - 1)
        row["RedBuildingAtkScale"] = hp_and_attack(strength)[1]
        gates = sorted(int(building["GateIndex"]) for building in here if building["Id"] == "EnemySpawnGate1")
        for gate in gates:
            for wave, count, spawn in waves(stage, gate, len(gates), float(size), strength, enemies, rules):
                (main if wave < count else last).append([stage, gate, wave % count, *spawn])

        for level, shop in SHOP.items():
            names = []
            for kind, content in shop.items():
                box = offers(stage, content, rules.get("without", "").split(","))
                if box and box not in boxes:
                    boxes[box] = kind + str(1 + sum(other.startswith(kind) for other in boxes.values()))
                names.append(boxes.get(box, ""))
            if all(names):
                shops.append([stage, level, *names, ""])

    write_table("ConfigStage", " ".join(stages[0]), [row.values() for row in stages])
    for name, plan in ("ConfigStageGateSpawn", main), ("ConfigStageGateSpawnLoop", last):
        write_table(name, "Stage GateIndex WaveIndex WaveDelay EnemyId Count SpawnInterval HpScale AtkScale", plan)
    write_table("ConfigStageShopPool", "Stage RogueliteLevel BoxIdSlot1 BoxIdSlot2 BoxIdSlot3 Note", shops)
    write_table("ConfigBoxShopPool", "BoxId Id Star Rate MaxCount", [[name, *row] for box, name in boxes.items() for row in box])


def write_perks():
    write_table("ConfigRogueliteChoice", "Id Rarity MaxStack StageUnlock Star1 Star2 Star3 Rate Description Icon",
                [[group + rarity, rarity, 3, stage, *stars, rate, text, "perk_" + group]
                 for group, stage, values, text in PERKS for (rarity, rate), stars in zip(RARITIES.items(), values)])
    write_table("ConfigRogueliteLevel", "Level Exp", [[level, PERK_EXP(level)] for level in range(1, PERK_LEVELS + 1)])


def write_menu():
    levels = [[1, 0, 0, 0, 1]]
    for level in range(2, TROOP_LEVELS + 1):
        gain = LEVEL_GAIN * (level - 1)
        levels.append([level, gain, gain, LEVEL_COINS * (level - 1), 3 + round(LEVEL_STAGES * (level - 2))])
    write_table("ConfigTroopLevel", "Level HpAddPercent AttackAddPercent CostCoin Stage", levels)
    skills, values = [], dict.fromkeys(SKILLS, 0.0)
    for index in range(SKILL_COUNT):
        skill, stage = list(SKILLS)[index % len(SKILLS)], 4 + SKILL_STAGES * index
        values[skill] += SKILLS[skill]
        skills.append([index + 1, stage, skill, values[skill], SKILLS[skill], round(curve(COINS, stage) * SKILL_COINS)])
    write_table("ConfigSkillTreeUnlock", "Index Stage SkillId Value AddValue Cost", skills)


if __name__ == "__main__":
    write_stages()
    write_perks()
    write_menu()
