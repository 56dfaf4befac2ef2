"""Boxes with soft edges: cushions, mattresses, soap, loaves."""
import math
from itertools import pairwise

from solids import LIGHT, lit, outline, project

TURNS = [(corner, 90 * corner + 30 * step) for corner in range(4) for step in range(4)]


def draw(drawing, box, color, edge):
    """`edge` is how far its edges are rounded."""
    edge = min(edge, (box.high - box.low) / 2, (box.x1 - box.x0) / 2, (box.y1 - box.y0) / 2)
    tilts = [-60, -20, 0, 0, 25, 50, 75]
    rings = [[_place(box, edge, corner, turn, tilt, upper=i > 2) for corner, turn in TURNS]
             for i, tilt in enumerate(tilts)]
    drawing.outline([place for ring in rings for place in ring], outline(color))
    for (low, high), tilt in zip(pairwise(rings), ((a + b) / 2 for a, b in pairwise(tilts))):
        for i, (_, turn) in enumerate(TURNS):
            after = TURNS[(i + 1) % len(TURNS)][1] + 360 * (i + 1 == len(TURNS))
            direction = _direction((turn + after) / 2, tilt)
            if sum(direction) > 0:
                j = (i + 1) % len(TURNS)
                drawing.strip([low[i], low[j], high[j], high[i]], _tone(color, direction))
    drawing.strip(rings[-1], _tone(color, (0, 0, 1)))
    drawing.casters.append(box.corners(box.low) + box.corners(box.high))


def _place(box, edge, corner, turn, tilt, upper):
    dx, dy, dz = _direction(turn, tilt)
    x = (box.x1 - edge if corner in (0, 3) else box.x0 + edge) + edge * dx
    y = (box.y1 - edge if corner in (0, 1) else box.y0 + edge) + edge * dy
    return x, y, (box.high - edge if upper else box.low + edge) + edge * dz


def _direction(turn, tilt):
    turn, tilt = math.radians(turn), math.radians(tilt)
    return math.cos(turn) * math.cos(tilt), math.sin(turn) * math.cos(tilt), math.sin(tilt)


def _tone(color, direction):
    return lit(color, round(sum(a * b for a, b in zip(direction, LIGHT)), 2))
