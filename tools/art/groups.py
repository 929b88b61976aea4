"""Pictures in which finished drawings come together, so they are drawn last: what is seen while the game starts, and the
dragon of a season."""

import json
import math
import re

import pen
from landscapes import LANDS, plate, round_land
from pen import Drawing, number, points

UNIT = 128  # pixels to one unit of the board
PARTS = pen.ART.parent / "templates/board/DragonParts.templates.json"

# The letters of the name, from Fredoka (see content/fonts/licence.txt).
LETTERS = (
    "M54.3 0.9Q50.6 0.9 49 -0.2Q47.5 -1.3 47.1 -3.1Q46.7 -4.9 46.7 -6.8L46.7 -61.4Q46.7 -63.4 47.1 -65.1Q47.5 -66.8 49.1 -67.9Q50.7 -69 54.4 -69.0Q58.1 -69 59.6 -67.9Q61.2 -66.8 61.6 -65.1Q61.9 -63.4 61.9 -61.3L61.9 -6.7Q61.9 -4.8 61.6 -3.0Q61.2 -1.3 59.6 -0.2Q58 0.9 54.3 0.9ZM11.9 0.9Q8.2 0.9 6.6 -0.2Q5 -1.3 4.6 -3.1Q4.3 -4.9 4.3 -6.8L4.3 -61.4Q4.3 -63.4 4.7 -65.1Q5.1 -66.8 6.6 -67.9Q8.2 -69 12 -69.0Q15.7 -69 17.2 -67.9Q18.8 -66.8 19.2 -65.1Q19.5 -63.4 19.5 -61.3L19.5 -6.7Q19.5 -4.8 19.2 -3.0Q18.8 -1.3 17.2 -0.2Q15.6 0.9 11.9 0.9ZM17.1 -27.7L17.1 -40.9L48.3 -40.9L48.3 -27.7L17.1 -27.7Z",
    "M111.1 0.8Q107.4 0.8 105.6 -0.5Q103.9 -1.8 103.9 -3.7L104.9 -5.4Q104.3 -4.4 102.6 -3.0Q100.9 -1.5 98.2 -0.4Q95.5 0.8 91.5 0.8Q86.9 0.8 82.8 -1.2Q78.6 -3.2 75.4 -6.8Q72.2 -10.3 70.4 -14.8Q68.5 -19.3 68.5 -24.3Q68.5 -29.2 70.4 -33.6Q72.2 -38.1 75.4 -41.6Q78.7 -45 82.8 -47.0Q86.9 -49 91.5 -49.0Q95.2 -49 97.8 -48.0Q100.4 -46.9 102.2 -45.5Q103.9 -44.1 104.8 -42.8L104 -44.2Q103.9 -46.6 105.6 -47.8Q107.4 -49.1 111.2 -49.1Q114.8 -49.1 116.4 -48.0Q117.9 -46.9 118.2 -45.1Q118.6 -43.3 118.6 -41.3L118.6 -6.8Q118.6 -4.9 118.2 -3.1Q117.9 -1.3 116.4 -0.2Q114.8 0.8 111.1 0.8ZM93.7 -14.1Q96.3 -14.1 98.4 -15.4Q100.6 -16.8 101.8 -19.1Q103.1 -21.4 103.1 -24.2Q103.1 -27.1 101.8 -29.4Q100.5 -31.6 98.3 -33.0Q96.1 -34.3 93.5 -34.3Q90.6 -34.3 88.4 -32.9Q86.1 -31.5 84.8 -29.2Q83.4 -26.9 83.4 -24.0Q83.4 -21.3 84.8 -19.0Q86.1 -16.8 88.4 -15.4Q90.8 -14.1 93.7 -14.1Z",
    "M145.8 0.9Q141.7 0.9 138.5 0.4Q135.4 0 133.1 -1.2Q130.9 -2.4 129.5 -4.5Q128.1 -6.6 127.5 -10.0Q126.8 -13.3 126.8 -18.2L126.8 -64.4Q126.8 -66.4 127.1 -68.1Q127.5 -69.8 129.1 -70.9Q130.7 -72 134.3 -72.0Q137.9 -72 139.5 -70.9Q141 -69.8 141.4 -68.1Q141.8 -66.4 141.8 -64.4L141.8 -18.9Q141.8 -17.3 141.9 -16.2Q142.1 -15.2 142.5 -14.6Q143 -14 143.8 -13.8Q144.6 -13.6 145.9 -13.6Q147.1 -13.6 148.3 -13.3Q149.6 -13 150.5 -11.5Q151.4 -10 151.4 -6.5Q151.4 -2.9 150.5 -1.3Q149.6 0.3 148.3 0.6Q147.1 0.9 145.8 0.9Z",
    "M181.4 1.3Q177 1.3 172.4 -0.4Q167.9 -2 164 -5.2Q160.2 -8.5 157.9 -13.2Q155.6 -18 155.6 -24.2Q155.6 -30.4 157.9 -35.1Q160.2 -39.8 164 -43.0Q167.8 -46.2 172.4 -47.8Q176.9 -49.5 181.2 -49.5Q184.9 -49.5 187.8 -48.6Q190.8 -47.8 192.8 -46.6Q194.9 -45.4 195.8 -44.5Q197.5 -43.2 198.8 -41.9Q200.1 -40.6 200 -38.5Q199.9 -37.4 199.3 -36.2Q198.7 -35.1 197.8 -33.9Q194.8 -29.7 191.8 -30.1Q190.3 -30.4 189 -31.1Q187.8 -31.8 186.6 -32.6Q185.5 -33.3 184.2 -33.8Q182.9 -34.3 181.2 -34.3Q178.3 -34.3 176 -33.0Q173.7 -31.7 172.4 -29.4Q171 -27.1 171 -24.1Q171 -21.2 172.4 -18.9Q173.7 -16.6 176 -15.2Q178.2 -13.9 181 -13.9Q182.7 -13.9 184 -14.3Q185.2 -14.7 186.1 -15.2Q187 -15.8 187.5 -16.1Q188.7 -16.9 189.8 -17.6Q190.9 -18.2 192.1 -18.2Q193.5 -18.2 195 -17.2Q196.5 -16.1 198.3 -13.8Q199.9 -11.7 200.2 -9.9Q200.4 -8.1 199.3 -6.5Q198.2 -4.9 195.9 -3.4Q195.1 -2.7 193 -1.6Q191 -0.5 188 0.4Q185.1 1.3 181.4 1.3Z",
    "M221.4 21.1Q217.3 19.3 216.7 17.1Q216 14.9 217.7 11.2L242.8 -44.9Q244.5 -48.8 246.5 -49.6Q248.6 -50.3 252.7 -48.7Q256.7 -46.8 257.3 -44.7Q258 -42.6 256.4 -39.1L231.2 17.4Q229.5 21.3 227.5 22.1Q225.5 22.9 221.4 21.1ZM230.1 -2.2L206.6 -38.0Q204.4 -41.3 204.9 -43.5Q205.3 -45.7 208.8 -48.0Q212.7 -50.4 214.9 -49.8Q217 -49.3 219.2 -45.9L236.5 -19.4L230.1 -2.2Z",
    "M270.6 0.9Q266.9 0.9 265.4 -0.2Q263.8 -1.2 263.4 -3.0Q263.1 -4.8 263.1 -6.7L263.1 -41.6Q263.1 -43.6 263.5 -45.3Q263.9 -47 265.4 -48.0Q267 -49.1 270.7 -49.1Q274.2 -49.1 275.8 -48.2Q277.3 -47.2 277.7 -46.0Q278.1 -44.7 278.1 -43.8L276.9 -43.2Q277.1 -43.6 278 -44.6Q278.8 -45.7 280.3 -46.8Q281.8 -48 284 -48.8Q286.1 -49.6 288.9 -49.6Q290 -49.6 291.4 -49.4Q292.7 -49.3 294.2 -48.8Q295.6 -48.4 296.8 -47.6Q298 -46.9 298.8 -45.8Q299.5 -44.7 299.5 -43.1Q299.5 -39 297.6 -36.2Q295.7 -33.3 292.8 -33.3Q291.1 -33.3 290.4 -33.6Q289.7 -33.9 289.2 -34.2Q288.8 -34.5 288.2 -34.8Q287.6 -35 286 -35.0Q284.5 -35 283.2 -34.6Q281.8 -34.2 280.6 -33.4Q279.5 -32.5 278.8 -31.2Q278.2 -30 278.2 -28.5L278.2 -6.5Q278.2 -4.6 277.8 -2.8Q277.5 -1.1 275.9 -0.1Q274.3 0.9 270.6 0.9Z",
    "M346.2 0.8Q342.5 0.8 340.7 -0.5Q339 -1.8 339 -3.7L340 -5.4Q339.4 -4.4 337.7 -3.0Q336 -1.5 333.3 -0.4Q330.6 0.8 326.6 0.8Q322 0.8 317.9 -1.2Q313.7 -3.2 310.5 -6.8Q307.3 -10.3 305.5 -14.8Q303.6 -19.3 303.6 -24.3Q303.6 -29.2 305.5 -33.6Q307.3 -38.1 310.5 -41.6Q313.8 -45 317.9 -47.0Q322 -49 326.6 -49.0Q330.3 -49 332.9 -48.0Q335.5 -46.9 337.3 -45.5Q339 -44.1 339.9 -42.8L339.1 -44.2Q339 -46.6 340.7 -47.8Q342.5 -49.1 346.3 -49.1Q349.9 -49.1 351.5 -48.0Q353 -46.9 353.3 -45.1Q353.7 -43.3 353.7 -41.3L353.7 -6.8Q353.7 -4.9 353.3 -3.1Q353 -1.3 351.5 -0.2Q349.9 0.8 346.2 0.8ZM328.8 -14.1Q331.4 -14.1 333.5 -15.4Q335.7 -16.8 336.9 -19.1Q338.2 -21.4 338.2 -24.2Q338.2 -27.1 336.9 -29.4Q335.6 -31.6 333.4 -33.0Q331.2 -34.3 328.6 -34.3Q325.7 -34.3 323.5 -32.9Q321.2 -31.5 319.9 -29.2Q318.5 -26.9 318.5 -24.0Q318.5 -21.3 319.9 -19.0Q321.2 -16.8 323.5 -15.4Q325.9 -14.1 328.8 -14.1Z",
)
NAME_WIDTH = 357.6


