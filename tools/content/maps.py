"""Turns a drawn map into a staggered isometric TMX map with its own sheet of tiles.

A map is an SVG drawing seen from above the screen, in points. Its group "land" holds areas in the colours of LAND;
where two meet, tiles with soft edges are made. The group "things" holds areas in the colours of THINGS, one thing for
each tile. What "mask-NAME" covers becomes the hidden layer NAME, and each circle of "points" a named point.
"""
import subprocess
import xml.etree.ElementTree as ET
import zlib
from functools import cached_property

TILE = (64, 32)  # points
TALL = 128       # height of the pictures of things
GAP = 2          # around each tile of a sheet; half of it shows more of the tile, so that no edge looks cut off
LAND = ["water", "sand", "meadow", "earth"]  # each lies over those before it
# What stands in an area, and on how many of a hundred tiles.
THINGS = {"green": ("tree", 40), "green-deep": ("pine", 55), "purple": ("heather", 60), "grey": ("rail", 100),
          "grey-deep": ("rock", 70)}
SVG = "{http://www.w3.org/2000/svg}"


class Map:
    def __init__(self, drawing, look):
        self.look = look
        self.root = ET.fromstring(drawing)
        self.columns = int(self.root.get("width")) // TILE[0]
        self.rows = int(self.root.get("height")) * 2 // TILE[1] - 1

    def file(self, sheet, factor):
        """The TMX text for one resolution."""
        width, height = (side * factor for side in TILE)
        land, things = self._land, self._things
        sets = [(1, sheet("land"), width, height), (1 + len(land[0]), sheet("things"), width, TALL * factor)]
        layers = [("Tile Layer 1", land[1], True), ("Tile Layer 2", [n and n + len(land[0]) for n in things[1]], True)]
        layers += [(name, tiles, False) for name, tiles in self._masks]
        lines = [f'<map version="1.0" orientation="staggered" staggeraxis="y" staggerindex="odd" width="{self.columns}" '
                 f'height="{self.rows}" tilewidth="{width}" tileheight="{height}">']
        lines += [f' <tileset firstgid="{first}" name="{image}" tilewidth="{w}" tileheight="{h}" margin="{GAP * factor}" '
                  f'spacing="{GAP * factor}"><image source="{image}"/></tileset>' for first, image, w, h in sets]
        for name, tiles, visible in layers:
            lines += [f' <layer name="{name}" width="{self.columns}" height="{self.rows}"'
                      f'{"" if visible else " visible=" + chr(34) + "0" + chr(34)}><data encoding="csv">',
                      ",\n".join(",".join(map(str, tiles[i:i + self.columns]))
                                 for i in range(0, len(tiles), self.columns)), "</data></layer>"]
        lines.append(' <objectgroup name="Object Layer 1">')
        lines += [f'  <object name="{name}" x="{x * width}" y="{(self.rows - 1 - y) * height}"/>'
                  for name, (x, y) in self._points]
        return "\n".join([*lines, " </objectgroup>", "</map>\n"])

    def sheet(self, kind):
        """All tiles of a kind in one picture."""
        tiles, height = (self._land[0], TILE[1]) if kind == "land" else (self._things[0], TALL)
        columns = 8
        rows = -(-len(tiles) // columns)
        cells = []
        for number, tile in enumerate(tiles):
            x = number % columns * (TILE[0] + GAP) + GAP // 2
            y = number // columns * (height + GAP) + GAP // 2
            width, tall = TILE[0] + GAP, height + GAP
            cells.append(f'<svg x="{x}" y="{y}" width="{width}" height="{tall}" '
                         f'viewBox="{-GAP // 2} {-GAP // 2} {width} {tall}">{_picture(tile)}</svg>')
        return self.look.apply(f'<svg xmlns="http://www.w3.org/2000/svg" width="{GAP + columns * (TILE[0] + GAP)}" '
                               f'height="{GAP + rows * (height + GAP)}">{"".join(cells)}</svg>')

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
            look = _chance(x, y) % 24 if len(set(corners)) == 1 else 0
            numbers.append(kinds.setdefault((corners, look if look < 4 else 0), len(kinds) + 1))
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
        """Each point's name and the tile that it lies on."""
        for group in self.root.iter(f"{SVG}g"):
            if group.get("id") == "points":
                return [(point.get("id"), self._tile_at(float(point.get("cx")), float(point.get("cy"))))
                        for point in group]
        return []

    def _tile_at(self, px, py):
        return min(((x, y) for x, y, _, _ in self._tiles()),
                   key=lambda tile: abs(tile[0] * 64 + tile[1] % 2 * 32 + 32 - px) + 2 * abs(tile[1] * 16 + 16 - py))

    def _colors(self, group):
        """A function that tells the palette's name for what a group shows at a point."""
        step = TILE[1] // 2
        width, height = (int(self.root.get(side)) // step for side in ("width", "height"))
        body = "".join(ET.tostring(child, encoding="unicode") for child in self.root
                       if child.get("id") == group or child.tag == f"{SVG}defs")
        names = {value: name for name, value in self.look.colors.items()}
        svg = self.look.apply(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
                              f'viewBox="0 0 {width * step} {height * step}" shape-rendering="crispEdges">{body}</svg>')
        picture = subprocess.run(["rsvg-convert"], input=svg.encode(), check=True, capture_output=True).stdout
        pixels = subprocess.run(["ffmpeg", "-loglevel", "error", "-i", "-", "-f", "rawvideo", "-pix_fmt", "rgba", "-"],
                                input=picture, check=True, capture_output=True).stdout

        def seen(x, y):
            at = 4 * (min(y // step, height - 1) * width + min(x // step, width - 1))
            return names.get("#" + pixels[at:at + 3].hex()) if pixels[at + 3] > 127 else None
        return seen


def _chance(x, y):
    """Always the same number for a place, without a pattern that the eye finds."""
    return zlib.crc32(f"{x} {y}".encode())


# --- How tiles look -----------------------------------------------------------------------------------------

# The corners of a tile as a unit square: top, right, bottom, left.
CORNERS = ((0, 0), (1, 0), (1, 1), (0, 1))
RIMS = {"sand": "$white", "meadow": "$meadow-deep", "earth": "$earth-deep"}
DETAILS = {
    ("meadow", 1): '<use href="#grass" transform="translate(30 20) scale(0.6)"/>',
    ("meadow", 2): '<use href="#grass" transform="translate(38 18) scale(0.5)"/><use href="#grass" transform="translate(22 19) scale(0.6)"/>',
    ("meadow", 3): '<use href="#daisy" transform="translate(34 22) scale(0.3)"/><use href="#daisy" transform="translate(26 19) scale(0.25)"/>',
    ("water", 1): '<path d="M20 15 q6 -3 12 0 t12 0" fill="none" stroke="$white" stroke-width="1.5" stroke-linecap="round" opacity="0.6"/>',
    ("water", 2): '<path d="M26 18 q4 -2 8 0 t8 0" fill="none" stroke="$white" stroke-width="1.5" stroke-linecap="round" opacity="0.6"/>',
    ("sand", 1): '<circle cx="30" cy="16" r="1" fill="$earth"/><circle cx="38" cy="19" r="0.8" fill="$earth"/>',
    ("earth", 1): '<ellipse cx="28" cy="17" rx="2.2" ry="1.2" fill="$earth-deep" opacity="0.6"/>',
}


def _picture(tile):
    kind, look = tile
    return _land_picture(kind, look) if isinstance(kind, tuple) else _thing_picture(kind, look)


def _land_picture(corners, look):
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
            f'{DETAILS.get((LAND[lowest], look), "") if len(set(corners)) == 1 else ""}')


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


def _thing_picture(thing, look):
    x, y, size = ((32, TALL - 14, 1.0), (28, TALL - 12, 0.85), (36, TALL - 17, 1.12))[look]
    if thing == "rail":
        x, y, size = 0, TALL - 32, 1
    return f'<use href="#{thing}" transform="translate({x} {y}) scale({size})"/>'
