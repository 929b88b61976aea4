"""Stones, signs and houses: what stands where somebody put it."""

from pen import Drawing, FAMILIES, blob, ellipse, points, star
from ui import rectangle


def plinth(d, y, radius, height, family):
    """A round step; y is the middle of its foot."""
    ry = radius * .34
    d.body(f"M{points(-radius, y - height)}V{points(y)}A{points(radius, ry)} 0 0 0 {points(radius, y)}V{points(y - height)}Z", family, "right", depth=0, shade=0)
    d.fill(ellipse(0, y - height, radius, ry), FAMILIES[family][0])
    d.line(ellipse(0, y - height, radius, ry), family)


def stone(d, x, y, width, height, family="stone", cracks=True):
    w = width / 2
    d.body(blob((x - w, y), (x - w * .94, y - height * .5), (x - w * .5, y - height * .93), (x + w * .1, y - height), (x + w * .66, y - height * .8),
                (x + w, y - height * .36), (x + w * .94, y + 3), (x, y + 9), tension=.72), family, depth=width * .08)
    if cracks:
        d.line(f"M{points(x + w * .1, y - height * .96)}l{points(w * .12, height * .26)}l{points(-w * .2, height * .14)}l{points(w * .08, height * .2)}", family, 3.5, .5)
    d.shine(f"M{points(x - w * .68, y - height * .5)}Q{points(x - w * .56, y - height * .76, x - w * .3, y - height * .84)}", 6, .7)


def moss(d, x, y, width):
    d.body(f"M{points(x - width / 2, y)}Q{points(x - width * .4, y - width * .26, x, y - width * .24)}Q{points(x + width * .42, y - width * .24, x + width / 2, y)}"
           f"q{points(-width * .1, width * .16, -width * .2, 0)}q{points(-width * .1, width * .24, -width * .24, 2)}q{points(-width * .12, width * .2, -width * .26, 0)}"
           f"q{points(-width * .12, width * .14, -width * .3, -2)}Z", "leaf", depth=3, outline=4)


def statue(d, family):
    """A dragon that sits; its feet are at -14."""
    wing = "M{0} -66C{1} -110 {2} -166 {3} -184C{4} -158 {5} -140 {6} -134C{7} -116 {8} -104 {9} -88C{10} -88 {11} -74 {12} -58Z"
    for side in (-1, 1):
        d.body(wing.format(*(value * side for value in (22, 28, 50, 96, 94, 102, 114, 96, 94, 98, 78, 60, 46))), family, depth=6)
    d.body(blob((0, -122), (32, -96), (40, -50), (28, -14), (-28, -14), (-40, -50), (-32, -96)), family, depth=9)
    d.line("M-18-84Q0-74 18-84M-22-62Q0-50 22-62M-22-40Q0-28 22-40", family, 4, .45)
    for side in (-1, 1):
        d.body(f"M{points(side * 16, -166)}Q{points(side * 30, -188, side * 24, -208)}Q{points(side * 44, -196, side * 38, -158)}Z", family, depth=2)
    d.body(blob((0, -184), (36, -168), (42, -136), (22, -108), (-22, -108), (-42, -136), (-36, -168)), family, depth=8)
    for side in (-1, 1):
        d.line(f"M{points(side * 10, -142)}q{points(side * 9, 9, side * 18, -1)}", family, 4.5)
        d.fill(ellipse(side * 6, -124, 2.6), FAMILIES[family][3])
    d.shine("M-28-154Q-24-168-10-172", 6, .75)


def rocks():
    d = Drawing(-62, -84, 66, 20)
    d.shadow(2, 3, 58)
    stone(d, -8, 0, 78, 66)
    stone(d, 32, 5, 40, 32, cracks=False)
    moss(d, -6, -56, 44)
    d.save("board/rock")

    d = Drawing(-124, -144, 132, 54)
    d.shadow(6, 20, 122, 32)
    stone(d, -34, 0, 118, 128)
    stone(d, 46, 14, 116, 90)
    stone(d, -56, 26, 66, 46, cracks=False)
    moss(d, -30, -112, 72)
    moss(d, 50, -66, 60)
    d.save("board/rock_2x2")

    # A dragon turned to stone, waiting to be freed.
    d = Drawing(-130, -224, 140, 60)
    d.shadow(6, 22, 120, 32)
    plinth(d, 12, 104, 22, "stone")
    statue(d, "stone")
    d.line("M8-184L14-162 4-152 10-138M30-64L18-48 26-34", "stone", 3.5, .8)
    moss(d, -38, -6, 54)
    moss(d, 30, -88, 40)
    d.save("board/statue_2x2")


