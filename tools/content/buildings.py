"""Draws the plans of Resources/look/plans/*.txt. A plan is a name with a colon, then one solid a line, the farthest
first. Each public operation of `Builder` is a word that may begin a line, and tells what follows it.

Places are x y z as in solids.py, from the back corner of the ground. A paint is a colour of the palette, a mix of some
(red+wood), or `tint`, the colour that the plan was put with; a pattern of look/materials.svg may follow: red/bricks.
Furniture comes in sets: bed:white,pink,heart-shape has a second colour, `cloth`, and an `ornament`.

A plan that begins with its `size` in tiles is a piece of furniture: its solids stand in any order, and the same text
also gives its back. Whatever is said about a solid follows it.
"""
import math
import re
from dataclasses import dataclass, field, replace
from functools import lru_cache

import cushions
import forms
import layers
import nature
import roofs
import tables
from colors import lighter, mixed
from solids import PLANES, TILE, Box, Drawing, Lathe, between, outline, smoothed

NUMBER = re.compile(r"-?[\d.]+")
THIN = 1.5  # a hoop up to this width is a line, on which no light shows


@dataclass
class Part:
    """A picture of its own: it moves, is one of several looks, or stands in front of what the game puts in."""
    name: str
    drawing: Drawing  # around its place
    place: tuple
    plane: str = "facing"
    motion: str = ""
    look: str = ""


@dataclass
class Structure:
    ground: Drawing = field(default_factory=Drawing)
    body: Drawing = field(default_factory=Drawing)
    parts: list = field(default_factory=list)
    vents: list = field(default_factory=list)  # what rises while it works, and from where
    marks: dict = field(default_factory=dict)  # places of the template's nodes, by their names
    size: tuple = (0, 0)                       # of a piece of furniture
    crown: tuple = ()                          # the last one, for fruits to hang in

    def standing(self, shadow=True):
        """All that never changes."""
        whole = Drawing()
        whole.add(self.ground)
        if shadow:
            whole.shadow_of(self.body)
        whole.add(self.body)
        return whole

    def portrait(self, shadow=True):
        """With its parts at rest and in its first look."""
        whole = self.standing(shadow)
        for part in self.parts:
            if part.look in ("", "front", self.first_look()):
                whole.add(part.drawing, part.place)
        return whole

    def first_look(self):
        return next((part.look for part in self.parts if part.look not in ("", "front")), "")


class Plans:
    def __init__(self, folder, look):
        self.look = look
        self.lines = {}
        for file in sorted(folder.glob("*.txt")):
            self._read(file)

    def _read(self, file):
        plan = None
        for place, words in tables.read(file):
            name = words[0].removesuffix(":")
            if name == words[0] and plan is not None:
                plan.append((place, words))
            elif name == words[0] or name in self.lines or self.box_of(name):
                raise SystemExit(f"{place}: a plan begins with a name of its own and a colon")
            else:
                plan = self.lines[name] = []

    def box_of(self, shape):
        """How far a shape of Resources/look reaches, if it may stand in plans."""
        return re.search(r'^[^>]*data-box="([^"]*)"', self.look.shapes.get(shape, ""))

    def thing(self, name, tint="wood"):
        """Anything that a picture can show: a plan, or a shape that says its size."""
        if name in self.lines:
            return self.build(name, tint)
        builder = Builder(self, tint)
        builder.put(f"{name}:{tint}")
        return builder.structure

    @lru_cache(None)
    def build(self, name, tint="wood", turned=False):
        """`turned` shows it from behind."""
        builder = Builder(self, tint, turned)
        for place, (command, *words) in self.lines[name]:
            values = [_value(word) for word in words if "=" not in word]
            options = {key: _value(value) for key, value in (word.split("=") for word in words if "=" in word)}
            try:
                getattr(builder, command)(*values, **options)
            except (AttributeError, KeyError, RecursionError, TypeError, ValueError) as error:
                raise SystemExit(f"{place}: {error!r}")
        builder.finish()
        return builder.structure


