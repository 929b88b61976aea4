"""What lives in the lagoon: sea flowers, boats, jellyfish, a whale."""

import math

from pen import Drawing, ellipse, points
from treasures import crystal


# --- Sea flowers: any three merge, and the one that is carried says what grows. It shows in their hearts. ---

def arms(d, count, reach, family, far):
    """A crown of soft arms, each with a light tip."""
    for i in range(count):
        turn = math.radians(-78 + 156 * i / (count - 1))
        x, y = reach * math.sin(turn), -34 - reach * (.42 if far else .2) - reach * .34 * math.cos(turn)
        bend = reach * .34 * math.sin(turn)
        path = f"M{points(x * .34, -26)}C{points(x * .5 + bend, -40, x + bend * .5, y + 26, x, y)}"
        d.line(path, family, 17)
        d.line(path, {"leaf": "#7cc653", "water": "#4cc9e8", "crimson": "#e5543f"}[family], 10)
        d.body(ellipse(x, y, 8.5), family, outline=3.5, depth=3, shade=.2)


def sea_flower(name, family, heart):
    d = Drawing(-66, -112, 66, 22)
    d.shadow(2, 4, 56)
    arms(d, 6, 48, family, True)
    heart(d)
    d.body("M-27-34Q0-24 27-34C24-18 30-4 36 5Q0 18-36 5C-30-4-24-18-27-34Z", family, depth=7)
    d.line("M-13-26Q-12-10-17 6M13-26Q12-10 17 6M0-24V8", family, 3.5, .45)
    arms(d, 5, 34, family, False)
    d.shine("M-25-8Q-22-16-20-24", 5)
    d.save(f"coral/{name}")


def light(d):
    d.glow(0, -66, 50, "#f3ffb8", .95)
    d.body(ellipse(0, -66, 23), "leaf", outline=4, depth=4, rim=.3)
    d.sparkle(0, -68, 15)


def stone(d):
    d.at(0, -40, lambda d: crystal(d, 0, 0, 24, 58, 0), 1)


def egg(d):
    d.body("M0-98C18-92 25-72 22-56 19-42-19-42-22-56-25-72-18-92 0-98Z", "cream", depth=5)
    for x, y, size in ((-8, -76, 5), (9, -66, 6), (3, -86, 3.5)):
        d.fill(ellipse(x, y, size), "#e5543f", .85)
    d.shine("M-14-66Q-14-80-6-88", 4.5)


# --- Boats lie on two squares, along the edge that goes up to the right ---

def afloat(d, draw_it):
    """Drawn level, and turned along the ground."""
    d.add('<g transform="matrix(1 -.217 0 1 0 0)">')
    draw_it(d)
    d.add("</g>")


def hull(d, half, high, family, belt):
    """Seen from the front left; its bow points to the right."""
    deck = f"M{points(-half, -high)}Q{points(0, -high - 26, half + 14, -high - 8)}Q{points(0, -high + 26, -half, -high)}Z"
    side = f"M{points(-half, -high)}Q{points(0, -high + 26, half + 14, -high - 8)}Q{points(half - 2, -4, half * .62, 8)}Q{points(0, 16, -half * .72, 8)}Q{points(-half + 2, -6, -half, -high)}Z"
    d.body(deck, "earth", "slant", depth=4)
    d.body(side, family, "down", depth=7)
    d.line(f"M{points(-half + 6, -high + 15)}Q{points(0, -high + 42, half + 4, -high + 9)}", belt, 7)
    d.line(f"M{points(-half * .8, -2)}Q{points(0, 8, half * .74, -4)}", family, 3, .5)


def waves(d, half):
    for x, y, size in ((-half * .7, 14, 22), (half * .1, 20, 26), (half * .72, 10, 20)):
        d.line(f"M{points(x - size, y)}q{points(size * .5, -7, size, 0)}q{points(size * .5, 7, size, 0)}", "#ffffff", 4.5, .85)


def boat():
    d = Drawing(-140, -96, 140, 62)
    d.shadow(2, 8, 128, 36)

    def level(d):
        hull(d, 100, 30, "wood", "#fff0c9")
        for x in (-46, 34):
            d.line(f"M{points(x - 8, -34)}l20 16", "wood", 13)
            d.line(f"M{points(x - 8, -34)}l20 16", "#c99560", 7)
        d.line("M-8-58L-66 22", "wood", 11), d.line("M-8-58L-66 22", "#ffe9b8", 5)
        d.body("M-58 8C-50 14-62 40-76 44-88 38-76 14-68 4Z", "cream", depth=3)
        waves(d, 100)
    afloat(d, level)
    d.save("coral/boat")


