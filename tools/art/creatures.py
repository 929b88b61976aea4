"""Eggs, dragons and the zomblins of the night."""

from pen import Drawing, FAMILIES, blob, cloud, ellipse, mixed, points, polygon, star

SHELL = "M0-118C28-118 44-72 44-44 44-16 24 0 0 0S-44-16-44-44C-44-72-28-118 0-118Z"


def egg(name, family, pattern):
    d = Drawing(-60, -128, 64, 16)
    d.shadow(4, -1, 54, 13)
    d.body(SHELL, family, depth=9, inside=pattern)
    d.shine("M-26-86Q-20-104-8-108", 8, .8)
    d.fill(ellipse(-29, -72, 4), "#fff", .8)
    d.save(f"board/{name}")


def eggs():
    wave = '<path d="M-50-46q12-16 24 0t24 0 24 0 24 0 24 0v16q-12 16-24 0t-24 0-24 0-24 0-24 0Z" fill="{}" opacity=".95"/>'
    dots = "".join(f'<circle cx="{x}" cy="-38" r="5" fill="{{}}"/>' for x in (-26, -2, 22))
    egg("egg_crimson", "crimson", wave.format("#ffc46b") + dots.format(*["#fff0c9"] * 3))
    leaf = '<path transform="translate({} {}) rotate({})" d="M0 12C-12 4-10-10 0-16 10-10 12 4 0 12Z" fill="#f4ffc9" opacity=".92"/>'
    egg("egg_leaf", "leaf", "".join(leaf.format(*place) for place in ((-20, -38, -24), (16, -58, 20), (18, -18, 30), (-8, -82, -8), (-30, -4, -10))))
    egg("egg_violet", "violet", "".join(f'<path d="{star(x, y, size, size * .5)}" fill="#ffe38a"/>'
                                         for x, y, size in ((-16, -34, 14), (18, -64, 12), (20, -20, 9), (-10, -84, 8), (-32, -62, 6))))
    egg("egg_water", "water", "".join(f'<path d="M-60 {y}q12-11 24 0t24 0 24 0 24 0 24 0" fill="none" stroke="#f2feff" stroke-width="7" opacity=".9"/>' for y in (-62, -42, -22)))
    egg("egg_gold", "gold", f'<path d="{polygon((-44, -44), (-22, -66), (0, -44), (22, -66), (44, -44), (22, -22), (0, -44), (-22, -22))}" fill="#e5543f"/>'
        '<circle cx="-22" cy="-44" r="7" fill="#fff3b0"/><circle cx="22" cy="-44" r="7" fill="#fff3b0"/>')


BREEDS = {
    # body, wings and belly, iris, horns
    "crimson": ("crimson", "gold", "#f7a21c", "cream"),
    "leaf": ("leaf", "cream", "#d9822b", "wood"),
    "violet": ("violet", "rose", "#2fb6d9", "gold"),
    "water": ("water", "white", "#7a5be0", "cream"),
}


def wing(d, x, y, size, turn, family, line):
    """A bat's wing that grows from x, y up to the right."""
    d.add(f'<g transform="translate({points(x, y)}) rotate({turn})">')
    s = size

    def p(*values):
        return points(*(value * s for value in values))
    d.body(f"M0 0C{p(.02, -.5, .2, -.95, .62, -1.16)}C{p(.6, -.98, .72, -.86, .98, -.84)}C{p(.84, -.7, .82, -.56, .94, -.4)}"
           f"C{p(.72, -.42, .62, -.32, .6, -.1)}C{p(.42, -.2, .2, -.1, 0, 0)}Z", family, depth=s * .07, shade=.22, stroke=FAMILIES[line][3])
    d.line(f"M{p(.1, -.14)}Q{p(.34, -.7, .62, -1.1)}M{p(.12, -.12)}Q{p(.5, -.5, .9, -.8)}M{p(.14, -.1)}Q{p(.5, -.3, .84, -.42)}", line, 3.5, .55)
    d.add("</g>")


def spikes(d, places, family, line):
    for x, y, size, turn in places:
        d.add(f'<g transform="translate({points(x, y)}) rotate({turn})">')
        d.body(f"M{points(-size * .55, size * .2)}Q{points(-size * .2, -size * .7, size * .3, -size)}Q{points(size * .4, -size * .3, size * .6, size * .2)}Z", family, depth=2, outline=4, stroke=FAMILIES[line][3])
        d.add("</g>")


