"""What autumn brings to the amber woods: piles of leaves and pumpkins."""

import random

from pen import Drawing, blob, ellipse, points

LEAVES = (("#ffd257", "#b9741a"), ("#f59a34", "#a34a17"), ("#e2583a", "#8e2626"), ("#c9702e", "#73351a"), ("#ffe58a", "#c2852a"))


# --- Piles of leaves: they may be opened or merged, and hide more the larger they are ---

def fallen_leaf(d, x, y, size, turn, colours):
    colour, line = colours
    d.add(f'<g transform="translate({points(x, y)}) rotate({round(turn)})"><path d="M{points(-size, 0)}Q{points(-size * .3, -size * .95, size, 0)}'
          f'Q{points(-size * .3, size * .95, -size, 0)}Z" fill="{colour}" stroke="{line}" stroke-width="3" stroke-linejoin="round"/>'
          f'<path d="M{points(-size * 1.35, 0)}H{points(size * .5)}" stroke="{line}" stroke-width="2.5" stroke-linecap="round"/></g>')


def leaf_pile(level, wide, high, peeps):
    d = Drawing(-wide - 20, -high - 50, wide + 20, 24)
    d.shadow(2, 4, wide + 8)
    peeps(d)
    d.body(blob((-wide, 4), (-wide * .72, -high * .5), (-wide * .2, -high), (wide * .3, -high * .94), (wide * .78, -high * .46), (wide, 4), (0, 13), tension=.9),
           "pumpkin", depth=8)
    dice = random.Random(level)
    places = [(across, up) for up in (.82, .6, .36, .1) for across in (-.8, -.45, -.1, .25, .6, .9) if abs(across) < 1.06 - up * .75]
    for across, up in places:
        fallen_leaf(d, across * wide + dice.uniform(-5, 5), 4 - up * high + dice.uniform(-3, 3), 12 + 2 * level, dice.uniform(0, 360), LEAVES[dice.randrange(5)])
    d.save(f"amber/leaf_pile_{level}")


def leaf_piles():
    leaf_pile(1, 38, 34, lambda d: d.line("M-20-30Q-30-48-26-56", "#8f6544", 6))

    def tail(d):
        d.line("M14-48Q24-66 20-78", "#73351a", 7)
        fallen_leaf(d, 24, -80, 14, -60, LEAVES[2])
    leaf_pile(2, 50, 52, tail)

    def eyes(d):
        d.glow(0, -84, 46, "#fff3b0", .9)
        for x in (-20, 20):
            d.body(f"M{points(x - 9, -90)}L{points(x * 1.25, -116)}L{points(x + 9, -90)}Z", "wood", depth=3)
        d.body("M-30-50C-34-88-16-102 0-102 16-102 34-88 30-50Z", "wood", depth=5)
        for x in (-11, 11):
            d.fill(ellipse(x, -84, 6.5, 7.5), "#ffffff"), d.fill(ellipse(x + 1, -83, 3.4, 4.4), "#2a1822")
        d.sparkle(38, -98, 13)
    leaf_pile(3, 62, 70, eyes)


# --- Pumpkins grow with the land beside them ---

def pumpkin(d, x, y, wide, high, family="pumpkin"):
    """Ribs from the outside to the middle; it stands on (x, y)."""
    middle = y - high / 2
    for share, half in ((-.62, .4), (.62, .4), (-.34, .42), (.34, .42), (0, .4)):
        d.body(ellipse(x + share * wide, middle + abs(share) * high * .04, wide * half, high * (.5 - abs(share) * .08)), family, depth=wide * .09, shade=.22)
    d.body(f"M{points(x - wide * .11, y - high * .9)}Q{points(x - wide * .06, y - high * 1.1, x - wide * .26, y - high * 1.2)}L{points(x - wide * .04, y - high * 1.3)}"
           f"Q{points(x + wide * .16, y - high * 1.12, x + wide * .13, y - high * .9)}Z", "moss", depth=3)
    d.shine(f"M{points(x - wide * .84, middle - high * .06)}Q{points(x - wide * .8, middle - high * .28, x - wide * .6, middle - high * .34)}", max(4, wide * .1))


def vine(d, path):
    d.line(path, "moss", 9), d.line(path, "#6da24c", 4.5)


def pumpkins():
    d = Drawing(-56, -76, 58, 20)
    d.shadow(2, 4, 44)
    vine(d, "M-34 6Q-48-14-30-22-14-28-2-12M-2-12Q14 10 38 2 48-6 40-14")
    d.body("M-44-14C-58-30-48-48-34-46-20-42-24-20-44-14Z", "leaf", depth=4)
    for turn in (-100, -52, 0, 52, 100):
        d.at(6, -22, lambda d: d.body("M0 4C-16-12-12-34 0-44 12-34 16-12 0 4Z", "gold", outline=4, depth=4), turn=turn)
    d.body(ellipse(6, -21, 9), "pumpkin", outline=3.5, depth=3)
    d.save("amber/pumpkin_1")

    d = Drawing(-58, -74, 60, 20)
    d.shadow(2, 4, 46)
    vine(d, "M-34 2Q-52-10-40-26")
    pumpkin(d, 4, 6, 34, 44, "leaf")
    d.body("M-40-24C-60-28-58-52-44-54-30-52-24-34-40-24Z", "moss", depth=4)
    d.save("amber/pumpkin_2")

    d = Drawing(-72, -100, 74, 22)
    d.shadow(2, 5, 60)
    vine(d, "M-46 4Q-66-4-56-22")
    pumpkin(d, 2, 8, 48, 68)
    d.body("M-54-20C-76-26-70-50-54-50-40-46-38-28-54-20Z", "leaf", depth=4)
    d.save("amber/pumpkin_3")

    d = Drawing(-92, -138, 94, 26)
    d.glow(0, -50, 88, "#ffe58a", .8)
    d.shadow(2, 7, 78)
    pumpkin(d, 0, 12, 66, 94)
    light = d.define("light", '<radialGradient id="ID"><stop offset="0" stop-color="#fffbe0"/><stop offset="1" stop-color="#ffd24a"/></radialGradient>')
    for path in ("M-38-42L-24-66-10-44Z", "M12-44L26-66 40-42Z", "M-5-34L2-44 9-34Z",
                 "M-42-24Q0-6 44-24 34 4 22 0L18-8 10-6 8 4Q0 5-8 4L-10-5-18-7-22 0Q-34 2-42-24Z"):
        d.add(f'<path d="{path}" fill="{light}" stroke="#8e3a12" stroke-width="4" stroke-linejoin="round"/>')
    d.sparkle(62, -96, 13), d.sparkle(-64, -78, 9)
    d.save("amber/pumpkin_4")


def draw():
    leaf_piles()
    pumpkins()
