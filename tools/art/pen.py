"""The pen that all drawings share: the colour families, light from the upper left, dark outlines in the object's own
colour, a soft shadow on the ground.

The origin is where the object stands, x grows to the right and y downwards; 128 units are one unit of the world.
"""

import math
from pathlib import Path

ART = Path(__file__).resolve().parents[2] / "content" / "art"

# light, colour, deep, outline
FAMILIES = {
    "crimson": ("#ff9f86", "#e5543f", "#9a2433", "#5e1426"),
    "leaf": ("#d2f58a", "#7cc653", "#2f7d46", "#1f5636"),
    "violet": ("#d9c2ff", "#a67af0", "#6a42b8", "#3f2480"),
    "water": ("#c9f5ff", "#4cc9e8", "#2586b4", "#14506b"),
    "gold": ("#fff3b0", "#f7c23c", "#c67d1c", "#7a4510"),
    "wood": ("#c99560", "#94593a", "#5f3823", "#42240f"),
    "stone": ("#eef2f5", "#b3bec9", "#6f7c8a", "#3a434d"),
    "night": ("#b9a6d9", "#6d569a", "#33254f", "#1d1328"),
    "cream": ("#fffdf2", "#ffe9b8", "#eeb164", "#7a4510"),
    "rose": ("#ffd9e6", "#ff8fb3", "#c94478", "#6b1740"),
    "earth": ("#c79a6a", "#8f6544", "#5d4034", "#3a2620"),
    "white": ("#ffffff", "#eef6ff", "#b7cfe6", "#54708f"),
    "pumpkin": ("#ffd07a", "#f28d2e", "#b9501c", "#6a2812"),
    "moss": ("#b9d67c", "#6da24c", "#356a3c", "#1f4a30"),
}
OUTLINE = 4.5
# What the first picture of the game shows lies together, so that little has to be read for it.
FIRST_PICTURE = {"map_home", "dare_happy", "cloud_camp_1", "cloud_camp_2"}


def mixed(first, second, share):
    """A colour between two others."""
    pairs = ((int(first[i:i + 2], 16), int(second[i:i + 2], 16)) for i in (1, 3, 5))
    return "#" + "".join(f"{round(a + (b - a) * share):02x}" for a, b in pairs)


def number(value):
    return f"{round(value, 1) + 0.0:g}"


def points(*values):
    return " ".join(number(value) for value in values)


def ellipse(x, y, rx, ry=None):
    ry = rx if ry is None else ry
    return f"M{points(x - rx, y)}A{points(rx, ry)} 0 1 1 {points(x + rx, y)}A{points(rx, ry)} 0 1 1 {points(x - rx, y)}Z"


def polygon(*corners):
    return "M" + "L".join(points(x, y) for x, y in corners) + "Z"


def blob(*corners, tension=1.0, closed=True):
    """A smooth line through the corners."""
    count = len(corners)
    path = f"M{points(*corners[0])}"
    for i in range(count if closed else count - 1):
        before = corners[(i - 1) % count] if closed or i else corners[0]
        start, end = corners[i], corners[(i + 1) % count]
        after = corners[(i + 2) % count] if closed or i + 2 < count else end
        path += "C" + points(
            start[0] + (end[0] - before[0]) * tension / 6, start[1] + (end[1] - before[1]) * tension / 6,
            end[0] - (after[0] - start[0]) * tension / 6, end[1] - (after[1] - start[1]) * tension / 6, *end)
    return path + ("Z" if closed else "")


def cloud(x, y, rx, ry, lobes, turn=0.0, bulge=1.0):
    """A ring of round lobes: crowns, bushes, clouds."""
    corners = []
    for i in range(lobes):
        angle = turn + 2 * math.pi * i / lobes
        corners.append((x + rx * math.cos(angle), y + ry * math.sin(angle)))
    path = f"M{points(*corners[0])}"
    for i in range(lobes):
        start, end = corners[i], corners[(i + 1) % lobes]
        radius = math.dist(start, end) / 2 / min(1.0, 0.55 + 0.45 * bulge)
        path += f"A{points(radius, radius)} 0 0 1 {points(*end)}"
    return path + "Z"


def star(x, y, outer, inner, tips=5, turn=-math.pi / 2):
    corners = []
    for i in range(tips * 2):
        radius = inner if i % 2 else outer
        angle = turn + math.pi * i / tips
        corners.append((x + radius * math.cos(angle), y + radius * math.sin(angle)))
    return polygon(*corners)


