"""Coins, crystals, chests, orbs: what shines."""

import math

from pen import Drawing, FAMILIES, blob, ellipse, points, polygon, star


def coin_flat(d, x, y, radius, mark=True):
    """Lying on the ground or on other coins."""
    ry, thick = radius * .5, radius * .34
    d.body(f"M{points(x - radius, y)}A{points(radius, ry)} 0 0 1 {points(x + radius, y)}V{points(y + thick)}A{points(radius, ry)} 0 0 1 {points(x - radius, y + thick)}Z",
           "gold", "right", depth=0, shade=0)
    for i in range(-2, 3):
        dx = i * radius * .36
        drop = ry * math.sqrt(1 - (dx / radius) ** 2)
        d.line(f"M{points(x + dx, y + drop + 2)}v{points(thick - 4)}", "gold", 2.5, .45)
    d.fill(ellipse(x, y, radius, ry), "#ffe27a")
    d.line(ellipse(x, y, radius, ry), "gold", 4)
    if mark:
        d.line(ellipse(x, y, radius * .62, ry * .6), "#c67d1c", 3, .8)
        d.fill(ellipse(x, y, radius * .5, ry * .46), "#f7c23c")
    d.shine(f"M{points(x - radius * .72, y + ry * .1)}Q{points(x - radius * .6, y - ry * .6, x - radius * .1, y - ry * .74)}", 3.5, .9)


def coin_upright(d, x, y, radius, turn=0.0):
    d.add(f'<g transform="translate({points(x, y)}) rotate({turn})">')
    d.body(ellipse(radius * .16, radius * .05, radius), "gold", "down", depth=0, shade=0)
    d.body(ellipse(0, 0, radius), "gold", depth=radius * .12, outline=4)
    d.line(ellipse(0, 0, radius * .7), "#c67d1c", max(3, radius * .09), .9)
    d.fill(star(0, radius * .02, radius * .5, radius * .25), "#fff3b0")
    d.line(star(0, radius * .02, radius * .5, radius * .25), "#c67d1c", max(2, radius * .05))
    d.shine(f"M{points(-radius * .84, -radius * .1)}A{points(radius * .84, radius * .84)} 0 0 1 {points(-radius * .2, -radius * .82)}", max(3.5, radius * .1), .85)
    d.add("</g>")


def stack(d, x, y, radius, count):
    for i in range(count):
        coin_flat(d, x + (3 if i % 2 else -2), y - i * radius * .36, radius, i == count - 1)


def coins():
    d = Drawing(-44, -72, 48, 18)
    d.shadow(2, 3, 34)
    coin_upright(d, 0, -30, 31)
    d.save("board/coin_1")

    d = Drawing(-56, -52, 60, 20)
    d.shadow(2, 3, 52)
    coin_flat(d, -20, -18, 26)
    coin_flat(d, 24, -14, 26)
    coin_flat(d, 2, -28, 26)
    d.save("board/coin_2")

    d = Drawing(-60, -98, 64, 22)
    d.shadow(2, 3, 54)
    stack(d, -20, -12, 29, 7)
    stack(d, 28, -6, 25, 3)
    d.save("board/coin_3")

    # A purse.
    d = Drawing(-62, -126, 68, 20)
    d.shadow(2, 3, 60)
    d.body(blob((-18, -82), (-34, -70), (-54, -34), (-46, -2), (0, 6), (46, -2), (54, -34), (34, -70), (18, -82), tension=.95), "wood", depth=9)
    d.body("M-16-82Q-38-106-26-114-12-112 0-118 14-110 28-114 38-106 16-82Z", "wood", depth=4)
    d.body("M-24-90Q0-80 24-90V-76Q0-66-24-76Z", "crimson", depth=3)
    d.body(ellipse(0, -34, 20), "gold", depth=4)
    d.fill(star(0, -33, 12, 6), "#fff3b0")
    d.shine("M-40-34Q-36-54-26-62", 6, .55)
    coin_flat(d, 42, -4, 17)
    d.save("board/coin_4")

    # A pot that runs over.
    d = Drawing(-82, -140, 80, 24)
    d.shadow(2, 3, 72)
    for x, y in ((-30, -92), (30, -92), (0, -88), (-16, -104), (18, -104), (0, -114)):
        coin_flat(d, x, y, 23)
    d.body("M-50-84H50C76-60 70 4 0 6-70 4-76-60-50-84Z", "night", depth=10)
    d.body("M-58-90Q0-74 58-90 66-82 58-72 0-56-58-72-66-82-58-90Z", "gold", depth=4)
    d.shine("M-52-36Q-52-54-44-62", 7, .5)
    d.fill(star(2, -28, 16, 8), "#f7c23c")
    coin_flat(d, -58, 0, 17)
    coin_flat(d, 58, 2, 17)
    d.save("board/coin_5")

    # A hill of gold with a cup on top.
    d = Drawing(-108, -180, 112, 30)
    d.shadow(2, 4, 98)
    hill = [(-70, -6), (70, -6), (-36, -8), (36, -8), (0, -4), (-54, -26), (54, -26), (-18, -28), (18, -28), (-36, -46), (36, -46), (0, -48),
            (-18, -66), (18, -66), (0, -82)]
    for x, y in hill:
        coin_flat(d, x, y, 27)
    d.body("M-34-170H34C38-132 18-118 8-114V-102H20V-90H-20V-102H-8V-114C-18-118-38-132-34-170Z", "gold", "slant", depth=6)
    d.line("M-34-160Q-56-160-48-142-42-128-24-128M34-160Q56-160 48-142 42-128 24-128", "gold", 12)
    d.line("M-34-160Q-56-160-48-142-42-128-24-128M34-160Q56-160 48-142 42-128 24-128", "#f7c23c", 5)
    d.body(ellipse(0, -144, 10, 11), "crimson", depth=3, outline=3.5)
    d.shine("M-24-158Q-24-142-18-134", 5, .85)
    coin_upright(d, -74, -24, 23, -14)
    for x, y, size in ((-62, -110, 11), (72, -92, 12), (50, -166, 9)):
        d.sparkle(x, y, size, "#fffbe0")
    d.save("board/coin_6")


