#!/usr/bin/env python3
"""Fails when a folder includes what it mustn't know (docs/architecture.md): anything but src/assembly a feature, for
those join from outside; or what lies at the bottom of the game something that the player sees."""
import pathlib
import re
import sys

BOTTOM = {"framework", "persistence", "net", "texts"}
SEEN = {"board", "beings", "levels", "presentation", "ui"}

source = pathlib.Path(__file__).resolve().parent.parent / "src"
include = re.compile(r'\s*#\s*include\s*"((\w+)/.*)"')


def may_include(folder, included):
    if included == "features":
        return folder in ("features", "assembly")
    return folder not in BOTTOM or included not in SEEN


faults = [f"{file.relative_to(source.parent)}:{number}: includes {found[1]}"
          for file in sorted(source.rglob("*.[ch]*"))
          for number, line in enumerate(file.read_text().splitlines(), 1)
          if (found := include.match(line)) and not may_include(file.relative_to(source).parts[0], found[2])]
print("\n".join(faults))
sys.exit(bool(faults))
