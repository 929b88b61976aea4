"""What lies behind the board: sky, clouds, islands far away."""

import random

from pen import Drawing, ellipse, points


def island(name, width, seed, trees):
    """Pale, because it is far away."""
    dice = random.Random(seed)
    d = Drawing(-width / 2 - 20, -width * .42, width / 2 + 20, width * .5)
    w = width / 2
    d.define("rock", '<linearGradient id="ID" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#a9a3b8"/><stop offset="1" stop-color="#a9c3dc" stop-opacity=".5"/></linearGradient>')
    d.define("land", '<linearGradient id="ID" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#b9e3a4"/><stop offset="1" stop-color="#93cfa4"/></linearGradient>')
    steps, underside = 7, f"M{points(-w, 0)}"
    for i in range(1, steps + 1):
        x = -w + width * i / steps
        depth = (1 - (x / w) ** 2) * width * .36
        underside += f"L{points(x - width / steps * .5, depth * dice.uniform(.8, 1.15) + 8)}L{points(x, depth * .72)}"
    d.fill(underside + "Z", "url(#rock)")
    d.fill(ellipse(0, 0, w, w * .2), "url(#land)")
    d.fill(ellipse(-w * .1, -w * .03, w * .75, w * .12), "#cdeeb4", .7)
    for x, size in trees:
        y = -w * .02
        d.fill(f"M{points(x - size * .1, y)}h{points(size * .2)}v{points(-size * .6)}h{points(-size * .2)}Z", "#a78f8c")
        d.fill(ellipse(x, y - size * .95, size * .5, size * .56), "#86c39a")
        d.fill(ellipse(x - size * .13, y - size * 1.06, size * .3, size * .33), "#a3d7a8")
    d.save(f"sky/{name}")


def cloud(name, puffs):
    left, right = min(x - r for x, y, r in puffs), max(x + r for x, y, r in puffs)
    top, bottom = min(y - r for x, y, r in puffs), max(y + r * .8 for x, y, r in puffs)
    d = Drawing(left - 4, top - 4, right + 4, bottom + 14)
    for shift, grow, colour in ((8, 1, "#d5e9f7"), (0, 1, "#ffffff")):
        for x, y, r in puffs:
            d.fill(ellipse(x, y + shift, r * grow, r * grow * .8), colour)
    d.save(f"sky/{name}")


def draw():
    # One column is enough: the sky is stretched to the screen.
    d = Drawing(0, 0, 16, 512)
    fill = d.define("sky", '<linearGradient id="ID" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#6fc3ee"/><stop offset=".45" stop-color="#a5def3"/><stop offset="1" stop-color="#e3f7ec"/></linearGradient>')
    d.add(f'<rect width="16" height="512" fill="{fill}"/>')
    d.save("sky/sky_day")
    d = Drawing(0, 0, 16, 512)
    fill = d.define("sky", '<linearGradient id="ID" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#2b2350"/><stop offset=".55" stop-color="#6a559c"/><stop offset="1" stop-color="#d59ab2"/></linearGradient>')
    d.add(f'<rect width="16" height="512" fill="{fill}"/>')
    d.save("sky/sky_night")
    cloud("cloud_1", ((-90, 8, 34), (-44, -12, 48), (14, -26, 60), (70, -4, 46), (112, 12, 28)))
    cloud("cloud_2", ((-50, 4, 26), (-14, -10, 38), (30, -2, 32), (60, 8, 20)))
    cloud("cloud_3", ((-130, 10, 30), (-86, -2, 40), (-30, -6, 46), (34, -22, 58), (92, -4, 44), (142, 12, 28)))
    island("island_1", 300, 2, ((-70, 46), (-34, 62), (64, 52)))
    island("island_2", 200, 7, ((20, 44), (-42, 34)))
    island("island_3", 130, 4, ((8, 34),))