def horn(d, x, y, length, turn, family, line):
    d.add(f'<g transform="translate({points(x, y)}) rotate({turn})">')
    w = max(7, length * .24)
    d.body(f"M{points(-w, 4)}C{points(-w * .9, -length * .5, -w * .2, -length * .8, length * .22, -length)}C{points(w * .7, -length * .6, w, -length * .4, w, 4)}Z",
           family, depth=3, outline=4, stroke=FAMILIES[line][3])
    d.line(f"M{points(-w * .7, -length * .24)}Q{points(0, -length * .14, w * .8, -length * .26)}", line, 3, .4)
    d.add("</g>")


def eye(d, x, y, rx, ry, iris, line):
    d.fill(ellipse(x, y, rx, ry), "#fff")
    d.fill(ellipse(x - rx * .16, y + ry * .08, rx * .74, ry * .8), iris)
    d.fill(ellipse(x - rx * .18, y + ry * .1, rx * .5, ry * .6), "#2b1630")
    d.fill(ellipse(x - rx * .42, y - ry * .32, rx * .3, rx * .32), "#fff")
    d.fill(ellipse(x + rx * .12, y + ry * .46, rx * .15), "#fff", .85)
    d.line(ellipse(x, y, rx, ry), line, 4)


EYES = ((7, -5, 13, 16), (-27, -8, 8.5, 14))


def lids(name, x, y, size, breed):
    """The closed eyes of the head at the same place, to be shown over the open ones."""
    family = BREEDS[breed][0]
    s = size / 44
    skin = mixed(FAMILIES[family][0], FAMILIES[family][1], .7)  # as it is around the eyes
    d = Drawing(*(round(edge) for edge in (x - 40 * s, y - 28 * s, x + 25 * s, y + 17 * s)))
    for px, py, rx, ry in EYES:
        ex, ey = x + px * s, y + py * s
        d.fill(ellipse(ex, ey, rx * s + 2.4, ry * s + 2.4), skin)
        d.line(f"M{points(ex - rx * s, ey + ry * .15 * s)}Q{points(ex, ey + ry * .75 * s, ex + rx * s, ey + ry * .15 * s)}", family, 4.5)
    d.save(f"board/{name}_lids")


def head(d, x, y, size, breed, horns, snout=1.0):
    """Looks to the left, a little towards us. size is about half its height."""
    family, accent, iris, bone = BREEDS[breed]
    line = FAMILIES[family][3]
    s = size / 44

    def at(px, py):
        return (x + (px if px > -28 else -28 + (px + 28) * snout) * s, y + py * s)
    horn(d, *at(-10, -36), horns * .9, -14, bone, family)
    skull = blob(*(at(*p) for p in ((4, -44), (33, -32), (45, -2), (33, 26), (4, 38), (-32, 38), (-56, 24), (-52, 4), (-42, -10), (-28, -34))), tension=1.05)
    lower = blob(*(at(*p) for p in ((-70, 22), (-44, 17), (-16, 22), (8, 20), (12, 50), (-60, 54))), tension=.9)
    d.body(skull, family, depth=7 * s, inside=f'<path d="{lower}" fill="{FAMILIES["cream"][1]}"/>')
    horn(d, *at(22, -33), horns, 16, bone, family)
    ex, ey = at(41, -6)
    d.body(f"M{points(ex - 6 * s, ey + 12 * s)}Q{points(ex, ey - 14 * s, ex + 30 * s, ey - 22 * s)}"
           f"Q{points(ex + 22 * s, ey - 8 * s, ex + 30 * s, ey + 4 * s)}Q{points(ex + 14 * s, ey + 4 * s, ex + 10 * s, ey + 16 * s)}Z",
           accent, depth=3, outline=4, stroke=line)
    d.line(f"M{points(*at(-50, 20))}Q{points(*at(-34, 30), *at(-16, 22))}Q{points(*at(-9, 19), *at(-5, 14))}", family, 4)
    for px, py in ((-49, 8), (-38, 5)):
        d.fill(ellipse(*at(px, py), 2.8 * s, 2.3 * s), line)
    for px, py, rx, ry in EYES:
        eye(d, *at(px, py), rx * s, ry * s, iris, family)
    d.fill(ellipse(*at(22, 17), 8 * s, 4.5 * s), FAMILIES["rose"][1], .55)
    d.shine(f"M{points(*at(-12, -33))}Q{points(*at(-2, -38), *at(10, -37))}", 6 * s, .65)


