"""Quillora's spells, spell book and pets. The numbers to turn stand first; make_tables.py writes their tables."""
import math

from table_files import Tables, between, evenly, precise

TABLES = Tables("game")

RARITIES = ["Common", "Uncommon", "Rare", "Epic", "Heroic", "Mythic", "Ancient", "Sacred", "Relic", "Divine"]
PET_RARITIES = ["Common", "Rare", "Epic", "Legendary", "Ultimate", "Mythic"]
ATTACK_ELEMENTS = ["Fire", "Lightning", "Ice", "Wind"]
DEFENSE_ELEMENTS = ["Earth", "Arcane", "Light", "Dark"]

# ------------------------------------------------------------------------------------------------- spells
# Each rarity is worth so many times the one before, level for level, and its first level more than the last one
# below. The last four are what weeks are spent on, so their steps are larger: every visit shall be felt. Damage grows
# less than health: its numbers fly about in the battle.

BASE_HP, BASE_ATTACK = 60, 3
HP_GROWTH = [2.4] * 6 + [4] * 3
ATTACK_GROWTH = [1.6] * 6 + [3] * 3
RARITY_STEP = 1.2  # from the highest level to the first one of the next rarity
MAX_LEVELS = [20, 28, 32, 36, 44, 100, 60, 40, 60, 48]
SELL_GOLD = [8, 12, 18, 27, 40, 60, 90, 135, 200, 300]

# What each spell does stands in templates/weapons/spells.json; here, how much of it there is. Power counts shots a
# second and a tenth for every enemy that one can reach, so that sum rises with each rarity, whatever the spell does.
SHOT_RANGE = {"Fire": 5.0, "Lightning": 5.4, "Ice": 5.2, "Wind": 5.8}  # enemies' arms must be shorter
FIRST_SHOTS = 1.2
SHOTS_GROWTH = 1.04
# Shots at once, and how many enemies each can reach: in a row, with leaps or in a burst. What fires so many
# shots and then rests some seconds says so too.
SHOTS = {
    "Fire": [(1, 1), (1, 2), (1, 3), (3, 0), (1, 3), (1, 3, 4, 2.2), (3, 3), (1, 20), (1, 8), (1, 12)],
    "Lightning": [(1, 2), (1, 3), (1, 3), (1, 12), (2, 3), (1, 4), (3, 8), (3, 3), (3, 2), (1, 18)],
    "Ice": [(1, 1), (1, 2), (1, 3), (2, 2), (1, 3), (1, 8), (4, 1), (1, 20), (3, 3), (2, 10)],
    "Wind": [(1, 1), (1, 3), (1, 2), (3, 3), (1, 6), (2, 3), (1, 4), (1, 6), (3, 2), (1, 7)],
}


def grown(growth, rarity):
    """What a rarity, or a place between two, is worth beside a Common one. Above Divine it goes on alike."""
    steps = [*growth, growth[-1]]
    whole = min(max(int(rarity) - 1, 0), len(growth))
    return math.prod(steps[:whole]) * steps[whole] ** (rarity - 1 - whole)


def shots_worth(projectiles, reach):
    return projectiles * (1 + 0.1 * reach)


# Defence spells from Common to Divine: seconds of rest, seconds of effect, and the effect. Their rounds differ in
# length, so that they rarely cover the wizard all at once.
DEFENSE_REST = {"Earth": (11, 7), "Arcane": (9, 6), "Light": (13, 8), "Dark": (7, 5)}
DEFENSE_ACTIVE = {"Earth": (4, 5.5), "Arcane": (4, 6), "Light": (3, 4), "Dark": (3, 5)}
EARTH_SHIELD = (0.15, 0.45)  # of the hit points
ARCANE_ATTACK = (0.2, 0.9)
LIGHT_HEAL = (0.02, 0.05)  # of the hit points, each second
DARK_TARGETS = (2, 7)
DARK_DAMAGE = (0.2, 0.8)  # what cursed enemies suffer more

# --------------------------------------------------------------------------------------------- spell book
# Each level makes the rarest spells visibly more frequent. Of the rarity that the slots climb through come some eight
# in a visit of 400 crafts, half of them better than the worn one: fewer leave a visit with nothing to decide. The next
# one is a rare find for some levels, to hope for on each day, and usual soon after: once half the slots wear it, the
# others' rarity is sold unseen.

