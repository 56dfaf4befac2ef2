"""Solids on the ground of the farm, seen as its tiles are and lit from the upper left.

A place is (x, y, z) in points: x runs to the lower right, y to the lower left, z up. A tile is TILE long each way.
What is drawn later covers what was drawn before.
"""
import math
from dataclasses import dataclass, field
from functools import lru_cache
from itertools import pairwise

from colors import darker, lighter, mixed

TILE = 32
LIGHT = (-0.35, 0.5, 0.8)
PLAIN_LIGHT = LIGHT[1]        # a left wall shows its colour as it is
SHADOW = (0.25, -0.06)        # where the shadow of a point falls, for each point of its height
THICK_BEAM = 4                # from this width on, light shows on it
INK = "#5a3a22"
# How a flat drawing lies in each plane: the first four numbers of its SVG matrix.
PLANES = {"facing": (1, 0, 0, 1), "left": (1, 0.5, 0, 1), "right": (1, -0.5, 0, 1), "ground": (1, 0.5, -1, 0.5)}


def project(place):
    x, y, z = place
    return x - y, (x + y) / 2 - z


def between(one, other, share):
    return tuple(a + (b - a) * share for a, b in zip(one, other))


def normal(corners):
    sums = [sum((a[i] - b[i]) * (a[j] + b[j]) for a, b in pairwise([*corners, corners[0]]))
            for i, j in ((1, 2), (2, 0), (0, 1))]
    length = math.hypot(*sums) or 1
    return [part / length for part in sums]


def seen_from_above(corners):
    """Whether the viewer sees the upper side of a slope."""
    direction = normal(corners)
    return sum(direction) * direction[2] > 0


@lru_cache(None)
def outline(color):
    return mixed(darker(color), INK, 0.45)


@lru_cache(None)
def lit(color, light):
    if light >= PLAIN_LIGHT:
        return mixed(color, lighter(color), (light - PLAIN_LIGHT) * 1.2)
    return mixed(color, darker(color), (PLAIN_LIGHT - light) * 0.68)


@dataclass
class Box:
    x0: float
    y0: float
    x1: float
    y1: float
    low: float
    high: float

    def corners(self, z, grown=0):
        """Back, right, front, left."""
        x0, y0, x1, y1 = self.x0 - grown, self.y0 - grown, self.x1 + grown, self.y1 + grown
        return [(x0, y0, z), (x1, y0, z), (x1, y1, z), (x0, y1, z)]

    def walls(self, low, high):
        """The two that are seen."""
        _, right, front, left = self.corners(low)
        return [[start, end, (*end[:2], high), (*start[:2], high)] for start, end in ((left, front), (front, right))]

    def on_wall(self, side, along, z, out=0):
        """A place on the left or right wall, measured from that wall's left end."""
        return (self.x0 + along, self.y1 + out, z) if side == "left" else (self.x1 + out, self.y1 - along, z)


@dataclass
class Lathe:
    """Something round: its radius, as wide as it shows, at each height above its foot."""
    foot: tuple
    profile: list

    @property
    def top(self):
        return (*self.foot[:2], self.foot[2] + self.profile[-1][1])

    def radius(self, height):
        for (r0, z0), (r1, z1) in pairwise(self.profile):
            if z0 <= height <= z1 and z0 < z1:
                return r0 + (r1 - r0) * (height - z0) / (z1 - z0)
        return self.profile[0 if height <= self.profile[0][1] else -1][0]

    def place(self, degrees, height, radius=None):
        """On its surface; 0 degrees face the viewer, 90 lie to the right."""
        reach = (self.radius(height) if radius is None else radius) / math.sqrt(2)
        turn = math.radians(45 - degrees)
        return self.foot[0] + reach * math.cos(turn), self.foot[1] + reach * math.sin(turn), self.foot[2] + height

    def arc(self, height, start=-90, end=90):
        return [self.place(start + (end - start) * i / 16, height) for i in range(17)]

    def meridian(self, degrees):
        return [self.place(degrees, z, r) for r, z in self.profile]