def ship(name, ready):
    """Its beak is of gold as long as it has a blow left."""
    d = Drawing(-146, -206, 166, 62)
    d.shadow(2, 8, 136, 38)
    if ready:
        d.glow(112, -52, 62, "#fff3b0", .8)

    def level(d):
        d.line("M-8-40V-176", "wood", 15), d.line("M-8-40V-176", "#c99560", 7)
        if ready:
            d.body("M-4-170C46-160 70-130 62-88 58-70 30-62-4-66Z", "cream", depth=8)
            d.body(ellipse(28, -114, 17), "crimson", outline=0, depth=3)
            d.body("M-14-166C-44-140-64-104-74-72L-14-68Z", "cream", depth=6)
            d.shine("M10-156q24 8 34 26", 5)
        else:
            d.body("M-58-148Q-8-128 46-150 56-140 46-132-8-112-58-130-68-140-58-148Z", "stone", depth=5)
            for x in (-36, -6, 26):
                d.line(f"M{points(x, -142)}v16", "stone", 4)
        d.body("M-8-198L36-188-8-176Z", "crimson" if ready else "stone", depth=3)
        hull(d, 108, 36, "crimson" if ready else "wood", "#f7c23c" if ready else "#a9b4c0")
        d.body("M96-44Q122-44 152-22 124-14 100-16Z", "gold" if ready else "stone", "slant", depth=4)
        if ready:
            d.sparkle(142, -40, 14)
        waves(d, 108)
    afloat(d, level)
    d.save(f"coral/{name}")


# --- Jellyfish float above everything ---

def jellyfish(level):
    size = (30, 38, 47)[level - 1]
    d = Drawing(-88, -176, 88, 24)
    d.shadow(0, 4, size * .9, None, .25)
    y = -74 - size * .3
    d.glow(0, y, size * 1.7, "#ffc9f2", .7)
    for i in range(2 + level):
        x = (i - (1 + level) / 2) * size * .5
        d.line(f"M{points(x, y + size * .3)}q{points(-9, 16, 0, 30)}t{points(0, 22 + 5 * level)}", "violet", 9)
        d.line(f"M{points(x, y + size * .3)}q{points(-9, 16, 0, 30)}t{points(0, 22 + 5 * level)}", "#ffc9f2", 4.5)
    d.body(f"M{points(-size, y + size * .35)}C{points(-size * 1.1, y - size, size * 1.1, y - size, size, y + size * .35)}"
           f"Q{points(size * .66, y + size * .7, size * .33, y + size * .35)}Q{points(0, y + size * .7, -size * .33, y + size * .35)}"
           f"Q{points(-size * .66, y + size * .7, -size, y + size * .35)}Z", "rose", depth=7, rim=.3)
    for dx, dy, r in ((0, -.28, .2), (-.5, -.02, .13), (.5, -.02, .13))[:level]:
        d.fill(ellipse(dx * size, y + dy * size, r * size), "#fff3b0", .95)
    d.shine(f"M{points(-size * .62, y - size * .06)}Q{points(-size * .5, y - size * .44, -size * .16, y - size * .54)}", 5, .9)
    d.save(f"coral/jellyfish_{level}")


# --- A whale takes four squares ---

def whale():
    d = Drawing(-168, -186, 168, 92)
    d.shadow(0, 14, 160, 70)
    d.body("M-124-60C-150-92-168-104-160-118-138-124-120-108-110-92-106-112-92-132-70-128-66-106-86-84-96-58Z", "water", depth=6)
    d.body("M-126-70C-96-40-70-112 8-118 90-122 142-76 140-22 138 30 74 56 4 54-66 50-118 4-126-70Z", "water", depth=11)
    d.body("M138-14C130 34 70 58 4 54-24 52-50 44-70 30-20 38 70 26 138-14Z", "cream", "down", outline=3.5, depth=4)
    for i in range(4):
        d.line(f"M{points(-24 + i * 34, 36 - i * 3)}q{points(20, 2, 30, -6 - i)}", "#eeb164", 3, .7)
    d.body("M10 18C-8 30-16 58 4 74 30 66 42 40 40 18Z", "water", depth=5)
    d.fill(ellipse(88, -34, 8.5, 10), "#14506b"), d.fill(ellipse(85, -38, 3.2), "#ffffff")
    d.line("M112-10Q92 0 74-8", "water", 4.5)
    d.shine("M-22-94Q22-108 66-92", 8)
    for x, turn in ((-6, -1), (10, 1)):
        d.line(f"M{points(x + 8, -122)}q{points(turn * 4, -40, turn * 30, -38)}", "#c9f5ff", 9, .95)
    d.save("coral/whale")


def draw():
    boat()
    ship("ram_ship", True)
    ship("ram_ship_spent", False)
    for level in (1, 2, 3):
        jellyfish(level)
    whale()
    sea_flower("sea_flower_light", "leaf", light)
    sea_flower("sea_flower_crystal", "water", stone)
    sea_flower("sea_flower_egg", "crimson", egg)