class Builder:
    def __init__(self, plans, tint, turned=False):
        self.structure = Structure()
        self._plans, self._tint, self._body = plans, tint, self.structure.body
        self._set = dict(zip(("tint", "cloth", "ornament"), [*tint.split(","), "red", "heart-shape"]))
        self._box = self._walls = self._lathe = None
        self._turned, self._size = turned, (0, 0)
        self._solids = [] if turned else None  # each for itself, if they are still to be sorted

    def finish(self):
        for solid in layers.sorted_by_place(self._solids or []):
            self.structure.body.add(solid)

    # --- Furniture --------------------------------------------------------------------------------------------

    def size(self, wide, deep):
        self._size, self._solids = (wide * TILE, deep * TILE), []
        self.structure.size = self._size

    # --- The ground -------------------------------------------------------------------------------------------

    def yard(self, paint, x0, y0, x1, y1):
        """Level ground with round corners. Shadows fall on it."""
        color, material = self.paint(paint)
        corners = Box(x0, y0, x1, y1, 0, 0).corners(0)
        size = min(7, (x1 - x0) / 3, (y1 - y0) / 3)
        rim = []
        for i, corner in enumerate(corners):
            before, after = (between(corner, other, size / math.dist(corner, other))
                             for other in (corners[i - 1], corners[(i + 1) % 4]))
            rim += smoothed([before, corner, after])
        self.structure.ground.polygon(rim, "none", color, 'stroke-width="5" opacity="0.4"')
        self.structure.ground.face(rim, color, material, lined=False)

    def fence(self, paint, *corners, high=14):
        """Posts and two rails along x y, x y …"""
        color, _ = self.paint(paint)
        points = _grouped(corners, 2)
        for start, end in zip(points, points[1:]):
            for share in (0.35, 0.75):
                self._body.beam([(*start, high * share), (*end, high * share)], color, 1.8)
            count = max(1, round(math.dist(start, end) / 20))
            for post in (between(start, end, i / count) for i in range(count + 1)):
                self._body.beam([(*post, 1), (*post, high)], color, 3)
                self._body.disc((*post, high + 0.3), 1.4, lighter(lighter(color)))

    # --- Boxes, and what is on the last one -------------------------------------------------------------------

    def box(self, paint, x0, y0, x1, y1, low, high, top=None):
        self._begin()
        self._box, self._walls = self._ground(x0, y0, x1, y1, low, high), self.paint(paint)
        self._body.box(self._box, *self._walls, top=top and self._color(top))

    def soft(self, paint, x0, y0, x1, y1, low, high, edge=3):
        """A box with round edges, such as a cushion or a loaf."""
        self._begin()
        self._box, self._walls = self._ground(x0, y0, x1, y1, low, high), self.paint(paint)
        cushions.draw(self._body, self._box, self._walls[0], edge)

    def walls(self, paint, x0, y0, x1, y1, high, base="grey/stones", base_high=6, posts=None):
        """A box on a footing, with corner posts if they have a colour."""
        self.box(paint, x0, y0, x1, y1, 0, high)
        for wall in self._box.walls(0, base_high):
            self._body.face(wall, *self.paint(base))
        if posts:
            for x, y in ((x0 + 1, y1), (x1, y0 + 1), (x1, y1)):
                self._body.beam([(x, y, base_high), (x, y, high - 2)], self._color(posts), 2.2)

    def posts(self, paint, x0, y0, x1, y1, low, high):
        """An open box for a roof to stand on."""
        self._begin()
        self._box, self._walls = self._ground(x0, y0, x1, y1, low, high), None
        for x, y, _ in self._box.corners(0):
            self._body.beam([(x, y, low + 1), (x, y, high)], self._color(paint), 2.4)

    def left(self, thing, along, z=0, scale=1, **part):
        """A shape on the left wall, `along` from its left end. It is not seen from behind."""
        self._on_wall("left", thing, along, z, scale, **part)

    def right(self, thing, along, z=0, scale=1, **part):
        self._on_wall("right", thing, along, z, scale, **part)

    def awning(self, side, paint, start, end, z, depth=9, stripes="white"):
        roofs.awning(self._body, self._box, side, start, end, z, [self._color(paint), self._color(stripes)], depth)

    def roof(self, section, axis, paint, rise, trim=None, eaves=roofs.EAVES):
        """One of roofs.SECTIONS, its ridge along x or y."""
        roofs.ridged(self._body, self._box, section, axis, rise, self.paint(paint), self._walls,
                     trim and self._color(trim), eaves)

    def hip(self, paint, rise, flat=0, curl=0, eaves=roofs.EAVES):
        roofs.hipped(self._body, self._box, rise, self.paint(paint), flat, curl, eaves)

    # --- Round things, and what is on the last one ------------------------------------------------------------

    def drum(self, paint, x, y, z, *profile, stripes=None, staves=0, holds=None):
        """radius:height, radius:height … joined by straight lines. It is open if it `holds` a colour."""
        self._begin()
        self._turn(paint, Lathe(self._at(x, y, z), list(profile)), stripes, staves, holds, rounded=False)

    def dome(self, paint, x, y, z, *profile, stripes=None, staves=0, holds=None):
        """The same, joined by a curve."""
        self._begin()
        self._turn(paint, Lathe(self._at(x, y, z), smoothed(list(profile))), stripes, staves, holds, rounded=True)

    def then(self, kind, paint, *profile, **options):
        """A drum or dome on top of the last."""
        lathe = Lathe(self._lathe.top, list(profile) if kind == "drum" else smoothed(list(profile)))
        self._turn(paint, lathe, rounded=kind == "dome", **options)

    def hoops(self, paint, width, *heights):
        for height in heights:
            band = self._lathe.arc(height - width / 2) + self._lathe.arc(height + width / 2)[::-1]
            self._body.polygon(band, self._color(paint))
            if width > THIN:
                self._body.polygon(band, "url(#drum-light)")

    def frill(self, paint, z, depth, count=8):
        """Scallops that hang from a height: icing, a hem, a leaf of lettuce."""
        color = self._color(paint)
        steps = int(count) * 6
        hem = [self._lathe.place(90 - 180 * i / steps, z - depth * (0.45 + 0.55 * abs(math.sin(math.pi * i / 6))),
                                 self._lathe.radius(z) + 0.6) for i in range(steps + 1)]
        self._body.polygon(self._lathe.arc(z) + hem, color)
        self._body.polygon(self._lathe.arc(z) + hem, "url(#drum-light)")
        self._body.stroke(hem, outline(color), 0.9)

    def around(self, thing, z, scale, *angles):
        """A shape on the surface, at each angle from the viewer."""
        for degrees in angles:
            if self._turned:
                degrees = degrees % 360 - 180
                if abs(degrees) >= 90:
                    continue
            turn = math.radians(degrees)
            self._show(self._body, thing, self._lathe.place(degrees, z),
                       (math.cos(turn), -math.sin(turn) / 2, 0, 1), scale)

    # --- What grows or lies about -----------------------------------------------------------------------------

    def trunk(self, paint, x, y, width, high):
        nature.trunk(self._body, (x, y, 0), width, high, self._color(paint))

    def crown(self, paint, x, y, z, wide, high=None):
        """Leaves around a place, reaching so far to each side and up."""
        self.structure.crown = (x, y, z), wide, high or wide * 0.85
        nature.crown(self._body, *self.structure.crown, self._color(paint))

    def fruits(self, thing, count, scale=1):
        """Spread over the last crown."""
        for place in nature.spread(*self.structure.crown, int(count)):
            self.put(thing, *place, scale)

    def needles(self, paint, x, y, low, high, wide, tiers=4):
        nature.needles(self._body, (x, y, low), high - low, wide, int(tiers), self._color(paint))

    def stone(self, paint, x, y, wide, high):
        nature.stone(self._body, (x, y, 0), wide, high, self._color(paint))

    def pool(self, paint, x, y, wide, rim="earth-deep"):
        nature.pool(self.structure.ground, (x, y, 0), wide, self._color(paint), self._color(rim))

    # --- Seen from the front (forms.py) -----------------------------------------------------------------------

    def form(self, paint, *points, at=(0, 0, 0), plain=0, light="ball"):
        """Whatever has this outline. `plain` is a patch on what was drawn before."""
        forms.form(self._body, at, points, self._color(paint), line=not plain, light="" if plain else light)

    def half(self, paint, *points, at=(0, 0, 0), plain=0, light="ball"):
        """The same, from the points of its right half, from top to bottom."""
        self.form(paint, *forms.mirrored(points), at=at, plain=plain, light=light)

    def stalk(self, paint, width, *points, at=(0, 0, 0)):
        """Something long and round."""
        forms.line(self._body, at, points, self._color(paint), width)

    def crease(self, paint, width, *points, at=(0, 0, 0), opacity=1):
        """A crease, a seam, a shine."""
        forms.mark(self._body, at, points, self._color(paint), width, opacity)

    def dots(self, paint, size, *points, at=(0, 0, 0)):
        for point in points:
            forms.mark(self._body, at, [point, (point[0] + 0.1, point[1])], self._color(paint), size)

    def pin(self, thing, point=(0, 0), scale=1, turn=0, **part):
        """Puts a thing right:up from the place of this one."""
        right, up = point
        self.put(thing, right / 2, -right / 2, up, scale, turn=turn, **part)

    # --- Anything else ----------------------------------------------------------------------------------------

    def beam(self, paint, width, *places):
        """A pole or pipe through x y z, x y z …"""
        self._begin()
        self._body.beam(self._places(places), self._color(paint), width)

    def bend(self, paint, width, *places):
        """The same as a curve, for a handle or spout. It casts no shadow."""
        self._begin()
        self._body.beam(smoothed(self._places(places)), self._color(paint), width, casts=False)

    def cord(self, *places):
        self._begin()
        self._body.stroke(self._places(places), "$ink", 0.8)

    def sheet(self, paint, *places):
        self._begin()
        corners = self._places(places)
        self._body.face(corners, *self.paint(paint))
        self._body.casters.append(corners)

    def bunting(self, *ends):
        """Pennants between x y z and x y z."""
        start, end = _grouped(ends, 3)
        count = round(math.dist(start, end) / 7)
        knots = [(x, y, z - 16 * i / count * (1 - i / count))
                 for i in range(count + 1) for x, y, z in [between(start, end, i / count)]]
        for i, (one, other) in enumerate(zip(knots, knots[1:])):
            x, y, z = between(one, other, 0.5)
            color = self._color(("red", "yellow", "blue", "white")[i % 4])
            self._body.polygon([one, other, (x, y, z - 7)], color, outline(color), 'stroke-width="0.7"')
        self._body.stroke(knots, "$ink", 0.8)

    def put(self, thing, x=0, y=0, z=0, scale=1, plane="facing", moves="", look="", turn=0):
        """Another plan or a shape of Resources/look, as NAME or NAME:TINT. It becomes a part if it `moves` (see
        motions.py) or is a `look`: a node of that name for the game to switch, or "front"."""
        self._begin()
        thing = self._set.get(thing, thing) if thing == "ornament" else thing
        name = thing.partition(":")[0]
        size = self._plan(thing).size if self._turned and name in self._plans.lines else (0, 0)
        place = self._at(x + size[0] * scale, y + size[1] * scale, z)
        drawing = Drawing() if moves or look else self._body
        self._show(drawing, thing, place if drawing is self._body else (0, 0, 0), _leaning(PLANES[plane], turn), scale)
        if name in self._plans.lines:
            self._adopt(self._plan(thing), place, scale)
        if drawing is not self._body:
            self.structure.parts.append(Part(name, drawing, place, plane, moves, look))

    def row(self, thing, count, x0, y0, z0, x1, y1, z1, scale=1, plane="facing"):
        for i in range(int(count)):
            self.put(thing, *between((x0, y0, z0), (x1, y1, z1), i / (count - 1)), scale, plane)

    def vent(self, shape, x, y, z):
        """Where a shape (puff, spark, bubble …) rises again and again while the structure works."""
        self.structure.vents.append((shape, (x, y, z)))

    def mark(self, node, x, y, z=0):
        """Moves a node of the structure's UI file to a place. If the template lacks it, it is added: as
        Resources/look/NODE.json says, or empty."""
        self.structure.marks[node] = (x, y, z)

    def _adopt(self, other, place, scale):
        def moved(inner):
            return tuple(start + part * scale for start, part in zip(place, inner))

        if other.ground.svg:
            self.structure.ground.add(other.ground, place, scale)
        if other.crown:
            self.structure.crown = moved(other.crown[0]), other.crown[1] * scale, other.crown[2] * scale
        self.structure.vents += [(shape, moved(inner)) for shape, inner in other.vents]
        self.structure.marks |= {node: moved(inner) for node, inner in other.marks.items()}
        for part in other.parts:
            drawing = Drawing()
            drawing.add(part.drawing, scale=scale)
            self.structure.parts.append(replace(part, drawing=drawing, place=moved(part.place)))

    def _begin(self):
        """A solid that others may cover wherever it is told."""
        if self._solids is not None:
            self._body = Drawing()
            self._solids.append(self._body)

    def _at(self, x, y, z):
        return (self._size[0] - x, self._size[1] - y, z) if self._turned else (x, y, z)

    def _places(self, numbers):
        return [self._at(*place) for place in _grouped(numbers, 3)]

    def _ground(self, x0, y0, x1, y1, low, high):
        (x0, y0, _), (x1, y1, _) = sorted((self._at(x0, y0, 0), self._at(x1, y1, 0)))
        return Box(x0, y0, x1, y1, low, high)

    def _on_wall(self, side, thing, along, z, scale, **part):
        if self._turned:
            return
        solids, self._solids = self._solids, None
        self.put(thing, *self._box.on_wall(side, along, z), scale, plane=side, **part)
        self._solids = solids

    def _turn(self, paint, lathe, stripes=None, staves=0, holds=None, rounded=False):
        color, self._lathe = self._color(paint), lathe
        self._body.lathe(lathe, color, stripes and self._color(stripes), rounded)
        for i in range(int(staves)):
            self._body.stroke(lathe.meridian(180 * (i + 0.5) / staves - 90), outline(color), 0.8, 0.4)
        radius = lathe.profile[-1][0]
        if radius > 1:
            self._body.disc(lathe.top, radius, mixed(color, lighter(color), 0.6), outline(color))
        if holds:
            self._body.disc(lathe.top, radius - min(2.5, radius / 4), self._color(holds), outline(color))

    def _plan(self, thing):
        name, _, tint = thing.partition(":")
        return self._plans.build(name, self._tint if tint in ("", "tint") else self._set.get(tint, tint), self._turned)

    def _show(self, drawing, thing, place, plane, scale):
        name, _, tint = thing.partition(":")
        if name in self._plans.lines:
            drawing.add(self._plan(thing).body, place, scale, plane)
            return
        box = self._plans.box_of(name)
        if not box:
            raise ValueError(f"there is no plan '{name}', and no shape that says its data-box")
        drawing.shape(name, [float(side) for side in box[1].split()], self._color(tint or "wood"), place, plane, scale)

    def paint(self, paint):
        color, _, material = paint.partition("/")
        if material and material not in self._plans.look.shapes:
            raise ValueError(f"there is no material '{material}'")
        return self._color(color), material or None

    def _color(self, names):
        return self._plans.look.mix("+".join(self._set.get(name, name) for name in names.split("+")))


def _leaning(plane, degrees):
    """A plane whose drawing leans over clockwise."""
    a, b, c, d = plane
    cos, sin = math.cos(math.radians(degrees)), math.sin(math.radians(degrees))
    return a * cos + c * sin, b * cos + d * sin, c * cos - a * sin, d * cos - b * sin


def _value(word):
    """A number, a pair of them such as 12:30, or the word."""
    parts = word.split(":")
    if not all(map(NUMBER.fullmatch, parts)):
        return word
    return float(word) if len(parts) == 1 else tuple(map(float, parts))


def _grouped(numbers, size):
    return list(zip(*[iter(numbers)] * size, strict=True))
