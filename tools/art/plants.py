"""Flowers, trees, mushrooms: what grows."""

import math

from pen import Drawing, blob, cloud, ellipse, points


def leaf(d, x, y, length, turn, width=0.42, family="leaf", vein=True):
    """A pointed leaf that grows from x, y; turn 0 points up, 90 to the right."""
    angle = math.radians(turn)

    def place(along, across):
        return (x + length * (along * math.sin(angle) + across * math.cos(angle)),
                y + length * (-along * math.cos(angle) + across * math.sin(angle)))

    path = (f"M{points(*place(0, 0))}C{points(*place(.15, -width), *place(.7, -width), *place(1, 0))}"
            f"C{points(*place(.8, width * .9), *place(.25, width), *place(0, 0))}Z")
    d.body(path, family, depth=4, shade=.22)
    if vein:
        d.line(f"M{points(*place(.14, 0))}Q{points(*place(.5, -.04), *place(.74, 0))}", family, 3, .45)


def petals(d, x, y, reach, count, family, turn=0.0, width=0.62, squash=0.92):
    """Round petals around x, y, the far ones first."""
    ring = []
    for i in range(count):
        angle = turn + 2 * math.pi * i / count
        ring.append((math.sin(angle), -math.cos(angle)))
    for dx, dy in sorted(ring, key=lambda p: p[1]):
        cx, cy = x + dx * reach * .6, y + dy * reach * .6 * squash
        radius = reach * width * .78
        along = math.degrees(math.atan2(dy, dx))
        corners = []
        for t, r in ((0, 1.0), (50, .98), (110, .86), (180, .7), (250, .86), (310, .98)):
            a = math.radians(t + along)
            corners.append((cx + radius * r * math.cos(a), cy + radius * r * math.sin(a) * squash))
        d.body(blob(*corners), family, depth=4, shade=.2)


def heart(d, x, y, radius, family="gold"):
    d.body(ellipse(x, y, radius, radius * .92), family, outline=4, depth=3, shade=.25)
    d.shine(f"M{points(x - radius * .5, y - radius * .2)}q{points(radius * .1, -radius * .35, radius * .45, -radius * .4)}", 3, .8)


def stem(d, path, width=8):
    d.line(path, "#1f5636", width + 6)
    d.line(path, "#58a845", width)
    d.line(path, "#a5dc6c", width * .3, .8)


def soil(d, radius):
    d.body(f"M{points(-radius, 2)}C{points(-radius * .8, -radius * .62, radius * .8, -radius * .62, radius, 2)}Q{points(0, radius * .45, -radius, 2)}Z", "earth", depth=4)
    for x, y in ((-.45, -.12), (.15, -.3), (.5, -.02)):
        d.fill(ellipse(x * radius, y * radius, 3.2, 2.2), "#c79a6a", .9)


def moon_seed(d):
    d.body("M-1-56C14-46 21-32 18-19 15-7-15-7-18-19-21-32-12-47-1-56Z", "violet", depth=6)
    d.shine("M-9-29Q-9-38-3-44", 5)
    d.line("M-14-16Q0-9 14-16", "#f7c23c", 4)


def sprout(d):
    stem(d, "M0-12Q-2-26 0-36", 7)
    leaf(d, -1, -32, 44, -52, .4)
    leaf(d, 1, -34, 46, 44, .42)


def moon_bud(d):
    leaf(d, -2, 0, 46, -64)
    leaf(d, 2, 0, 46, 64)
    stem(d, "M0 0Q-4-26 0-52")
    d.body("M0-104C10-96 26-82 25-66 24-50 12-44 0-44S-24-50-25-66C-26-82-10-96 0-104Z", "violet", depth=7)
    d.line("M0-102Q-12-76-4-50M1-98Q16-76 8-50", "violet", 3.5, .55)
    d.body("M-22-56Q-12-62 0-50 12-62 22-56 18-38 0-38T-22-56Z", "leaf", depth=3)
    d.shine("M-15-68Q-14-80-8-86", 5)


