"""Panels, buttons, bars and whatever else the interface is made of."""

import math

from creatures import head
from pen import Drawing, FAMILIES, ellipse, points, polygon, star

# light, face, side, outline
BUTTONS = {
    "green": ("#b4e86e", "#5cb338", "#347a2b", "#1f4d1f"),
    "blue": ("#9be0f7", "#3f97d6", "#2562a0", "#173f6b"),
    "red": ("#ffa592", "#e5543f", "#9a2433", "#5e1426"),
    "violet": ("#d3b8ff", "#9468e6", "#5f3cab", "#3f2480"),
    "gold": ("#fff0a0", "#f5b12f", "#b86f18", "#7a4510"),
    "grey": ("#dedad2", "#aaa498", "#77716a", "#45413c"),
}


def rectangle(x, y, width, height, radius):
    r = min(radius, width / 2, height / 2)
    return (f"M{points(x + r, y)}H{points(x + width - r)}Q{points(x + width, y, x + width, y + r)}V{points(y + height - r)}"
            f"Q{points(x + width, y + height, x + width - r, y + height)}H{points(x + r)}Q{points(x, y + height, x, y + height - r)}V{points(y + r)}Q{points(x, y, x + r, y)}Z")


def down(d, key, *colours):
    stops = "".join(f'<stop offset="{i / (len(colours) - 1):g}" stop-color="{colour}"/>' for i, colour in enumerate(colours))
    return d.define(key, f'<linearGradient id="ID" x1="0" y1="0" x2="0" y2="1">{stops}</linearGradient>')


def rounded(d, x, y, width, height, radius, fill, line=None, thick=4, opacity=1):
    edge = f' stroke="{line}" stroke-width="{thick}"' if line else ""
    faint = "" if opacity == 1 else f' opacity="{opacity}"'
    d.add(f'<rect x="{x:g}" y="{y:g}" width="{width:g}" height="{height:g}" rx="{radius:g}" fill="{fill}"{edge}{faint}/>')


def plate(d, x, y, width, height, radius, colours, edge=9):
    """A thick plate: its side shows below its face."""
    light, face, side, line = colours
    rounded(d, x, y, width, height, radius, side, line)
    rounded(d, x + 2, y + 2, width - 4, height - edge - 2, radius - 2, down(d, "face", light, face))
    rounded(d, x + 4.5, y + 4.5, width - 9, height - edge - 7, radius - 4, "none", "#fff", 2.5, .35)
    rounded(d, x + 13, y + 7, width - 26, 12, 6, "#fff", opacity=.35)


def buttons():
    for name, colours in BUTTONS.items():
        d = Drawing(0, 0, 96, 72)
        plate(d, 3, 3, 90, 66, 24, colours)
        d.save(f"ui/ui_button_{name}", "30 30 30 30")

        d = Drawing(0, 0, 80, 84)
        light, face, side, line = colours
        d.add(f'<ellipse cx="40" cy="43" rx="37" ry="38" fill="{side}" stroke="{line}" stroke-width="4"/>')
        d.add(f'<circle cx="40" cy="39" r="35" fill="{down(d, "face", light, face)}"/>')
        d.add('<circle cx="40" cy="39" r="32" fill="none" stroke="#fff" stroke-width="2.5" opacity=".35"/>')
        d.shine("M16 30Q22 14 40 12", 7, .4)
        d.save(f"ui/ui_round_{name}")


def headers():
    for name in ("red", "blue", "green", "violet", "gold"):
        colours = BUTTONS[name]
        d = Drawing(0, 0, 176, 84)
        for flip in ("", ' transform="translate(176 0) scale(-1 1)"'):
            d.add(f'<g{flip}>')
            d.add(f'<path d="M44 26H5L18 49 5 74H44Z" fill="{colours[2]}" stroke="{colours[3]}" stroke-width="4" stroke-linejoin="round"/>')
            d.add(f'<path d="M22 69 44 76V69Z" fill="{colours[3]}"/>')
            d.add("</g>")
        plate(d, 22, 3, 132, 66, 18, colours)
        d.save(f"ui/ui_header_{name}", "56 34 56 30")


