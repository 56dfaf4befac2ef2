"""Turns a drawn map into a staggered isometric TMX map with its own sheet of tiles.

A map is an SVG drawing seen from above the screen, in points. Its group "land" holds areas in the colours of LAND;
where two meet, tiles with soft edges are made. The group "things" holds areas in the colours of THINGS, one thing for
each tile. What "mask-NAME" covers becomes the hidden layer NAME, and each circle of "points" a named point.
The camera may look a little over the map's top edge; the shape "horizon" is repeated there.
"""
import subprocess
import xml.etree.ElementTree as ET
import zlib
from functools import cached_property

TILE = (64, 32)  # points
TALL = 128       # height of the pictures of things
HORIZON = (512, 160)  # its lowest 32 points lie behind the first row of tiles
GAP = 2          # around each tile of a sheet; half of it shows more of the tile, so that no edge looks cut off
LAND = ["water", "sand", "meadow", "earth"]  # each lies over those before it
# What stands in an area, and on how many of a hundred tiles.
THINGS = {"green": ("tree", 40), "green-deep": ("pine", 55), "purple": ("heather", 60), "grey": ("rail", 100),
          "grey-deep": ("rock", 70)}
SHEETS = ("land", "things", "horizon")
SHEET_COLUMNS = 8
SVG = "{http://www.w3.org/2000/svg}"


