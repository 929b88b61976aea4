#!/usr/bin/env python3
"""Copies tables, maps, templates, texts, sounds and so on to where the game reads them.

    copy_content.py SOURCE TARGET LIST

LIST names the files, relative to SOURCE. Only those that changed are copied, and those that are gone from SOURCE go
from TARGET too. A file that can't be read as what it claims to be stops the build.
"""

import csv
import json
import shutil
import sys
import xml.etree.ElementTree as xml
from pathlib import Path


def check_json(path):
    def refuse_doubles(pairs):
        seen = set()
        for key, _ in pairs:
            if key in seen:
                raise ValueError(f'"{key}" stands twice in one object')
            seen.add(key)

    json.loads(path.read_text(encoding="utf-8"), object_pairs_hook=refuse_doubles)


def check_xml(path):
    xml.parse(path)


def check_csv(path):
    with path.open(encoding="utf-8-sig", newline="") as file:
        rows = csv.reader(file, strict=True)
        columns = len(next(rows, []))
        for row in rows:
            if len(row) > columns:
                raise ValueError(f"line {rows.line_num}: {len(row)} cells, but the first line has {columns}")


MADE_BY_OTHERS = ("atlases/", "bundles/", "server/assets/", "icon.png")
CHECKS = {".json": check_json, ".tmx": check_xml, ".tsx": check_xml, ".xml": check_xml, ".csv": check_csv}


def main():
    source, target, names = Path(sys.argv[1]), Path(sys.argv[2]), set(Path(sys.argv[3]).read_text().split("\n")) - {""}
    faults = 0
    for name in sorted(names):
        origin, copy = source / name, target / name
        if copy.exists() and copy.stat().st_mtime_ns == origin.stat().st_mtime_ns:
            continue
        try:
            CHECKS.get(origin.suffix, lambda path: None)(origin)
        except (ValueError, csv.Error, xml.ParseError) as fault:
            print(f"{origin}: {fault}", file=sys.stderr)
            faults += 1
            continue
        copy.parent.mkdir(parents=True, exist_ok=True)
        shutil.copy2(origin, copy)

    for copy in target.rglob("*"):
        name = copy.relative_to(target).as_posix()
        if copy.is_file() and not name.startswith(MADE_BY_OTHERS) and name not in names:
            copy.unlink()
    sys.exit(faults != 0)


main()