def panels():
    d = Drawing(0, 0, 112, 112)
    rounded(d, 3, 7, 106, 103, 28, "#2a1a10", opacity=.35)
    rounded(d, 3, 3, 106, 101, 28, down(d, "frame", "#b87643", "#7e4a2a"), "#4a2a16")
    rounded(d, 7, 6.5, 98, 94, 24, "none", "#e0a468", 3, .8)
    rounded(d, 12, 12, 88, 83, 19, down(d, "paper", "#fff8e6", "#f7e2ba"), "#5b3419", 3)
    rounded(d, 15, 15, 82, 77, 16, "none", "#fff", 2.5, .6)
    d.save("ui/ui_panel", "36 36 36 36")

    # For rows and lists on paper.
    d = Drawing(0, 0, 64, 64)
    rounded(d, 2, 2, 60, 60, 16, "#ecd0a0", "#d3ab74", 3)
    rounded(d, 5, 7, 54, 54, 13, "#f3dcb2")
    d.save("ui/ui_inset", "20 20 20 20")

    d = Drawing(0, 0, 72, 76)
    rounded(d, 2, 5, 68, 69, 18, "#c9935a")
    rounded(d, 2, 2, 68, 68, 18, down(d, "card", "#fffdf5", "#fdeecb"), "#c9935a", 3)
    d.save("ui/ui_card", "22 24 22 22")

    d = Drawing(0, 0, 72, 76)
    rounded(d, 2, 5, 68, 69, 18, "#347a2b")
    rounded(d, 2, 2, 68, 68, 18, down(d, "card", "#f4ffe0", "#d3f2a8"), "#5cb338", 4)
    d.save("ui/ui_card_chosen", "22 24 22 22")

    d = Drawing(0, 0, 64, 64)
    rounded(d, 2, 2, 60, 60, 18, "#2c1f3d", "#1d1328", 3, .88)
    rounded(d, 5, 5, 54, 54, 15, "none", "#b9a6d9", 2, .5)
    d.save("ui/ui_tooltip", "22 22 22 22")

    # Behind the time left on the buttons of events.
    for name, fill in {"timer_BG_green": "#3f8f4f", "LiveEventToolTip": "#4a3b63"}.items():
        d = Drawing(0, 0, 64, 40)
        rounded(d, 2, 2, 60, 36, 16, fill, "#1d1328", 3, .92)
        d.save(f"ui/{name}", "20 18 20 18")

    d = Drawing(0, 0, 80, 96)
    d.add('<path d="M22 3H58Q77 3 77 22V54Q77 73 58 73H48Q42 88 25 92 33 82 31 73H22Q3 73 3 54V22Q3 3 22 3Z" fill="#fffdf5" stroke="#5a3418" stroke-width="4" stroke-linejoin="round"/>')
    d.save("ui/ui_speech", "50 46 24 24")

    d = Drawing(0, 0, 80, 60)
    d.add('<path d="M4 58V24Q4 4 24 4H56Q76 4 76 24V58Z" fill="#c08a58" stroke="#5b3419" stroke-width="4"/>')
    rounded(d, 11, 9, 58, 8, 4, "#fff", opacity=.25)
    d.save("ui/ui_tab", "26 8 26 26")
    d = Drawing(0, 0, 80, 60)
    d.add('<path d="M4 62V24Q4 4 24 4H56Q76 4 76 24V62" fill="#fff8e6" stroke="#5b3419" stroke-width="4"/>')
    d.save("ui/ui_tab_chosen", "26 8 26 26")