def monuments():
    """What dragons build for themselves: one of three stones, an egg, and dragons of clay, marble and gold."""
    for level in range(1, 6):
        d = Drawing(-70, -210, 74, 24)
        d.shadow(2, 4, 64)
        if level == 1:
            plinth(d, 2, 50, 12, "earth")
            for side in (-1, 1):  # leaves for wings, twigs for horns
                d.body(f"M{side * 18}-50Q{side * 30}-92 {side * 64}-96Q{side * 58}-82 {side * 62}-70Q{side * 50}-70 {side * 46}-56Q{side * 32}-56 {side * 18}-50Z", "leaf", depth=3, outline=4)
                d.body(f"M{side * 6}-104Q{side * 12}-124 {side * 28}-132 {side * 30}-112 {side * 21}-94Z", "wood", depth=3, outline=4)
            d.body(blob((-36, -22), (-24, -42), (0, -46), (26, -41), (36, -22), (24, -8), (-26, -8)), "stone", depth=5)
            d.body(blob((-27, -54), (-16, -68), (6, -70), (25, -60), (26, -46), (8, -38), (-20, -40)), "stone", depth=5)
            d.body(blob((-24, -86), (-14, -106), (6, -109), (23, -96), (25, -78), (10, -65), (-14, -67)), "stone", depth=5)
            d.body(ellipse(1, -74, 17, 10), "stone", depth=2, outline=3.5)
            for x in (-9, 11):
                d.fill(ellipse(x, -92, 4, 6), "#2b3540")
                d.fill(ellipse(x - 1, -94, 1.5, 2), "#fff")
                d.fill(ellipse(x / 2, -77, 1.8, 2.4), "#3a434d")
            d.line("M-6-71Q1-67 8-71", "stone", 3)
            d.shine("M-18-90Q-15-100-9-103", 4)
        elif level == 2:
            plinth(d, 2, 52, 16, "stone")
            plinth(d, -14, 36, 26, "white")
            d.body(blob((0, -112), (24, -84), (26, -60), (0, -42), (-26, -60), (-24, -84)), "cream", depth=6)
            d.line("M-20-76L-10-68 0-78 10-68 20-76", "cream", 4, .6)
            d.shine("M-14-82Q-10-98-2-102", 5)
        else:
            steps, figure = {3: (("stone",), "earth"), 4: (("stone", "white"), "white"), 5: (("night", "white", "gold"), "gold")}[level]
            foot = 2
            for i, family in enumerate(steps):
                plinth(d, foot, 56 - i * 7, 16, family)
                foot -= 16
            d.at(0, foot + 8, lambda d: statue(d, figure), .5 + .06 * (level - 3))
            if level == 5:
                d.sparkle(-46, -150, 12)
                d.sparkle(48, -96, 9)
        d.save(f"chains/monument_{level}")


def sign(name, mark):
    d = Drawing(-58, -112, 62, 18)
    d.shadow(2, 3, 42)
    d.body("M-7 4V-70H8V4Z", "wood", "right", depth=0, shade=0)
    d.body("M-48-98L44-102 50-52-44-48Z", "wood", "down", depth=5)
    d.line("M-40-84L40-87M-38-64L42-67", "wood", 3, .35)
    mark(d)
    for x, y in ((-40, -90), (38, -94), (-37, -57), (42, -60)):
        d.fill(ellipse(x, y, 3), "#ffe2b0")
    d.body("M-18 6Q-14-10-8 2-2-14 4 2 10-10 18 6 0 12-18 6Z", "leaf", depth=0, shade=0, outline=4)
    d.save(f"board/{name}")


def signs():
    sign("sign", lambda d: d.line("M-26-82L28-85M-24-70L16-72", "#fff0c9", 6))
    sign("sign_star", lambda d: d.body(star(2, -74, 19, 9.5), "gold", depth=2, outline=4))


