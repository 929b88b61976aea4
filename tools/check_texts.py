#!/usr/bin/env python3
"""Finds texts that are missing, doubled, or too long for their place, in all languages.

Which letters the typefaces lack, tools/fonts.py says.
"""
import csv
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent

# The first pattern that fits a term says where it stands: size of the smallest letters, width in pixels, lines.
PLACES = [(re.compile(pattern), place) for pattern, place in [
    (r"Obj/(Name|Chain)/", (20, 356, 1)),               # the info bar
    (r"Obj/Desc/", (18, 356, 2)),
    (r"Tips/", (24, 740, 2)),                           # the strip at the lower edge
    (r"Shout/|DragonName/", (30, 560, 1)),              # rises over a thing on the board
    (r"Levels/Level_", (24, 260, 1)),                   # the map
    (r".*Button\w*(?<!_Body)$", (16, 200, 2)),
    (r".*(_Title|_Header)$", (22, 480, 1)),
]]


def width(text):
    """In em, close enough to tell what can't fit."""
    def of(letter):
        if letter > "\u2e7f":
            return 1
        if letter in "iljtfrI.,:;!'|()[] -":
            return 0.32
        return 0.85 if letter in "mwMWЖШЩЮМжшщюм@%" else 0.66 if letter.isupper() else 0.54
    return sum(map(of, text))


def lines(text, room):
    room *= 1.1  # widths are guessed
    count, used = 1, 0.0
    for word in re.findall(r"[\u2e80-\uffef]|[^ \u2e80-\uffef]+ *", text):
        if used and used + width(word.strip()) > room:
            count, used = count + 1, 0.0
        used += width(word)
    return count


def read_texts():
    """term: [(file, {language: text})], and all languages"""
    texts, languages = {}, set()
    for file in sorted((ROOT / "content/texts").glob("*.csv")):
        with open(file, encoding="utf-8-sig", newline="") as rows:
            for row in csv.DictReader(rows):
                term = row.pop("term")
                texts.setdefault(term, []).append((file.name, row))
                languages.update(row)
    return texts, languages


def named_terms(beginnings):
    """Terms that content names, with the file. Those in the code are often put together, so they don't count."""
    term = re.compile(rf'"((?:{"|".join(beginnings)})/[\w/]+)"')
    for file in sorted((ROOT / "content/templates").rglob("*.json")):
        for found in term.findall(file.read_text(encoding="utf-8")):
            yield found, file.name
    for file in sorted((ROOT / "content/tables").glob("*.csv")):
        with open(file, encoding="utf-8-sig", newline="") as rows:
            for row in csv.DictReader(rows):
                for column, cell in row.items():
                    if column and column.startswith("Key___") and cell and "/" in cell:
                        yield cell, file.name


def faults():
    texts, languages = read_texts()
    for term, places in texts.items():
        if len(places) > 1:
            yield f"{term}: stands in " + " and ".join(file for file, _ in places)
        place = next((place for pattern, place in PLACES if pattern.match(term)), None)
        file, row = places[0]
        for language in sorted(languages):
            text = row.get(language) or ""
            if not text and row.get("en"):
                yield f"{file}: {term}: is missing in {language}"
            if place and lines(re.sub(r"\[[^]]*\]|<[^>]*>", "", text), place[1] / place[0]) > place[2]:
                yield f"{file}: {term}: is too long in {language}: {text}"
    beginnings = sorted({term.split("/")[0] for term in texts if "/" in term})
    for term, file in sorted(set(named_terms(beginnings))):
        if term not in texts:
            yield f"{file}: {term}: has no text"


def main():
    found = list(faults())
    print("\n".join(found) or "All texts are there once, and short enough.")
    return bool(found)


if __name__ == "__main__":
    sys.exit(main())
