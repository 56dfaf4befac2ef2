"""What covers a box: roofs and awnings."""
import math
from itertools import pairwise

from colors import lighter
from solids import between, outline, seen_from_above

EAVES = 4
THICK = 3
# Across a roof from its far eaves (-1) to its near ones (1), with the share of its rise.
SECTIONS = {
    "gable": [(-1, 0), (0, 1), (1, 0)],
    "gambrel": [(-1, 0), (-0.62, 0.68), (0, 1), (0.62, 0.68), (1, 0)],
    "barrel": [(-math.cos(math.pi * i / 8), math.sin(math.pi * i / 8)) for i in range(9)],
    "swoop": [(-1, 0), (-0.6, 0.2), (-0.25, 0.55), (0, 1), (0.25, 0.55), (0.6, 0.2), (1, 0)],
}


def ridged(drawing, box, section, axis, rise, roof, walls, trim, eaves):
    """The ridge runs along `axis`. `roof` and `walls` are a colour and a material; no walls leave the end open."""
    start, end, far, near = (box.x0, box.x1, box.y0, box.y1) if axis == "x" else (box.y0, box.y1, box.x0, box.x1)

    def at(along, across, z):
        return (along, across, z) if axis == "x" else (across, along, z)

    line = [((far + near) / 2 + share * ((near - far) / 2 + eaves), box.high + height * rise)
            for share, height in SECTIONS[section]]
    back, front = ([at(along, *point) for point in line] for along in (start - eaves, end + eaves))
    slopes = [[back[i + 1], front[i + 1], front[i], back[i]] for i in range(len(line) - 1)]

    for slope in slopes:
        if not seen_from_above(slope):
            drawing.face(slope, outline(roof[0]))
    if walls:
        under = [at(end, across, _height(line, across))
                 for across in (far, *(across for across, _ in line if far < across < near), near)]
        drawing.face([at(end, far, box.high), *under, at(end, near, box.high)], *walls)
        _shade(drawing, under, 10)
        _shade(drawing, [at(start, near, box.high), at(end, near, box.high)], 12)
    seen = [slope for slope in slopes if seen_from_above(slope)]
    for slope in seen:
        drawing.face(slope, *roof, lined=len(slopes) < 5)
    rim = [seen[0][2], *back[slopes.index(seen[0]):], front[-1]]
    drawing.stroke(rim, outline(roof[0]), 1.1)
    for edge in (front, [back[-1], front[-1]]):
        _board(drawing, edge, trim or roof[0])
    if section != "barrel":
        drawing.beam([back[len(line) // 2], front[len(line) // 2]], trim or lighter(roof[0]), 2)
    drawing.casters.append(back + front)


def hipped(drawing, box, rise, roof, flat, curl, eaves):
    """Slopes on all sides. `flat` is the share that is cut off its top; `curl` lifts its corners."""
    inset = (min(box.x1 - box.x0, box.y1 - box.y0) / 2 + eaves) * (1 - flat)
    low, high = box.corners(box.high, eaves), box.corners(box.high + rise, eaves - inset)

    def hip(corner):
        steps = [(between(low[corner], high[corner], i / 6), i / 6) for i in range(7)]
        return [(x, y, z + curl * ((1 - share) ** 4 - 2.4 * share * (1 - share))) for (x, y, z), share in steps]

    def edge(one, other):
        steps = [(between(low[one], low[other], i / 10), i / 5 - 1) for i in range(11)]
        return [(x, y, z + curl * share ** 4) for (x, y, z), share in steps]

    _, right, front, left = box.corners(box.high)
    _shade(drawing, [left, front, right], min(eaves + 8, box.high - box.low))
    for one, other in ((0, 3), (1, 0), (3, 2), (2, 1)):
        if seen_from_above([low[one], low[other], high[other], high[one]]):
            drawing.face(edge(one, other) + hip(other) + hip(one)[::-1], *roof)
    _board(drawing, edge(3, 2), roof[0])
    _board(drawing, edge(2, 1), roof[0])
    if flat:
        drawing.face(high, roof[0])
    for ridge in (hip(3), hip(1), [high[3], high[2], high[1]], hip(2)):
        drawing.beam(ridge, lighter(roof[0]), 1.5)
    drawing.casters.append(low + high)


def awning(drawing, box, side, start, end, z, colors, depth):
    count = 2 * round((end - start) / 13) + 1
    marks = [start + (end - start) * i / count for i in range(count + 1)]
    hem = z - depth * 0.45
    _shade(drawing, [box.on_wall(side, along, z) for along in (start, end)], depth + 12)
    for i, (one, other) in enumerate(pairwise(marks)):
        outer = [box.on_wall(side, along, hem, depth) for along in (one, other)]
        drawing.face([*outer, box.on_wall(side, other, z), box.on_wall(side, one, z)], colors[i % 2], lined=False)
        scallop = [box.on_wall(side, one + (other - one) * (1 - math.cos(turn)) / 2, hem - 2 - 2.6 * math.sin(turn),
                               depth) for turn in (math.pi * step / 6 for step in range(7))]
        drawing.face([outer[0], *scallop, outer[1]], colors[i % 2], lined=False)
        drawing.stroke([outer[0], *scallop, outer[1]], outline(colors[0]), 0.9)
    cloth = [box.on_wall(side, start, hem, depth), box.on_wall(side, start, z), box.on_wall(side, end, z),
             box.on_wall(side, end, hem, depth)]
    drawing.stroke(cloth, outline(colors[0]), 1.1)
    drawing.casters.append(cloth)


def _height(line, across):
    (a, za), (b, zb) = next(pair for pair in pairwise(line) if pair[0][0] <= across <= pair[1][0])
    return za + (zb - za) * (across - a) / (b - a)


def _lowered(edge, by):
    return edge + [(x, y, z - by) for x, y, z in reversed(edge)]


def _board(drawing, edge, color):
    drawing.face(_lowered(edge, THICK), color)


def _shade(drawing, edge, depth):
    """On the wall below an edge."""
    drawing.polygon(_lowered(edge, depth), "$wood-dark", extra='opacity="0.16"')
