#!/usr/bin/env python3
"""Writes those of Tarnholm's tables that follow rules. Change the numbers below, then run

    python3 tools/make_tarnholm_tables.py && python3 tools/check_tarnholm_tables.py

The stages, their boards and all other tables in assets/hexgame/tables are edited by hand. Of the stages this changes
only RedBuildingAtkScale: the horde's towers are as strong as its fighters. With --balance FILE it first takes over
what tarnholm_balance has found.
"""
import argparse
import os
import re
import sys

from table_files import Tables, evenly

TABLES = Tables("hexgame", decimals=3)
HORDES = os.path.join(os.path.dirname(os.path.abspath(__file__)), "tarnholm_hordes")

# Curves name the value at some stages; in between it rises evenly.

# ------------------------------------------------------------------------------------------------------------- the horde
# An army grows by a third while the next wave is on its way, and so does the horde: each time more of them come, and
# each of them is stronger. A wave's size is the experience that its enemies give.

WAVES = {1: 6, 11: 9, 31: 11, 100: 13}
WAVE_SIZE = {1: 5, 11: 8, 100: 10}
WAVE_GROWTH = 1.14
ENEMY_STRENGTH = {1: 0.75, 11: 1.19, 21: 2.08, 41: 3.68, 71: 6.5, 100: 11}  # times hit points and attack of ConfigEnemy
ENEMY_GROWTH = 1.1  # from wave to wave
HP_SHARE = 0.6  # of all that: hit points grow faster than attack, or houses would be paper on the later islands
GATES = {1: 0.3, 11: 0.42, 21: 1.66, 41: 3.9, 71: 7.7, 100: 11.2}  # times their hit points, if tarnholm_balance asks for no others
GATES_DIFFER = 6  # at most so many times stronger or weaker: one doesn't fall at the first blow
CASTLE_STAR_STRENGTH = 1.4  # where the player begins with a better castle
FIRST_WAVE = {1: 36, 3: 36, 4: 24, 11: 18, 100: 15}  # seconds
WAVE_PAUSE = 19
LAST_WAVES = 2  # come again and again after the others
STORM = 1.5  # times as strong: by then whoever hasn't won has bought all there is
FIRST_WAVES = 0.55, 0.75  # of their size: who is overrun at once has learnt nothing
LEADERS_EVERY = 3  # waves; they make up half of it
BOSS_WAVE = 3  # soon enough to be met before the battle is won
BOSS_SIZE = 1.5  # times what else comes in a wave

# What differs from stage to stage stands in tarnholm_hordes.tsv: how large a horde is and how strong, both times the
# curves above; who comes / and who leads every third wave (with | between them each gate has its own); and the rules
# that it changes: first=N and pause=N seconds before the first wave and between them, growth=N times as many each time,
# without=A,B in the shop, opens=A,B among its first cards, only=A,B for places that open with nothing else if they can,
# boss=A for who comes once, with a part of the BOSS_WAVE
# (of boss=A,B,C the others come before him, one a wave; | parts the gates here, too, else he comes out of the last one).

# -------------------------------------------------------------------------------------------------------------- the shop

FIRST_OFFER = {  # from which stage on
    "Farmland": 1, "SwordsmanBarracks": 1, "WindmillBarn": 2, "Blacksmith": 4, "ArcheryBarracks": 6, "Armory": 9,
    "TowerArrow": 12, "Bank": 16, "KnightBarracks": 24, "Stables": 26, "EngineerGuild": 32, "WizardUniversity": 41,
    "Mine": 51, "TowerFire": 62, "TowerFrost": 74}
NEW_OFFER = 6  # times as often in its first stage, which is named after it
# How often each place offers what, and at most how many times in a battle (0: no end).
CAMP = {"SwordsmanBarracks": (4, 8), "ArcheryBarracks": (4, 0), "KnightBarracks": (3, 0), "WizardUniversity": (3, 0)}
FIELDS = {"Farmland": (5, 5), "WindmillBarn": (3, 2), "Bank": (2, 2), "Mine": (2, 2)}
CRAFT = {"Blacksmith": (3, 2), "Armory": (3, 2), "Stables": (3, 2), "EngineerGuild": (3, 2), "TowerArrow": (2, 0),
         "TowerFire": (2, 4), "TowerFrost": (2, 4)}