def tail(d, path, width, family):
    """A line that keeps its outline."""
    line, colour = FAMILIES[family][3], FAMILIES[family][1]
    d.line(path, line, width + 9)
    d.line(path, colour, width)


def tip(d, x, y, size, turn, breed):
    family, accent, _, _ = BREEDS[breed]
    d.add(f'<g transform="translate({points(x, y)}) rotate({turn})">')
    shapes = {
        "crimson": f"M0 0L{points(-size * .75, size * .12)}Q{points(-size * .5, -size * .5, 0, -size * 1.05)}Q{points(size * .5, -size * .5, size * .75, size * .12)}Z",
        "leaf": f"M0 4C{points(-size * .7, -size * .1, -size * .5, -size * .8, 0, -size * 1.1)}C{points(size * .5, -size * .8, size * .7, -size * .1, 0, 4)}Z",
        "violet": star(0, -size * .4, size * .7, size * .36),
        "water": f"M0 4Q{points(-size * .9, -size * .3, -size * .7, -size)}Q{points(0, -size * .5, size * .7, -size)}Q{points(size * .9, -size * .3, 0, 4)}Z",
    }
    d.body(shapes[breed], accent, depth=3, outline=4, stroke=FAMILIES[family][3])
    d.add("</g>")


def foot(d, x, y, size, family):
    d.body(f"M{points(x - size, y)}Q{points(x - size * 1.1, y - size * .8, x, y - size * .8)}Q{points(x + size * .9, y - size * .8, x + size * .8, y)}Z", family, depth=3, outline=4)
    for dx in (-.62, -.18):
        d.line(f"M{points(x + dx * size, y - 2)}v{points(-size * .24)}", family, 3, .8)


def belly(d, path, family):
    d.body(path, "cream", depth=4, shade=.15, outline=3.5, stroke=FAMILIES[family][3])


def dragon_1(breed):
    """Just hatched: all head, and half of the shell for a seat."""
    family, accent, _, _ = BREEDS[breed]
    d = Drawing(-64, -154, 82, 18)
    d.shadow(2, 2, 54)
    tail(d, "M24-22Q48-14 54-32", 11, family)
    tip(d, 54, -34, 19, 14, breed)
    wing(d, 22, -44, 36, 8, accent, family)
    d.body(blob((0, -62), (28, -44), (32, -14), (0, -2), (-30, -14), (-24, -44)), family, depth=6)
    belly(d, blob((-8, -50), (12, -34), (10, -8), (-10, -6), (-24, -16), (-22, -36)), family)
    foot(d, -18, 2, 15, family)
    foot(d, 18, 3, 15, family)
    head(d, -2, -84, 45, breed, 19, .72)
    d.save(f"board/dragon_{breed}_1")
    lids(f"dragon_{breed}_1", -2, -84, 45, breed)


def dragon_2(breed):
    family, accent, _, bone = BREEDS[breed]
    d = Drawing(-72, -190, 100, 20)
    d.shadow(2, 2, 60)
    wing(d, -6, -66, 50, -62, accent, family)
    tail(d, "M22-24Q58-6 68-34 72-50 62-58", 13, family)
    tip(d, 63, -57, 22, -12, breed)
    wing(d, 24, -66, 62, 2, accent, family)
    d.body(blob((0, -88), (27, -62), (34, -24), (4, -4), (-28, -20), (-24, -60)), family, depth=7)
    belly(d, blob((-8, -74), (10, -52), (10, -16), (-10, -8), (-24, -22), (-22, -52)), family)
    d.line("M-20-48Q-8-43 8-47M-22-32Q-8-26 10-30", "#eeb164", 3.5, .8)
    d.body(blob((-22, -58), (-12, -48), (-22, -32), (-34, -34), (-32, -46)), family, depth=3, outline=4)
    d.body(blob((18, -56), (28, -44), (18, -30), (8, -36), (8, -48)), family, depth=3, outline=4)
    foot(d, -20, 3, 17, family)
    foot(d, 20, 4, 17, family)
    head(d, -4, -114, 43, breed, 30, .88)
    d.save(f"board/dragon_{breed}_2")
    lids(f"dragon_{breed}_2", -4, -114, 43, breed)


