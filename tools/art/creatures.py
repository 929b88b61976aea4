"""Eggs, and parts of dragons."""

from pen import Drawing, FAMILIES, blob, cloud, ellipse, points, star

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
