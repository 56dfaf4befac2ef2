"""What no carpenter made: trunks, crowns, stones and pools, in the light of solids.py. Each is a little irregular, and
always in the same way for the same numbers."""
import math
import random
from itertools import pairwise

from colors import lighter, mixed
from solids import outline, project

COOL = "#1f5c46"    # what the shaded side of leaves tends to
SUNNY = "#eaf58c"
GOLDEN_ANGLE = 2.39996


def trunk(drawing, foot, width, high, color):
    x, y = project(foot)
    half = width / 2
    path = (f"M{x - 1.9 * half} {y}Q{x - half} {y - 2} {x - 0.8 * half} {y - high}H{x + 0.8 * half}"
            f"Q{x + half} {y - 2} {x + 1.9 * half} {y}Q{x + half} {y + 0.6 * half} {x + 0.4 * half} {y + 0.4 * half}"
            f"Q{x} {y + 1.1 * half} {x - 0.6 * half} {y + 0.4 * half}Z")
    drawing.svg.append(f'<path d="{path}" fill="{color}" stroke="{outline(color)}"/>'
                       f'<path d="{path}" fill="url(#drum-light)"/>')
    drawing.reach += [(x - width, y + half), (x + width, y - high)]
    drawing.casters.append(_ring(foot, half) + _ring((*foot[:2], high), half))


def crown(drawing, middle, wide, high, color):
    """Bunches of leaves, the upper ones lying on the lower."""
    chance = random.Random(f"{middle} {wide}")
    x, y = project(middle)
    shaded = mixed(color, COOL, 0.38)
    rim = _scallops(x, y, wide * 0.92, high * 0.92, chance)
    drawing.svg.append(f'<path d="{rim}" fill="{shaded}" stroke="{outline(shaded)}"/>')
    bunches = ((0.36, 0.12, 0.44, -0.14), (-0.08, 0.3, 0.42, -0.1), (-0.44, 0.06, 0.42, 0), (0.22, -0.36, 0.46, 0),
               (-0.2, -0.34, 0.5, 0.14), (-0.3, -0.48, 0.26, 0.42))
    for right, down, size, light in bunches:
        fill = mixed(color, SUNNY if light > 0 else COOL, abs(light))
        path = _scallops(x + right * wide, y + down * high, size * wide, size * high * 0.9, chance)
        drawing.svg.append(f'<path d="{path}" fill="{fill}"/>')
    for place in spread(middle, wide, high, round(wide / 3.5), turn=1):
        u, v = project(place)
        tone = mixed(color, SUNNY, 0.6) if u - x + v - y < 0 else shaded
        drawing.svg.append(f'<path d="M{u - 2:.1f} {v:.1f}q2 2.4 4 0" fill="none" stroke="{tone}"/>')
    drawing.reach += [(x - wide - 2, y - high - 2), (x + wide + 2, y + high + 2)]
    drawing.casters.append(_ring((*middle[:2], middle[2] * 0.8), wide * 0.62))


def spread(middle, wide, high, count, turn=0):
    """Places evenly over what is seen of a crown, like the seeds of a sunflower."""
    for i in range(count):
        far, angle = 0.8 * math.sqrt((i + 0.5) / count), i * GOLDEN_ANGLE + turn
        right = wide * far * math.cos(angle) / 2
        yield middle[0] + right, middle[1] - right, middle[2] + high * far * math.sin(angle)


def needles(drawing, foot, high, wide, tiers, color):
    x, y = project(foot)
    shaded = mixed(color, COOL, 0.45)
    for tier in range(tiers):
        half = wide * (1 - 0.68 * tier / (tiers - 1))
        hem = y - high * 0.74 * tier / (tiers - 1)
        tip = max(y - high, hem - high * 0.44)
        points = [(x + half * i / 2, hem + half * 0.3 * math.sqrt(1 - (i / 2) ** 2)) for i in range(-2, 3)]
        curves = [f"Q{(a + c) / 2:.1f} {(b + d) / 2 + half * 0.24:.1f} {c:.1f} {d:.1f}"
                  for (a, b), (c, d) in pairwise(points)]
        waist = (tip + 2 * hem) / 3
        left = f"M{x} {tip:.1f}Q{x - half * 0.45:.1f} {waist:.1f} {x - half:.1f} {hem:.1f}"
        whole = f"{left}{''.join(curves)}Q{x + half * 0.45:.1f} {waist:.1f} {x} {tip:.1f}Z"
        drawing.svg.append(f'<path d="{whole}" fill="{shaded}"/><path d="{left}{"".join(curves[:3])}Z" fill="{color}"/>'
                           f'<path d="{left}{curves[0]}Z" fill="{mixed(color, SUNNY, 0.3)}"/>'
                           f'<path d="{whole}" fill="none" stroke="{outline(shaded)}"/>')
    drawing.reach += [(x - wide - 1, y - high - 1), (x + wide + 1, y + wide / 2)]
    drawing.casters.append(_ring(foot, wide * 0.62) + [(*foot[:2], foot[2] + high * 1.2)])