# Until the first perk there are cheap barracks, something for gold, and what each island's boards ask for: things that
# help wherever they stand. Banks and workshops, and from the second island on windmills, come later, when they have
# neighbours: whoever put them anywhere had lost his battle with them. A stage's rule opens=A,B adds others, which come
# OPENS times as often.
FIRST_CARDS = {
    1: {"Camp": "SwordsmanBarracks ArcheryBarracks", "Fields": "Farmland WindmillBarn", "Craft": "SwordsmanBarracks Farmland"},
    11: {"Camp": "SwordsmanBarracks ArcheryBarracks", "Fields": "Farmland", "Craft": "TowerArrow SwordsmanBarracks"},
    21: {"Camp": "ArcheryBarracks SwordsmanBarracks", "Fields": "Farmland TowerArrow", "Craft": "KnightBarracks SwordsmanBarracks"},
    31: {"Camp": "SwordsmanBarracks ArcheryBarracks", "Fields": "Farmland TowerArrow", "Craft": "TowerArrow KnightBarracks"},
    41: {"Camp": "SwordsmanBarracks", "Fields": "Farmland TowerArrow", "Craft": "WizardUniversity ArcheryBarracks"},
    51: {"Camp": "ArcheryBarracks SwordsmanBarracks", "Fields": "Mine Farmland", "Craft": "KnightBarracks TowerArrow"},
    61: {"Camp": "SwordsmanBarracks", "Fields": "Farmland TowerArrow", "Craft": "TowerFire WizardUniversity"},
    71: {"Camp": "SwordsmanBarracks ArcheryBarracks", "Fields": "Farmland Mine", "Craft": "TowerFrost KnightBarracks"},
    81: {"Camp": "ArcheryBarracks SwordsmanBarracks", "Fields": "Mine Farmland", "Craft": "WizardUniversity TowerArrow"},
    91: {"Camp": "SwordsmanBarracks ArcheryBarracks", "Fields": "Farmland Mine",
         "Craft": "TowerFire TowerFrost KnightBarracks WizardUniversity"},
}
CHEAP = "SwordsmanBarracks", "ArcheryBarracks"  # these alone have the first place at the beginning
OPENS = 3
SPARE = 100  # times as rare: what else a place could have comes when all that has run out, and to whom pays for other cards

# ----------------------------------------------------------------------------------------------------------------- perks
# What a perk brings with one, two and three stars, for Rare, Epic and Legendary. A player can have all three at once.
# A rare one is felt, a legendary one turns a battle: tarnholm_perks measures it. When each is of use the game knows
# (BuffManager::HelpsTown). All percentages add up, so a second perk of a kind counts for less than the first one, and
# large numbers make each other small: a rarer card that would show less than the one beside it isn't offered there.

ALL_TOUGHER = (0.15, 0.25, 0.35), (0.25, 0.4, 0.55), (0.45, 0.7, 0.95)
ALL_STRONGER = (0.35, 0.5, 0.65), (0.55, 0.8, 1.05), (0.95, 1.4, 1.85)
TOUGHER = (0.3, 0.45, 0.6), (0.4, 0.6, 0.8), (0.65, 0.95, 1.25)
STRONGER = (0.6, 0.8, 1), (0.75, 1.05, 1.35), (1.15, 1.65, 2.15)
SOONER = None, (0.17,), (0.27,)  # one kind of barracks
ALL_SOONER = None, (0.07,), (0.12,)
PERKS = [  # with their first stages
    ("TroopHp", 1, ALL_TOUGHER, "All troops have +{0}% health"),
    ("TroopAtk", 1, ALL_STRONGER, "All troops deal +{0}% damage"),
    ("BuildingSpawnSpeed", 1, ALL_SOONER, "All buildings work {0}% faster"),
    ("SwordsmanHp", 1, TOUGHER, "Soldiers have +{0}% health"),
    ("SwordsmanAtk", 1, STRONGER, "Soldiers deal +{0}% damage"),
    ("SwordsmanBarracksSpawnSpeed", 1, SOONER, "Soldiers come {0}% sooner"),
    ("ArcherHp", 6, TOUGHER, "Archers have +{0}% health"),
    ("ArcherAtk", 6, (None, *STRONGER[1:]), "Archers deal +{0}% damage"),
    ("ArcheryBarracksSpawnSpeed", 6, SOONER, "Archers come {0}% sooner"),
    ("KnightHp", 24, TOUGHER, "Knights have +{0}% health"),
    ("KnightAtk", 24, STRONGER, "Knights deal +{0}% damage"),
    ("KnightBarracksSpawnSpeed", 24, SOONER, "Knights come {0}% sooner"),
    ("PlayerTokenPer20s", 1, ((25, 35, 45), (40, 55, 70), (60, 80, 100)), "+{0} gold every 20 seconds"),
    ("PlayerTokenReceive", 1, ((30, 40, 50), (45, 60, 75), (70, 90, 110)), "{0} gold at once"),
    ("PlayerExpPerUpgrade", 13, ((60,), None, None), "+{0} on the perk bar per castle upgrade"),
    ("PlayerTokenPerUpgrade", 19, (None, None, (90,)), "+{0} gold for a castle upgrade"),
]
RARITIES = {"Rare": 10, "Epic": 5, "Legendary": 2}  # how often they are offered
PERK_LEVELS = 30
PERK_EXP = lambda level: 5 * (level - 1) ** 2 + 3 * (level - 1) + 20 * max(0, level - 3) ** 2  # later ones take a good while

