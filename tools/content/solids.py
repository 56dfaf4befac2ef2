"""Solids on the ground of the farm, seen as its tiles are and lit from the upper left.

A place is (x, y, z): x runs to the lower right and y to the lower left, both in tiles; z goes up, in points.
"""
from dataclasses import dataclass, replace

from colors import darker, lighter, mixed

TILE_X, TILE_Y = 32, 16  # from the middle of a tile to its corners
WALL_TILE = 36           # length of a wall as long as a tile, for what is drawn on it


@dataclass
class Tone:
    """A colour in the light, in the shade and as an outline."""
    plain: str

    @property
    def shade(self):
        return mixed(self.plain, self.line, 0.4)

    @property
    def light(self):
        return lighter(self.plain)

    @property
    def line(self):
        return darker(self.plain)


@dataclass
class Box:
    x0: float
    y0: float
    x1: float
    y1: float
    low: float
    high: float

    def grown(self, by):
        return replace(self, x0=self.x0 - by, y0=self.y0 - by, x1=self.x1 + by, y1=self.y1 + by)

    def between(self, low, high):
        return replace(self, low=low, high=high)

    def top(self):
        corners = (self.x0, self.y0), (self.x1, self.y0), (self.x1, self.y1), (self.x0, self.y1)
        return [(*corner, self.high) for corner in corners]

    def draw(self, tone):
        """The three sides that are seen."""
        left, front, right = (self.x0, self.y1), (self.x1, self.y1), (self.x1, self.y0)
        return (face(self._wall(left, front), tone.plain, tone.line)
                + face(self._wall(front, right), tone.shade, tone.line)
                + face(self.top(), tone.light, tone.line))

    def on_left(self, drawing):
        """Draws on the left wall, from its left foot. A wall is WALL_TILE points long for each tile."""
        return self._on(drawing, self.x0, self.y1, TILE_Y / WALL_TILE)

    def on_right(self, drawing):
        return self._on(drawing, self.x1, self.y1, -TILE_Y / WALL_TILE)

    def _wall(self, start, end):
        return [(*start, self.low), (*end, self.low), (*end, self.high), (*start, self.high)]

    def _on(self, drawing, x, y, slope):
        px, py = project((x, y, self.low))
        return f'<g transform="matrix({TILE_X / WALL_TILE:.3f} {slope:.3f} 0 1 {px:.1f} {py:.1f})">{drawing}</g>'


def project(place):
    x, y, z = place
    return (x - y) * TILE_X, (x + y) * TILE_Y - z


def midway(one, other, share=0.5):
    return tuple(a + (b - a) * share for a, b in zip(one, other))


def face(corners, fill, line, extra=""):
    return (f'<polygon points="{_text(corners)}" fill="{fill}" stroke="{line}" stroke-width="1.5" '
            f'stroke-linejoin="round" {extra}/>')


def slope(low_left, low_right, high_right, high_left, fill, line, shines=False):
    """A side of a roof with its rows of tiles."""
    rows = "".join(_stroke([midway(low_left, high_left, share), midway(low_right, high_right, share)], line, 1.2, 0.35)
                   for share in (0.25, 0.5, 0.75))
    if shines:
        edge = midway(low_left, high_left, 0.88), midway(low_right, high_right, 0.88)
        rows += _stroke([midway(*edge, 0.06), midway(*edge, 0.75)], "$white", 2.4, 0.55)
    return face([low_left, low_right, high_right, high_left], fill, line) + rows


def _stroke(places, color, width, opacity):
    return (f'<polyline points="{_text(places)}" fill="none" stroke="{color}" stroke-width="{width}" '
            f'opacity="{opacity}" stroke-linecap="round"/>')


def _text(places):
    return " ".join(f"{x:.1f},{y:.1f}" for x, y in map(project, places))