def crystal(d, x, y, width, height, lean=0.0, family="water"):
    """A pointed column with three faces."""
    light, colour, deep, line = FAMILIES[family]
    w = width / 2

    def at(dx, up):
        return (x + dx + lean * up / height, y - up)

    neck = height - width * .72
    left, mid, right = at(-w, neck), at(-w * .1, neck - width * .22), at(w, neck + width * .08)
    tip = at(w * .1, height)
    base = [at(-w * .72, 0), at(-w * .05, -width * .12), at(w * .72, 0)]
    d.fill(polygon(tip, left, base[0], base[1], base[2], right), colour)
    d.fill(polygon(left, mid, base[1], base[0]), light)
    d.fill(polygon(mid, right, base[2], base[1]), deep, .55)
    d.fill(polygon(tip, left, mid), "#fff", .75)
    d.fill(polygon(tip, mid, right), light, .55)
    d.line(polygon(tip, left, base[0], base[1], base[2], right), line)
    d.shine(f"M{points(*at(-w * .55, neck * .78))}L{points(*at(-w * .48, neck * .42))}", max(3.5, width * .1), .9)


def crystals():
    d = Drawing(-40, -66, 44, 18)
    d.shadow(2, 3, 34)
    crystal(d, 0, 0, 34, 56, 6)
    d.save("board/crystal_1")

    d = Drawing(-54, -82, 58, 20)
    d.shadow(2, 3, 48)
    crystal(d, -16, -4, 30, 66, -10)
    crystal(d, 16, 0, 32, 48, 14)
    d.save("board/crystal_2")

    d = Drawing(-70, -114, 74, 22)
    d.shadow(2, 3, 62)
    crystal(d, 0, -6, 40, 98)
    crystal(d, -26, -2, 32, 62, -20)
    crystal(d, 26, 0, 32, 54, 22)
    d.save("board/crystal_3")

    # Grown into a stone.
    d = Drawing(-84, -140, 88, 24)
    d.shadow(2, 3, 74)
    crystal(d, -34, -26, 34, 72, -24)
    crystal(d, 36, -26, 34, 66, 26)
    crystal(d, 0, -24, 46, 108)
    d.body(polygon((-66, -2), (-58, -28), (-30, -38), (-8, -28), (16, -38), (44, -34), (62, -16), (66, 0), (30, 10), (-26, 10)), "stone", depth=8)
    d.line("M-30-36L-22-14M18-36L26-16 46-10", "stone", 3, .5)
    d.save("board/crystal_4")

    # A cut stone in a golden mount.
    d = Drawing(-78, -180, 82, 26)
    d.shadow(2, 3, 62)
    d.glow(0, -96, 82, "#c9f5ff", .8)
    d.body("M-40-50Q-46-16-28-4H28Q46-16 40-50L24-40 0-58-24-40Z", "gold", "slant", depth=5)
    d.body("M-34-6H34L42 8H-42Z", "gold", "slant", depth=3)
    top, waist, tip = -146, -108, -40
    d.fill(polygon((-34, top), (34, top), (60, waist), (0, tip), (-60, waist)), "#4cc9e8")
    d.fill(polygon((-34, top), (-24, waist), (24, waist), (34, top)), "#d9f9ff")
    d.fill(polygon((-60, waist), (-24, waist), (0, tip)), "#36a8d0")
    d.fill(polygon((-24, waist), (24, waist), (0, tip)), "#74def3")
    d.fill(polygon((24, waist), (60, waist), (0, tip)), "#2586b4")
    d.fill(polygon((-34, top), (-60, waist), (-24, waist)), "#97edfa")
    d.fill(polygon((34, top), (60, waist), (24, waist)), "#49b9dc")
    d.line(polygon((-34, top), (34, top), (60, waist), (0, tip), (-60, waist)), "water")
    d.shine("M-26-136H6", 5, .95)
    for x in (-22, 22):
        d.body(f"M{points(x - 8, -46)}Q{points(x, -62, x + 8, -46)}L{points(x, -32)}Z", "gold", depth=2, outline=4)
    d.save("board/crystal_5")

    # It floats, and smaller ones turn around it.
    d = Drawing(-112, -244, 116, 30)
    d.shadow(2, 4, 84)
    d.glow(0, -134, 108, "#c9f5ff", .9)
    d.body("M-70-12Q-64-40-42-40-30-26 0-26T42-40Q64-40 70-12 40 12 0 12T-70-12Z", "gold", "slant", depth=6)
    for x in (-44, 0, 44):
        d.body(ellipse(x, -6 if x else 0, 8, 8), "crimson", depth=2, outline=3.5)
    d.line("M-90-118Q-60-86 0-84T90-118", "#fff3b0", 6, .7)
    upper, lower, w = -212, -52, 42
    d.fill(polygon((0, upper), (w, -146), (w * .8, -104), (0, lower), (-w * .8, -104), (-w, -146)), "#4cc9e8")
    d.fill(polygon((0, upper), (-w, -146), (-10, -134)), "#e6fcff")
    d.fill(polygon((0, upper), (-10, -134), (w, -146)), "#97edfa")
    d.fill(polygon((-w, -146), (-10, -134), (-6, -96), (-w * .8, -104)), "#74def3")
    d.fill(polygon((-10, -134), (w, -146), (w * .8, -104), (-6, -96)), "#3fb4da")
    d.fill(polygon((-w * .8, -104), (-6, -96), (0, lower)), "#36a8d0")
    d.fill(polygon((-6, -96), (w * .8, -104), (0, lower)), "#1f7aa6")
    d.line(polygon((0, upper), (w, -146), (w * .8, -104), (0, lower), (-w * .8, -104), (-w, -146)), "water")
    d.shine("M-28-148L-8-188", 5.5, .95)
    crystal(d, -84, -104, 22, 40, -4)
    crystal(d, 84, -104, 22, 40, 4)
    for x, y, size in ((-60, -190, 12), (66, -186, 10), (-52, -60, 8)):
        d.sparkle(x, y, size)
    d.save("board/crystal_6")