def gate():
    """The shrine whose light heals the land: its arch ends a level."""
    d = Drawing(-134, -252, 142, 62)
    d.shadow(6, 20, 126, 34)
    plinth(d, 14, 118, 14, "stone")
    plinth(d, -2, 98, 12, "white")
    d.glow(0, -92, 100, "#d8ffb0", .95)
    light = d.define("light", '<linearGradient id="ID" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#ffffff"/><stop offset=".5" stop-color="#d9ff9c"/><stop offset="1" stop-color="#6fd08a"/></linearGradient>')
    d.fill("M-44-20V-116C-44-178 44-178 44-116V-20Z", light)
    for x, y, size in ((-14, -112, 13), (16, -84, 16), (-16, -54, 11), (14, -132, 7)):
        d.sparkle(x, y, size)
    d.body("M-76-16V-118C-76-218 76-218 76-118V-16H44V-116C44-172-44-172-44-116V-16Z", "white", depth=6)
    for side in (-1, 1):
        d.line(f"M{points(side * 76, -56)}H{points(side * 44)}M{points(side * 74, -98)}H{points(side * 44)}M{points(side * 60, -150)}L{points(side * 38, -134)}", "white", 3.5, .5)
        d.body(rectangle(side * 60 - 23, -24, 46, 17, 5), "gold", "down", depth=2)
        d.body(f"M{points(side * 78, -40)}Q{points(side * 96, -64, side * 80, -86)}Q{points(side * 72, -60, side * 78, -40)}Z", "leaf", depth=2, outline=4)
        d.body(f"M{points(side * 74, -78)}Q{points(side * 94, -100, side * 80, -122)}Q{points(side * 68, -98, side * 74, -78)}Z", "leaf", depth=2, outline=4)
    d.body("M0-242C18-222 26-208 26-192 26-176 14-166 0-166S-26-176-26-192C-26-208-18-222 0-242Z", "gold", depth=5)
    d.body("M0-222C9-210 13-203 13-194 13-186 7-181 0-181S-13-186-13-194C-13-203-9-210 0-222Z", "leaf", depth=3, outline=4)
    d.shine("M-6-192Q-6-200-2-206", 3.5, .9)
    d.save("board/gate_of_healing")


def homes():
    # Level 1: a nest under a cloth.
    d = Drawing(-76, -126, 80, 24)
    d.shadow(2, 4, 70)
    d.line("M-44-6L-6-112M44-6L6-112", "wood", 13)
    d.line("M-44-6L-6-112M44-6L6-112", "#94593a", 5)
    d.body("M0-106L54-22Q28-32 14-20 0-30-14-20-28-32-54-22Z", "crimson", depth=6)
    d.fill("M-9-88L-26-26Q-20-26-14-20L-4-96ZM6-96L18-24Q26-30 34-28L12-88Z", "#fff6df", .95)
    d.line("M0-106L54-22Q28-32 14-20 0-30-14-20-28-32-54-22Z", "crimson")
    d.body(blob((-62, -8), (-34, -16), (0, -12), (34, -16), (62, -8), (48, 10), (0, 15), (-48, 10)), "gold", depth=5)
    d.line("M-48-2L-30 4M-26-8L-8 4M0-6L20 4M26-9L44 1M-12 8L10 10", "gold", 3.5, .55)
    d.save("board/dragon_home_1")

    d = Drawing(-96, -172, 100, 28)
    d.shadow(2, 4, 88)
    d.body("M-58 4V-66H58V4Q0 18-58 4Z", "cream", "right", depth=8)
    d.body("M30-134H48V-90H30Z", "stone", "right", depth=2)
    d.body("M0-162C34-144 74-102 82-66 62-54 52-70 40-56 28-72 14-56 0-60-14-56-28-72-40-56-52-70-62-54-82-66-74-102-34-144 0-162Z", "crimson", depth=9)
    d.line("M-34-104q12 10 24 0M6-120q12 10 24 0M10-90q12 10 24 0M-50-80q10 8 20 0", "crimson", 4, .5)
    d.shine("M-54-94Q-42-120-22-134", 7, .55)
    d.body("M-22 10V-18C-22-50 22-50 22-18V10Q0 14-22 10Z", "wood", depth=4)
    d.line("M0-41V11", "wood", 3, .5)
    d.fill(ellipse(8, -12, 3.4), "#f7c23c")
    for x in (-41, 41):
        d.body(ellipse(x, -26, 10), "water", depth=2, outline=4)
    d.save("board/dragon_home_2")

    # Level 3: a tower with a flag.
    d = Drawing(-108, -250, 112, 32)
    d.shadow(2, 5, 100)
    d.body("M-74 6V-78H-8V12Q-40 14-74 6Z", "cream", "right", depth=6)
    d.body("M-42-142C-16-124 0-96 4-74-10-66-18-80-28-68-38-82-46-68-56-80-66-66-88-76-84-100-66-128-42-142Z", "violet", depth=6)
    d.body("M2 14V-136H74V4Q40 16 2 14Z", "white", "right", depth=7)
    d.line("M38-220V-246", "wood", 5)
    d.body("M38-246L66-238 38-228Z", "crimson", depth=0, shade=0, outline=4)
    d.body("M38-220C62-196 84-158 88-130 74-120 66-134 54-122 44-136 32-122 22-134 12-120-12-130-8-158 14-196 38-220Z", "violet", depth=8)
    d.shine("M8-156Q16-180 30-194M-70-100Q-64-116-54-124", 6, .55)
    d.body("M20 14V-22C20-50 58-50 58-22V11Q40 16 20 14Z", "wood", depth=4)
    d.fill(ellipse(49, -14, 3.4), "#f7c23c")
    d.body("M26-70V-90C26-106 50-106 50-90V-70Z", "gold", depth=2, outline=4)
    d.body(ellipse(-40, -34, 13), "gold", depth=2, outline=4)
    d.line("M-40-46V-22M-52-34H-28M38-102V-70", "gold", 3.5)
    d.save("board/dragon_home_3")


