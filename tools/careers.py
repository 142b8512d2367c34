#!/usr/bin/env python3
"""Plays many careers side by side, for players who come once, twice and four times a day, and tells what is wrong with
any of them. Their days and courses are left in build/careers."""
import argparse
import os
import shutil
import subprocess
from concurrent.futures import ThreadPoolExecutor

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
FOLDER = os.path.join(ROOT, "build", "careers")
parser = argparse.ArgumentParser(description=__doc__)
parser.add_argument("many", nargs="?", type=int, default=5, help="of each; 5 if not told")
parser.add_argument("days", nargs="?", default="90", help="90 if not told")
wishes = parser.parse_args()


def play(visits, luck):
    course = os.path.join(FOLDER, f"{visits}-{luck}")
    told = subprocess.run([os.path.join(ROOT, "build", "release", "career"), wishes.days, "--visits", str(visits),
                           "--luck", str(luck), "--course", course], capture_output=True, text=True).stdout
    with open(course + ".days", "w", encoding="utf-8") as file:
        file.write(told)
    return f"{visits} a day, luck {luck}: {told.splitlines()[-1]}"


shutil.rmtree(FOLDER, ignore_errors=True)
os.makedirs(FOLDER)
players = [(visits, luck) for visits in (1, 2, 4) for luck in range(1, wishes.many + 1)]
with ThreadPoolExecutor(int(os.environ.get("JOBS", os.cpu_count()))) as together:
    for line in together.map(play, *zip(*players)):
        print(line, flush=True)