BOOK_FIRST_DAY = 20  # so many levels fall into it; after them a level takes a night
BOOK_LEVELS = 120
# How many of 100 crafts are of each rarity, so many levels later; of the rest all are Mythic. None falls before the
# rarer ones leave it no room: nobody shall pay for a level that makes rarer what he is after. The campaign takes some
# twenty-five of them.
BOOK_CHANCES = {
    "Divine": {15: 0.1, 17: 0.16, 18: 0.32, 19: 0.7, 20: 0.85, 22: 0.95, 23: 1, 33: 2, 37: 4, 43: 7, 48: 10, 60: 22,
               70: 35, 85: 62, 100: 100},
    "Relic": {4: 0.1, 6: 0.14, 7: 0.2, 8: 0.45, 9: 0.95, 10: 1.4, 11: 1.6, 12: 1.7, 16: 2.1, 20: 2.6, 27: 3.3,
              30: 3.6, 33: 5, 36: 6.5, 40: 12, 45: 28, 55: 54, 70: 70, 85: 100},
    "Sacred": {1: 0.4, 2: 1.2, 3: 2.1, 4: 2.8, 6: 3.3, 11: 3.8, 16: 4.3, 19: 5, 20: 5.2, 23: 9, 26: 21, 29: 45,
               33: 100},
    "Ancient": {0: 8.2, 1: 9.7, 3: 11.6, 6: 17, 9: 32, 12: 57, 15: 81, 18: 100},
}
# On the first days one rarity after the other makes up most crafts, and each level gives a spell of it. What is crafted
# next then begins where that one stands, so that every few crafts bring a better spell. In thousandths, Common first.
BOOK_FIRST_DAYS = [
    [980, 20],
    [900, 100],
    [750, 250],
    [500, 500],
    [300, 690, 10],
    [100, 820, 80],
    [0, 740, 250, 10],
    [0, 500, 480, 20],
    [0, 200, 750, 50],
    [0, 0, 870, 120, 10],
    [0, 0, 300, 640, 60],
    [0, 0, 0, 680, 310, 10],
    [0, 0, 0, 400, 560, 40],
    [0, 0, 0, 150, 710, 140],
    [0, 0, 0, 0, 700, 295, 5],
    [0, 0, 0, 0, 540, 440, 20],
    [0, 0, 0, 0, 400, 560, 40],
    [0, 0, 0, 0, 0, 932, 68],
    [0, 0, 0, 0, 0, 925, 75],
    [0, 0, 0, 0, 0, 918, 82],
]
MINUTE, HOUR = 60, 3600
BOOK_SECONDS = [10] + [minutes * MINUTE for minutes in (
    0.5, 1, 1, 1.5, 2, 2, 2.5, 3, 3, 3.5, 4, 4, 4.5, 5, 5, 5.5, 6, 12, 25, 60, 120, 240, 420)]
# Each of all others: a night at first, later about as long as between two visits a day, so that gems can shorten the
# last hours.
BOOK_HOURS = {0: 10, 12: 10, 18: 12}
# In the first hour there is gold for one every four minutes. So many levels later it is what a day brings to who comes
# once, and a little less than a visit does to who comes often: then gems that shorten the wait are worth something.
BOOK_FIRST_GOLD = [0, 25, 60, 100, 180, 350, 600, 900, 1100, 1400, 1750, 2200, 2600, 3600, 6000, 8000, 9500, 10500,
                   12000, 18000]
BOOK_GOLD = {0: 26000, 2: 36000, 5: 62000, 10: 145000, 15: 310000, 18: 420000, 20: 520000, 22: 620000, 40: 1000000,
             100: 1600000}
BOOK_SECONDS_PER_GEM = 300
BOOK_FREE_SKIPS, BOOK_CHEAPEST_SKIP = 2, 3
BOOK_LAST_REWARD = 30  # a player's record of them can hold no more
# Each level gives one of the best spells that it can draw, of these elements in turn.
BOOK_REWARDS = ["Lightning", "Earth", "Ice", "Light", "Wind", "Arcane", "Fire", "Dark"]
BOOK_REWARD_LEVEL = 5

# --------------------------------------------------------------------------------------------------- pets

