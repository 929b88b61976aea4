#!/usr/bin/env python3
"""Lists content that nothing reads: texts, drawings, templates, table columns and settings.

What code puts together counts by its beginning: "Event_" + name reads all that begin so. What waits for its place in the
game stands in tools/unread.txt, a name or a beginning with "*" on each line.
"""
import bisect
import csv
import json
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
CONTENT = ROOT / "content"
LITERAL = re.compile(r'"((?:[^"\\\n]|\\.)*)"')
WORD = re.compile(r"\w+")
# A place that code fills in: "Day_{}", "{0}_Title", "%d".
FILLED = re.compile(r"\{[^}]*\}|%[ds]")


def code_texts():
    for file in (ROOT / "src").rglob("*"):
        if file.suffix in (".cpp", ".h"):
            text = "\n".join(line for line in file.read_text().splitlines() if not line.lstrip().startswith("#include"))
            yield text


def cells():
    for file in sorted((CONTENT / "tables").glob("*.csv")):
        with open(file, encoding="utf-8-sig", newline="") as rows:
            yield from csv.reader(rows)


class Readers:
    """All names that code and content mention."""

    def __init__(self):
        self.names, self.words, beginnings = set(), set(), set()
        for text in code_texts():
            self.words.update(WORD.findall(text))
            for literal in LITERAL.findall(text):
                self.names.add(literal)
                start = FILLED.split(literal)[0]
                if len(start) > 3 and (start != literal or literal[-1:] in "_/"):
                    beginnings.add(start)
        for folder in ("templates", "data", "server", "maps", "animations"):
            for file in (CONTENT / folder).rglob("*.json"):
                self.names.update(LITERAL.findall(file.read_text(encoding="utf-8")))
        for row in cells():
            for cell in row:
                self.names.add(cell)
                self.names.update(re.split(r"[,;:|\s]+", cell))
        self.beginnings = sorted(beginnings)
        self.tails = {name.rsplit("/", 1)[-1] for name in self.names}

    def read(self, name):
        if name in self.names:
            return True
        # Only those beginnings that are a family of names; a whole category says nothing.
        at = bisect.bisect_right(self.beginnings, name)
        for start in reversed(self.beginnings[max(0, at - 40):at]):
            if name.startswith(start) and not (start.endswith("/") and start.count("/") == 1):
                return True
        return "/" in name and name.rsplit("/", 1)[-1] in self.tails


def texts():
    for file in sorted((CONTENT / "texts").glob("*.csv")):
        with open(file, encoding="utf-8-sig", newline="") as rows:
            yield from (row["term"] for row in csv.DictReader(rows))


def templates():
    for file in sorted((CONTENT / "templates").rglob("*.json")):
        if file.name.endswith(".templates.json"):
            yield from json.loads(file.read_text(encoding="utf-8"))
        else:
            yield file.stem


def unused():
    readers = Readers()
    own = {}  # a template mentions its own name as a key, which reads nothing
    for file in (CONTENT / "templates").rglob("*.templates.json"):
        text = file.read_text(encoding="utf-8")
        for name in json.loads(text):
            own[name] = own.get(name, 0) + 1
    mentions = {}
    for folder in ("templates", "data", "server", "maps", "animations"):
        for file in (CONTENT / folder).rglob("*.json"):
            for name in LITERAL.findall(file.read_text(encoding="utf-8")):
                if name in own:
                    mentions[name] = mentions.get(name, 0) + 1
    elsewhere = set()
    for text in code_texts():
        elsewhere.update(LITERAL.findall(text))
    for row in cells():
        elsewhere.update(row)

    for term in texts():
        if not readers.read(term):
            yield "text", term
    for drawing in sorted((CONTENT / "art").rglob("*.svg")):
        if not readers.read(drawing.stem):
            yield "drawing", drawing.stem
    for template in templates():
        names = elsewhere if template in own else readers.names
        by_others = mentions.get(template, 0) > own.get(template, 0)
        if template not in names and not by_others and not readers.read(template + "\0"):
            yield "template", template
    for file in sorted((CONTENT / "tables").glob("*.csv")):
        with open(file, encoding="utf-8-sig", newline="") as rows:
            for column in next(csv.reader(rows)):
                if column and column not in readers.words and not re.match(r"\W|\d", column):
                    yield f"column of {file.stem}", column


def main():
    waiting = [line.split("#")[0].strip() for line in (ROOT / "tools/unread.txt").read_text().splitlines()]
    exact = {name for name in waiting if name and not name.endswith("*")}
    starts = tuple(name[:-1] for name in waiting if name.endswith("*"))
    found = [(kind, name) for kind, name in unused() if name not in exact and not (starts and name.startswith(starts))]
    print("\n".join(f"{kind}: {name}" for kind, name in found) or "All content is read.")
    return bool(found)


if __name__ == "__main__":
    sys.exit(main())