# -------------------------------------------------------------------------------------------------------------- the menu

COINS = {1: 20, 100: 420}  # for a win, as ConfigStage has it
TROOP_LEVELS = 30  # somebody who has won the last stage is at about 24 with all his troops
LEVEL_GAIN = 0.1  # of what they had before: one level of one kind of troop is felt in the next battle
LEVEL_STAGES = {2: 3, 10: 9, 30: 49}  # from which stage on: only stops those who play old stages all day
LEVEL_COINS = {2: 27, 5: 135, 9: 300, 13: 600, 17: 1050, 21: 1750, 25: 2900, 30: 5400}  # a win or two, when it is reached
LEVELS_REACHED = {1: 1, 21: 11, 41: 14, 61: 17, 100: 23}  # at those stages
SKILLS = {"TroopHP": 0.1, "TroopDMG": 0.1, "CoinBonus": 0.04, "BuildingHP": 0.2}  # what each step adds, in turn
SKILLS_OF_LEVEL = "TroopHP", "TroopDMG"  # the steps of these grow with the troops
SKILL_COUNT, SKILL_STAGES = 48, 2  # one every two stages
SKILL_COINS = {4: 0.4, 100: 1.2}  # of a win


# ---------------------------------------------------------------------------------------------------------------- stages

ENEMY_SIZE = {row["Id"]: int(row["RogueliteExp"]) for row in TABLES.read("ConfigEnemy")}


def hp_and_attack(strength):
    return strength ** (2 * HP_SHARE), strength ** (2 - 2 * HP_SHARE)