def inside_of(name):
    """A finished drawing's definitions and shapes, under names of their own."""
    text = next(pen.ART.glob(f"*/{name}.svg")).read_text()
    left, top, width, height = map(float, re.search('viewBox="([^"]+)"', text)[1].split())
    text = text[text.index(">") + 1:text.rindex("</svg>")]
    inside_of.count += 1
    text = re.sub(r'(id="|url\(#|href="#)', rf"\g<1>p{inside_of.count}_", text)
    # Without an origin of its own a drawing's middle counts.
    return f'<g transform="translate({points(-width / 2, -height / 2)})">{text}</g>' if left == top == 0 else text


inside_of.count = 0


def put(d, name, x, y, scale=1.0, turn=0.0, flip=False):
    across = -scale if flip else scale
    d.add(f'<g transform="translate({points(x, y)}) rotate({number(turn)}) scale({across:g} {scale:g})">{inside_of(name)}</g>')


def dragon(d, kind, x, y, scale=1.0, flip=False, skip=("Lids", "Asleep", "Hat")):
    """Its parts as the game puts them together."""
    pieces = []

    def walk(node, matrix):
        if node.get("name") in skip or node.get("active") is False:
            return
        px, py, *_ = node.get("position", [0, 0])
        sx, sy, *_ = node.get("scale", [1, 1])
        turn = node.get("rotation", 0)
        matrix += f" translate({points(px * UNIT, -py * UNIT)}) rotate({number(-turn)}) scale({sx:g} {sy:g})"
        picture = node.get("components", {}).get("SpriteRenderer")
        if picture:
            pieces.append((picture.get("sortingOrder", 0), matrix, picture["sprite"]))
        for child in node.get("children", []):
            walk(child, matrix)

    walk(json.loads(PARTS.read_text())[f"DragonParts_{kind}"], "")
    d.add(f'<g transform="translate({points(x, y)}) scale({-scale if flip else scale:g} {scale:g})">')
    for _, matrix, sprite in sorted(pieces, key=lambda each: each[0]):
        d.add(f'<g transform="{matrix.strip()}">{inside_of(sprite)}</g>')
    d.add("</g>")


