#!/usr/bin/env python3
"""Fails when a folder includes what it mustn't know (docs/architecture.md): anything but src/assembly a feature, for
those join from outside; what lies at the bottom of the game something that the player sees; or features each other in a
circle, for then none of them can be changed alone."""
import collections
import graphlib
import itertools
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


faults = []
between = collections.defaultdict(lambda: collections.defaultdict(list))  # features: who includes whom, and where
for file in sorted(source.rglob("*.[ch]*")):
    folder, feature, *_ = *file.relative_to(source).parts, ""
    for number, line in enumerate(file.read_text().splitlines(), 1):
        if not (found := include.match(line)):
            continue
        what = f"{file.relative_to(source.parent)}:{number}: includes {found[1]}"
        if not may_include(folder, found[2]):
            faults.append(what)
        elif folder == found[2] == "features" and (other := found[1].split("/")[1]) != feature:
            between[feature][other].append(what)
try:
    graphlib.TopologicalSorter(between).prepare()
except graphlib.CycleError as error:
    circle = error.args[1][::-1]
    faults.append(f"features include each other in a circle: {' -> '.join(circle)}. What closes it may be:")
    faults += min((between[a][b] for a, b in itertools.pairwise(circle)), key=len)
print("\n".join(faults))
sys.exit(bool(faults))
