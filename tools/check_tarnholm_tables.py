#!/usr/bin/env python3
"""Proves that Tarnholm's tables load, fit together and can be won, and that nobody gets stuck at a rock.

    python3 tools/check_tarnholm_tables.py
"""
import collections
import glob
import itertools
import json
import math
import os
import re
import sys

TOP = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..")
ASSETS = os.path.join(TOP, "assets")
TABLES = os.path.join(ASSETS, "hexgame", "tables")

# ---------------------------------------------------------------------------------------------- columns and their types
# As the game's own records say them.

CODE = ""
for path in (*sorted(glob.glob(os.path.join(TOP, "src", "hexgame", "Config", "*Tables.*"))),
             os.path.join(TOP, "src", "frameworks", "core", "ConfigSystem", "ItemTypeTable.h"),
             os.path.join(TOP, "src", "TDFramework", "Weapons", "Weapon.h")):
    with open(path, encoding="utf-8") as file:
        CODE += re.sub(r" *//.*", "", file.read())


def members(enumeration):
    body = re.search(rf"enum class {enumeration} {{(.*?)}}", CODE, re.S)[1]
    return [member.split("=")[0].strip() for member in body.split(",")]


def columns(record):
    """Names and types, in their order."""
    body = re.search(rf"struct {record} {{(.*?)\n}};", CODE, re.S)[1]
    fields = re.search(rf"DESCRIBE\w*\({record}\) {{\s*FIELDS\((.*?)\)", CODE, re.S)[1]
    types = {}
    for kind, names in re.findall(r"^  ([\w:]+) ([^()]*?);", body, re.M):  # "float Star1 = 0, Star2 = 0;"
        types.update((name.split("=")[0].strip(), kind.split("::")[-1]) for name in names.split(","))
    return [(name, types[name]) for name in re.split(r",\s*", fields)]


RECORDS = {"ConfigStageGateSpawnLoop": "ConfigStageGateSpawnRecord", "ConfigItemType": "ItemTypeRecord"}
COLUMNS = {name: columns(RECORDS.get(name, name + "Record"))
           for name in sorted(os.path.splitext(file)[0] for file in os.listdir(TABLES))}

with open(os.path.join(TABLES, "ConfigBuilding.tsv"), encoding="utf-8") as file:
    BUILDINGS = list(dict.fromkeys(line.split("\t")[0] for line in file.read().splitlines()[1:]))
ENEMIES, TROOPS = members("EnemyId")[1:], members("TroopId")[1:]  # without None
RARITIES = members("RogueliteChoiceRarity")
SKILLS = "TroopHP TroopDMG CoinBonus BuildingHP".split()  # the others do nothing yet
ALLOWED = {
    "Type": members("ItemType"),
    "BuildingId": BUILDINGS,
    "SkillId": SKILLS,
    # BuildingHp would strengthen the horde's buildings too.
    "RogueliteChoiceId": [id_ for id_ in members("RogueliteChoiceId")[1:] if not id_.startswith("BuildingHp")],
}

faults = []


def need(holds, *words):
    if not holds:
        faults.append(" ".join(map(str, words)))
    return holds


def convert(kind, cell):
    if kind == "int":
        return int(cell)
    if kind in ("float", "double"):
        assert re.fullmatch(r"-?\d+(\.\d+)?", cell)
        return float(cell)
    if kind == "bool":
        return {"TRUE": True, "FALSE": False}[cell]
    assert kind == "string" or cell in (ALLOWED.get(kind) or members(kind))
    return cell


def read(name):
    columns = COLUMNS[name]
    with open(os.path.join(TABLES, name + ".tsv"), encoding="utf-8", newline="") as file:
        header, *lines = file.read().split("\n")
    need(header.split("\t") == [column for column, _ in columns], name, "has other columns than the game reads")
    need(lines and lines[-1] == "", name, "does not end with a line break")
    rows = []
    for number, line in enumerate(lines[:-1], 2):
        cells = line.split("\t")
        if not need(len(cells) == len(columns), name, "line", number, "has", len(cells), "cells, not", len(columns)):
            continue
        row = {}
        for (column, kind), cell in zip(columns, cells):
            try:
                row[column] = convert(kind, cell)
            except (ValueError, KeyError, AssertionError):
                need(False, name, "line", number, column, f"cannot be '{cell}'")
        if len(row) == len(columns):
            rows.append(row)
    return rows


