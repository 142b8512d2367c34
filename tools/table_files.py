"""Tables as the games read them: plain text, one row a line, cells parted by TABs. Both games' makers use this."""
import math
import os


def precise(value, digits=3):
    """Rounded to a few leading digits, so that rows stay readable."""
    places = digits - 1 - math.floor(math.log10(value))
    return round(value, places) if places > 0 else int(round(value, places))


def evenly(values, here):
    """The value at `here`, from values at some numbers: evenly between them, and constant after the last one."""
    before = max(n for n in values if n <= here)
    after = min((n for n in values if n >= here), default=before)
    return values[before] + (values[after] - values[before]) * (here - before) / max(1, after - before)


def between(ends, step, steps):
    return ends[0] + (ends[1] - ends[0]) * step / (steps - 1)


class Tables:
    def __init__(self, game, decimals=4):
        self._folder = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "assets", game, "tables")
        self._decimals = decimals

    def _cell(self, value):
        """Numbers are short, and never in powers of ten."""
        if isinstance(value, bool):
            return str(value).upper()
        return f"{value:.{self._decimals}f}".rstrip("0").rstrip(".") if isinstance(value, float) else str(value)

    def read(self, name):
        with open(os.path.join(self._folder, name + ".tsv"), encoding="utf-8") as file:
            header, *rows = [line.rstrip("\n").split("\t") for line in file]
        return [dict(zip(header, row)) for row in rows]

    def write(self, name, header, rows):
        with open(os.path.join(self._folder, name + ".tsv"), "w", encoding="utf-8", newline="\n") as file:
            for row in [header.split(), *rows]:
                assert len(row) == len(header.split()), (name, row)
                file.write("\t".join(map(self._cell, row)) + "\n")
