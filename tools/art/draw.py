#!/usr/bin/env python3
"""Draws the art that comes in families into content/art. Drawings that no script makes are edited by hand.

    draw.py [family...]      such as  draw.py plants
"""

import importlib
import sys

FAMILIES = ("land", "plants", "treasures", "creatures", "buildings", "ui", "effects",
            "lagoon", "woods", "landscapes", "landscape_templates", "chains", "beacons", "camp_places",
            "camp_gifts", "characters", "camp_icons", "groups", "house", "dens")

unknown = [name for name in sys.argv[1:] if name not in FAMILIES]
if unknown:
    sys.exit(f"{__doc__}\nThere is no family {unknown[0]!r}, but these: {', '.join(FAMILIES)}")
for family in sys.argv[1:] or FAMILIES:
    importlib.import_module(family).draw()
