#!/usr/bin/env python3
"""Draws the art that comes in families into content/art. Drawings that no script makes are edited by hand.

    draw.py [family...]      such as  draw.py plants
"""

import importlib
import sys

for family in sys.argv[1:] or ("land", "plants", "treasures", "creatures", "buildings", "ui", "effects",
                               "lagoon", "woods", "landscapes", "landscape_templates", "chains", "beacons", "camp_places",
                               "camp_gifts", "characters", "camp_icons", "groups", "house", "dens"):
    importlib.import_module(family).draw()
