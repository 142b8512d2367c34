#!/usr/bin/env python3
"""Proves that folders called "offered" hold all that neither game uses, and nothing else, and that nothing is missing
of what docs/names.txt promises to others.

    python3 tools/check_names.py
"""
import collections
import glob
import json
import os
import re
import sys

os.chdir(os.path.join(os.path.dirname(os.path.abspath(__file__)), ".."))

GAMES = {"game": ["game"], "hexgame": ["hexgame", "hextools"]}  # with their libraries
SHARED = ["frameworks/core", "frameworks/ui", "TDFramework"]
# They show what there is, to those who make the games. Whatever only they have isn't used.
SHOWS = re.compile(r"/(gallery|sandbox)/|/scenes/(gallery|ui|sandbox|dungeon_demo|board)\.json|GalleryPopup\.json")
SHOWN_BY = re.compile(r"UIGallery|CombatSandbox|DungeonDemo|BoardSandbox")
NOT_MEANT = {"IconName"}  # a field has the same name

DECLARATION = re.compile(r"(?:template <.*?>\s*)?(?:class|struct|enum class) (\w+)\b(?!::)[^;(]*?\{", re.S)


def read(path):
    with open(path, encoding="utf-8") as file:
        return re.sub(r" *//.*", "", file.read())


def words(text):
    return set(re.findall(r"[A-Za-z_]\w*", text))


def mentions(text):
    """The words of a text. Functions keep their bracket, since a type may have the same name."""
    text = re.sub(r"(return |[=({,?!&|] ?|: )(\w+)\(", r"\1\2 (", text)  # no function here: an object is made
    return set(re.findall(r"[A-Za-z_]\w*\(?", text))


def pieces(path):
    """Whatever stands for itself in a source: a class, a function, a variable."""
    piece, depth = [], 0
    for line in read(path).splitlines():
        if not piece and (not line or line.startswith(("#", "namespace", "}", "using namespace"))):
            continue
        piece.append(line)
        depth += len(re.findall(r"[{(]", line)) - len(re.findall(r"[})]", line))
        if depth <= 0 and line.endswith((";", "}")):
            yield "\n".join(piece)
            piece, depth = [], 0


def owner(piece):
    """The type that a piece declares, describes or belongs to; for a free function its name with a bracket."""
    head = re.split(r"[{=;]", piece)[0].strip()
    for _ in range(3):  # lists of pointers to something
        head = re.sub(r"<[^<>]*>", "", head)
    found = (DECLARATION.match(piece) or re.match(r"DESCRIBE\w*\((?:\w+::)*(\w+)", piece)
             or re.search(r"(\w+)::~?\w+(?:\(|,|$)", head) or re.search(r"(\w+\()", head))
    return found and found[1]


class Names:
    """Who names whom in a game, by the words in each type and each function of a header."""

    def __init__(self, libraries):
        paths = [path for library in libraries for path in sorted(glob.glob(f"src/{library}/**/*.*", recursive=True))]
        found = [(path, piece) for path in paths for piece in pieces(path)]
        self.headers = {owner(piece): path for path, piece in found if path.endswith(".h") and DECLARATION.match(piece)}
        self.texts, self.files, self.rest = (collections.defaultdict(set) for _ in range(3))
        for path, piece in found:
            name = owner(piece) or ""
            if name in self.headers or path.endswith(".h") and name.endswith("("):
                self.texts[name] |= mentions(piece)
                self.files[name].add(path)
            else:
                self.rest[path] |= mentions(piece)

    def used_from(self, roots, templates):
        """All names that the roots lead to, each with one that names it."""
        users, todo, seen = dict(roots), list(roots), set()
        while todo:
            name = todo.pop()
            named = self.texts.get(name, set()) | templates.get(name, set())
            for path in self.files.get(name, set()) - seen:
                named |= self.rest[path]
                seen.add(path)
            for other in named - users.keys() - NOT_MEANT:
                users[other] = name
                todo.append(other)
        return users

    def is_mentioned(self, name):
        return any(name in text for other, text in (*self.texts.items(), *self.rest.items()) if other != name)


def used_by(game):
    """What a game names: its scenes and templates, its programs and tools."""
    roots, templates = {}, {}
    for path in (*glob.glob("src/main*.cpp"), *glob.glob("tools/**/*.cpp", recursive=True),
                 *glob.glob("src/hextools/**/*.cpp", recursive=True)):
        if not SHOWN_BY.search(path):
            roots.update(dict.fromkeys(mentions(read(path)), path))
    for path in (*glob.glob("assets/common/*/**/*.json", recursive=True),
                 *glob.glob(f"assets/{game}/*/**/*.json", recursive=True)):
        if "/scenes/" in path and not SHOWS.search(path):
            roots.update(dict.fromkeys(words(read(path)), path))
        if "/templates/" not in path:
            continue
        content = json.loads(read(path))
        for template in content if isinstance(content, list) else [content]:
            named = words(json.dumps(template))
            if path.startswith("assets/common") or SHOWS.search(path):
                templates[template["name"]] = named  # if somebody wants it
            else:
                roots.update(dict.fromkeys(named, path))
    names = Names(SHARED + GAMES[game])
    return names, names.used_from(roots, templates)


def check_places(promised):
    games = [used_by(game) for game in GAMES]
    shown = set().union(*(words(read(path)) for path in glob.glob("assets/**/*.json", recursive=True)))
    for name, path in sorted({entry for names, _ in games for entry in names.headers.items()}, key=lambda entry: entry[1]):
        users = [used[name] for names, used in games if names.headers.get(name) == path and name in used]
        if "/offered/" in path and users:
            yield f"{path}: {users[0]} uses {name}, so it belongs to its neighbours in another folder"
        elif "/offered/" not in path and not users and not SHOWN_BY.search(path):
            yield f"{path}: neither game uses {name}, so it belongs into a folder \"offered\""
        known = users or name in promised or name in shown
        if not known and not any(names.is_mentioned(name) for names, _ in games):
            yield f"{path}: nobody uses {name}, and nobody was promised it: it can go"


def check_promises(promised):
    found = collections.defaultdict(set)
    for path in glob.glob("src/**/*.h", recursive=True):
        if not path.startswith("src/engine"):
            for piece in pieces(path):
                if DECLARATION.match(piece):
                    found[owner(piece)] |= words(piece)
    bases = {name: {base for base in text if base in found and base != name} for name, text in found.items()}
    for name, members in promised.items():
        if name not in found:
            yield f"docs/names.txt: others call {name}, and there is none any more"
            continue
        known = found[name].union(*(found[base] for base in bases[name]))
        for member in sorted(members - known):
            yield f"docs/names.txt: others call {name}'s {member}, and there is none any more"


if __name__ == "__main__":
    with open("docs/names.txt", encoding="utf-8") as file:
        text = re.sub(r"^#.*\n", "", file.read(), flags=re.M).replace("\n  ", " ")
    PROMISED = {line.split(":")[0]: words(line.split(":")[1]) for line in text.splitlines() if line}
    mistakes = [*check_places(PROMISED), *check_promises(PROMISED)]
    print("\n".join(mistakes) or f"{len(PROMISED)} promised types are there, and what nobody uses is where it belongs")
    sys.exit(bool(mistakes))
