"""The world map: islands that carry its levels, and the way between them."""

import random

from pen import FAMILIES, Drawing, blob, cloud, ellipse, points


def island(name, width, seed, tufts):
    """The origin is the middle of its green."""
    dice = random.Random(seed)
    half, height = width / 2, width * .17
    d = Drawing(-half - 12, -height - 14, half + 12, width * .5 + 14)
    spikes = 6
    corners = [(-half * .97, 6)]
    for i in range(1, spikes):
        x = -half + width * i / spikes
        depth = (1 - (x / half) ** 2) ** .7 * width * .44
        corners.append((x - width / spikes * .3, depth * dice.uniform(.62, .72) + height * .6))
        corners.append((x + dice.uniform(-6, 6), depth * dice.uniform(.94, 1.08) + height * .5))
    corners.append((half * .97, 6))
    rock = blob(*corners, (half * .5, -height * .4), (-half * .5, -height * .4), tension=.55)
    layers = "".join(
        f'<path d="M{points(-half, height * .9 + step)}Q{points(0, height * 2.2 + step, half, height * .9 + step)}" fill="none" '
        f'stroke="{FAMILIES["earth"][3]}" stroke-width="4" opacity=".22"/>' for step in (0, width * .1, width * .2))
    d.body(rock, "earth", "slant", depth=12, inside=layers)
    edge = cloud(0, 3, half, height, 22, turn=.1, bulge=.4)
    d.body(edge, "moss", "down", depth=7, shade=.25)
    d.fill(ellipse(-half * .06, -height * .12, half * .86, height * .74), FAMILIES["leaf"][0], .45)
    for x, y in tufts:
        d.line(f"M{points(x - 8, y - 6)}L{points(x - 3, y)}M{points(x, y - 10)}V{points(y)}M{points(x + 8, y - 6)}L{points(x + 3, y)}",
               "moss", 3, .5)
    d.save(f"map/{name}")


def draw():
    island("map_island_1", 300, 5, ((-96, 6), (-30, 26), (70, 20), (104, -4)))
    island("map_island_2", 260, 11, ((-70, 14), (20, 24), (84, 4)))
    island("map_island_3", 360, 3, ((-124, 4), (-60, 30), (40, 34), (120, 12)))

    # A stepping stone of the way.
    d = Drawing(-26, -18, 26, 24)
    d.body(blob((-20, 2), (0, 18), (20, 2), tension=.8), "earth", depth=4, outline=3.5)
    d.body(ellipse(0, 0, 20, 9), "leaf", "down", depth=3, shade=.2, outline=3.5)
    d.save("map/map_step")

    # Clouds that hide what isn't reached yet.
    d = Drawing(-150, -76, 150, 62)
    for dy, colour, opacity in ((10, "#9fb8dd", 1), (0, "#ffffff", 1)):
        for x, y, r in ((-100, 12, 36), (-56, -10, 50), (2, -24, 48), (60, -8, 50), (104, 14, 34)):
            d.fill(ellipse(x, y + dy, r, r * .82), colour, opacity)
    d.fill(ellipse(0, 14, 96, 20), "#ffffff")
    d.save("map/map_clouds")