def bars():
    d = Drawing(0, 0, 96, 48)
    rounded(d, 3, 3, 90, 42, 21, "#3b2a4a", "#1d1328", 4, .82)
    rounded(d, 8, 6, 80, 10, 5, "#000", opacity=.18)
    d.save("ui/ui_bar", "23 22 23 22")
    for name, light, deep in (("", "#ffe98f", "#f2a52e"), ("_green", "#c9f27c", "#5cb338"), ("_blue", "#b0edff", "#3f97d6"), ("_red", "#ffb09e", "#e5543f"), ("_violet", "#dcc6ff", "#9468e6")):
        d = Drawing(0, 0, 96, 48)
        rounded(d, 6, 6, 84, 36, 18, down(d, "face", light, deep))
        rounded(d, 15, 10, 66, 8, 4, "#fff", opacity=.5)
        d.save(f"ui/ui_bar_fill{name}", "23 22 23 22")

    d = Drawing(0, 0, 56, 60)
    light, face, side, line = BUTTONS["gold"]
    d.add(f'<ellipse cx="28" cy="31" rx="25" ry="26" fill="{side}" stroke="{line}" stroke-width="4"/><circle cx="28" cy="28" r="23" fill="{down(d, "face", light, face)}"/>')
    d.shine("M14 24Q17 14 28 12", 5, .6)
    d.save("ui/ui_slider_knob")

    for name, track, edge, knob in (("on", BUTTONS["green"][1], BUTTONS["green"][3], 70), ("off", "#9a8f86", "#45413c", 30)):
        d = Drawing(0, 0, 100, 56)
        rounded(d, 3, 6, 94, 44, 22, track, edge)
        rounded(d, 10, 10, 80, 8, 4, "#000", opacity=.14)
        d.add(f'<circle cx="{knob}" cy="28" r="24" fill="{down(d, "knob", "#ffffff", "#e3dccf")}" stroke="{edge}" stroke-width="4"/>')
        d.save(f"ui/ui_toggle_{name}")

    d = Drawing(0, 0, 56, 56)
    rounded(d, 3, 3, 50, 50, 14, "#fffdf5", "#7e4a2a")
    rounded(d, 7, 7, 42, 8, 4, "#d3ab74", opacity=.5)
    d.save("ui/ui_checkbox")
    d = Drawing(0, 0, 56, 56)
    rounded(d, 3, 3, 50, 50, 14, "#fffdf5", "#7e4a2a")
    d.line("M15 29 25 39 42 17", "#1f4d1f", 12)
    d.line("M15 29 25 39 42 17", "#5cb338", 7)
    d.save("ui/ui_checkbox_on")

    d = Drawing(0, 0, 64, 56)
    rounded(d, 3, 3, 58, 50, 16, "#fffdf5", "#b98a57", 3.5)
    rounded(d, 9, 6, 46, 6, 3, "#d3ab74", opacity=.4)
    d.save("ui/ui_input", "20 20 20 20")


def marks():
    d = Drawing(0, 0, 44, 44)
    d.add(f'<circle cx="22" cy="22" r="19" fill="{down(d, "face", "#ff7d6b", "#d6322f")}" stroke="#fff" stroke-width="4"/>')
    d.save("ui/ui_badge", "20 20 20 20")

    d = Drawing(0, 0, 64, 68)
    d.add(f'<ellipse cx="32" cy="35" rx="28" ry="29" fill="{BUTTONS["red"][2]}" stroke="{BUTTONS["red"][3]}" stroke-width="4"/>')
    d.add(f'<circle cx="32" cy="32" r="26" fill="{down(d, "face", *BUTTONS["red"][:2])}"/>')
    d.line("M23 23 41 41M41 23 23 41", BUTTONS["red"][3], 13)
    d.line("M23 23 41 41M41 23 23 41", "#fff", 7.5)
    d.save("ui/ui_close")

    # Plump, with a softer star inside.
    def layer(size, width, fill):
        return (f'<path d="{star(40, 41.5, 30 * size, 17.5 * size)}" fill="{fill}" stroke="{fill}" stroke-width="{width}" '
                f'stroke-linejoin="round"/>')

    d = Drawing(0, 0, 80, 80)
    rim = FAMILIES["gold"][3]
    d.add(layer(1, 16, rim)).add(layer(1, 8.5, "#ffc233"))
    d.add(f'<clipPath id="low"><path d="M0 44Q40 58 80 40V80H0Z"/></clipPath><g clip-path="url(#low)">{layer(1, 8.5, "#f09a20")}</g>')
    d.add(layer(.74, 7, "#ffd656"))
    d.shine("M19 33.5Q26 33 30 30.5Q33.5 28 36 20", 5, .9)
    d.fill(ellipse(38.5, 13.5, 2.6), "#fff", .9)
    d.save("ui/ui_star")
    d = Drawing(0, 0, 80, 80)
    d.add(layer(1, 16, "#54423a")).add(layer(1, 8.5, "#7b6860")).add(layer(.78, 7, "#92807a"))
    d.save("ui/ui_star_empty")

    for name, turn in (("right", 0), ("down", 90), ("left", 180), ("up", 270)):
        d = Drawing(0, 0, 64, 64)
        arrow = "M10 24H30V12L54 32 30 52V40H10Z"
        d.add(f'<g transform="rotate({turn} 32 32)">')
        d.add(f'<path d="{arrow}" fill="#fff" stroke="#5a3418" stroke-width="11" stroke-linejoin="round"/><path d="{arrow}" fill="#fff" stroke="#fff" stroke-width="3" stroke-linejoin="round"/></g>')
        d.save(f"ui/ui_arrow_{name}")

    # Hides what isn't known yet.
    d = Drawing(0, 0, 120, 136)
    d.body("M46 26V14Q46 8 52 8H68Q74 8 74 14V26Z", "gold", "down", 4, depth=4)
    d.line("M54 8Q54 2 60 2T66 8", "gold", 4)
    d.body(ellipse(60, 76, 52), "violet", depth=9)
    d.shine("M22 68Q24 42 48 34", 8, .75)
    d.fill(ellipse(92, 104, 5), "#fff", .6)
    mark = "M44 62Q44 48 60 48T76 62Q76 72 60 78V86M60 102V102.5"
    d.line(mark, "violet", 20).line(mark, "#fff", 11)
    d.save("ui/ui_bauble")

    # Plain white: whoever uses it gives colour and opacity.
    d = Drawing(0, 0, 16, 16)
    d.add('<rect width="16" height="16" fill="#fff"/>')
    d.save("ui/ui_white")
    d = Drawing(0, 0, 48, 48)
    rounded(d, 0, 0, 48, 48, 16, "#fff")
    d.save("ui/ui_white_round", "18 18 18 18")
    d = Drawing(0, 0, 64, 64)
    rounded(d, 3, 3, 58, 58, 18, "none", "#fff", 6)
    d.save("ui/ui_frame", "24 24 24 24")