@dataclass
class Drawing:
    """SVG in the making, with how far it reaches on the picture and in space, and what casts a shadow."""
    svg: list = field(default_factory=list)
    reach: list = field(default_factory=list)
    casters: list = field(default_factory=list)
    space: list = field(default_factory=list)

    def polygon(self, corners, fill, line="none", extra=""):
        self.svg.append(f'<polygon points="{self._points(corners)}" fill="{fill}" stroke="{line}" {extra}/>')

    def stroke(self, places, color, width, opacity=1):
        self.svg.append(f'<polyline points="{self._points(places)}" fill="none" stroke="{color}" '
                        f'stroke-width="{width}" opacity="{opacity}"/>')

    def face(self, corners, color, material=None, lined=True):
        """A flat side in the light that falls on it. Its material runs along the level."""
        direction = normal(corners)
        if sum(direction) < 0:
            direction = [-part for part in direction]
        fill = lit(color, round(sum(a * b for a, b in zip(direction, LIGHT)), 2))
        self.polygon(corners, fill, outline(color) if lined else fill)
        if material:
            self._cover(corners, direction, material)

    def strip(self, corners, fill):
        """A part of something round, whose edges do not show."""
        self.polygon(corners, fill, fill, 'stroke-width="0.4"')

    def outline(self, places, color):
        """Around all that follows, as far as these places."""
        self.space += places
        hull = _hull([project(place) for place in places])
        self.reach += hull
        self.svg.append(f'<polygon points="{_text(hull)}" fill="{color}" stroke="{color}" stroke-width="2.2"/>')

    def box(self, box, color, material=None, top=None):
        for wall in box.walls(box.low, box.high):
            self.face(wall, color, material)
        self.face(box.corners(box.high), top or color)
        self.casters.append(box.corners(box.low) + box.corners(box.high))

    def beam(self, places, color, width, casts=True):
        self.stroke(places, outline(color), width + 1.8)
        self.stroke(places, color, width)
        if width >= THICK_BEAM:
            self.stroke([(x - width / 6, y, z + width / 8) for x, y, z in places], lighter(color), width / 4, 0.8)
        if casts:
            self.casters += [[(x + side, y - side, z) for x, y, z in ends for side in (-width / 3, width / 3)]
                             for ends in pairwise(places)]
        self.reach += [(x + side, y + side) for x, y in map(project, places) for side in (-width / 2, width / 2)]

    def lathe(self, lathe, color, stripes=None, rounded=False):
        x, y = project(lathe.foot)
        path = "".join(_frustum(x, y - z0, r0, y - z1, r1) for (r0, z0), (r1, z1) in pairwise(lathe.profile))
        self.svg.append(f'<path d="{path}" stroke="{outline(color)}" stroke-width="2.2"/>'
                        f'<path d="{path}" fill="{color}"/>')
        if stripes:
            for i in sorted(range(-6, 6), key=lambda i: -abs(i + 0.5)):
                start, end = 30 * i, 30 * i + 30
                sector = (lathe.meridian(start) + lathe.meridian(end)[::-1]
                          + [lathe.place(start + 15, lathe.profile[0][1])])
                self.polygon(sector, stripes if i % 2 else color)
        self.svg.append(f'<path d="{path}" fill="url(#{"ball" if rounded else "drum"}-light)"/>')
        self.reach += [(x + side * r, y - z + side * r / 2) for r, z in lathe.profile for side in (-1, 1)]
        self.space += [lathe.place(degrees, z) for _, z in lathe.profile for degrees in (-45, 45, 135, 225)]
        self.casters.append([lathe.place(degrees, z, r * 1.15) for r, z in lathe.profile[::2] + lathe.profile[-1:]
                             for degrees in range(0, 360, 30)])

    def disc(self, place, radius, fill, line="none"):
        x, y = project(place)
        self.svg.append(f'<ellipse cx="{x:.1f}" cy="{y:.1f}" rx="{radius:.1f}" ry="{radius / 2:.1f}" fill="{fill}" '
                        f'stroke="{line}"/>')
        self.reach += [(x - radius, y - radius / 2), (x + radius, y + radius / 2)]

    def shape(self, name, box, color, place, plane, scale):
        """A flat drawing of Resources/look, which fills `box` (left, top, right, bottom) around its place."""
        a, b, c, d = (part * scale for part in plane)
        x, y = project(place)
        self.svg.append(f'<use href="#{name}" color="{color}" fill="{color}" stroke="{INK}" stroke-opacity="0.7" '
                        f'stroke-width="{1 / math.sqrt(scale):.2f}" '
                        f'transform="matrix({a:.3f} {b:.3f} {c:.3f} {d:.3f} {x:.1f} {y:.1f})"/>')
        self.reach += [(x + a * u + c * v, y + b * u + d * v) for u in box[::2] for v in box[1::2]]
        self.space += [(place[0] + u * scale / 2, place[1] - u * scale / 2, place[2] - v * scale)
                       for u in box[::2] for v in box[1::2]]

    def add(self, other, place=(0, 0, 0), scale=1, plane=PLANES["facing"]):
        a, b, c, d = (part * scale for part in plane)
        x, y = project(place)
        self.svg.append(f'<g transform="matrix({a:.3f} {b:.3f} {c:.3f} {d:.3f} {x:.1f} {y:.1f})" '
                        f'stroke-width="{1.1 / math.sqrt(scale):.2f}">{"".join(other.svg)}</g>')
        if other.reach:
            left, top, right, bottom = other.bounds()
            corners = other.reach if b or c else [(left, top), (right, bottom)]
            self.reach += [(x + a * u + c * v, y + b * u + d * v) for u, v in corners]
        if other.space:
            self.space += [tuple(start + far(values) * scale for start, values in zip(place, zip(*other.space)))
                           for far in (min, max)]
        self.casters += [[(place[0] + u * scale, place[1] + v * scale, place[2] + w * scale) for u, v, w in caster]
                         for caster in other.casters]

    def shadow_of(self, other):
        hulls = [_hull([project((x + z * SHADOW[0], y + z * SHADOW[1], 0)) for x, y, z in caster])
                 for caster in other.casters]
        if not hulls:
            return
        path = "".join(f"M{_text(hull)}Z" for hull in hulls)
        self.svg.append(f'<path d="{path}" fill="$shade" stroke="$shade" stroke-width="2.5" opacity="0.22" '
                        'filter="url(#cast)"/>')
        self.reach += [(x + side, y + side) for hull in hulls for x, y in hull for side in (-2, 2)]

    def bounds(self):
        xs, ys = zip(*self.reach)
        return min(xs), min(ys), max(xs), max(ys)

    def text(self):
        return f'<g stroke-width="1.1" stroke-linejoin="round" stroke-linecap="round">{"".join(self.svg)}</g>'

    def _points(self, places):
        points = [project(place) for place in places]
        self.reach += points
        self.space += places
        return _text(points)

    def _cover(self, corners, direction, material):
        nx, ny, nz = direction
        level = math.hypot(nx, ny)
        along = (ny / level, -nx / level, 0) if level > 0.01 else (1, 0, 0)
        down = (-nz * along[1], nz * along[0], -level)
        (a, b), (c, d), (x, y) = project(along), project(down), project(corners[0])
        area = a * d - b * c
        if abs(area) < 0.05:
            return
        points = [(((u - x) * d - (v - y) * c) / area, ((v - y) * a - (u - x) * b) / area)
                  for u, v in map(project, corners)]
        self.svg.append(f'<polygon points="{_text(points)}" fill="url(#{material})" '
                        f'transform="matrix({a:.3f} {b:.3f} {c:.3f} {d:.3f} {x:.1f} {y:.1f})"/>')


