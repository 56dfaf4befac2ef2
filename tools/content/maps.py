"""Turns a drawn map into a staggered isometric TMX map with its own sheets of tiles.

A map is an SVG drawing seen from above the screen, in points. Its groups:

    land       areas in the colours of LAND; "shade" darkens them where it is opaque. In a room, only its floor
    ways       roads, rails and shores, drawn freely over the land and cut into tiles. Tiles that come out the same are
               kept once, so what repeats after an even number of steps costs nothing
    things     areas in the colours of THINGS, at most one thing for each tile
    mask-NAME  what it covers becomes the hidden layer NAME
    points     each circle becomes a named point

The camera may look a little over the map's top edge; the shape "horizon" is repeated there.
"""
import subprocess
import xml.etree.ElementTree as ET
import zlib
from functools import cached_property

from buildings import Structure
from colors import mixed
from solids import Drawing

TILE = (64, 32)       # points
THING = (96, 124)     # the picture of a thing, which stands on FOOT
FOOT = (42, 104)
HORIZON = (512, 160)  # its lowest 32 points lie behind the first row of tiles
BLEED = 2             # around each tile of a sheet more of it is shown, so that no edge looks cut off
LAND = {"meadow": ("#b4df74", "#86c358"), "water": ("#7bd6ea", "#45aadf")}  # without shade, and in the deepest
SHADES = 6
DETAIL_TILES = 12     # of so many, one has each detail of its land: the shapes meadow-0, meadow-1 …
# Where a meadow is wide, it changes slowly: long grass, flowers, and trodden paths between them.
STRETCH = (320, 200)  # points from one such place to the next
# From one height of the meadow to another: what grows there, and on one tile of how many.
GROWTHS = ((0, 0.27, "bloom", 2), (0.468, 0.532, "worn", 1), (0.7, 1, "long", 2))
GROWTH_SHAPES = 4     # meadow-long-0 to meadow-long-3
# On how many of a hundred tiles of an area something stands, and the plans to choose from.
THINGS = {
    "green": (30, "oak:green oak:green+green-deep oak:green+yellow+green birch:green+green-light fir:green-deep+green"),
    "green-deep": (34, "fir:green-deep fir:green-deep+green fir:green-deep+blue-deep+green-deep oak:green+green-deep"),
    "green-light": (16, "thicket:green bramble:red bramble:white birch:green+yellow+green stump stones"),
    "wood-dark": (100, "fir:green-deep"), "purple": (60, "heath"),
    "blue": (70, "reeds"), "grey-deep": (70, "stones")}
STANCES = ((0, 0, 1), (-7, 3, 0.84), (5, -4, 1.08))  # shift and size, so that no rows show
SHEETS = ("land", "ways", "things", "horizon")
SHEET_COLUMNS = 12
SVG = "{http://www.w3.org/2000/svg}"