# Each is worth about an eighth of the wizard while its rarity is new: hit points and damage of a wind spirit. Quick
# Equip goes by rarity, so each begins where the one below is after some levels. Its other levels the rarer one gets by
# eating it.
PET_HP = [90, 1000, 8000, 29000, 90000, 270000]
PET_DAMAGE = [4.5, 12, 40, 90, 205, 470]
PET_KINDS = {"FireSpirit": (0.8, 1.2), "WaterSpirit": (1.2, 0.85), "WindSpirit": (1, 1)}
PET_LEVELS = 50
PET_EXPERIENCE = 10  # times rarity: what level 2 takes, and what each pet or egg is worth that is fed
PET_APPETITE = 0.05  # so many more of them for each next level
PET_GROWTH = 1.056  # of damage and hit points, with each level
PET_PASSIVE_GROWTH = [1, 2, 3.1, 4.4, 5.8, 7]
PET_PASSIVES = {  # the range of a Common pet, as fractions; other rarities multiply it by these
    "FireDamageBonus": (0.05, 0.09),
    "LightningDamageBonus": (0.05, 0.09),
    "IceDamageBonus": (0.05, 0.09),
    "WindDamageBonus": (0.05, 0.09),
    "PercentDMGBonus": (0.02, 0.035),
    "PercentHPBonus": (0.03, 0.05),
    "ShieldBonus": (0.025, 0.04),
    "HealBonus": (0.06, 0.11),
    "CritRate": (0.01, 0.02),
    "CritDMG": (0.08, 0.14),
    "DoubleCastChance": (0.015, 0.025),
    "BlockChance": (0.015, 0.02),
}

# -------------------------------------------------------------------------------------------------------------- tables


def write_spells():
    spells, weapons, effects = [], [], []
    for element in ATTACK_ELEMENTS:
        for r, rarity in enumerate(RARITIES):
            spell = f"{element}_{r + 1}a"
            spells.append([spell, "Attack", rarity, 0, 0, spell, SELL_GOLD[r]])
            projectiles, reach, *rest = SHOTS[element][r]
            speed = FIRST_SHOTS * SHOTS_GROWTH**r / shots_worth(projectiles, reach)
            count, seconds = rest or (0, 0)
            if rest:  # faster in between, so that it fires as often on average
                speed = count / (count / speed - seconds)
            weapons.append([spell, round(speed, 3), SHOT_RANGE[element], projectiles, reach, count, seconds])
    for element in DEFENSE_ELEMENTS:
        for r, rarity in enumerate(RARITIES):
            spell = f"{element}_{r + 1}a"
            spells.append([spell, "Defense", rarity, 0, 0, "", SELL_GOLD[r]])
            value = lambda ends: round(between(ends, r, 10), 3)
            seconds = lambda ends: round(between(ends, r, 10), 1)
            effects.append([
                spell, seconds(DEFENSE_REST[element]), seconds(DEFENSE_ACTIVE[element]),
                value(EARTH_SHIELD) if element == "Earth" else 0,
                value(ARCANE_ATTACK) if element == "Arcane" else 0,
                value(LIGHT_HEAL) if element == "Light" else 0,
                round(between(DARK_TARGETS, r, 10)) if element == "Dark" else 0,
                value(DARK_DAMAGE) if element == "Dark" else 0,
                f"{spell}_Effect",
            ])
    TABLES.write("QL_ConfigSpell", "SpellId SpellType Rarity HpBonus AttackBonus WeaponId SellGold", spells)
    TABLES.write("QL_ConfigAttackSpellWeapon",
                 "SpellId AttackSpeed AttackRange ProjectileNumber Penetration MaxReloadCount ReloadTime", weapons)
    TABLES.write("QL_ConfigDefenseSpellEffect",
                 "SpellId CooldownSeconds ActiveSeconds ShieldValue AttackAddPercent HPRecoveryMaxHPPercent "
                 "DebuffTargetCount TakeDamageAddPercent UnitEffectId", effects)
    write_effects_in_words(effects)
    rows = []
    for r, rarity in enumerate(RARITIES):
        first, more = [], []
        for base, growth in ((BASE_HP, HP_GROWTH), (BASE_ATTACK, ATTACK_GROWTH)):
            first.append(precise(base * grown(growth, r + 1)))
            more.append(precise(first[-1] * (growth[min(r, len(growth) - 1)] / RARITY_STEP - 1) / (MAX_LEVELS[r] - 1)))
        rows.append([rarity, MAX_LEVELS[r], *first, *more])
    TABLES.write("QL_ConfigRarityStat", "Rarity MaxLevel BaseHp BaseAttack HpPerLevel AttackPerLevel", rows)