def waves(stage, gate, gates, size, strength, enemies, rules):
    """All waves of a gate with their numbers: who comes when, how many, how strong."""
    hosts = enemies.split("|")
    crowd, leaders = (hosts[gate % len(hosts)].split("/") + [""])[:2]
    crowd, leaders = crowd.split(), leaders.split()
    count = round(evenly(WAVES, stage))
    bosses = [court.split(",") for court in rules.get("boss", "").split("|")]  # those of the last gates
    own = bosses[gate - gates] if gates - gate <= len(bosses) else []
    bosses = {max(1, BOSS_WAVE - len(own)) + i: boss for i, boss in enumerate(own) if boss}
    for wave in range(count + LAST_WAVES):
        step = min(wave, count - 1)
        weight = size * evenly(WAVE_SIZE, stage) * float(rules.get("growth", WAVE_GROWTH)) ** step / gates**0.7
        weight *= FIRST_WAVES[wave] if wave < len(FIRST_WAVES) else 1
        power = strength * ENEMY_GROWTH**step * (STORM if wave >= count else 1)
        delay = float(rules.get("pause", WAVE_PAUSE))
        if wave == 0:
            delay = float(rules.get("first", evenly(FIRST_WAVE, stage))) + 5 * gate
        groups = [(crowd if wave % 3 == 0 else [crowd[wave % len(crowd)]], weight, 0.25)]
        if leaders and wave % LEADERS_EVERY == LEADERS_EVERY - 1:
            leader = leaders[wave // LEADERS_EVERY % len(leaders)]
            groups = [([leader], weight / 2, 0.5), (groups[0][0], weight / 2, 0.25)]
        if wave in bosses:
            groups = [([bosses[wave]], BOSS_SIZE * weight, 0), (groups[0][0], weight / 2, 0.25)]
        for kinds, share, interval in groups:
            wanted = share * len(kinds) / sum(ENEMY_SIZE[kind] for kind in kinds)
            number = max(1, round(wanted))
            exact = power * (wanted / number) ** 0.5  # strength makes up for what rounding takes or gives
            yield wave, count, [delay, ";".join(kinds), number, interval, *hp_and_attack(exact)]


def shop_of(stage, rules):
    """What each place of the shop offers at that stage, from which perk level on."""
    without, opens, only = (rules.get(rule, "").split(",") for rule in ("without", "opens", "only"))
    everything = {"Camp": CAMP, "Fields": FIELDS, "Craft": CRAFT}
    every = CAMP | FIELDS | CRAFT
    places = {"Camp": CHEAP, "Fields": FIELDS, "Craft": [card for card in every if card not in (*CHEAP, *FIELDS)]}
    first = {}
    for kind, cards in FIRST_CARDS[max(island for island in FIRST_CARDS if island <= stage)].items():
        wanted = cards.split() + [card for card in places[kind] if card in opens or FIRST_OFFER[card] == stage]
        wanted = [card for card in (CAMP if kind == "Camp" else places[kind]) if card in only] or wanted
        first["First" + kind] = {card: (rate * (OPENS if card in opens else 1), most)
                                 for card, (rate, most) in every.items() if card in wanted}
    for kind, place in everything.items():  # what has nothing yet goes on as it began
        if stage > 1 and all(FIRST_OFFER[card] > stage for card in place):
            everything[kind] = first["First" + kind]
    for level, shop in (1, first), (2, everything):
        yield level, {kind: offers(stage, kind, {name: offer for name, offer in place.items() if name not in without}, without)
                      for kind, place in shop.items()}


def offers(stage, kind, place, without):
    """A place's box, as its rows."""
    box = [(building, 1, rate * (NEW_OFFER if stage == FIRST_OFFER[building] > 1 else 1), most)
           for building, (rate, most) in place.items() if FIRST_OFFER[building] <= stage]
    later = {"Camp": CAMP, "Fields": FIELDS, "Craft": CRAFT}[kind.removeprefix("First")]
    spares = {building: 0 for building in place | later if FIRST_OFFER[building] <= stage and building not in without}
    if "SwordsmanBarracks" in spares:  # they have an end, for each makes all others faster
        spares["SwordsmanBarracks"] = CAMP["SwordsmanBarracks"][1]
        if stage > 1 and all(spares.values()):
            spares["WindmillBarn"] = 0
    return (*((building, star, SPARE * rate, most) for building, star, rate, most in box),
            *((building, 1, 1, most) for building, most in spares.items() if place.get(building, (0, -1))[1] != most))


def write_stages():
    stages, placed = TABLES.read("ConfigStage"), TABLES.read("ConfigStageBuilding")
    hordes = {int(row["Stage"]): row for row in TABLES.read(HORDES)}
    main, last, shops, boxes = [], [], [], {}
    for row in stages:
        stage = int(row["Stage"])
        horde = hordes.get(stage) or sys.exit(f"Stage {stage} has no line in tools/tarnholm_hordes.tsv yet")
        rules = dict(re.findall(r"(\w+)=(\S+)", horde["Rules"]))
        here = [building for building in placed if building["Stage"] == row["Stage"]]
        castles = [int(building["Star"]) for building in here if building["Id"] == "Castle"]
        castle = max(castles) if castles else sys.exit(f"Stage {stage} has no castle yet")
        strength = evenly(ENEMY_STRENGTH, stage) * float(horde["Strength"]) * CASTLE_STAR_STRENGTH ** (castle - 1)
        row["RedBuildingAtkScale"] = hp_and_attack(strength)[1]
        gates = sorted(int(building["GateIndex"]) for building in here if building["Id"] == "EnemySpawnGate1")
        for gate in gates:
            for wave, count, spawn in waves(stage, gate, len(gates), float(horde["Size"]), strength, horde["Enemies"], rules):
                (main if wave < count else last).append([stage, gate, wave % count, *spawn])

        for level, shop in shop_of(stage, rules):
            if all(shop.values()):  # boxes are named after their first stage
                shops.append([stage, level, *(boxes.setdefault((kind, box), f"{kind}{stage}") for kind, box in shop.items()), ""])

    TABLES.write("ConfigStage", " ".join(stages[0]), [row.values() for row in stages])
    for name, plan in ("ConfigStageGateSpawn", main), ("ConfigStageGateSpawnLoop", last):
        TABLES.write(name, "Stage GateIndex WaveIndex WaveDelay EnemyId Count SpawnInterval HpScale AtkScale", plan)
    TABLES.write("ConfigStageShopPool", "Stage RogueliteLevel BoxIdSlot1 BoxIdSlot2 BoxIdSlot3 Note", shops)
    TABLES.write("ConfigBoxShopPool", "BoxId Id Star Rate MaxCount", [[name, *row] for (_, box), name in boxes.items() for row in box])


def write_perks():
    TABLES.write("ConfigRogueliteChoice", "Id Rarity MaxStack StageUnlock Star1 Star2 Star3 Rate Description Icon",
                 [[group + rarity, rarity, len(stars), stage, *(stars + (0, 0))[:3], rate, text, "perk_" + group]
                  for group, stage, values, text in PERKS for (rarity, rate), stars in zip(RARITIES.items(), values) if stars])
    TABLES.write("ConfigRogueliteLevel", "Level Exp", [[level, PERK_EXP(level)] for level in range(1, PERK_LEVELS + 1)])


def troops_at(level):
    return (1 + LEVEL_GAIN) ** (level - 1)


def write_menu():
    levels = []
    for level in range(1, TROOP_LEVELS + 1):
        gain, bought = round(troops_at(level) - 1, 2), level - 1
        cost = round(evenly(LEVEL_COINS, level)) if bought else 0
        levels.append([level, gain, gain, cost, round(evenly(LEVEL_STAGES, level)) if bought else 1])
    TABLES.write("ConfigTroopLevel", "Level HpAddPercent AttackAddPercent CostCoin Stage", levels)
    skills, values = [], dict.fromkeys(SKILLS, 0.0)
    for index in range(SKILL_COUNT):
        skill, stage = list(SKILLS)[index % len(SKILLS)], 4 + SKILL_STAGES * index
        step = round(SKILLS[skill] * (troops_at(evenly(LEVELS_REACHED, stage)) if skill in SKILLS_OF_LEVEL else 1), 2)
        values[skill] += step
        skills.append([index + 1, stage, skill, values[skill], step, round(evenly(COINS, stage) * evenly(SKILL_COINS, stage))])
    TABLES.write("ConfigSkillTreeUnlock", "Index Stage SkillId Value AddValue Cost", skills)


def take_over(balance):
    """What tarnholm_balance has found: by how much each stage's horde should be stronger and its gates hold longer."""
    stages, hordes = TABLES.read("ConfigStage"), TABLES.read(HORDES)
    with open(balance, encoding="utf-8") as file:
        for stage, strength, gates in (line.split()[:3] for line in file):
            horde, row = hordes[int(stage) - 1], stages[int(stage) - 1]
            horde["Strength"] = float(horde["Strength"]) * float(strength)
            usual = evenly(GATES, int(stage))
            wanted = float(row["RedBuildingHpScale"]) * float(gates)
            row["RedBuildingHpScale"] = min(max(wanted, usual / GATES_DIFFER), usual * GATES_DIFFER)
    for name, rows in ("ConfigStage", stages), (HORDES, hordes):
        TABLES.write(name, " ".join(rows[0]), [row.values() for row in rows])


if __name__ == "__main__":
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("--balance", metavar="FILE", help="takes over what tarnholm_balance has written")
    balance = parser.parse_args().balance
    if balance:
        take_over(balance)
    write_stages()
    write_perks()
    write_menu()
