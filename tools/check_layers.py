#!/usr/bin/env python3
"""Fails when the core of the game includes a feature: those join it from outside (docs/architecture.md)."""
import pathlib
import re
import sys

FEATURES = "features shop social ads notifications compliance debug analytics config assembly".split()
# Two small services that all use: telling events, and reading the values of experiments.
ALLOWED = {"analytics/VGAnalyticsHelper.h", "analytics/Track.h",
           "config/ExperimentData.h", "config/VGExperimentState.h", "config/AXOManager.h", "config/VGABTestUtils.h"}

source = pathlib.Path(__file__).resolve().parent.parent / "src"
include = re.compile(r'\s*#\s*include\s*["<](?:\.\./)*((?:%s)/.*)[">]' % "|".join(FEATURES))
faults = []
for folder in sorted(path for path in source.iterdir() if path.is_dir() and path.name not in FEATURES):
    for file in sorted(folder.rglob("*.[ch]*")):
        for number, line in enumerate(file.read_text().splitlines(), 1):
            found = include.match(line)
            if found and found[1] not in ALLOWED:
                faults.append(f"{file.relative_to(source.parent)}:{number}: core code includes {found[1]}")
print("\n".join(faults))
sys.exit(bool(faults))