def smoothed(profile):
    """Cuts the corners of a profile until it is a curve."""
    for _ in range(3):
        cuts = [between(a, b, share) for a, b in pairwise(profile) for share in (0.25, 0.75)]
        profile = [profile[0], *cuts[1:-1], profile[-1]]
    return profile


def _frustum(x, y0, r0, y1, r1):
    """The outline around two level circles, the first below the second, as paths that all turn the same way."""
    path = "".join(f"M{x - r:.1f} {y:.1f}a{r:.1f} {r / 2:.2f} 0 0 0 {2 * r:.1f} 0"
                   f"a{r:.1f} {r / 2:.2f} 0 0 0 {-2 * r:.1f} 0Z" for y, r in ((y0, r0), (y1, r1)) if r > 0.1)
    apart = 2 * (y0 - y1)
    if apart <= abs(r0 - r1):
        return path
    lean = (r0 - r1) / apart
    wide = math.sqrt(1 - lean * lean)
    touches = [(x + side * r * wide, y - r * lean / 2)
               for side, y, r in ((-1, y0, r0), (1, y0, r0), (1, y1, r1), (-1, y1, r1))]
    return f"{path}M{_text(touches)}Z"


def _hull(points):
    def half(ordered):
        chain = []
        for x, y in ordered:
            while len(chain) > 1 and ((chain[-1][0] - chain[-2][0]) * (y - chain[-2][1])
                                      <= (chain[-1][1] - chain[-2][1]) * (x - chain[-2][0])):
                chain.pop()
            chain.append((x, y))
        return chain[:-1]
    points = sorted(points)
    return half(points) + half(points[::-1])


def _text(points):
    return " ".join(f"{x:.1f},{y:.1f}" for x, y in points)