def write_effects_in_words(effects):
    """What a defence spell does, in brackets behind its hand-written description."""
    table = "QL_ConfigNameAndDescription"
    rows = TABLES.read(table)
    texts = {row["Id"]: row for row in rows}
    for spell, _, seconds, shield, attack, heal, _, harm, _ in effects:
        percent = round(100 * (shield or attack or heal or harm))
        what = f"{percent}% of your health" if shield else f"{100 * heal:.3g}% a second" if heal else f"+{percent}%"
        row = texts[f"{spell}_desc"]
        row["Description"] = f"{row['Description'].partition(' (')[0].rstrip('.')} ({what}, {seconds:.0f} s)."
    TABLES.write(table, " ".join(rows[0]), [list(row.values()) for row in rows])


def book_weights(level):
    """Of 10,000 crafts, how many are of each rarity."""
    if level <= len(BOOK_FIRST_DAYS):
        chances = BOOK_FIRST_DAYS[level - 1]
        return [10 * chance for chance in chances] + [0] * (len(RARITIES) - len(chances))
    night, weights, left = level - BOOK_FIRST_DAY, dict.fromkeys(RARITIES, 0), 10000
    for rarity, chances in BOOK_CHANCES.items():
        if night < min(chances): continue
        chance = evenly(chances, night)
        weights[rarity] = min(left, round(100 * round(chance, 2 if chance < 1 else 1 if chance < 10 else 0)))
        left -= weights[rarity]
    weights["Mythic"] = left
    return list(weights.values())


def write_spell_book():
    rows = []
    for level in range(1, BOOK_LEVELS + 1):
        weights = book_weights(level)
        best = max(r for r, weight in enumerate(weights, 1) if weight >= 200)
        reward = f"{BOOK_REWARDS[level % 8]}_{best}a" if 1 < level <= BOOK_LAST_REWARD else ""
        seconds = gold = gems = 0
        if level < BOOK_LEVELS:
            seconds = (BOOK_SECONDS[level - 1] if level <= len(BOOK_SECONDS)
                       else round(evenly(BOOK_HOURS, level - BOOK_FIRST_DAY)) * HOUR)
            gold = (BOOK_FIRST_GOLD[level - 1] if level <= BOOK_FIRST_DAY
                    else precise(evenly(BOOK_GOLD, level - BOOK_FIRST_DAY), 2))
            if level > BOOK_FREE_SKIPS: gems = max(BOOK_CHEAPEST_SKIP, math.ceil(seconds / BOOK_SECONDS_PER_GEM))
        rows.append([level, gold, seconds, gems, ";".join(map(str, weights)), min(10, 1 + level // 3), reward,
                     BOOK_REWARD_LEVEL if reward else 0])
    TABLES.write("QL_ConfigProbabilityLevel",
                 "Level UpgradeGoldCost UpgradeSeconds SpeedUpGemCost RarityWeights AutoCraftBatchCount RewardSpellId "
                 "RewardLevel", rows)


def write_pets():
    pets = []
    for r, (rarity, ending) in enumerate(zip(PET_RARITIES, ["", "_R", "_E", "_L", "_U", "_M"])):
        for kind, shares in PET_KINDS.items():
            stats = [precise(base[r] * share) for base, share in zip((PET_HP, PET_DAMAGE), shares)]
            pets.append([kind + ending, rarity, *stats])
    TABLES.write("QL_ConfigPet", "Type Rarity BaseHP BaseDMG", pets)
    factors = [rarity + kind for rarity in PET_RARITIES for kind in ("DMG", "HP")]
    TABLES.write("QL_ConfigPetLevelUp",
                 " ".join(["Level"] + ["Exp" + rarity for rarity in PET_RARITIES] + factors),
                 [[level, *(round(PET_EXPERIENCE * r * (level - 1) * (1 + PET_APPETITE * (level - 2) / 2)) for r in range(1, 7)),
                   *([round(PET_GROWTH ** (level - 1), 2)] * len(factors))] for level in range(1, PET_LEVELS + 1)])
    TABLES.write("QL_ConfigPetPassive", "Id Rarity Min Max",
                 [[passive, rarity, round(low * growth, 2), round(high * growth, 2)]
                  for passive, (low, high) in PET_PASSIVES.items()
                  for rarity, growth in zip(PET_RARITIES, PET_PASSIVE_GROWTH)])