def glyph(name, path, width=9, fill=False):
    """White with a dark edge, for coloured buttons."""
    d = Drawing(0, 0, 64, 64)
    inside = "#fff" if fill else "none"
    d.add(f'<g fill="{inside}" stroke-linecap="round" stroke-linejoin="round"><path d="{path}" stroke="#3a2418" stroke-width="{width + 7}"/><path d="{path}" stroke="#fff" stroke-width="{width}"/></g>')
    d.save(f"icons/icon_{name}")


def gear(radius, teeth=8):
    corners = []
    for i in range(teeth):
        middle = 2 * math.pi * i / teeth
        for offset, reach in ((-.3, .78), (-.2, 1), (.2, 1), (.3, .78)):
            corners.append((32 + radius * reach * math.cos(middle + offset), 32 + radius * reach * math.sin(middle + offset)))
    return polygon(*corners)


def icon(name, draw):
    d = Drawing(0, 0, 64, 64)
    draw(d)
    d.save(f"icons/icon_{name}")


def icons():
    glyph("plus", "M32 14V50M14 32H50")
    glyph("minus", "M14 32H50")
    glyph("check", "M13 34 26 47 51 18")
    glyph("cross", "M17 17 47 47M47 17 17 47")
    glyph("info", "M32 30V48M32 16V16.5")
    glyph("question", "M22 23Q22 13 32 13T42 23Q42 30 32 34V38M32 50V50.5", 8)
    glyph("play", "M22 14 48 32 22 50Z", 5, True)
    glyph("pause", "M22 16V48M42 16V48", 10)
    glyph("back", "M46 32H18M30 18 16 32 30 46")
    glyph("refresh", "M47 24A18 18 0 1 0 50 36M48 12V25H35", 7)
    glyph("search", "M28 12A15 15 0 1 0 28 42 15 15 0 1 0 28 12ZM39 39 51 51", 7)
    glyph("edit", "M14 50 18 36 42 12 52 22 28 46Z", 4, True)

    def settings(d):
        d.body(gear(27), "stone", depth=4)
        d.body(ellipse(32, 32, 9), "night", depth=0, shade=0, stroke=FAMILIES["stone"][3])
        d.shine("M17 27Q20 18 28 16", 4, .8)
    icon("settings", settings)

    def map_(d):
        d.body("M6 16 23 9 41 16 58 9V48L41 55 23 48 6 55Z", "cream", depth=3)
        d.line("M23 10V47M41 17V54", "cream", 3, .35)
        d.line("M14 42Q20 30 30 34T46 24", "#e5543f", 4.5)
        d.line("M42 20 50 28M50 20 42 28", "#e5543f", 4.5)
    icon("map", map_)

    def shop(d):
        d.body("M10 28H54V56H10Z", "wood", "down", depth=3)
        d.body("M16 36H30V56H16Z", "night", depth=0, shade=0, outline=3.5)
        d.body("M36 36H49V47H36Z", "water", depth=2, outline=3.5)
        d.body("M10 8H54L60 26Q56 33 50 30 44 36 38 30 32 36 26 30 20 36 14 30 8 33 4 26Z", "crimson", "down", depth=2)
        d.fill("M20 10H28L26 30Q20 34 15 29ZM37 10H45L50 29Q43 34 38 30Z", "#fff6df")
    icon("shop", shop)

    def camp(d):
        d.body("M32 8 60 54H4Z", "leaf", depth=5)
        d.body("M32 24 44 54H20Z", "night", depth=0, shade=0, outline=3.5)
        d.line("M32 8V3", "leaf", 4)
        d.fill("M32 2 46 6 32 11Z", "#e5543f")
        d.shine("M25 27 18 39", 4, .7)
    icon("camp", camp)

    def book(d):
        d.body("M32 16Q20 8 5 12V50Q20 46 32 54Z", "cream", depth=2)
        d.body("M32 16Q44 8 59 12V50Q44 46 32 54Z", "cream", depth=3)
        d.line("M12 22Q19 20 26 24M12 31Q19 29 26 33M38 24Q45 20 52 22M38 33Q45 29 52 31", "#c98a4b", 3.5)
        d.line("M5 54Q20 50 32 58 44 50 59 54", "crimson", 6)
    icon("book", book)

    def trash(d):
        d.body("M13 20H51L47 57H17Z", "stone", "right", depth=3)
        d.line("M25 29 26 48M39 29 38 48", "stone", 4, .6)
        d.body("M9 12H55V21H9Z", "stone", "right", depth=2)
        d.body("M25 6H39V12H25Z", "stone", depth=0, shade=0)
    icon("trash", trash)

    def sell(d):
        d.body("M6 30 30 6H56V32L32 58Z", "leaf", depth=4)
        d.body(ellipse(46, 17, 5), "cream", depth=0, shade=0, outline=3.5, stroke=FAMILIES["leaf"][3])
        d.body(ellipse(29, 34, 10), "gold", depth=2, outline=3.5)
    icon("sell", sell)

    def lock(d):
        d.line("M20 30V20Q20 8 32 8T44 20V30", "stone", 13)
        d.line("M20 30V20Q20 8 32 8T44 20V30", "#b3bec9", 5)
        d.body("M11 28H53V57H11Z", "gold", depth=4)
        d.fill(ellipse(32, 39, 4.5), "#7a4510")
        d.line("M32 40V48", "gold", 5)
    icon("lock", lock)

    def home(d):
        d.body("M13 28H51V57H13Z", "cream", "down", depth=3)
        d.body("M26 38H39V57H26Z", "wood", depth=0, shade=0, outline=3.5)
        d.body("M32 5 61 32H3Z", "crimson", depth=4)
        d.shine("M26 17 16 26", 4, .6)
    icon("home", home)

    def note(d):
        for width, colour in ((13, "#3f2480"), (5.5, "#a67af0")):
            d.line("M24 46V14L50 9V40", colour, width)
        d.body(ellipse(17, 47, 10, 8), "violet", depth=2)
        d.body(ellipse(43, 42, 10, 8), "violet", depth=2)
    icon("music", note)

    def sound(d):
        d.body("M6 24H18L34 10V54L18 40H6Z", "water", depth=3)
        d.line("M42 24Q48 32 42 40M49 16Q60 32 49 48", "water", 5)
    icon("sound", sound)

    def friends(d):
        for x, y, family in ((44, 4, "water"), (20, 6, "crimson")):
            d.body(f"M{points(x - 17, y + 50)}Q{points(x - 17, y + 28, x, y + 28)}T{points(x + 17, y + 50)}Z", family, depth=3)
            d.body(ellipse(x, y + 18, 11), "cream", depth=2)
    icon("friends", friends)

    def mail(d):
        d.body("M5 13H59V52H5Z", "cream", "down", depth=3)
        d.line("M7 16 32 36 57 16", "cream", 4.5)
        d.body(ellipse(32, 36, 7), "crimson", depth=2, outline=3.5)
    icon("mail", mail)

    def gift(d):
        d.body("M9 28H55V58H9Z", "violet", "down", depth=3)
        d.body("M5 18H59V30H5Z", "violet", depth=2)
        d.body("M26 18H38V58H26Z", "gold", "right", depth=0, shade=0, outline=3.5)
        d.line("M32 17Q12 18 16 8 22 2 32 17 42 2 48 8 52 18 32 17Z", "gold", 9)
        d.line("M32 17Q12 18 16 8 22 2 32 17 42 2 48 8 52 18 32 17Z", "#f7c23c", 3.5)
    icon("gift", gift)

    def clock(d):
        d.body(ellipse(32, 32, 27), "gold", depth=4)
        d.body(ellipse(32, 32, 19), "white", depth=0, shade=0, outline=3.5, stroke=FAMILIES["gold"][3])
        d.line("M32 20V32L41 37", "#5a3418", 5)
    icon("clock", clock)

    def video(d):
        d.body("M5 14H59V50H5Z", "night", "down", depth=3)
        for y in (18, 41):
            for x in (10, 22, 34, 46):
                d.fill(f"M{x} {y}h8v5h-8Z", "#fff")
        d.fill("M26 26 40 32 26 38Z", "#ffc933")
        d.line("M26 26 40 32 26 38Z", "#ffc933", 3)
    icon("video", video)

    def quest(d):
        d.body("M14 10H50V54H14Z", "cream", depth=3)
        d.body("M8 6H56Q60 12 56 17H8Q4 12 8 6ZM8 48H56Q60 54 56 59H8Q4 54 8 48Z", "wood", "right", depth=2)
        d.line("M22 25 26 29 32 22M22 38 26 42 32 35M38 26H43M38 39H43", "#5cb338", 4)
    icon("quest", quest)

    def trophy(d):
        d.line("M14 14Q4 14 7 24T20 34M50 14Q60 14 57 24T44 34", "gold", 9)
        d.line("M14 14Q4 14 7 24T20 34M50 14Q60 14 57 24T44 34", "#f7c23c", 3.5)
        d.body("M14 7H50Q51 36 36 40V48H46V58H18V48H28V40Q13 36 14 7Z", "gold", "slant", depth=3)
        d.fill(star(32, 23, 9, 4.5), "#fff3b0")
    icon("trophy", trophy)

    # Neither gold nor a cup: it hangs under the chalices.
    def score(d):
        d.body("M20 36 12 58 22 54 29 60 33 42ZM44 36 52 58 42 54 35 60 31 42Z", "crimson", depth=2)
        d.body(star(32, 25, 23, 18.5, 10), "violet", depth=3)
        d.body(ellipse(32, 25, 12.5), "cream", depth=0, shade=0, outline=3.5, stroke=FAMILIES["violet"][3])
        d.fill(star(32, 25, 10, 5), FAMILIES["violet"][2])
    icon("score", score)

    def hammer(d):
        d.line("M40 28 14 54", "wood", 13)
        d.line("M40 28 14 54", "#94593a", 5.5)
        d.body("M24 14 36 4 60 26 50 38 41 30 34 32Z", "stone", depth=4)
    icon("build", hammer)

    def battery(d):
        d.body("M8 18H50V48H8Z", "stone", depth=3)
        d.body("M50 26H58V40H50Z", "stone", depth=0, shade=0)
        d.body("M14 24H34V42H14Z", "leaf", "down", depth=0, shade=0, outline=3)
    icon("battery", battery)

    def chart(d):
        for x, top, family in ((8, 34, "crimson"), (25, 22, "gold"), (42, 8, "leaf")):
            d.body(f"M{x} {top}H{x + 13}V56H{x}Z", family, "right", depth=2)
    icon("chart", chart)

    def copies(d):
        d.body("M8 6H42V46H8Z", "cream", depth=2)
        d.body("M22 18H56V58H22Z", "cream", depth=3)
        d.line("M30 30H48M30 39H48M30 48H41", "#c98a4b", 4)
    icon("copy", copies)

    def heart(d):
        d.body("M32 57C2 36 4 10 20 9 28 8 32 18 32 18S36 8 44 9C60 10 62 36 32 57Z", "crimson", depth=4)
        d.shine("M14 26Q14 18 21 16", 5, .8)
    icon("heart", heart)

    def egg(d):
        d.body("M32 5C46 5 54 28 54 40 54 52 44 59 32 59S10 52 10 40C10 28 18 5 32 5Z", "crimson", depth=5)
        d.line("M14 42q6-7 12 0t12 0 12 0", "#ffc46b", 6)
        d.shine("M20 23Q22 15 28 13", 5, .8)
    icon("egg", egg)

    def dragon(d):
        head(d, 27, 38, 20, "crimson", 13, .75)
    icon("dragon", dragon)


