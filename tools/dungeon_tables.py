"""Quillora's dungeons: their gangs, how strong they are and what they pay. The numbers to turn stand first; make_tables.py
writes their tables."""
from battle_tables import TABLES, groups, scales
from table_files import evenly, precise

# The thief's cellar: many and quick, in short waves. The bosses' arena: few and huge, in long ones. Each chapter has
# its gang, one horde for each wave; the star is as in the campaign, for `duel --dungeons`.
DUNGEON_STAGES = 5  # of each chapter
# What their stages ask for; a new dungeon begins as the thief's. After the first boss, each next one is worth coming
# back to for a while. Those from 70 on are for who has won the campaign: his pets grow for a long time.
DUNGEON_WORN = {
    "HammerThief": {1: 3, 2: 3.5, 3: 4.5, 4: 5.2, 5: 5.6, 8: 6.6, 14: 7.6, 18: 8.1, 28: 8.6, 33: 8.95, 43: 9.33,
                    50: 9.5, 58: 9.62, 64: 9.75, 80: 10.2, 100: 11},
    "BossRush": {1: 3.1, 2: 3.9, 3: 4.8, 4: 5.3, 5: 5.7, 8: 6.4, 14: 7.3, 18: 7.8, 28: 8.3, 33: 8.7, 43: 9.07,
                 50: 9.24, 58: 9.36, 64: 9.49, 80: 9.92, 100: 10.75},
}
DUNGEON_HARM = 0.32
DUNGEON_SECONDS = 7  # to shoot down a usual horde: he only watches
DUNGEON_SIZE = {"HammerThief": (0.9, 1.1, 1.5), "BossRush": (1.2, 1.6, 2.4)}  # of the waves, in usual hordes
DUNGEON_HORDES = {
    "HammerThief": [
        ["HammerThief 3,8,11", "HammerThief 4,12 Bat 2,6,10", "HammerThief_Elite 7 HammerThief 4,12"],
        ["HammerThief 3,4,11,12 Bat 6", "HammerThief 3,4,7,11,12", "HammerThief_Elite 7 HammerThief 3,4,11,12"],
        ["HammerThief_Variant 8 HammerThief 3,4,11,12", "HammerThief_Variant 4,12 Imp 2,3,6,10,11",
         "HammerThief_Elite 7 HammerThief_Variant 4,12 HammerThief 2,10"],
        ["HammerThief_Variant 4,8,12 Imp 2,6,10", "HammerThief 2,3,4,7,10,11,12",
         "HammerThief_Elite 3,11 HammerThief 4,8,12"],
        ["HammerThief_Variant 3,4,7,11,12", "HammerThief_Variant 4,8,12 HammerThief 2,3,10,11",
         "HammerThief_Elite 3,11 HammerThief_Variant 4,8,12"],
        ["HammerThief_Variant 3,4,7,11,12 Imp 2,10", "HammerThief_Elite 8 HammerThief 2,3,4,10,11,12",
         "HammerThief_Elite 3,7,11 HammerThief_Variant 4,12"],
        ["HammerThief_Variant 4,8,12 Bat_Variant 2,6,10", "HammerThief 3,4,7,11,12 Hornet 1,9",
         "HammerThief_King 7 HammerThief 4,12"],
        ["HammerThief_Variant 4,8,12 Scorpion_Variant 3,11", "HammerThief_Elite 8 Imp_Variant 2,3,6,10,11",
         "HammerThief_King 7 HammerThief_Variant 4,12"],
        ["HammerThief_Variant 3,4,11,12 Snowman 6", "HammerThief_Elite 3,11 Bat 2,6,10",
         "HammerThief_King 7 HammerThief_Elite 12"],
        ["HammerThief_Elite 8 Mummy_Variant 4,12 Hornet_Variant 1,9", "HammerThief_Variant 3,4,7,11,12 Wisp 1,9",
         "HammerThief_Tyrant 7 HammerThief 4,12"],
        ["HammerThief_Elite 3,11 Salamander_Variant 8", "HammerThief_Elite 4,12 Imp 2,3,6,10,11",
         "HammerThief_Tyrant 7 HammerThief_Variant 3,4,11,12"],
        ["HammerThief_Elite 3,7,11 *0.9", "HammerThief_King 7 HammerThief_Variant 4,12 *0.9",
         "HammerThief_Tyrant 7 HammerThief_Elite 4,12 *0.9"],
        ["HammerThief_Champion 7 HammerThief_Variant 3,4,11,12", "HammerThief_Champion 4,12 Bat 2,3,6,10,11",
         "HammerThief_King 7 HammerThief_Champion 4,12 *0.9"],
        ["HammerThief_Variant 4,8,12 Scorpion 2,6,10", "HammerThief_Champion 8 Wisp_Variant 1,5,9",
         "HammerThief_King 3,11 *0.9"],
        ["HammerThief_Elite 4,12 Salamander 3,7,11", "HammerThief_Champion 3,11 Hornet 1,5,9",
         "HammerThief_Tyrant 7 HammerThief_Champion 12 *0.9"],
        ["HammerThief_Champion 8 Slime_Variant 2,3,10,11", "HammerThief_Elite 3,7,11 Imp_Variant 2,10",
         "HammerThief_King 7 Golem_Variant 4,12 *0.9"],
        ["HammerThief 2,3,4,6,7,8,10,11,12", "HammerThief_Champion 4,8,12 *0.9",
         "HammerThief_Tyrant 3,11 *0.9"],
        ["HammerThief_Elite 4,8,12 Snowman_Variant 1,9", "HammerThief_King 8 HammerThief_Variant 2,3,10,11 *0.9",
         "HammerThief_Tyrant 7 Mummy_Elite 4,12 *0.9"],
        ["HammerThief_Champion 3,7,11 Bat_Variant 2,6,10 *0.9", "HammerThief_King 7 HammerThief_Champion 12 *0.9",
         "HammerThief_Tyrant 7 HammerThief_King 12 *0.85"],
        ["HammerThief_Champion 4,8,12 HammerThief_Elite 3,11 *0.85", "HammerThief_King 3,11 HammerThief_Variant 8 *0.85",
         "HammerThief_Tyrant 3,7,11 *0.85"],
    ],
    "BossRush": [
        ["Boss 7", "Boss_Variant 7", "Boss_Elite 7"],
        ["Boss 7 Yeti 12", "Boss 3,11", "Boss_Elite 7 Yeti 4"],
        ["Boss_Variant 7", "Boss 3 Golem 11", "Boss_Elite 7 Boss 12"],
        ["Boss 3,11 *0.85", "Boss_Variant 7 Yeti_Elite 12 *0.85", "Boss_Elite 7 Golem 4,12 *0.85"],
        ["Boss_Variant 3 Golem 11 *0.87", "Boss_Variant 3,11 *0.85", "Boss_Elite 3 Boss_Variant 11 *0.83"],
        ["Boss_Variant 3,11 *0.83", "Boss_Elite 7 Golem_Elite 12 *0.83", "Boss_Elite 3,11 *0.79"],
        ["Slime_King 7 *0.9", "Mushroom_King 7 *0.9", "Scorpion_King 7 Yeti 12 *0.9"],
        ["Hornet_King 7 *0.9", "Bat_King 7 *0.9", "Yeti_King 7 Golem 12 *0.9"],
        ["Cactus_King 7 *0.87", "Snowman_King 7 *0.87", "Golem_King 7 Yeti_Elite 12 *0.87"],
        ["Wisp_King 7 *0.87", "Salamander_King 7 *0.87", "Mummy_King 7 Golem_Elite 12 *0.87"],
        ["Imp_King 7 *0.85", "Scorpion_Tyrant 7 *0.85", "Yeti_Tyrant 7 Slime_Elite 4,12 *0.85"],
        ["Golem_Tyrant 7 *0.75", "Wisp_Tyrant 7 Yeti_Elite 12 *0.75", "Boss_King 7 Boss_Elite 12 *0.75"],
        ["Mushroom_Tyrant 7 *0.85", "Bat_Tyrant 7 *0.85", "Slime_Tyrant 7 Mushroom_Champion 4,12 *0.85"],
        ["Hornet_Tyrant 7 *0.85", "Cactus_Tyrant 7 *0.85", "Snowman_Tyrant 7 Yeti_Champion 12 *0.85"],
        ["Imp_Tyrant 7 *0.85", "HammerThief_King 7 *0.85", "Salamander_Tyrant 7 Golem_Champion 12 *0.85"],
        ["HammerThief_Tyrant 7 *0.85", "Boss_King 7 *0.85", "Slime_King 3 Slime_Tyrant 11 *0.8"],
        ["Bat_King 7 Bat_Champion 4,12 *0.8", "Mushroom_King 7 Mummy_Champion 12 *0.8",
         "Wisp_King 3 Wisp_Tyrant 11 *0.8"],
        ["Scorpion_King 7 Scorpion_Champion 12 *0.8", "Snowman_King 7 Yeti_Captain 12 *0.8",
         "Cactus_King 3 Cactus_Tyrant 11 *0.8"],
        ["Salamander_King 7 Salamander_Champion 12 *0.8", "Hornet_King 3 Bat_Tyrant 11 *0.8",
         "Golem_King 3 Golem_Tyrant 11 *0.8"],
        ["Yeti_King 3 Yeti_Tyrant 11 *0.75", "Imp_Tyrant 3 Mummy_King 11 *0.75",
         "Boss_King 7 Boss_Elite 4,12 *0.75"],
    ],
}
# Some hours of the chest. Most gold comes from battles, so that books follow visits, not days. After the campaign each
# difficulty pays a good part more than the last one: there are no new battles to look forward to.
THIEF_GOLD = {1: 500, 2: 900, 3: 2500, 5: 7000, 10: 12000, 20: 18000, 37: 32000, 62: 60000, 70: 90000, 100: 400000}
THIEF_ESSENCE = {1: 80, 5: 115, 20: 135}  # with two chests a day it lasts for ten minutes of auto-craft each