def flowers():
    # A seed that can't wait.
    d = Drawing(-48, -62, 52, 18)
    d.shadow(2, 3, 40)
    soil(d, 32)
    moon_seed(d)
    d.save("board/flower_1")

    d = Drawing(-54, -76, 58, 18)
    d.shadow(2, 3, 42)
    soil(d, 30)
    sprout(d)
    d.save("board/flower_2")

    d = Drawing(-54, -110, 58, 18)
    d.shadow(2, 3, 44)
    moon_bud(d)
    d.save("board/flower_3")

    d = Drawing(-62, -136, 66, 18)
    d.shadow(2, 3, 48)
    leaf(d, -2, 0, 54, -66)
    leaf(d, 2, 0, 54, 66)
    stem(d, "M0 0Q-5-26 0-56")
    petals(d, 0, -72, 46, 5, "violet")
    heart(d, 0, -71, 13)
    d.shine("M-26-82q2-6 8-7M-7-104q4-4 9-3", 4.5)
    d.save("board/flower_4")

    d = Drawing(-88, -162, 92, 22)
    d.shadow(2, 3, 62)
    leaf(d, -6, 1, 60, -72)
    leaf(d, 6, 1, 60, 72)
    stem(d, "M-4 0Q-22-24-36-48")
    stem(d, "M4 0Q22-24 38-44")
    stem(d, "M0 0Q2-40 0-84")
    petals(d, 0, -102, 42, 5, "violet")
    heart(d, 0, -101, 12)
    petals(d, -38, -56, 36, 5, "rose", .3)
    heart(d, -38, -56, 10)
    petals(d, 40, -52, 36, 5, "rose", -.3)
    heart(d, 40, -52, 10)
    leaf(d, 0, 4, 34, -24)
    leaf(d, 2, 4, 34, 30)
    d.shine("M-24-112q2-6 8-7", 4.5)
    d.save("board/flower_5")

    # One great double bloom.
    d = Drawing(-90, -184, 94, 24)
    d.shadow(2, 3, 66)
    for turn, length in ((-78, 74), (78, 74), (-48, 60), (48, 60)):
        leaf(d, 0, 2, length, turn)
    stem(d, "M0 2Q-6-34 0-70", 12)
    petals(d, 0, -104, 72, 8, "violet", 0, .56)
    petals(d, 0, -104, 46, 6, "rose", .4, .62)
    heart(d, 0, -103, 18)
    d.shine("M-48-118q1-14 12-22M-30-148q6-7 14-8", 5.5)
    d.save("board/flower_6")

    # A flower fit for a queen: a crown of petals around a golden cup of light.
    d = Drawing(-112, -222, 116, 40)
    d.shadow(2, 3, 86)
    d.glow(0, -130, 90, "#fff3b0", .9)
    for turn, length in ((-82, 92), (82, 92), (-54, 74), (54, 74)):
        leaf(d, 0, 4, length, turn)
    stem(d, "M0 2Q-4-30 0-62", 15)
    for side in (-1, 1):
        d.body(blob((side * 8, -64), (side * 52, -74), (side * 94, -112), (side * 96, -138), (side * 62, -130), (side * 26, -112)), "violet", depth=6)
    for side in (-1, 1):
        d.body(blob((side * 4, -64), (side * 38, -86), (side * 66, -136), (side * 58, -172), (side * 28, -146), (side * 8, -112)), "violet", depth=6)
    d.body("M0-204C20-184 30-156 28-126 26-100 14-84 0-84S-26-100-28-126C-30-156-20-184 0-204Z", "violet", depth=7)
    d.shine("M-12-150Q-10-168-3-180", 6)
    d.body("M-46-112Q-30-94-18-110-8-92 0-108 8-92 18-110 30-94 46-112 50-70 0-56-50-70-46-112Z", "gold", depth=6, rim=.3)
    d.body(ellipse(0, -82, 11, 13), "water", outline=3.5, depth=3)
    d.shine("M-5-84q0-5 4-6", 3)
    for x, y, size in ((-74, -168, 13), (76, -176, 10), (46, -204, 8)):
        d.sparkle(x, y, size, "#fffbe0")
    d.save("board/flower_7")


def crown(d, x, y, rx, ry, lobes, turn=.2, family="leaf"):
    d.body(cloud(x, y, rx, ry, lobes, turn), family, shade=.25, depth=rx * .2)


def trunk(d, width, height, lean=0):
    w = width / 2
    d.body(f"M{points(-w * 1.9, 4)}Q{points(-w * .8, -height * .3, -w + lean, -height)}H{points(w + lean)}Q{points(w * .8, -height * .3, w * 1.9, 4)}"
           f"Q{points(w * .9, -1, 0, 6)}Q{points(-w * .9, -1, -w * 1.9, 4)}Z", "wood", "right", depth=3, shade=.2)


def fruit(d, x, y, radius, family="crimson"):
    d.body(ellipse(x, y, radius), family, outline=4, depth=3, shade=.2)
    d.shine(f"M{points(x - radius * .45, y - radius * .1)}q{points(0, -radius * .35, radius * .4, -radius * .45)}", 3, .85)


