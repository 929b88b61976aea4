#!/usr/bin/env python3
"""Lists content that nothing reads: texts, drawings, clips, templates, table columns and settings.

Names that code puts together from parts count as read. What is kept all the same
stands in tools/unread.txt, a name on each line, in which "*" stands for anything.
"""
import csv
import json
import re
import sys
from collections import Counter
from fnmatch import fnmatchcase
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
        self.names, self.words, self.pieces = set(), Counter(), {"_"}
        self.parts = set()  # what may stand where code fills something in: values of enums, and whole literals
        for text in code_texts():
            words = WORD.findall(text)
            self.words.update(words)
            self.parts.update(word for word in words if word[0].isupper())
            for literal in LITERAL.findall(text):
                self.names.add(literal)
                self.parts.add(literal)
                self.pieces.update(piece for piece in FILLED.split(literal) if len(piece) > 2)
        for folder in ("templates", "data", "server", "maps", "animations"):
            for file in (CONTENT / folder).rglob("*.json"):
                self.names.update(LITERAL.findall(file.read_text(encoding="utf-8")))
        self.names.update(Path(name).stem for name in list(self.names) if name.startswith("pictures/"))  # served
        for row in cells():
            for cell in row:
                self.names.add(cell)
                self.words.update(WORD.findall(cell))
                self.names.update(re.split(r"[,;:|\s]+", cell))
        self.tails = {name.rsplit("/", 1)[-1] for name in self.names}

    def read(self, name):
        return name in self.names or "/" in name and name.rsplit("/", 1)[-1] in self.tails or self.puts_together(name)

    def puts_together(self, name):
        """Whether texts of the code, with numbers and names between them, make it up."""
        reached = {0}
        for start in range(len(name)):
            if start in reached:
                may_be_name = start > 0 and name[start - 1] == "_"
                reached.update(end for end in range(start + 1, len(name) + 1)
                               if name[start:end].isdigit() or name[start:end] in self.pieces
                               or may_be_name and name[start:end] in self.parts)
        return len(name) in reached


def texts():
    for file in sorted((CONTENT / "texts").glob("*.csv")):
        with open(file, encoding="utf-8-sig", newline="") as rows:
            yield from (row["term"] for row in csv.DictReader(rows))


def templates():
    for file in sorted((CONTENT / "templates").rglob("*.json")):
        if file.name.endswith(".templates.json"):
            yield from ((name, True) for name in json.loads(file.read_text(encoding="utf-8")))
        else:
            yield file.stem, False


MENTIONS_OF_UNREAD_SETTING = 2  # its definition, and its name on the wire


def settings():
    text = (ROOT / "src/config/HalcyraAppConfig.h").read_text()
    yield from sorted(set(re.findall(r"\((\w+), \"\w+\"\)", text)))


def unused():
    readers = Readers()
    for term in texts():
        if not readers.read(term):
            yield "text", term
    for drawing in sorted((CONTENT / "art").rglob("*.svg")):
        if not readers.read(drawing.stem):
            yield "drawing", drawing.stem
    for clip in sorted((CONTENT / "animations").glob("*.json")):
        if not readers.read(clip.stem):
            yield "clip", clip.stem
    yield from (("setting", name) for name in settings() if readers.words[name] == MENTIONS_OF_UNREAD_SETTING)
    mentions = Counter()  # its own name stands there once, as a key
    for file in [*(CONTENT / "templates").rglob("*.json"), *(CONTENT / "data").rglob("*.json")]:
        mentions.update(LITERAL.findall(file.read_text(encoding="utf-8")))
    for name, is_key in templates():
        is_mentioned = mentions[name] > is_key or name in readers.words or name in readers.tails and not is_key
        if not is_mentioned and not readers.puts_together(name):
            yield "template", name
    for file in sorted((CONTENT / "tables").glob("*.csv")):
        with open(file, encoding="utf-8-sig", newline="") as rows:
            for column in next(csv.reader(rows)):
                if column and column not in readers.words and not re.match(r"\W|\d", column):
                    yield f"column of {file.stem}", column


def main():
    lines = (ROOT / "tools/unread.txt").read_text().splitlines()
    waiting = [name for line in lines if (name := line.split("#")[0].strip())]
    found = [(kind, name) for kind, name in unused() if not any(fnmatchcase(name, one) for one in waiting)]
    print("\n".join(f"{kind}: {name}" for kind, name in found) or "All content is read.")
    return bool(found)


if __name__ == "__main__":
    sys.exit(main())