def by(rows, *keys):
    """The rows by the values of these columns, which no two rows may share: the game would use only one of them."""
    found = {}
    for row in rows:
        key = tuple(row[key] for key in keys) if len(keys) > 1 else row[keys[0]]
        need(key not in found, "Two rows for", key)
        found[key] = row
    return found


def groups(rows, key):
    found = collections.defaultdict(list)
    for row in rows:
        found[row[key]].append(row)
    return found


def coins(text):
    return int(text.removeprefix("Coin:")) if text else 0


T = {name: read(name) for name in COLUMNS}
if faults:
    sys.exit("\n".join(faults))

building = by(T["ConfigBuilding"], "Id", "Star")
stages = by(T["ConfigStage"], "Stage")
texts = by(T["ConfigNameAndDescription"], "Id")
boxes = groups(T["ConfigBoxShopPool"], "BoxId")
perks = by(T["ConfigRogueliteChoice"], "Id")
offered = {row["Id"] for row in T["ConfigBoxShopPool"]}

# ------------------------------------------------------------------------------------------------------------ buildings

need(set(BUILDINGS) <= set(members("BuildingId")), "Not in BuildingId:", set(BUILDINGS) - set(members("BuildingId")))
for row in T["ConfigTower"] + T["ConfigBuildingWorkshop"]:
    need(row["Id"] in BUILDINGS, "There is no building", row["Id"])
for id_ in BUILDINGS:
    stars = [star for other, star in building if other == id_]
    most = building[id_, 1]["MaxStar"]
    need(stars == list(range(1, most + 1)), id_, "needs a row for each star up to", most)
    for star in stars:
        row = building[id_, star]
        need(row["HP"] > 0, id_, star, "has no hit points and would count as dead")
        need(row["Zone"] in ("Blue", "Neutral", "Red"), id_, star, "may stand nowhere")
        need((row["Cost"] > 0) == (id_ in offered), id_, star, "has a price but no shop, or a shop but no price")
        need(row["Type"] != "Military" or row["TroopLimitAdd"] > 0 and row["Cooldown"] > 0, id_, star, "trains nobody")
        if id_ == "Castle":
            need((row["UpgradeCost"] > 0) == (star > 1), id_, star, "needs a price for the upgrade to this star")
        if row["Type"] == "Tower":
            need(any(t["Id"] == id_ and t["Star"] == star for t in T["ConfigTower"]), id_, star, "has no weapon")

# All that makes barracks faster must stay below 100 %, or they stop.
speed = lambda group: sum(perks[group + rarity][f"Star{perks[group + rarity]['MaxStack']}"]
                          for rarity in RARITIES if group + rarity in perks)
neighbours = {"ArcheryBarracks": 6, "KnightBarracks": 8, "WizardUniversity": 8}
for id_ in ("SwordsmanBarracks", *neighbours):
    group = id_ + "SpawnSpeed"
    perk = speed("BuildingSpawnSpeed") + (speed(group))
    count = neighbours.get(id_)
    if count is None:  # all others on the board: as many as the shop has
        count = 0
        for stage, rows in groups(T["ConfigStageShopPool"], "Stage").items():
            total = sum(p["Id"] == id_ for p in T["ConfigStageBuilding"] if p["Stage"] == stage) - 1
            for row in rows:
                limits = [offer["MaxCount"] for slot in (1, 2, 3) for offer in boxes[row[f"BoxIdSlot{slot}"]]
                          if offer["Id"] == id_]
                need(all(limits), "Stage", stage, "offers", id_, "without end")
                total += max(limits, default=0)
            count = max(count, total)
    faster = max(building[id_, star]["BonusPercent"] for star in (1, 2, 3)) * count + perk
    need(faster < 1, id_, f"can become {faster:.0%} faster and would stop")