def island():
    d = Drawing(-350, -225, 350, 198)
    d.add('<g transform="scale(.61)">')
    d.add('<g transform="translate(0 32) scale(1.7)">')
    plate(d, LANDS["camp"], round_land(252, 74, seed=4, count=13, wobble=.04), depth=70, seed=3)
    d.add("</g>")
    for name, x, y, scale in (
            ("tree_7", -290, -50, 1.25), ("dragon_home_3", 36, -66, 1.2), ("elder_tree_4", 290, -44, 1.15), ("tree_6", 168, -64, 1),
            ("flower_6", -152, -50, 1), ("egg_violet", -372, 16, .95), ("flower_4", 384, 20, .95), ("egg_water", 350, 76, .85)):
        put(d, name, x, y, scale)
    dragon(d, "Leaf_3", -236, 34, 1.2, flip=True)
    dragon(d, "Stone_2", 246, 34, 1.15)
    put(d, "dare_happy", -6, 84, 1.4)
    dragon(d, "Crimson_2", 146, 104, 1.25)
    dragon(d, "Violet_1", -150, 104, 1.25, flip=True)
    put(d, "mushroom_4", -280, 98, .95)
    put(d, "flower_2", 264, 106, .95)
    put(d, "egg_leaf", 60, 126, .85)
    dragon(d, "Water_4", 404, -160, .78, skip=("Lids", "Asleep", "Hat", "Shadow"))
    dragon(d, "Sun_3", -436, -160, .82, flip=True, skip=("Lids", "Asleep", "Hat", "Shadow"))
    d.add("</g>")
    d.save("start/start_island")