def currencies():
    def coin(d):
        d.body(ellipse(33.5, 33, 27.5), "gold", "down", depth=0, shade=0, outline=4)
        d.body(ellipse(31, 31, 27), "gold", depth=4, outline=4)
        d.line(ellipse(31, 31, 19), "#c67d1c", 3.5, .9)
        d.fill(star(31, 32, 13.5, 6.8), "#fff3b0")
        d.line(star(31, 32, 13.5, 6.8), "#c67d1c", 2)
        d.shine("M9 27Q12 14 24 9", 4.5, .85)
    icon("coin", coin)

    def piggy_bank(d):  # play money
        d.body(ellipse(29, 11, 8), "gold", depth=2, outline=4)
        for x in (14, 36):
            d.body(f"M{x} 44H{x + 10}V59H{x}Z", "rose", depth=2, outline=4)
        d.line("M7 34Q1 33 3 26", "rose", 4)
        d.body("M38 19 51 9 52 26Z", "rose", depth=2, outline=4)
        d.body(ellipse(30, 36, 24, 18.5), "rose", depth=5, outline=4)
        d.body(ellipse(53, 37, 7, 8.5), "rose", depth=2, outline=4)
        d.line("M21 22H36", "rose", 4.5)
        d.fill(ellipse(42, 31, 3), FAMILIES["rose"][3])
        d.shine("M12 33Q14 27 20 25", 4, .85)
    icon("piggy_bank", piggy_bank)

    def gem(d):
        d.fill("M18 7H46L61 25 32 59 3 25Z", "#4cc9e8")
        for path, colour in (("M18 7 24 25H40L46 7Z", "#dcfaff"), ("M3 25H24L32 59Z", "#36a8d0"), ("M24 25H40L32 59Z", "#74def3"),
                             ("M40 25H61L32 59Z", "#2586b4"), ("M18 7 3 25H24Z", "#97edfa"), ("M46 7 61 25H40Z", "#49b9dc")):
            d.fill(path, colour)
        d.line("M18 7H46L61 25 32 59 3 25Z", "water", 4)
        d.shine("M21 12H34", 4, .95)
    icon("gem", gem)

    def chalice(d):
        d.body("M11 10H53Q55 37 37 41V49H48V59H16V49H27V41Q9 37 11 10Z", "gold", "slant", depth=4, outline=4)
        d.body(ellipse(32, 12, 21, 7), "water", depth=0, shade=0, outline=4, stroke=FAMILIES["gold"][3])
        d.shine("M18 23Q19 31 25 35", 4, .8)
    icon("chalice", chalice)

    def stone(d):
        d.body(polygon((6, 46), (12, 24), (30, 9), (48, 16), (59, 38), (52, 55), (18, 57)), "stone", depth=6)
        d.line("M30 11 34 28 14 36M34 28 50 36", "stone", 3, .4)
        d.shine("M17 29 28 18", 5, .85)
    icon("stone", stone)

    def dust(d):
        d.body("M24 16Q4 30 7 46T32 59 57 46 40 16Z", "rose", depth=5)
        d.body("M20 8Q32 14 44 8L40 19H24Z", "rose", depth=2)
        d.line("M22 18H42", "#f7c23c", 5)
        for x, y, size in ((32, 38, 12), (46, 29, 6), (17, 47, 5)):
            d.sparkle(x, y, size, "#fff7c9")
    icon("dust", dust)

    def power(d):
        d.body("M33 3C36 16 55 22 55 41 55 53 45 61 32 61S9 53 9 41C9 29 18 26 19 14 25 17 27 22 27 26 32 20 34 12 33 3Z", "crimson", depth=5)
        d.body("M33 29C35 36 44 39 44 47 44 54 39 57 32 57S20 54 20 47C20 41 26 39 27 34 30 36 32 34 33 29Z", "gold", depth=2, outline=0)
        d.shine("M16 41Q16 36 19 33", 4, .7)
    icon("dragon_power", power)


def draw():
    buttons()
    headers()
    panels()
    bars()
    marks()
    icons()
    currencies()