# --------------------------------------------------------------------------------------------------- troops and enemies

equipment = by(T["ConfigEquipment"], "Id", "Star")
pairs = by(T["ConfigTroopEquipment"], "TroopId", "EquipmentType")
levels = T["ConfigTroopLevel"]
need(("None", 1) in equipment, "Troops without a blacksmith have no weapon: row None, star 1")
for troop, workshop in itertools.product(TROOPS, ("Blacksmith", "Armory", "Stables")):
    need((troop, workshop) in pairs, "The log fills with errors: no item for", troop, "and", workshop)
for row in T["ConfigTroop"]:
    for stat, column in (("HP", "HpAddPercent"), ("Attack", "AttackAddPercent")):
        for low, high in zip(levels, levels[1:]):
            gain = math.floor(row[stat] * (high[column] - low[column]) + 1e-9)
            need(gain >= 1, row["Id"], "shows no gain in", stat, "at level", high["Level"])
for row in T["ConfigBuildingWorkshop"]:
    bonus = row["AddHPPercent"] + row["AddAtkPercent"] + row["AddSpeedValue"]
    worn = any((pairs[troop, row["EquipmentType"]]["EquipmentId"], row["EquipmentStar"]) in equipment for troop in TROOPS)
    need((bonus == 0) == worn, row["Id"], row["Star"], "would give its bonus twice: keep item and bonus in two rows")
enemies = by(T["ConfigEnemy"], "Id")
need(set(enemies) == set(ENEMIES), "Enemies without a row:", set(ENEMIES) - set(enemies))
need([row["Level"] for row in levels] == list(range(1, len(levels) + 1)), "Troop levels have gaps")
need(levels[0]["HpAddPercent"] == levels[0]["AttackAddPercent"] == 0, "Level 1 must not give anything")

# ------------------------------------------------------------------------------------------------------ boards and waves


def board(stage):
    """Cells by Q and R with their row from below, as the game lays them out."""
    cells = {}
    for index in range(stage["TotalRows"]):
        count = max(1, stage["MaxTilesPerRow"] - index % 2)
        r = index - stage["TotalRows"] + 1
        first = math.floor(-(count - 1) / 2 - r / 2)
        cells.update({(first + i, r): index for i in range(count)})
    return cells


STEPS = ((1, 0), (1, -1), (0, -1), (-1, 0), (-1, 1), (0, 1))


def within_reach(cells, rocks, start):
    """The cells that a fighter can walk to from `start`, around rocks."""
    reached, todo = {start}, [start]
    while todo:
        here = todo.pop()
        for q, r in STEPS:
            cell = here[0] + q, here[1] + r
            if cell in cells and cell not in rocks and cell not in reached:
                reached.add(cell)
                todo.append(cell)
    return reached


