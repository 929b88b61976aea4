"""Ground tiles, their sides and highlights. Their origin is the middle of the tile."""

from pen import Drawing, ellipse, points, polygon

# One tile to the right and one to the back, in units of the drawing.
RIGHT = (153.87, -33.42)
BACK = (-63.97, -77.75)
WALL = 42


def on_tile(a, b):
    """0, 0 is the tile's front corner, 1, 1 its back corner."""
    return (RIGHT[0] * (a - 0.5) + BACK[0] * (b - 0.5), RIGHT[1] * (a - 0.5) + BACK[1] * (b - 0.5))


def tile(a0=0.0, b0=0.0, a1=1.0, b1=1.0):
    return polygon(on_tile(a0, b0), on_tile(a1, b0), on_tile(a1, b1), on_tile(a0, b1))


def tile_drawing():
    # A little more than a tile at the far edges, which the next tile lies over: no gap can shine through.
    return Drawing(-112, -60, 112, 60)


def wall():
    d = Drawing(-112, -60, 112, 60 + WALL + 8)
    left, front, right = on_tile(0, 1), on_tile(0, 0), on_tile(1, 0)
    for name, light, deep in (("dark", "#8a6646", "#54403a"), ("lit", "#b78d5f", "#7a5a45")):
        d.define(name, f'<linearGradient id="ID" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="{light}"/><stop offset="1" stop-color="{deep}"/></linearGradient>')

    def down(p, by):
        return (p[0], p[1] + by)

    def between(p, q, t, by=0.0):
        return (p[0] + (q[0] - p[0]) * t, p[1] + (q[1] - p[1]) * t + by)

    for p, q, fill, stone, moss in ((left, front, "dark", "#6d5140", "#4c8c37"), (front, right, "lit", "#cfa878", "#62ad41")):
        d.fill(polygon(p, q, down(q, WALL), down(p, WALL)), f"url(#{fill})")
        # Stones in two rows, and a line of moss hanging over the edge; both meet those of the next tile.
        for t, by, w in ((.14, 20, .13), (.52, 17, .18), (.84, 24, .1), (.3, 32, .12), (.7, 33, .14)):
            a, b = between(p, q, t, by), between(p, q, t + w, by)
            d.fill(polygon(a, b, down(b, 6), down(between(p, q, t + w * .15, by), 7)), stone, 0.55)
        edge, steps = [p, q], 7
        drops = (5, 11, 6, 13, 7, 10, 5, 5)
        edge = f"M{points(*down(p, -1))}L{points(*down(q, -1))}L{points(*down(q, drops[-1]))}"
        for i in range(steps, 0, -1):
            middle = between(p, q, (i - .5) / steps, drops[i - 1] + 7)
            edge += f"Q{points(*middle, *between(p, q, (i - 1) / steps, 5))}"
        d.fill(edge + "Z", moss)
    d.line("M" + points(*down(front, 8)) + "L" + points(*down(front, WALL - 2)), "#5a4436", 2.5, 0.5)
    d.save("land/cell_side_brown_rock")


def premium():
    d = tile_drawing()
    fill = d.define("top", '<linearGradient id="ID" x1="0" y1="1" x2="1" y2="0"><stop offset="0" stop-color="#d99a2b"/><stop offset="1" stop-color="#ffe28a"/></linearGradient>')
    d.fill(tile(0, 0, 1.007, 1.012), fill)
    d.fill(tile(.05, .08, .95, .92), "#fff6cf", 0.9)
    d.fill(tile(.085, .135, .915, .865), "#f3c65a")
    d.fill(tile(.085, .135, .915, .5), "#fff", 0.1)
    for a, b, size in ((.3, .35, 9), (.68, .65, 12), (.75, .3, 6)):
        d.sparkle(*on_tile(a, b), size, "#fffdf0")
    d.save("land/tile_premium")


def highlight(width, height):
    """White: whoever shows it gives the colour."""
    corners = [(-.5 * width, -.5 * height), (.5 * width, -.5 * height), (.5 * width, .5 * height), (-.5 * width, .5 * height)]

    def place(a, b):
        return (RIGHT[0] * a + BACK[0] * b, RIGHT[1] * a + BACK[1] * b)

    def rounded(inset):
        path = ""
        for i, corner in enumerate(corners):
            before, after = corners[i - 1], corners[(i + 1) % 4]

            def towards(other, by, corner=corner):
                dx, dy = other[0] - corner[0], other[1] - corner[1]
                length = abs(dx) + abs(dy)
                return (corner[0] + dx / length * by, corner[1] + dy / length * by)
            inner = (corner[0] * (1 - 2 * inset / width), corner[1] * (1 - 2 * inset / height))
            start, end = towards(before, .2), towards(after, .2)
            shrink = (lambda p: (p[0] * (1 - 2 * inset / width), p[1] * (1 - 2 * inset / height)))
            path += ("L" if path else "M") + points(*place(*shrink(start))) + "Q" + points(*place(*inner), *place(*shrink(end)))
        return path + "Z"

    reach = (place(.5 * width, -.5 * height)[0] + 6, -place(.5 * width, .5 * height)[1] + 6)
    d = Drawing(-reach[0], -reach[1], reach[0], reach[1])
    d.fill(rounded(.04), "#fff", 0.28)
    d.line(rounded(.045), "#fff", 11, 0.35)
    d.line(rounded(.045), "#fff", 5)
    d.save(f"land/highlight_{width}x{height}")


def highlight_circle():
    d = Drawing(-76, -40, 76, 40)
    d.fill(ellipse(0, 0, 66, 31), "#fff", 0.25)
    d.line(ellipse(0, 0, 66, 31), "#fff", 11, 0.35)
    d.line(ellipse(0, 0, 66, 31), "#fff", 5)
    d.save("land/highlight_circle")


def draw():
    wall()
    premium()
    for width, height in ((1, 1), (1, 2), (2, 1), (2, 2), (3, 2), (3, 3)):
        highlight(width, height)
    highlight_circle()