def building_site():
    """Cut stones and a frame of poles: something will stand here."""
    d = Drawing(-78, -124, 82, 26)
    d.shadow(2, 5, 70)
    d.body(blob((-62, -4), (-30, -18), (8, -16), (46, -14), (64, 0), (40, 14), (-8, 18), (-48, 12)), "earth", depth=4)
    for x in (-40, 40):
        d.body(rectangle(x - 5, -104, 10, 104, 3), "wood", "right", depth=0, shade=0)
    d.body(rectangle(-56, -92, 112, 10, 4), "wood", "down", depth=2)
    d.body(rectangle(-52, -56, 104, 10, 4), "wood", "down", depth=2)
    d.line("M-36-86L34-52", "wood", 6)
    for x, y in ((-40, -87), (40, -87), (-40, -51), (40, -51)):
        d.line(f"M{points(x - 8, y - 4)}L{points(x + 8, y + 4)}M{points(x - 8, y + 4)}L{points(x + 8, y - 4)}", "cream", 3.5)
    for x, y in ((-30, -20), (2, -20), (-14, -38)):
        d.body(rectangle(x, y, 30, 20, 4), "stone", "down", depth=3)
    d.body("M24 4L34-30Q44-36 52-28L50 6Z", "cream", depth=3)
    d.save("board/building_site")


def temple(level):
    """A columned house that grows with its level."""
    columns = level + 1
    width = 62 + 26 * level
    height = 50 + 9 * level
    w = width / 2
    roof = 26 + 10 * level
    top = -height - 26
    crown = 22 + 8 * level if level > 1 else 0
    d = Drawing(-w - 28, top - roof - crown - 26, w + 32, 34)
    d.shadow(2, 6, w + 24)
    d.body(rectangle(-w - 14, -8, width + 28, 18, 5), "stone", "down", depth=3)
    d.body(rectangle(-w - 4, -24, width + 8, 18, 5), "stone", "down", depth=3)
    d.fill(f"M{points(-w + 6, -24)}H{points(w - 6)}V{points(top + 10)}H{points(-w + 6)}Z", "#3b2a5c")
    d.glow(0, -height * .55, height * .5, "#ffe38a", .9)
    d.body(ellipse(0, -34 - level * 2, 9 + level * 2, 12 + level * 2), "gold", depth=2, outline=4)
    for i in range(columns + 1):
        x = -w + 9 + (width - 18) * i / columns
        if abs(x) < 7:
            continue
        d.body(rectangle(x - 7, -height - 16, 14, height - 8, 2), "white", "right", depth=0, shade=0, outline=4)
        d.body(rectangle(x - 11, -height - 18, 22, 9, 3), "gold", "down", depth=0, shade=0, outline=3.5)
    d.body(rectangle(-w - 6, top - 2, width + 12, 14, 4), "white", "down", depth=2)
    family = ("crimson", "water", "violet")[level - 1]
    d.body(f"M{points(-w - 16, top)}Q{points(-w * .4, top - roof * .6, 0, top - roof)}Q{points(w * .4, top - roof * .6, w + 16, top)}Z", family, depth=6)
    d.body(ellipse(0, top - roof * .4, 8 + level, 8 + level), "gold", depth=2, outline=4)
    d.shine(f"M{points(-w * .7, top - roof * .3)}Q{points(-w * .4, top - roof * .56, -w * .14, top - roof * .8)}", 5, .5)
    if level > 1:
        y = top - roof
        d.body(f"M{points(-crown * .7, y + 8)}C{points(-crown, y - crown * .7, -crown * .3, y - crown * .9, 0, y - crown * 1.15)}C{points(crown * .3, y - crown * .9, crown, y - crown * .7, crown * .7, y + 8)}Z",
               "gold", depth=4)
    if level > 2:
        d.sparkle(-w - 4, top - roof - 8, 13, "#fffbe0")
        d.sparkle(w + 8, top - roof - 20, 11, "#fffbe0")
    d.save(f"board/temple_{level}")