placed = groups(T["ConfigStageBuilding"], "Stage")
waves = groups(T["ConfigStageGateSpawn"], "Stage")
loops = groups(T["ConfigStageGateSpawnLoop"], "Stage")
shops = groups(T["ConfigStageShopPool"], "Stage")
need(list(stages) == list(range(1, 101)), "Stages must run from 1 to 100 without a gap")
for number, stage in stages.items():
    name = "Stage " + str(number)
    cells, taken = board(stage), {}
    need(stage["Chapter"] == (number + 9) // 10, name, "is in the wrong chapter")
    need(len(stage["StageName"]) <= 26, name, "has too long a name")
    need("Coin" in stage["FirstReward"] or not stage["FirstReward"], name, "has a chest without coins: gems are spent elsewhere")
    need(stage["BlueZoneRows"] + stage["RedZoneRows"] < stage["TotalRows"], name, "has no land in between")
    for row in placed[number]:
        need((row["Id"], row["Star"]) in building, name, "places", row["Id"], "with a star that it does not have")
        for offset in building[row["Id"], row["Star"]]["Footprint"].split(";"):
            q, r = map(int, (offset or "0_0").split("_"))
            cell = row["Q"] + q, row["R"] + r
            need(cell in cells, name, "places", row["Id"], "beyond its board")
            need(cell not in taken, name, "places two buildings on", cell)
            taken[cell] = row["Id"]
            if row["Id"] == "Castle":
                need(cells.get(cell, 99) < stage["BlueZoneRows"], name, "places the castle outside the player's rows")
    need(list(taken.values()).count("Castle") == 1, name, "needs one castle")
    need(not any(row["Id"] == "Castle" and row["Locked"] for row in placed[number]), name, "locks the castle: no upgrades")
    gates = [row["GateIndex"] for row in placed[number] if row["Id"] == "EnemySpawnGate1"]
    need(gates and len(set(gates)) == len(gates), name, "needs gates with numbers of their own")
    for plan, kind in ((waves, "waves"), (loops, "waves for ever after")):
        need({row["GateIndex"] for row in plan[number]} == set(gates), name, "has gates without", kind, "or the reverse")
        for row in plan[number]:
            need(row["Count"] > 0 and row["HpScale"] > 0 and row["AtkScale"] > 0, name, "has an empty wave")
            need(set(row["EnemyId"].split(";")) <= set(enemies), name, "sends unknown enemies:", row["EnemyId"])
    need(sum(row["WaveDelay"] for row in loops[number] if row["GateIndex"] == gates[0]) >= 10, name, "loops too fast")

    # Everybody must be able to walk from home to every red building, and from every gate to every home tile.
    rocks = {cell for cell, id_ in taken.items() if id_ == "Rock"}
    home = {cell for cell, index in cells.items() if index < stage["BlueZoneRows"]} - rocks
    for cell, id_ in taken.items():
        if id_ in ("EnemySpawnGate1", "TowerEnemyArrow1"):
            cut_off = home - within_reach(cells, rocks, cell)
            need(not cut_off, name, "has rocks between", id_, cell, "and", sorted(cut_off))

    need(shops[number] and shops[number][0]["RogueliteLevel"] == 1, name, "has no shop at the start")
    for row in shops[number]:
        slots = [boxes[row[f"BoxIdSlot{slot}"]] for slot in (1, 2, 3)]
        need(all(slots), name, "has a place in its shop without offers")
        for offer in itertools.chain(*slots):
            need(offer["Rate"] > 0, name, "never offers", offer["Id"])
            last = offer["Rate"] == 1 and not offer["MaxCount"]  # comes only when all others are gone
            need(building[offer["Id"], 1]["Type"] != "Economy" or last or 1 <= offer["MaxCount"] <= 5,
                 name, "offers", offer["Id"], "so often that the bot buys nothing else")
        dearest = [max(building[offer["Id"], 1]["Cost"] for offer in slot) for slot in slots]
        need(min(dearest) <= stage["StartGold"], name, "may begin with offers that nobody can pay")

news = [number for number, stage in stages.items() if stage["Note"]]
for before, after in zip(news, news[1:] + [101]):
    need(after - before <= (3 if after <= 30 else 5), "Nothing new between the stages", before, "and", after)

# The map announces one newcomer a stage, after the first two, which open the shop.
newcomers, met = {}, set()
for number in stages:
    come = []
    for slot in (boxes[row[f"BoxIdSlot{slot}"]] for row in shops[number] for slot in (1, 2, 3)):
        come += [offer["Id"] for offer in slot if offer["Rate"] * 50 >= sum(other["Rate"] for other in slot)]
    come += [id_ for row in waves[number] + loops[number] for id_ in row["EnemyId"].split(";")]
    newcomers[number] = [id_ for id_ in dict.fromkeys(come) if id_ not in met]
    met.update(come)
    need(number <= 2 or len(newcomers[number]) < 2, "Stage", number, "announces", *newcomers[number][:1], "and hides that it also has new:",
         *newcomers[number][1:])

first = [{offer["Id"] for offer in boxes[shops[1][0][f"BoxIdSlot{slot}"]]} for slot in (1, 2, 3)]
need(first[:2] == [{"SwordsmanBarracks"}, {"Farmland"}], "The first lesson wants barracks and a farm in the first two places")
need(building["SwordsmanBarracks", 1]["Cost"] + building["Farmland", 1]["Cost"] <= stages[1]["StartGold"],
     "The first lesson costs more than there is")

# -------------------------------------------------------------------------------------------------------- menu and perks

for row in T["ConfigRogueliteChoice"]:
    whole = row["Id"].startswith("Player")
    values = tuple(row[f"Star{star}"] for star in range(1, row["MaxStack"] + 1))
    need("{0}" in row["Description"], row["Id"], "does not tell its value")
    need(values == tuple(sorted(set(values))), row["Id"], "does not grow with its stars")
    need(all(value == int(value) for value in values) if whole else values[-1] <= 8, row["Id"], "has values of the wrong kind")
upgrade = min(row["UpgradeCost"] for (id_, star), row in building.items() if id_ == "Castle" and star > 1)
pay = perks["PlayerTokenPerUpgradeLegendary"]
need(max(pay[f"Star{star}"] for star in (1, 2, 3)) < upgrade, "A castle upgrade pays for itself")
need(sum(row["StageUnlock"] == 1 for row in T["ConfigRogueliteChoice"]) >= 3, "Stage 1 has fewer than three perks")
exp = [row["Exp"] for row in T["ConfigRogueliteLevel"]]
need(exp[0] == 0 and exp == sorted(set(exp)), "Perk levels must rise from 0")
need([row["Level"] for row in T["ConfigRogueliteLevel"]] == list(range(1, len(exp) + 1)), "Perk levels have gaps")

skills = T["ConfigSkillTreeUnlock"]
need([row["Index"] for row in skills] == list(range(1, len(skills) + 1)), "The skill tree has gaps")
need([row["Stage"] for row in skills] == sorted(row["Stage"] for row in skills), "The skill tree's stages fall")
reached = collections.Counter()
for row in skills:
    reached[row["SkillId"]] += row["AddValue"]
    need(abs(reached[row["SkillId"]] - row["Value"]) < 1e-6, "Skill", row["Index"], "does not add up")
need({row["SkillId"] for row in T["ConfigSkillTree"]} == set(reached) == set(SKILLS), "A skill has no name or no place")
for row in T["ConfigSkillTree"]:
    need(row["SkillName"] == texts[row["SkillId"]]["Name"], row["SkillId"], "has two names")

# The lessons in the menu press the buttons for the player: he must have the coins.
win = lambda stage: coins(stages[stage]["CompleteReward"]) + coins(stages[stage]["ProgressionReward"])
need(levels[1]["Stage"] <= 3 and levels[1]["CostCoin"] <= win(1) + win(2), "The troop lesson cannot be paid at stage 3")
need(skills[0]["Stage"] <= 4 and skills[0]["Cost"] <= win(3), "The skill lesson cannot be paid at stage 4")
features = {row["Feature"]: row["StageUnlock"] for row in T["ConfigFeatureReward"]}
need(features == {"Troops": 3, "SkillTree": 4}, "Features open at other stages than in the code")
need({row["Equal"] for row in T["ConfigItemType"]} >= {"Coin", "Gem"}, "Rewards are of an unknown kind")

# ----------------------------------------------------------------------------------------------------------- texts and art

named = {*BUILDINGS, "Castle_Alone", "Castle_Last", "Castle_Grown", *TROOPS, *ENEMIES, "Coin", "Gem", *perks, *SKILLS, *(row["Id"] for row in T["ConfigFeatureReward"]),
         *(row["Id"] for row in T["ConfigEquipment"]), *(row["EquipmentId"] for row in T["ConfigTroopEquipment"])}
for id_ in sorted(named):
    need(id_ in texts and texts[id_]["Name"] and texts[id_]["Description"], id_, "has no name or no description")
for id_, row in texts.items():
    need(id_.removesuffix("_Buff") in named, "Nobody reads the text", id_)
    need(len(row["Name"]) <= 22, id_, "has too long a name")
    known = {"{0}"} if id_.endswith("_Buff") else {"{ProductionTime}", "{Value}", "{MaxCap}"}
    need(set(re.findall(r"{.*?}", row["Description"])) <= known, id_, "has a placeholder that nobody fills")
    need(len(row["Description"]) <= (46 if id_.endswith("_Buff") else 90), id_, "has too long a description")

def load(path):
    with open(path, encoding="utf-8") as file:
        return json.loads(re.sub(r'("(?:[^"\\]|\\.)*")|//.*', r"\1", file.read()))  # without its comments


def rig(templates, id_, body):
    """The RigRenderer that draws a unit, from Look/Main or Look/Body, with what its template changes of the one it is based on."""
    look = rig(templates, templates[id_]["template"], body) if templates.get(id_, {}).get("template") in templates else {}
    place = templates[id_]
    for name in ("Look", body):
        place = next((node for node in place.get("children", ()) if node["name"] == name), {})
    look |= next((part for part in place.get("components", ()) if part["type"] == "RigRenderer"), {})
    return look | ({"Skin": templates[id_]["skin"]} if "skin" in templates[id_] else {})


def skins_of(rig):
    """The names of a rig's skins. One that is like "TowerArrow" stands for a skin at each star."""
    names = []
    for name, skin in load(os.path.join(ASSETS, "hexgame", "rigs", rig + ".json"))["skins"].items():
        like = skin.get("like", "")
        stars = [known[len(like):] for known in names if known.startswith(like + "_")] if like not in names else []
        names += [name + star for star in stars] or [name]
    return names


def load_templates(kind):
    folder = os.path.join(ASSETS, "hexgame", "templates", kind)
    return {template["name"]: template for file in os.listdir(folder) for template in load(os.path.join(folder, file))}


drawn = set()
for folder, _, files in itertools.chain(os.walk(os.path.join(ASSETS, "hexgame")), os.walk(os.path.join(ASSETS, "common"))):
    for file in files:
        drawn.add(os.path.splitext(file)[0])
        if os.path.basename(folder) == "recipes":
            words = {}
            for name, recipe in load(os.path.join(folder, file)).items():
                words[name] = recipe.get("for", [""])
                if isinstance(words[name], str):
                    words[name] = words[words[name]]
                elif "for" not in recipe and isinstance(recipe.get("rig"), list):
                    words[name] = [skin for rig_ in recipe["rig"] for skin in skins_of(rig_)]
                drawn.update(name.replace("*", word) for word in words[name])
templates = load_templates("buildings")
for id_ in BUILDINGS:
    need(id_ in templates, "No template:", id_)
fighters = load_templates("units")
for id_ in ENEMIES:
    need(id_ in fighters, "No template:", id_)
    look = rig(fighters, id_, "Body") if id_ in fighters else {}
    if "Skin" in look:
        need(look["Skin"] in skins_of(look["Rig"]), id_, "has no skin of its own")

wanted = [f"icon_{id_}_{star}" for id_, star in building] + [f"{id_}_{star}" for id_, star in building if id_ in offered]
wanted += ["icon_" + id_ for id_ in (*ENEMIES, *TROOPS)]
wanted += [row["Icon"] for row in T["ConfigRogueliteChoice"]] + [row["IconName"] for row in T["ConfigFeatureReward"]]
wanted += ["icon_" + skill for skill in reached] + TROOPS
wanted += [rig(templates, id_, "Main")["Rig"] for id_ in BUILDINGS if id_ in templates]
for name in wanted:
    need(name in drawn, "Not drawn:", name)

print("\n".join(faults) or f"All is well: {sum(map(len, T.values()))} rows in {len(T)} tables.")
sys.exit(bool(faults))