def dragon_3(breed):
    family, accent, _, bone = BREEDS[breed]
    d = Drawing(-110, -228, 128, 24)
    d.shadow(4, 2, 76)
    wing(d, -10, -84, 82, -78, accent, family)
    tail(d, "M26-26Q74 6 92-28 98-48 84-62", 16, family)
    tip(d, 85, -61, 27, -14, breed)
    wing(d, 24, -88, 92, 0, accent, family)
    spikes(d, ((17, -102, 17, 62), (28, -82, 17, 62), (36, -62, 15, 66)), accent, family)
    d.body(blob((-4, -124), (18, -96), (38, -58), (36, -20), (4, -4), (-30, -20), (-30, -60), (-26, -98)), family, depth=8)
    belly(d, blob((-16, -106), (0, -84), (10, -50), (8, -16), (-12, -8), (-27, -24), (-27, -60), (-24, -90)), family)
    d.line("M-24-78Q-12-72 0-78M-26-58Q-10-51 8-57M-27-38Q-10-30 11-36", "#eeb164", 3.5, .8)
    d.body(blob((22, -54), (44, -36), (36, -10), (12, -8), (8, -34)), family, depth=5)
    d.body(blob((-22, -78), (-12, -68), (-26, -48), (-42, -46), (-38, -60)), family, depth=3, outline=4)
    foot(d, -20, 4, 19, family)
    foot(d, 24, 5, 20, family)
    head(d, -12, -144, 41, breed, 44)
    d.save(f"board/dragon_{breed}_3")
    lids(f"dragon_{breed}_3", -12, -144, 41, breed)


def dragon_4(breed):
    """Full grown, with a golden collar."""
    family, accent, _, bone = BREEDS[breed]
    d = Drawing(-142, -276, 166, 28)
    d.shadow(4, 3, 100)
    wing(d, -12, -108, 112, -82, accent, family)
    tail(d, "M30-30Q94 14 116-26 124-54 104-70", 19, family)
    tip(d, 105, -69, 34, -16, breed)
    wing(d, 26, -112, 124, 2, accent, family)
    spikes(d, ((14, -132, 21, 60), (26, -110, 22, 60), (37, -87, 21, 62), (45, -64, 18, 70)), accent, family)
    d.body(blob((-8, -158), (16, -124), (46, -72), (44, -24), (6, -4), (-34, -20), (-38, -68), (-30, -120)), family, depth=9)
    belly(d, blob((-18, -134), (-2, -104), (12, -62), (10, -20), (-14, -8), (-31, -26), (-34, -70), (-28, -114)), family)
    d.line("M-30-82Q-12-74 4-82M-33-60Q-12-51 11-59M-32-38Q-12-28 13-37", "#eeb164", 4, .8)
    d.body(blob((26, -66), (56, -42), (46, -10), (14, -8), (8, -40)), family, depth=6)
    d.body(blob((-26, -94), (-12, -82), (-30, -56), (-52, -54), (-46, -72)), family, depth=4)
    foot(d, -22, 5, 22, family)
    foot(d, 28, 6, 24, family)
    d.body("M-36-124Q-10-102 22-126L26-112Q-8-84-38-110Z", "gold", "slant", depth=3, outline=4)
    d.body(ellipse(-12, -100, 9, 10), "water" if breed != "water" else "crimson", depth=2, outline=3.5)
    head(d, -18, -172, 43, breed, 60)
    d.body(polygon((-38, -206), (-44, -226), (-30, -217), (-21, -233), (-10, -218), (4, -226), (2, -206)), "gold", "slant", depth=3, outline=4)
    d.save(f"board/dragon_{breed}_4")
    lids(f"dragon_{breed}_4", -18, -172, 43, breed)


def christmas_hat():
    """Stands with the middle of its brim on a dragon's head."""
    d = Drawing(-50, -74, 62, 20)
    d.body("M-30-2Q-26-50 6-62 30-68 46-44 50-36 46-26 36-38 24-34 30-18 30-2Z", "crimson", depth=6)
    d.line("M4-34Q16-42 24-34", "#9a2433", 3.5, .6)
    d.body(cloud(47, -20, 8, 8, 7), "white", depth=3, outline=4)
    d.body(cloud(0, 2, 34, 7, 12), "white", depth=3, outline=4)
    d.shine("M-20-16Q-16-36-4-46", 6, .6)
    d.save("board/christmas_hat")


def draw():
    eggs()
    christmas_hat()