def glass_cases():
    """A gold foot, a hood over what stands on it, and the cracks in the hood."""
    for size, width in (("1x1", 1.0), ("2x2", 1.9)):
        w, h = 62 * width, 120 * width
        box = (-w - 14, -h - 26, w + 18, 26 * width)

        d = Drawing(*box)
        d.shadow(2, 10 * width, w + 10, 15 * width)
        d.body(f"M{points(-w - 8, -10)}Q{points(0, 12 * width, w + 8, -10)}V{points(4)}Q{points(0, 26 * width, -w - 8, 4)}Z", "gold", "right", depth=2)
        d.save(f"board/glass_case_{size}")

        d = Drawing(*box)
        glass = d.define("glass", '<linearGradient id="ID" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="#e8fbff" stop-opacity=".5"/><stop offset=".5" stop-color="#bfeaff" stop-opacity=".16"/>'
                         '<stop offset="1" stop-color="#7cc4ea" stop-opacity=".5"/></linearGradient>')
        hood = f"M{points(-w, -8)}V{points(-h * .55)}C{points(-w, -h * 1.06, w, -h * 1.06, w, -h * .55)}V{points(-8)}Q{points(0, 12 * width, -w, -8)}Z"
        d.fill(hood, glass)
        d.line(hood, "#5f9fc4", 4)
        d.shine(f"M{points(-w * .74, -h * .3)}V{points(-h * .56)}Q{points(-w * .7, -h * .76, -w * .4, -h * .84)}", 7, .85)
        d.body(ellipse(0, -h * .95, 9), "gold", depth=2)
        d.save(f"board/glass_hood_{size}")

        d = Drawing(*box)
        for path in ((.5, -.78, .22, -.6, .34, -.5, .02, -.38, .1, -.26, -.22, -.12), (.22, -.6, -.06, -.64, -.24, -.56, -.5, -.6),
                     (.34, -.5, .6, -.42, .56, -.3, .88, -.2), (.02, -.38, -.3, -.36, -.46, -.26, -.8, -.24), (.1, -.26, .3, -.18, .34, -.06)):
            corners = [(x * w, y * h) for x, y in zip(path[::2], path[1::2])]
            crack = "M" + "L".join(points(x, y) for x, y in corners)
            d.line(crack, "#5f9fc4", 6)
            d.line(crack, "#ffffff", 3)
        d.save(f"board/glass_cracks_{size}")


def extras():
    glass_cases()

    d = Drawing(-40, -62, 44, 40)
    d.body("M-14-52H14V-16H34L0 26-34-16H-14Z", "leaf", "down", depth=5)
    d.shine("M-6-44V-20", 5, .6)
    d.save("board/arrow_down")

    d = Drawing(-34, -70, 38, 14)
    d.line("M-16-34V-42Q-16-58 0-58T16-42V-34", "stone", 14)
    d.line("M-16-34V-42Q-16-58 0-58T16-42V-34", "#b3bec9", 6)
    d.body("M-26-36H26V6H-26Z", "gold", depth=5)
    d.fill(ellipse(0, -20, 5), "#7a4510")
    d.line("M0-18V-8", "gold", 5)
    d.save("board/lock")

    d = Drawing(-34, -88, 38, 16)
    d.shadow(2, 2, 28)
    d.line("M0-52V-6M0-10H16M0-24H12", "gold", 13)
    d.line("M0-52V-6M0-10H16M0-24H12", "#f7c23c", 5.5)
    d.body("M0-84A18 18 0 1 1 0-48 18 18 0 1 1 0-84ZM0-74A8 8 0 1 0 0-58 8 8 0 1 0 0-74Z", "gold", depth=2)
    d.save("board/key")

    # A hand that shows where to tap.
    d = Drawing(-36, -10, 50, 86)
    d.body("M-8 14Q-10 2 0 2T9 12L12 34Q18 28 24 33 31 30 34 37 42 36 43 46L42 62Q40 78 22 80L4 78Q-8 74-16 58L-28 42Q-28 32-18 34L-6 44Z", "white", depth=4, stroke="#5a3418")
    d.save("board/hand")


def draw():
    rocks()
    monuments()
    signs()
    gate()
    homes()
    building_site()
    for level in (1, 2, 3):
        temple(level)
    glass_cases()
    extras()
