#!/usr/bin/env python3
"""Draws the pictures by which tile sets show in the map editor.

    tile_pictures.py content/maps/Land.tsx ...

The type of a tile says what is drawn: a drawing of content/art, or any other text as a label.
"""

import subprocess
import sys
import xml.etree.ElementTree as xml
from hashlib import sha1
from pathlib import Path

ART = Path(__file__).resolve().parents[2] / "content/art"


def label_colour(text):
    """The same for all labels that begin with the same word."""
    hue = int(sha1(text.split()[0].encode()).hexdigest(), 16) % 360
    return f"hsl({hue}, 45%, 42%)"


def tile_picture(look, x, y, width, height):
    drawing = next(ART.rglob(look + ".svg"), None)
    if drawing:
        picture = drawing.relative_to(ART).as_posix()
        if look.startswith("tile_"):  # ground fills its square
            return (f'<svg x="{x}" y="{y}" width="{width}" height="{height}"><image href="{picture}" x="{-0.8 * width}" '
                    f'y="{-0.9 * height}" width="{2.6 * width}" height="{2.8 * height}" preserveAspectRatio="none"/></svg>')
        return f'<image href="{picture}" x="{x + 2}" y="{y + 2}" width="{width - 4}" height="{height - 4}"/>'
    lines = "".join(
        f'<tspan x="{x + width / 2}" dy="{18 if i else 0}">{word}</tspan>' for i, word in enumerate(look.split()))
    middle = y + height / 2 + 5 - 9 * look.count(" ")
    return (f'<rect x="{x + 4}" y="{y + 4}" width="{width - 8}" height="{height - 8}" rx="8" fill="{label_colour(look)}" '
            f'opacity="0.75"/><text y="{middle}" font-size="15" font-weight="bold" font-family="DejaVu Sans" '
            f'text-anchor="middle" fill="#fff">{lines}</text>')


def main():
    for name in sys.argv[1:]:
        file = Path(name)
        tileset = xml.parse(file).getroot()
        width, height = int(tileset.get("tilewidth")), int(tileset.get("tileheight"))
        columns = int(tileset.get("columns"))
        image = tileset.find("image")
        text = f'<svg xmlns="http://www.w3.org/2000/svg" width="{image.get("width")}" height="{image.get("height")}">'
        for tile in tileset.findall("tile"):
            row, column = divmod(int(tile.get("id")), columns)
            text += tile_picture(tile.get("type"), column * width, row * height, width, height)
        page = ART / "tiles.tmp"  # here, so that it may show the drawings
        page.write_text(text + "</svg>")
        subprocess.run(["rsvg-convert", "--output", file.with_name(image.get("source")), page], check=True)
        page.unlink()


main()