def stone(drawing, foot, wide, high, color):
    chance = random.Random(f"{foot} {wide}")
    sides, start = 7, chance.random()
    turns = [math.tau * (i + start + chance.uniform(-0.2, 0.2)) / sides for i in range(sides)]

    def ring(reach, z, uneven):
        return [(foot[0] + far * math.cos(turn), foot[1] + far * math.sin(turn), z * chance.uniform(1 - uneven, 1))
                for turn in turns for far in [reach * wide * chance.uniform(0.62, 0.74)]]

    rings = [ring(0.95, 0, 0), ring(1, high * 0.55, 0.3), ring(0.52, high, 0.14)]
    faces = [[low[i - 1], low[i], upper[i], upper[i - 1]] for low, upper in pairwise(rings) for i in range(sides)]
    for face in faces:
        drawing.polygon(face, "none", outline(color), 'stroke-width="3"')
    for face in sorted(faces, key=lambda face: sum(map(sum, face))) + [rings[-1]]:
        drawing.face(face, color, lined=False)
    drawing.casters.append(rings[0] + rings[1] + rings[2])


def pool(drawing, middle, wide, color, rim):
    chance = random.Random(f"{middle} {wide}")
    x, y = project(middle)
    points = [(far * math.cos(math.tau * i / 9), far * math.sin(math.tau * i / 9) / 2)
              for i in range(9) for far in [wide * chance.uniform(0.78, 1.1)]]
    halfway = [((a + c) / 2, (b + d) / 2) for (a, b), (c, d) in pairwise([*points, points[0]])]
    path = "M{:.1f} {:.1f}".format(*halfway[-1]) + "".join(
        f"Q{a:.1f} {b:.1f} {c:.1f} {d:.1f}" for (a, b), (c, d) in zip(points, halfway))
    drawing.svg.append(
        f'<g transform="translate({x} {y})">'
        f'<path d="{path}" fill="{rim}" stroke="{rim}" stroke-width="9" opacity="0.35"/>'
        f'<path d="{path}" fill="{mixed(color, COOL, 0.25)}" stroke="{rim}" stroke-width="3"/>'
        f'<path d="{path}" fill="{color}" transform="translate(0.5 1) scale(0.9 0.82)"/>'
        f'<path d="M{-wide * 0.45} 0h{wide * 0.3}m3 0h2M0 {wide * 0.16}h{wide * 0.25}" '
        f'stroke="{lighter(lighter(color))}" stroke-width="1.5"/></g>')
    drawing.reach += [(x - wide - 6, y - wide / 2 - 6), (x + wide + 6, y + wide / 2 + 6)]


def _scallops(x, y, wide, high, chance):
    count = max(6, round(math.sqrt(wide) * 2.3))
    points = [(x + wide * far * math.cos(turn), y + high * far * math.sin(turn)) for i in range(count)
              for turn, far in [(math.tau * (i + chance.uniform(-0.2, 0.2)) / count, chance.uniform(0.93, 1.03))]]
    return "M{:.1f} {:.1f}".format(*points[0]) + "".join(
        "A{0:.1f} {0:.1f} 0 0 1 {1:.1f} {2:.1f}".format(math.dist(start, end) * 0.6, *end)
        for start, end in pairwise([*points, points[0]])) + "Z"


def _ring(middle, radius):
    x, y, z = middle
    return [(x + radius * math.cos(math.tau * i / 12), y + radius * math.sin(math.tau * i / 12), z) for i in range(12)]