def trees():
    # An acorn.
    d = Drawing(-44, -78, 48, 18)
    d.shadow(2, 3, 38)
    d.body("M-22-34C-22-12-10 0 0 5 10 0 22-12 22-34Z", "gold", depth=6)
    d.shine("M-11-26Q-11-14-5-8", 5)
    d.body("M-28-32C-28-50-14-54 0-54S28-50 28-32Q14-26 0-26T-28-32Z", "wood", depth=5)
    d.line("M0-54Q0-60 6-63", "wood", 7)
    d.line("M-14-44q6 5 12 0t12 0", "wood", 3, .5)
    d.save("board/tree_1")

    d = Drawing(-50, -92, 54, 18)
    d.shadow(2, 3, 40)
    soil(d, 27)
    stem(d, "M0-10Q-3-34 1-54", 7)
    leaf(d, 0, -28, 34, -62, .45)
    leaf(d, 0, -34, 36, 58, .45)
    leaf(d, 1, -50, 38, 4, .42)
    d.save("board/tree_2")

    # A bush is broad where the sapling was thin.
    d = Drawing(-64, -88, 68, 20)
    d.shadow(2, 3, 58)
    crown(d, 0, -32, 42, 26, 8, .39)
    d.shine("M-36-44Q-32-58-18-60", 6, .7)
    for x, y in ((-18, -24), (20, -36), (8, -10)):
        d.fill(ellipse(x, y, 6, 5), "#fff"), d.fill(ellipse(x, y, 2.6), "#f7c23c")
    d.save("board/tree_3")

    d = Drawing(-62, -146, 66, 20)
    d.shadow(2, 3, 46)
    trunk(d, 17, 56)
    crown(d, 0, -90, 38, 36, 7, .2)
    d.shine("M-34-98Q-32-116-17-120", 6, .7)
    d.save("board/tree_4")

    d = Drawing(-84, -186, 88, 22)
    d.shadow(2, 3, 62)
    trunk(d, 25, 70)
    crown(d, 0, -114, 56, 46, 8, .1)
    d.shine("M-54-122Q-50-144-32-150M-20-160Q-12-166-2-165", 7, .7)
    for x, y in ((-28, -92), (8, -132), (36, -98), (2, -84)):
        fruit(d, x, y, 10)
    d.save("board/tree_5")

    # Two storeys.
    d = Drawing(-98, -218, 102, 24)
    d.shadow(2, 3, 74)
    trunk(d, 34, 74)
    crown(d, 0, -96, 70, 36, 10, .1)
    crown(d, -2, -154, 44, 34, 8, .2)
    d.shine("M-68-100Q-66-116-52-120M-42-160Q-38-178-22-182", 7, .7)
    for x, y in ((-46, -84), (-14, -96), (24, -84), (54, -98), (-18, -146), (20, -160)):
        fruit(d, x, y, 10, "gold")
    d.save("board/tree_6")

    # The eldest: a golden crown, and a door for whoever lives in it.
    d = Drawing(-112, -250, 116, 26)
    d.shadow(2, 4, 92)
    d.glow(0, -140, 108, "#fff3b0", .9)
    trunk(d, 58, 84)
    d.body("M-14 0V-26C-14-46 14-46 14-26V0Z", "night", depth=0, shade=0)
    d.fill(ellipse(7, -16, 2.6), "#f7c23c")
    d.fill("M-9-2V-24C-9-38 9-38 9-24", "#f7c23c", .35)
    crown(d, -56, -98, 38, 28, 8, .2, "gold")
    crown(d, 58, -98, 38, 28, 8, .1, "gold")
    crown(d, 0, -150, 66, 48, 10, .1, "gold")
    d.shine("M-66-156Q-64-182-42-192M-28-204Q-16-211-4-210M-86-104Q-84-116-74-120", 8, .8)
    for x, y in ((-32, -138), (4, -166), (40, -140), (4, -126), (-60, -92), (62, -92)):
        fruit(d, x, y, 11, "crimson")
    for x, y, size in ((-88, -178, 12), (92, -190, 14), (74, -218, 8)):
        d.sparkle(x, y, size, "#fffbe0")
    d.save("board/tree_7")

    # Gives fruit to whoever harvests it, so a basket waits beside it.
    d = Drawing(-84, -190, 88, 24)
    d.shadow(2, 3, 66)
    trunk(d, 27, 70, -2)
    crown(d, -2, -116, 56, 46, 9, .1, "moss")
    d.shine("M-56-124Q-52-146-34-152M-22-162Q-14-168-4-167", 7, .6)
    for x, y in ((-34, -98), (-8, -130), (28, -142), (34, -100), (-2, -88)):
        fruit(d, x, y, 12)
    for x, y in ((28, -16), (42, -20), (55, -15)):
        fruit(d, x, y, 8.5)
    d.body("M18-14H66L59 13Q42 18 25 13Z", "wood", depth=4)
    d.line("M22-3H62M33-13L36 14M51-13L48 14", "wood", 3, .5)
    d.save("board/fruit_tree")


