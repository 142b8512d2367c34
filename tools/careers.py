#!/usr/bin/env python3
"""Plays many careers side by side, for players who come once, twice and four times a day, and tells what is wrong with
any of them: tools/careers.py [HOW MANY OF EACH [DAYS]]. Their days and courses are left in build/careers."""
import os
import shutil
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
FOLDER = os.path.join(ROOT, "build", "careers")
many = int(sys.argv[1]) if len(sys.argv) > 1 else 5
days = sys.argv[2] if len(sys.argv) > 2 else "90"


def play(visits, luck):
    course = os.path.join(FOLDER, f"{visits}-{luck}")
    told = subprocess.run([os.path.join(ROOT, "build", "release", "career"), days, "--visits", str(visits),
                           "--luck", str(luck), "--course", course], capture_output=True, text=True).stdout
    with open(course + ".days", "w", encoding="utf-8") as file:
        file.write(told)
    return f"{visits} a day, luck {luck}: {told.splitlines()[-1]}"


shutil.rmtree(FOLDER, ignore_errors=True)
os.makedirs(FOLDER)
with ThreadPoolExecutor(int(os.environ.get("JOBS", os.cpu_count()))) as players:
    for line in players.map(play, *zip(*((visits, luck) for visits in (1, 2, 4) for luck in range(1, many + 1)))):
        print(line, flush=True)
