"""Outlines drawn from the front, with round light on them: for what no lathe turns, such as a carrot or a glove.

A point is right:up from the thing's place. A third number tells how round the outline is there, from 0, a corner, to 1.
"""
import math
from itertools import pairwise

from solids import outline, project

REACH = 0.38  # of a curve's handles, as a share of the way to the next point; it makes four points a circle


def mirrored(points):
    """The whole of an outline from its right half, given from top to bottom."""
    return [*points, *((-x, *rest) for x, *rest in reversed(points) if x)]


def form(drawing, place, points, color, line=True, light="ball"):
    path = _curve(drawing, place, points, closed=True)
    drawing.svg.append(f'<path d="{path}" fill="{color}" stroke="{outline(color) if line else "none"}"/>')
    if light:
        drawing.svg.append(f'<path d="{path}" fill="url(#{light}-light)"/>')


def line(drawing, place, points, color, width):
    """Something long and round, such as a stalk or a handle."""
    path = _curve(drawing, place, points, closed=False)
    drawing.svg.append(f'<path d="{path}" fill="none" stroke="{outline(color)}" stroke-width="{width + 2}"/>'
                       f'<path d="{path}" fill="none" stroke="{color}" stroke-width="{width}"/>')
    if width >= 2:
        drawing.svg.append(f'<path d="{path}" fill="none" stroke="$white" stroke-width="{width / 4:.1f}" opacity="0.4" '
                           f'transform="translate({-width / 6:.1f} {-width / 6:.1f})"/>')
    _widen(drawing, points, width)


def mark(drawing, place, points, color, width, opacity=1):
    """A crease or seam: a line without an outline."""
    path = _curve(drawing, place, points, closed=False)
    drawing.svg.append(f'<path d="{path}" fill="none" stroke="{color}" stroke-width="{width}" opacity="{opacity}"/>')
    _widen(drawing, points, width)


def _widen(drawing, points, width):
    drawing.reach += [(x + side, y + side) for x, y in drawing.reach[-len(points):] for side in (-width / 2, width / 2)]


def _curve(drawing, place, points, closed):
    left, top = project(place)
    spots = [(left + x, top - y, *(rest or (1,))) for x, y, *rest in points]
    around = [spots[-1], *spots, *spots[:2]] if closed else [spots[0], *spots, spots[-1]]
    path = "M{:.1f} {:.1f}".format(*around[1])
    for before, start, end, after in zip(around, around[1:], around[2:], around[3:]):
        (a, b), (c, d) = _handle(before, start, end, start[2]), _handle(after, end, start, end[2])
        path += f"C{a:.1f} {b:.1f} {c:.1f} {d:.1f} {end[0]:.1f} {end[1]:.1f}"
        drawing.reach.append(((start[0] + end[0] + 3 * (a + c)) / 8, (start[1] + end[1] + 3 * (b + d)) / 8))
    drawing.reach += [(x, y) for x, y, _ in spots]
    drawing.space += [(place[0] + (x - left) / 2, place[1] - (x - left) / 2, place[2] + top - y) for x, y, _ in spots]
    return path + "Z" * closed


def _handle(before, at, after, roundness):
    along = (after[0] - before[0], after[1] - before[1])
    reach = REACH * roundness * math.dist(at[:2], after[:2]) / (math.hypot(*along) or 1)
    return at[0] + along[0] * reach, at[1] + along[1] * reach