class Drawing:
    """left, top, right, bottom are the edges of the picture around the origin."""

    def __init__(self, left, top, right, bottom):
        self.box = (left, top, right - left, bottom - top)
        self.parts = []
        self.definitions = {}

    def add(self, text):
        self.parts.append(text)
        return self

    def define(self, key, text):
        if key not in self.definitions:
            self.definitions[key] = text.replace("ID", key)
        return f"url(#{key})"

    def gradient(self, family, kind="round"):
        light, colour, deep, _ = FAMILIES[family]
        stops = f'<stop offset="0" stop-color="{light}"/><stop offset=".5" stop-color="{colour}"/><stop offset="1" stop-color="{deep}"/>'
        if kind == "round":
            return self.define(family, f'<radialGradient id="ID" cx=".36" cy=".3" r=".85">{stops}</radialGradient>')
        x, y = {"down": (0, 1), "right": (1, 0), "slant": (1, 1)}[kind]
        return self.define(f"{family}-{kind}", f'<linearGradient id="ID" x1="0" y1="0" x2="{x}" y2="{y}">{stops}</linearGradient>')

    def shadow(self, x=2, y=2, rx=50, ry=None, strength=0.45):
        ry = rx * 0.25 if ry is None else ry
        fill = self.define("ground", f'<radialGradient id="ID"><stop offset="0" stop-color="#1d2b1a" stop-opacity="{strength}"/>'
                           '<stop offset="1" stop-color="#1d2b1a" stop-opacity="0"/></radialGradient>')
        return self.add(f'<ellipse cx="{number(x)}" cy="{number(y)}" rx="{number(rx)}" ry="{number(ry)}" fill="{fill}"/>')

    def body(self, path, family, kind="round", outline=OUTLINE, shade=0.3, depth=7, rim=0.0, inside="", stroke=None):
        """A shape with its light, a darker lower right edge, whatever lies inside it, and its outline."""
        line = stroke or FAMILIES[family][3]
        fill = self.gradient(family, kind) if family else "none"
        self.add(f'<path d="{path}" fill="{fill}"/>')
        if shade or rim or inside:
            clip = self.define(f"c{len(self.definitions)}", f'<clipPath id="ID"><path d="{path}"/></clipPath>')
            around = f"M-999-999H999V999H-999Z{path}"
            self.add(f'<g clip-path="{clip}">{inside}')
            if shade:
                self.add(f'<path d="{around}" transform="translate({number(-depth)} {number(-depth)})" fill="{line}" '
                         f'fill-rule="evenodd" opacity="{shade}"/>')
            if rim:
                self.add(f'<path d="{around}" transform="translate({number(depth * .6)} {number(depth * .6)})" fill="#fff" '
                         f'fill-rule="evenodd" opacity="{rim}"/>')
            self.add("</g>")
        if outline:
            self.add(f'<path d="{path}" fill="none" stroke="{line}" stroke-width="{number(outline)}" stroke-linejoin="round"/>')
        return self

    def line(self, path, colour, width=OUTLINE, opacity=1.0):
        colour = FAMILIES[colour][3] if colour in FAMILIES else colour
        faint = "" if opacity == 1 else f' opacity="{opacity}"'
        return self.add(f'<path d="{path}" fill="none" stroke="{colour}" stroke-width="{number(width)}" '
                        f'stroke-linecap="round" stroke-linejoin="round"{faint}/>')

    def fill(self, path, colour, opacity=1.0):
        faint = "" if opacity == 1 else f' opacity="{opacity}"'
        return self.add(f'<path d="{path}" fill="{colour}"{faint}/>')

    def shine(self, path, width=6, opacity=0.75):
        return self.line(path, "#fff", width, opacity)

    def glow(self, x, y, radius, colour, strength=0.8):
        fill = self.define(f"glow{colour[1:]}", f'<radialGradient id="ID"><stop offset="0" stop-color="{colour}" stop-opacity="{strength}"/>'
                           f'<stop offset="1" stop-color="{colour}" stop-opacity="0"/></radialGradient>')
        return self.add(f'<circle cx="{number(x)}" cy="{number(y)}" r="{number(radius)}" fill="{fill}"/>')

    def sparkle(self, x, y, size, colour="#fff", opacity=0.95):
        inner = size * 0.16
        return self.fill(f"M{points(x, y - size)}Q{points(x + inner, y - inner, x + size, y)}Q{points(x + inner, y + inner, x, y + size)}"
                         f"Q{points(x - inner, y + inner, x - size, y)}Q{points(x - inner, y - inner, x, y - size)}Z", colour, opacity)

    def at(self, x, y, draw, scale=1.0, turn=0.0, flip=False):
        """Draws something around another origin."""
        across = -scale if flip else scale
        self.add(f'<g transform="translate({points(x, y)}) rotate({number(turn)}) scale({across:g} {scale:g})">')
        draw(self)
        return self.add("</g>")

    def save(self, name, border=None):
        left, top, width, height = self.box
        edges = f' data-border="{border}"' if border else ""
        text = (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{points(left, top, width, height)}" '
                f'width="{number(width)}" height="{number(height)}"{edges}>\n')
        if self.definitions:
            text += "  <defs>\n" + "".join(f"    {each}\n" for each in self.definitions.values()) + "  </defs>\n"
        text += "".join(f"  {part}\n" for part in self.parts) + "</svg>\n"
        drawing = Path(name).name
        path = ART / f"{'start/' + drawing if drawing in FIRST_PICTURE else name}.svg"
        path.parent.mkdir(parents=True, exist_ok=True)
        if not path.exists() or path.read_text() != text:
            path.write_text(text)