class Map:
    def __init__(self, drawing, look):
        self.look = look
        self.root = ET.fromstring(drawing)
        self.columns = int(self.root.get("width")) // TILE[0]
        self.rows = int(self.root.get("height")) * 2 // TILE[1] - 1

    def file(self, name, factor):
        """The TMX text for one resolution, whose sheets are called after it."""
        land, things = self._land, self._things
        width, height = (side * factor for side in TILE)
        after_land = len(land[0])
        after_things = after_land + len(things[0])
        horizon = [1 + after_things + x % len(self._horizon) for x in range(self.columns)]
        layers = [_layer("Horizon", horizon + [0] * (len(land[1]) - self.columns), self.columns),
                  _layer("Tile Layer 1", land[1], self.columns),
                  _layer("Tile Layer 2", [tile and tile + after_land for tile in things[1]], self.columns)]
        layers += [_layer(mask, tiles, self.columns, ' visible="0"') for mask, tiles in self._masks]
        points = [f'<object name="{point}" x="{x * width}" y="{(self.rows - 1 - y) * height}"/>'
                  for point, (x, y) in self._points]
        return "\n".join([
            f'<map version="1.0" orientation="staggered" staggeraxis="y" staggerindex="odd" width="{self.columns}" '
            f'height="{self.rows}" tilewidth="{width}" tileheight="{height}">',
            _tile_set(1, f"{name}_land.png", TILE[1], factor),
            _tile_set(1 + after_land, f"{name}_things.png", TALL, factor),
            _tile_set(1 + after_things, f"{name}_horizon.png", HORIZON[1], factor),
            *layers, '<objectgroup name="Object Layer 1">', *points, "</objectgroup>", "</map>", ""])

    def sheet(self, kind):
        """All tiles of a kind in one picture."""
        tiles, height, draw = {"land": (self._land[0], TILE[1], _draw_land),
                               "things": (self._things[0], TALL, _draw_thing),
                               "horizon": (self._horizon, HORIZON[1], _draw_horizon)}[kind]
        width, height, shown = TILE[0] + GAP, height + GAP, GAP // 2
        cells = []
        for number, tile in enumerate(tiles):
            x, y = number % SHEET_COLUMNS * width + shown, number // SHEET_COLUMNS * height + shown
            cells.append(f'<svg x="{x}" y="{y}" width="{width}" height="{height}" '
                         f'viewBox="{-shown} {-shown} {width} {height}">{draw(*tile)}</svg>')
        rows = -(-len(tiles) // SHEET_COLUMNS)
        return self.look.apply(f'<svg xmlns="http://www.w3.org/2000/svg" width="{SHEET_COLUMNS * width + GAP}" '
                               f'height="{rows * height + GAP}">{"".join(cells)}</svg>')

    # --- What the drawing says of each tile -----------------------------------------------------------------

    def _tiles(self):
        for y in range(self.rows):
            for x in range(self.columns):
                yield x, y, x * TILE[0] + y % 2 * TILE[0] // 2, y * TILE[1] // 2

    @cached_property
    def _land(self):
        """The different tiles, each by the land at its four corners, and the number of the tile at each place."""
        seen = self._colors("land")
        kinds, numbers = {}, []
        for x, y, left, top in self._tiles():
            corners = tuple(LAND.index(seen(left + dx, top + dy)) for dx, dy in ((32, 0), (64, 16), (32, 32), (0, 16)))
            detail = _chance(x, y) % 24 if len(set(corners)) == 1 else 0
            kind = corners, detail if f"{LAND[corners[0]]}-{detail}" in self.look.shapes else 0
            numbers.append(kinds.setdefault(kind, len(kinds) + 1))
        return list(kinds), numbers

    @cached_property
    def _things(self):
        seen = self._colors("things")
        kinds, numbers = {}, []
        for x, y, left, top in self._tiles():
            thing, share = THINGS.get(seen(left + 32, top + 16), (None, 0))
            look = 0 if thing == "rail" else _chance(y, x) % 3
            grows = _chance(x, y) % 100 < share
            numbers.append(kinds.setdefault((thing, look), len(kinds) + 1) if grows else 0)
        return list(kinds), numbers

    @cached_property
    def _horizon(self):
        return [(left,) for left in range(0, HORIZON[0], TILE[0])]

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

    def _colors(self, group):
        """A function that tells the palette's name for what a group shows at a point."""
        step = TILE[1] // 2
        width, height = (int(self.root.get(side)) // step + 1 for side in ("width", "height"))
        body = "".join(ET.tostring(child, encoding="unicode") for child in self.root
                       if child.get("id") == group or child.tag == f"{SVG}defs")
        names = {value: name for name, value in self.look.colors.items()}
        svg = self.look.apply(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
                              f'viewBox="{-step // 2} {-step // 2} {width * step} {height * step}" '
                              f'shape-rendering="crispEdges">{body}</svg>')
        picture = subprocess.run(["rsvg-convert"], input=svg.encode(), check=True, capture_output=True).stdout
        pixels = subprocess.run(["ffmpeg", "-loglevel", "error", "-i", "-", "-f", "rawvideo", "-pix_fmt", "rgba", "-"],
                                input=picture, check=True, capture_output=True).stdout

        def seen(x, y):
            at = 4 * (y // step * width + x // step)
            return names.get("#" + pixels[at:at + 3].hex()) if pixels[at + 3] > 127 else None
        return seen


def _tile_set(first, picture, height, factor):
    return (f'<tileset firstgid="{first}" name="{picture}" tilewidth="{TILE[0] * factor}" '
            f'tileheight="{height * factor}" margin="{GAP * factor}" spacing="{GAP * factor}">'
            f'<image source="{picture}"/></tileset>')


def _layer(name, tiles, columns, attributes=""):
    rows = ",\n".join(",".join(map(str, tiles[i:i + columns])) for i in range(0, len(tiles), columns))
    return (f'<layer name="{name}" width="{columns}" height="{len(tiles) // columns}"{attributes}>'
            f'<data encoding="csv">\n{rows}</data></layer>')


def _chance(x, y):
    """Always the same number for a place, without a pattern that the eye finds."""
    return zlib.crc32(f"{x} {y}".encode())


# --- How tiles look -----------------------------------------------------------------------------------------

# The corners of a tile as a unit square: top, right, bottom, left.
CORNERS = ((0, 0), (1, 0), (1, 1), (0, 1))
RIMS = {"sand": "$white", "meadow": "$meadow-deep", "earth": "$earth-deep"}


def _draw_land(corners, detail):
    lowest = min(corners)
    parts = [f'<rect x="-1" y="-1" width="3" height="3" fill="${LAND[lowest]}"/>']
    for level in sorted(set(corners) - {lowest}):
        area = _area([corner >= level for corner in corners])
        parts.append(f'<path d="{area}" fill="${LAND[level]}" fill-rule="evenodd" stroke="{RIMS[LAND[level]]}" '
                     f'stroke-width="0.09"/>')
    # A little larger than the tile, so that no gap shows between neighbours.
    return ('<mask id="tile" maskUnits="userSpaceOnUse" x="-1" y="-1" width="3" height="3">'
            '<rect x="-0.04" y="-0.04" width="1.08" height="1.08" fill="$white"/></mask>'
            f'<g transform="matrix(32 16 -32 16 32 0)"><g mask="url(#tile)">{"".join(parts)}</g></g>'
            f'<use href="#{LAND[lowest]}-{detail}"/>')


def _area(covered):
    """The outline of the covered corners. It crosses the edges of the tile in their middle and at right angles, so
    that it goes on smoothly in the next one."""
    inside = [corner for corner, is_covered in zip(CORNERS, covered) if is_covered]
    if len(inside) == 4:
        return "M-1 -1 H2 V2 H-1 Z"
    if len(inside) == 3:
        (outside,) = set(CORNERS) - set(inside)
        return "M-1 -1 H2 V2 H-1 Z" + _circle(outside)
    (x1, y1), (x2, y2) = inside[0], inside[-1]
    if len(inside) == 2 and x1 == x2:
        return f"M{0.5} -1 V2 H{3 * x1 - 1} V-1 Z"
    if len(inside) == 2 and y1 == y2:
        return f"M-1 {0.5} H2 V{3 * y1 - 1} H-1 Z"
    return "".join(map(_circle, inside))


def _circle(corner):
    x, y = corner
    return f"M{x - 0.5} {y} A0.5 0.5 0 0 0 {x + 0.5} {y} A0.5 0.5 0 0 0 {x - 0.5} {y} Z"


def _draw_thing(name, look):
    x, y, size = ((32, TALL - 14, 1), (28, TALL - 12, 0.85), (36, TALL - 17, 1.12))[look]
    if name == "rail":
        x, y, size = 0, TALL - TILE[1], 1
    return f'<use href="#{name}" transform="translate({x} {y}) scale({size})"/>'


def _draw_horizon(left):
    return "".join(f'<use href="#horizon" x="{turn * HORIZON[0] - left}"/>' for turn in (-1, 1, 0))