def write_dungeons():
    waves, rewards = [], []
    for mode, chapters in DUNGEON_HORDES.items():
        usual = [horde for chapter in chapters for horde in chapter]
        for ordinal in range(len(chapters) * DUNGEON_STAGES):
            chapter, stage = ordinal // DUNGEON_STAGES + 1, ordinal % DUNGEON_STAGES + 1
            worn = evenly(DUNGEON_WORN.get(mode, DUNGEON_WORN["HammerThief"]), ordinal + 1)
            for wave, horde in enumerate(chapters[chapter - 1], 1):
                size = DUNGEON_SIZE.get(mode, DUNGEON_SIZE["HammerThief"])[wave - 1] * float(horde.partition("*")[2] or 1)
                hp, attack = scales(horde, usual, worn, size, DUNGEON_HARM, DUNGEON_SECONDS)
                for enemy, places in groups(horde):
                    waves.append([mode, chapter, stage, wave, enemy, ";".join(places), hp, attack])
            if mode != "BossRush":  # there one wins eggs
                rewards.append([mode, chapter, stage, precise(evenly(THIEF_GOLD, ordinal + 1)),
                                round(evenly(THIEF_ESSENCE, ordinal + 1))])
    TABLES.write("QL_DungeonStageWave",
                 "ModeId Chapter Stage Wave EnemyId EnemySpawnSlots EnemyHpScale EnemyAtkScale", waves)
    TABLES.write("QL_DungeonStageReward", "ModeId Chapter Stage Gold Essence", rewards)
