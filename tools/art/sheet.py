#!/usr/bin/env python3
"""Puts drawings on one page, to judge them beside each other: large, at 48 pixels, and in grey.

    sheet.py PAGE.png PATTERN...      such as  sheet.py flowers.png 'board/flower_*'
"""

import re
import subprocess
import sys

from pen import ART

COLUMNS = 8
CELL, LINE = 190, 290


def number_last(path):
    return [int(part) if part.isdigit() else part for part in re.split(r"(\d+)", path.stem)]


def main():
    drawings = []
    for pattern in sys.argv[2:]:
        drawings += sorted(ART.glob(pattern + ".svg"), key=number_last)
    rows = -(-len(drawings) // COLUMNS)
    text = ('<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}"><filter id="grey"><feColorMatrix type="saturate" values="0"/>'
            '</filter><rect width="{0}" height="{1}" fill="#8fd05e"/>').format(min(len(drawings), COLUMNS) * CELL, rows * LINE)
    for i, path in enumerate(drawings):
        x, y = i % COLUMNS * CELL, i // COLUMNS * LINE
        picture = path.relative_to(ART).as_posix()
        for place, size, extra in (((5, 5), 180, ""), ((30, 200), 48, ""), ((105, 200), 48, ' filter="url(#grey)"')):
            text += f'<image href="{picture}" x="{x + place[0]}" y="{y + place[1]}" width="{size}" height="{size}"{extra}/>'
        text += f'<text x="{x + 95}" y="{y + 270}" font-size="14" font-family="DejaVu Sans" text-anchor="middle">{path.stem}</text>'
    page = ART / "sheet.tmp"
    page.write_text(text + "</svg>")
    subprocess.run(["rsvg-convert", "--output", sys.argv[1], page], check=True)
    page.unlink()


main()