def gem(d):
    """Cut, 58 wide, around its middle."""
    def facet(colour, *corners):
        d.fill(polygon(*corners), colour)
    facet("#4cc9e8", (-14, -25), (14, -25), (29, -7), (0, 27), (-29, -7))
    facet("#dcfaff", (-14, -25), (-8, -7), (8, -7), (14, -25))
    facet("#36a8d0", (-29, -7), (-8, -7), (0, 27))
    facet("#74def3", (-8, -7), (8, -7), (0, 27))
    facet("#2586b4", (8, -7), (29, -7), (0, 27))
    facet("#97edfa", (-14, -25), (-29, -7), (-8, -7))
    facet("#49b9dc", (14, -25), (29, -7), (8, -7))
    d.line(polygon((-14, -25), (14, -25), (29, -7), (0, 27), (-29, -7)), "#14506b", 4)
    d.line("M-11 -20H2", "#fff", 4, .95)


def gem_packs():
    """Heaps for the shop, the back row first: x, y, turn."""
    heaps = (
        ((0, 0, 0),),
        ((-20, 4, -14), (20, 8, 12)),
        ((0, -14, 0), (-26, 12, -16), (26, 12, 16)),
        ((-18, -16, -10), (20, -16, 10), (-36, 14, -18), (36, 14, 18), (0, 16, 0)),
        ((0, -38, 0), (-28, -16, -12), (28, -16, 12), (0, -12, 4), (-42, 16, -20), (42, 16, 20), (-14, 18, -6),
         (15, 20, 8)),
        ((-16, -42, -10), (16, -42, 10), (-40, -18, -16), (40, -18, 16), (0, -18, 0), (-54, 14, -22), (54, 14, 22),
         (-28, 18, -10), (28, 18, 10), (0, 20, 0)),
    )
    for level, heap in enumerate(heaps, 1):
        d = Drawing(-90, -76, 90, 56)
        if level >= 5:
            d.glow(0, -10, 64, "#c9f5ff", .8)
        for x, y, turn in heap:
            d.at(x, y, gem, 1.5 if level == 1 else 1.25 if level < 4 else 1, turn)
        if level >= 4:
            d.sparkle(-52, -44, 10)
            d.sparkle(56, -34, 8)
        d.save(f"icons/gem_pack_{level}")