class Map:
    """At one resolution."""

    def __init__(self, drawing, look, plans, factor):
        self.look, self.plans, self.factor = look, plans, factor
        self.root = ET.fromstring(drawing)
        self.columns = int(self.root.get("width")) // TILE[0]
        self.rows = int(self.root.get("height")) * 2 // TILE[1] - 1

    def shapes(self):
        """All that goes into it besides the drawing."""
        details = "".join(f'<use href="#{shape}"/>' for shape in self.look.shapes
                          if shape.partition("-")[0] in LAND and shape[-1].isdigit())
        things = "".join(self._draw_thing(name, 0) for _, names in THINGS.values() for name in names.split())
        return self.look.apply(f"<svg>{details}{things}{_draw_horizon(0)}</svg>")

    def file(self, name):
        """The TMX text, whose sheets are called after it."""
        width, height = (side * self.factor for side in TILE)
        sets, layers, before = [], [], 0
        for kind, title, size, (tiles, numbers) in (("horizon", "Horizon", (TILE[0], HORIZON[1]), self._horizon),
                                                    ("land", "Tile Layer 1", TILE, self._land),
                                                    ("ways", "Ways", TILE, self._ways),
                                                    ("things", "Tile Layer 2", THING, self._things)):
            sets.append(_tile_set(before + 1, f"{name}_{kind}.png", size, self.factor))
            layers.append(_layer(title, [number and before + number for number in numbers], self.columns))
            before += len(tiles)
        layers += [_layer(mask, tiles, self.columns, ' visible="0"') for mask, tiles in self._masks]
        points = [f'<object name="{point}" x="{x * width}" y="{(self.rows - 1 - y) * height}"/>'
                  for point, (x, y) in self._points]
        return "\n".join([
            f'<map version="1.0" orientation="staggered" staggeraxis="y" staggerindex="odd" width="{self.columns}" '
            f'height="{self.rows}" tilewidth="{width}" tileheight="{height}">',
            *sets, *layers, '<objectgroup name="Object Layer 1">', *points, "</objectgroup>", "</map>", ""])

    def sheet(self, kind):
        """All tiles of a kind in one PNG."""
        if kind == "ways":
            return _joined(self._ways[0], *((side + 2 * BLEED) * self.factor for side in TILE))
        (tiles, _), size, draw = {"land": (self._land, TILE, _draw_land),
                                  "things": (self._things, THING, self._draw_thing),
                                  "horizon": (self._horizon, (TILE[0], HORIZON[1]), _draw_horizon)}[kind]
        width, height = (side + 2 * BLEED for side in size)
        cells = [f'<svg x="{i % SHEET_COLUMNS * width}" y="{i // SHEET_COLUMNS * height}" width="{width}" '
                 f'height="{height}" viewBox="{-BLEED} {-BLEED} {width} {height}">{draw(*tile)}</svg>'
                 for i, tile in enumerate(tiles)]
        return self._png("".join(cells), SHEET_COLUMNS * width, max(-(-len(tiles) // SHEET_COLUMNS), 1) * height, self.factor)

    # --- What the drawing says of each tile -----------------------------------------------------------------

    def _tiles(self):
        for y in range(self.rows):
            for x in range(self.columns):
                yield x, y, x * TILE[0] + y % 2 * TILE[0] // 2, y * TILE[1] // 2

    def _numbered(self, look_at):
        """The different tiles of a layer, and the number of the one at each place; 0 where there is none."""
        kinds = {}
        numbers = [kinds.setdefault(kind, len(kinds) + 1) if (kind := look_at(*tile)) else 0 for tile in self._tiles()]
        return list(kinds), numbers

    @cached_property
    def _land(self):
        land_at, shade_at = self._colors("land"), self._samples("shade")

        def look_at(x, y, left, top):
            land = land_at(left + 32, top + 16)
            if not land:
                return None
            shades = tuple(round(shade_at(left + dx, top + dy)[3] * SHADES / 255)
                           for dx, dy in ((32, 0), (64, 16), (32, 32), (0, 16)))
            detail = _growth(x, y, left, top) if land == "meadow" else None
            detail = f"{land}-{detail or _chance(x, y) % DETAIL_TILES}"
            return land, shades, detail if len(set(shades)) == 1 and detail in self.look.shapes else ""
        return self._numbered(look_at)

    @cached_property
    def _ways(self):
        """The pictures of every other row lie edge to edge, so they need not be diamonds, nor cover each other."""
        width, height = (int(self.root.get(side)) + 2 * BLEED for side in ("width", "height"))
        pixels = _pixels(self._png(f'<g transform="translate({BLEED} {BLEED})">{self._group("ways")}</g>',
                                   width, height, self.factor))
        stride = 4 * width * self.factor
        wide, high = ((side + 2 * BLEED) * self.factor for side in TILE)

        def look_at(_, y, left, top):
            if y % 2:
                return None
            start = (top * stride + 4 * left) * self.factor
            tile = b"".join(pixels[at:at + 4 * wide] for at in range(start, start + high * stride, stride))
            return tile if tile[3::4].strip(b"\0") else None
        return self._numbered(look_at)

    @cached_property
    def _things(self):
        seen = self._colors("things")

        def look_at(x, y, left, top):
            share, names = THINGS.get(seen(left + 32, top + 16), (0, ""))
            if _chance(x, y) % 100 >= share:
                return None
            return names.split()[_chance(y, x) % len(names.split())], _chance(-x, y) % len(STANCES)
        return self._numbered(look_at)

    @cached_property
    def _horizon(self):
        return self._numbered(lambda x, y, left, top: (left % HORIZON[0],) if y == 0 else None)

    @cached_property
    def _masks(self):
        masks = []
        for group in self.root.iter(f"{SVG}g"):
            if (group.get("id") or "").startswith("mask-"):
                seen = self._colors(group.get("id"))
                masks.append((group.get("id")[5:], [int(seen(left + 32, top + 16) is not None)
                                                    for _, _, left, top in self._tiles()]))
        return masks

    @cached_property
    def _points(self):
        """Each point's name and its tile."""
        for group in self.root.iter(f"{SVG}g"):
            if group.get("id") == "points":
                a, b, c, d, e, f = map(float, group.get("transform", "matrix(1 0 0 1 0 0)")[7:-1].split())
                places = {point.get("id"): (float(point.get("cx")), float(point.get("cy"))) for point in group}
                return [(name, self._tile_at(a * x + c * y + e, b * x + d * y + f)) for name, (x, y) in places.items()]
        return []

    def _tile_at(self, px, py):
        """The tile whose left corner is nearest: that is where the game puts a figure."""
        return min(self._tiles(), key=lambda tile: abs(tile[2] - px) + 2 * abs(tile[3] + 16 - py))[:2]

    # --- Pictures ---------------------------------------------------------------------------------------------

    def _colors(self, group):
        """A function that tells the palette's name for what a group shows at a point."""
        names = {value: name for name, value in self.look.colors.items()}
        sample = self._samples(group)
        return lambda x, y: names.get("#" + sample(x, y)[:3].hex()) if sample(x, y)[3] > 127 else None

    def _samples(self, group):
        """A function that tells red, green, blue and alpha of a group at a corner or the middle of a tile."""
        step = TILE[1] // 2
        width, height = (int(self.root.get(side)) // step + 1 for side in ("width", "height"))
        pixels = _pixels(self._png(f'<g transform="translate(0.5 0.5) scale({1 / step})" shape-rendering="crispEdges">'
                                   f'{self._group(group)}</g>', width, height))

        def sample(x, y):
            at = 4 * (y // step * width + x // step)
            return pixels[at:at + 4]
        return sample

    def _group(self, name):
        return "".join(ET.tostring(child, encoding="unicode") for child in self.root
                       if child.get("id") == name or child.tag == f"{SVG}defs")

    def _png(self, body, width, height, zoom=1):
        svg = self.look.apply(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}">{body}</svg>')
        return _through(["rsvg-convert", "--zoom", str(zoom)], svg.encode())

    def _draw_thing(self, name, stance):
        right, down, size = STANCES[stance]
        body = Drawing()
        body.add(self.plans.build(*name.split(":")).body, scale=size)
        drawing = Structure(body=body).standing().text()
        return f'<g transform="translate({FOOT[0] + right} {FOOT[1] + down})">{drawing}</g>'


def _through(command, data):
    return subprocess.run(command, input=data, check=True, capture_output=True).stdout


def _pixels(png):
    return _through("ffmpeg -loglevel error -i - -f rawvideo -pix_fmt rgba -".split(), png)


def _joined(tiles, wide, high):
    """The PNG of tiles that are given as pixels."""
    rows = -(-len(tiles) // SHEET_COLUMNS)
    return _through(f"ffmpeg -loglevel error -f rawvideo -pix_fmt rgba -s {wide}x{high} -i - "
                    f"-vf tile={SHEET_COLUMNS}x{rows} -c:v png -f image2pipe -".split(), b"".join(tiles))


def _tile_set(first, picture, size, factor):
    return (f'<tileset firstgid="{first}" name="{picture}" tilewidth="{size[0] * factor}" '
            f'tileheight="{size[1] * factor}" margin="{BLEED * factor}" spacing="{2 * BLEED * factor}">'
            f'<image source="{picture}"/></tileset>')


def _layer(name, tiles, columns, attributes=""):
    rows = ",\n".join(",".join(map(str, tiles[i:i + columns])) for i in range(0, len(tiles), columns))
    return (f'<layer name="{name}" width="{columns}" height="{len(tiles) // columns}"{attributes}>'
            f'<data encoding="csv">\n{rows}</data></layer>')


def _chance(x, y):
    """Always the same number for a place, without a pattern that the eye finds."""
    return zlib.crc32(f"{x} {y}".encode())


def _growth(x, y, left, top):
    """What grows at a place of a meadow, if that is not the usual."""
    columns, rows = left / STRETCH[0], top / STRETCH[1]
    u, v = int(columns), int(rows)
    right, down = (part * part * (3 - 2 * part) for part in (columns - u, rows - v))
    corner = [[_chance(u + i, -v - j - 1) % 1000 / 1000 for i in (0, 1)] for j in (0, 1)]
    upper, lower = (row[0] + (row[1] - row[0]) * right for row in corner)
    height = upper + (lower - upper) * down
    for start, end, kind, share in GROWTHS:
        if start <= height < end and _chance(y, x) % share == 0:
            return f"{kind}-{_chance(x, y) % GROWTH_SHAPES}"


def _draw_land(land, shades, detail):
    """The shades of its corners (top, right, bottom, left) run into each other."""
    top, right, bottom, left = (mixed(*LAND[land], shade / SHADES) for shade in shades)
    # A little larger than the tile, so that no gap shows between neighbours.
    square = 'x="-0.05" y="-0.05" width="1.1" height="1.1"'

    def edge(start, end, mask=""):
        name = f"from-{start[1:]}-to-{end[1:]}"
        return (f'<linearGradient id="{name}"><stop stop-color="{start}"/><stop offset="1" stop-color="{end}"/>'
                f'</linearGradient><rect {square} fill="url(#{name})" {mask}/>')

    near = edge(left, bottom, 'mask="url(#fade-in)"')
    return f'<g transform="matrix(32 16 -32 16 32 0)">{edge(top, right)}{near}</g><use href="#{detail}"/>'


def _draw_horizon(left):
    return "".join(f'<use href="#horizon" x="{turn * HORIZON[0] - left}"/>' for turn in (-1, 1, 0))