def solid(letter):
    """Without its holes: these run the other way round."""
    parts = []
    for part in letter.split("M")[1:]:
        corners = [tuple(map(float, pair)) for pair in re.findall(r"(-?[\d.]+) (-?[\d.]+)", part)]
        area = sum(x * v - u * y for (x, y), (u, v) in zip(corners, corners[1:] + corners[:1]))
        parts.append((area, "M" + part))
    sign = math.copysign(1, max(parts, key=lambda each: abs(each[0]))[0])
    return "".join(part for area, part in parts if area * sign > 0)


def name():
    """Fat golden letters on violet."""
    grow = 1.46
    d = Drawing(-300, -146, 300, 85)
    d.define("gold", '<linearGradient id="ID" gradientUnits="userSpaceOnUse" x1="0" y1="-72" x2="0" y2="18">'
             '<stop offset="0" stop-color="#fffbe0"/><stop offset="0.45" stop-color="#ffe169"/><stop offset="0.52" stop-color="#ffc933"/>'
             '<stop offset="1" stop-color="#f79a2a"/></linearGradient>')
    lift = (9, -3, 5, -6, 2, -4, 8)
    for width, dy, colour in ((26, 7, "#2a1659"), (26, 0, "#5b33a8"), (11.5, 5.5, "#8a3b12"), (7.5, 0, "#a65a12"), (0, 0, "url(#gold)")):
        d.add(f'<g transform="scale({grow}) translate({-NAME_WIDTH / 2:g} {dy / grow:g})" fill="{colour}" stroke="{colour if width else "none"}" '
              f'stroke-width="{width / grow:.1f}" stroke-linejoin="round">')
        for letter, up in zip(LETTERS, lift):
            d.add(f'<path transform="translate(0 {up * .6:g})" d="{solid(letter) if width > 12 else letter}"/>')
        d.add("</g>")
    for x, y, size in ((-245, -91, 13), (260, -71, 17), (74, -112, 10)):
        d.sparkle(x, y, size)
    d.save("start/start_name")


def season_dragon():
    d = Drawing(-150, -270, 150, -24)
    dragon(d, "Violet_4", 0, 0, skip=("Lids", "Asleep", "Hat", "Shadow"))
    d.save("events/season_dragon")


def draw():
    island()
    name()
    season_dragon()