def mushroom(d, x, y, cap, height, family="water", spots=3):
    """cap is half the width of its hat."""
    w = cap * .36
    d.body(f"M{points(x - w, y - height)}Q{points(x - w * 1.1, y - height * .4, x - w * 1.35, y)}Q{points(x, y + 6, x + w * 1.35, y)}"
           f"Q{points(x + w * 1.1, y - height * .4, x + w, y - height)}Z", "cream", "right", depth=4, shade=.2)
    top = y - height
    d.body(f"M{points(x - cap, top)}C{points(x - cap, top - cap * 1.35, x + cap, top - cap * 1.35, x + cap, top)}"
           f"C{points(x + cap * .8, top + cap * .36, x - cap * .8, top + cap * .36, x - cap, top)}Z", family, depth=cap * .16)
    for i, (dx, dy, size) in enumerate(((-.4, -.34, .2), (.22, -.6, .17), (.5, -.12, .19), (-.02, -.02, .12))):
        if i < spots:
            d.fill(ellipse(x + dx * cap, top + dy * cap, size * cap, size * cap * .8), "#f2feff", .95)
    d.shine(f"M{points(x - cap * .78, top - cap * .3)}Q{points(x - cap * .64, top - cap * .74, x - cap * .28, top - cap * .86)}", max(4, cap * .11), .7)


def mushrooms():
    d = Drawing(-44, -50, 48, 18)
    d.shadow(2, 3, 36)
    mushroom(d, 0, 0, 24, 16, spots=1)
    d.save("board/mushroom_1")

    d = Drawing(-52, -66, 56, 18)
    d.shadow(2, 3, 46)
    mushroom(d, 20, -4, 18, 14, spots=1)
    mushroom(d, -12, 2, 27, 30, spots=2)
    d.save("board/mushroom_2")

    d = Drawing(-60, -106, 64, 20)
    d.shadow(2, 3, 52)
    mushroom(d, 0, 2, 48, 50)
    d.save("board/mushroom_3")

    d = Drawing(-78, -140, 82, 20)
    d.shadow(2, 3, 68)
    mushroom(d, 0, -6, 42, 84)
    mushroom(d, -44, 2, 28, 34, spots=2)
    mushroom(d, 44, 3, 28, 26, spots=2)
    d.save("board/mushroom_4")

    # A house: door, window, chimney.
    d = Drawing(-88, -152, 92, 24)
    d.shadow(2, 3, 76)
    d.body("M34-140H52V-104H34Z", "stone", "right", depth=3)
    mushroom(d, 0, 2, 78, 66)
    d.body("M-14 4V-24C-14-44 14-44 14-24V4Z", "wood", depth=3)
    d.fill(ellipse(8, -16, 2.8), "#f7c23c")
    d.body(ellipse(0, -92, 13), "gold", depth=3)
    d.line("M0-104V-80M-12-92H12", "gold", 3.5)
    d.save("board/mushroom_5")

    d = Drawing(-106, -252, 110, 26)
    d.shadow(2, 4, 92)
    d.glow(0, -150, 100, "#c9f5ff", .9)
    mushroom(d, -62, -2, 36, 46, spots=2)
    mushroom(d, 64, -4, 36, 40, spots=2)
    mushroom(d, 0, 4, 82, 94)
    mushroom(d, 0, -152, 42, 16, "gold")
    d.body("M-16 6V-28C-16-50 16-50 16-28V6Z", "wood", depth=3)
    d.fill(ellipse(9, -18, 3), "#f7c23c")
    for x, y, size in ((-80, -176, 13), (82, -184, 11)):
        d.sparkle(x, y, size)
    d.save("board/mushroom_6")


def dandelion():
    """Carries what the wind brings; the origin is where that hangs."""
    d = Drawing(-78, -138, 80, 10)
    heart_y, tips = -44, []
    for i in range(9):
        turn = math.radians(-76 + 19 * i)
        tips.append((66 * math.sin(turn), heart_y - 74 * math.cos(turn)))
    canopy = "M0-44" + "".join(f"{'L' if i == 0 else 'A15 15 0 0 1 '}{points(*tip)}" for i, tip in enumerate(tips)) + "Z"
    d.body(canopy, "white", depth=6, shade=.18)
    for x, y in tips[1:-1]:
        d.line(f"M0-44L{points(x * .8, heart_y + (y - heart_y) * .8)}", "white", 3, .45)
    d.line("M0-44Q5-22 0 0", "leaf", 10)
    d.line("M0-44Q5-22 0 0", "#7cc653", 4)
    d.body(ellipse(0, heart_y, 9, 12), "gold", depth=2, outline=4)
    d.save("board/wind_dandelion")


def draw():
    flowers()
    trees()
    mushrooms()
    dandelion()