def chest(name, wood, metal, scale, gem=None, extras=None):
    """Seen from the right front, closed."""
    s = scale
    d = Drawing(-74 * s - 4, -108 * s - (28 if extras else 0), 78 * s + 4, 22)
    d.shadow(2, 2, 66 * s)

    def p(*values):
        return points(*(value * s for value in values))
    # Left end, front, lid.
    d.body(f"M{p(-40, 6)}L{p(-62, -10)}V{p(-54)}L{p(-40, -44)}Z", wood, "down", shade=.35, depth=-4)
    d.body(f"M{p(-40, 6)}L{p(56, -8)}V{p(-56)}L{p(-40, -44)}Z", wood, "down", depth=5)
    d.line(f"M{p(-38, -20)}L{p(55, -33)}", wood, 3, .45)
    d.body(f"M{p(-40, -44)}L{p(-62, -54)}C{p(-66, -78, -56, -90, -46, -90)}C{p(-36, -86, -34, -64, -40, -44)}Z", wood, "down", shade=.35, depth=-4)
    d.body(f"M{p(-40, -44)}L{p(56, -56)}C{p(60, -80, 44, -100, 30, -100)}L{p(-46, -90)}C{p(-34, -84, -34, -62, -40, -44)}Z", wood, "down", depth=5)
    d.shine(f"M{p(-26, -84)}L{p(18, -91)}", 5 * s, .5)
    # Bands.
    for x in (-26, 34):
        up = -.13 * x
        d.body(f"M{p(x, 4.3 + up)}L{p(x + 12, 2.7 + up)}V{p(-50 + up)}C{p(x + 14, -70 + up, x + 8, -84 + up, x, -91 + up)}L{p(x - 12, -89.4 + up)}C{p(x, -80 + up, x + 2, -62 + up, x, -47 + up)}Z",
               metal, "slant", depth=2, shade=.2, outline=4)
    d.body(f"M{p(-40, -44)}L{p(56, -56)}V{p(-47)}L{p(-40, -34)}Z", metal, "slant", depth=2, shade=.2, outline=4)
    d.body(f"M{p(-40, -44)}L{p(-62, -54)}V{p(-45)}L{p(-40, -34)}Z", metal, "down", depth=0, shade=.3, outline=4)
    # Lock.
    d.body(f"M{p(0, -54)}L{p(22, -57)}V{p(-35)}Q{p(12, -23, 0, -31)}Z", metal, "slant", depth=3, outline=4)
    if gem:
        d.body(ellipse(11 * s, -44 * s, 6.5 * s, 7.5 * s), gem, depth=2, outline=3)
    else:
        d.fill(ellipse(11 * s, -45 * s, 3.6 * s), FAMILIES[metal][3])
        d.line(f"M{p(11, -44)}v{p(7)}", metal, 3.5 * s)
    if extras:
        extras(d, s)
    d.save(f"board/{name}")


def crown_on_chest(d, s):
    d.body(f"M{points(-24 * s, -92 * s)}L{points(-30 * s, -118 * s, -16 * s, -108 * s, -6 * s, -124 * s, 6 * s, -110 * s, 20 * s, -122 * s, 18 * s, -98 * s)}Z",
           "gold", "slant", depth=3, outline=4)
    d.fill(ellipse(-5 * s, -102 * s, 3.6 * s), "#e5543f")
    for x, y, size in ((-62, -96, 9), (60, -104, 11)):
        d.sparkle(x * s, y * s, size, "#fffbe0")


