"""Bits that fly when something happens. White ones take the colour of whoever shows them."""

import math

from pen import Drawing, ellipse, points, polygon, star


def soft(d, radius, *stops):
    text = "".join(f'<stop offset="{at}" stop-color="#fff" stop-opacity="{opacity}"/>' for at, opacity in stops)
    fill = d.define("soft", f'<radialGradient id="ID">{text}</radialGradient>')
    d.add(f'<circle cx="{radius}" cy="{radius}" r="{radius}" fill="{fill}"/>')


def draw():
    d = Drawing(0, 0, 64, 64)
    soft(d, 32, (0, 1), (.35, .75), (1, 0))
    d.save("effects/fx_glow")

    d = Drawing(0, 0, 32, 32)
    d.fill(ellipse(16, 16, 14), "#fff")
    d.save("effects/fx_dot")

    d = Drawing(0, 0, 48, 48)
    d.add('<circle cx="24" cy="24" r="20" fill="#fff" opacity=".22"/><circle cx="24" cy="24" r="20" fill="none" stroke="#fff" stroke-width="3.5"/>')
    d.shine("M11 22Q12 13 21 11", 4)
    d.save("effects/fx_bubble")

    d = Drawing(0, 0, 48, 48)
    d.add(f'<path d="{star(24, 25.5, 20, 9.8)}" fill="#fff" stroke="#fff" stroke-width="4" stroke-linejoin="round"/>')
    d.save("effects/fx_star")

    d = Drawing(0, 0, 48, 48)
    d.sparkle(24, 24, 23, opacity=1)
    d.save("effects/fx_spark")

    d = Drawing(0, 0, 40, 48)
    d.fill("M20 46C2 34 2 14 20 2 38 14 38 34 20 46Z", "#fff")
    d.fill("M20 44C24 32 24 16 20 6 30 16 31 32 20 44Z", "#000", .12)
    d.save("effects/fx_leaf")

    d = Drawing(0, 0, 40, 40)
    d.fill("M20 38C4 34 0 14 10 5 16 0 20 8 20 8S24 0 30 5C40 14 36 34 20 38Z", "#fff")
    d.fill("M20 36C28 30 30 18 28 9 36 16 32 32 20 36Z", "#000", .1)
    d.save("effects/fx_petal")

    d = Drawing(0, 0, 32, 32)
    d.fill(polygon((6, 10), (20, 3), (29, 15), (22, 29), (7, 25)), "#fff")
    d.fill(polygon((20, 3), (29, 15), (22, 29), (17, 16)), "#000", .15)
    d.save("effects/fx_chip")

    d = Drawing(0, 0, 96, 96)
    d.fill(ellipse(36, 54, 26) + ellipse(60, 52, 24) + ellipse(48, 36, 25), "#fff", .9)
    d.save("effects/fx_puff")

    d = Drawing(0, 0, 128, 128)
    d.add('<circle cx="64" cy="64" r="54" fill="none" stroke="#fff" stroke-width="14" opacity=".3"/><circle cx="64" cy="64" r="54" fill="none" stroke="#fff" stroke-width="6"/>')
    d.save("effects/fx_ring")

    # Turns slowly behind whatever was won.
    d = Drawing(0, 0, 320, 320)
    fill = d.define("rays", '<radialGradient id="ID" gradientUnits="userSpaceOnUse" cx="160" cy="160" r="158"><stop offset="0" stop-color="#fff" stop-opacity=".9"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>')
    rays = ""
    for i in range(12):
        a, b = 2 * math.pi * i / 12, 2 * math.pi * (i + .5) / 12
        rays += f"M160 160L{points(160 + 158 * math.cos(a), 160 + 158 * math.sin(a))}L{points(160 + 158 * math.cos(b), 160 + 158 * math.sin(b))}Z"
    d.fill(rays, fill)
    d.save("effects/fx_rays")

    d = Drawing(0, 0, 64, 24)
    fill = d.define("ground", '<radialGradient id="ID"><stop offset="0" stop-color="#1d2b1a" stop-opacity=".45"/><stop offset="1" stop-color="#1d2b1a" stop-opacity="0"/></radialGradient>')
    d.add(f'<ellipse cx="32" cy="12" rx="32" ry="12" fill="{fill}"/>')
    d.save("effects/fx_shadow")