def orb(name, family, radius, inside=None, ring=False, core=None):
    """A bubble that floats a hand above its shadow."""
    light, colour, deep, line = FAMILIES[family]
    y = -radius - 16
    d = Drawing(-radius - 16, y - radius - 14, radius + 18, 14)
    d.shadow(2, 2, radius * .8, strength=.35)
    d.glow(0, y, radius + 13, light, .8)
    fill = d.define("bubble", f'<radialGradient id="ID" cx=".5" cy=".5" r=".5"><stop offset="0" stop-color="{core or light}" stop-opacity="{1 if core else .35}"/>'
                    f'<stop offset=".7" stop-color="{light if core else colour}" stop-opacity="{.95 if core else .55}"/><stop offset="1" stop-color="{colour if core else deep}" stop-opacity=".95"/></radialGradient>')
    d.fill(ellipse(0, y, radius), fill)
    if inside:
        d.at(0, y, inside)
    if ring:
        d.line(f"M{points(-radius, y + 4)}Q{points(0, y + radius * .62, radius, y + 4)}", "#f7c23c", 6)
    d.line(ellipse(0, y, radius), line, 4)
    d.shine(f"M{points(-radius * .7, y - radius * .1)}Q{points(-radius * .62, y - radius * .62, -radius * .12, y - radius * .74)}", radius * .14, .9)
    d.fill(ellipse(radius * .48, y + radius * .46, radius * .12), "#fff", .7)
    d.save(f"board/{name}")


def life(level):
    """Life essence: as many leaves around its light as it is strong."""
    radius = 16 + level * 5

    def inside(d):
        if level == 1:                          # aslant and with its stalk: upright and alone it looks like a zero
            d.fill("M-8 8C-14 -5 -4 -12 12 -12C12 4 5 14 -8 8Z", "#4fae44")
            d.line("M-12.5 12.5L4 -4", "#2b7a3c", 3)
            return
        size = radius * .72
        for i in range(level):
            turn = 360 * i / level
            low = size * -.08
            d.add(f'<g transform="rotate({turn:g})">')
            d.fill(f"M{points(0, low)}C{points(-size * .5, low - size * .3, -size * .3, low - size * .8, 0, low - size * .98)}"
                   f"C{points(size * .3, low - size * .8, size * .5, low - size * .3, 0, low)}Z", "#4fae44")
            d.line(f"M{points(0, low - size * .2)}V{points(low - size * .66)}", "#d8f5a0", max(2, size * .09))
            d.add("</g>")
        d.fill(ellipse(0, 0, size * .2), "#f7c23c")
    orb(f"life_orb_{level}", "leaf", radius, inside, core="#ffffff")


def brick(d, x, y):
    """Hewn, seen from its long side; (x, y) is the middle of its foot."""
    wide, high, back_x, back_y = 23, 24, 13, 12
    left, right, top = x - wide, x + wide, y - high
    d.body(polygon((left, top), (left + back_x, top - back_y), (right + back_x, top - back_y), (right, top)), "white", "down", shade=0, stroke="#3a434d")
    d.body(polygon((right, top), (right + back_x, top - back_y), (right + back_x, y - back_y), (right, y)), "stone", "down", shade=.35, depth=0)
    d.body(polygon((left, top), (right, top), (right, y), (left, y)), "stone", "slant", shade=.18, depth=5)
    d.shine(f"M{points(left + 7, top + 8)}h{points(wide * .7)}", 4, .8)
    d.line(f"M{points(right - 16, y - 9)}l5-5 6 2", "stone", 2.5, .5)


def bricks():
    for level, rows in enumerate(([1], [2, 1], [3, 2, 1]), 1):
        half = 24 * rows[0]
        d = Drawing(-half - 12, -24 * len(rows) - 26, half + 24, 16)
        d.shadow(5, 1, half + 12)
        for height, count in enumerate(rows):
            for i in reversed(range(count)):
                brick(d, (i - (count - 1) / 2) * 48 - 3, 4 - height * 24)
        d.save(f"board/stone_{level}")


def loot():
    """Bubbles; the game shows what lies in them."""
    orb("loot_orb_1", "water", 30)
    orb("loot_orb_2", "violet", 36)
    orb("loot_orb_3", "rose", 42, ring=True)


def draw():
    coins()
    crystals()
    gem_packs()
    chest("chest_1", "wood", "stone", .86)
    chest("chest_2", "wood", "gold", 1)
    chest("chest_3", "violet", "gold", 1.14, "water", crown_on_chest)
    for level in range(1, 6):
        life(level)
    bricks()
    loot()
