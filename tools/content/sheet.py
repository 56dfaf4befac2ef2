#!/usr/bin/env python3
"""Draws things of a family side by side and without names: can each be told by one who has not drawn it?

    sheet.py sheet.png                     the structures of the farm, with a person for scale
    sheet.py sheet.png bakery house        some of them
    sheet.py sheet.png --family icons items    the icons of a table, large and as small as the game shows them
    sheet.py sheet.png --family fish       also people, spots, furniture, figures (lodgers and robots), guests
"""
import argparse
import re
import subprocess
from pathlib import Path

import art
import figures
import fish
import guests
import icons
import objects
import people
import rooms
import spots

RESOURCES = Path(__file__).resolve().parents[2] / "Resources"
GAP = 10
LARGE, SMALL = 76, 30  # of icons
HIDDEN = re.compile("_(locked|disabled|dimmed|small)")


def sized(svg, size=None):
    """A picture with its width and height, at its own size or to fill a square."""
    width, height = (float(side) for side in re.search('width="([^"]*)" height="([^"]*)"', svg).groups())
    return svg, size or width, size or height


def structures(look, names, outlines):
    yield f'<svg width="20" height="40" viewBox="-10 -38 20 40"><use href="#mina-figure"/></svg>', 20, 40
    for thing in objects.read(RESOURCES, look):
        if thing.name in names if names else thing.says.get("like") != "plot":
            yield sized(objects.Picture(thing.name, thing.structure.portrait(shadow=not outlines)).svg())


def icon_pairs(look, names, outlines):
    for table in sorted(RESOURCES.rglob("*.icons")):
        for name, svg in icons.read(table, RESOURCES / "look/icons") if not names or table.stem in names else ():
            if not HIDDEN.search(name):
                yield from (sized(svg, size) for size in (LARGE, SMALL))


def shoal(look, names, outlines):
    for one in fish.read(RESOURCES):
        (_, _, icon), (_, _, small), _ = one.pictures(look)
        yield from (sized(icon, LARGE), sized(small, SMALL))
        front, tail = (svg for _, svg in fish.shadow_pictures(one, look))
        yield sized(front.replace("</svg>", tail + "</svg>"), LARGE * float(one.size))


def persons(look, names, outlines):
    for name in look.people:
        yield from (sized(svg) for part, svg in people.pictures(name) if part.endswith(("standing", "back")))


def waters(look, names, outlines):
    return (sized(spot.svg(look)) for spot in spots.read(RESOURCES))


def drawn_by(reader):
    """For families whose reader yields pictures by name."""
    def pictures(look, names, outlines):
        for drawn, *_ in reader(RESOURCES, look):
            yield from (sized(svg) for name, svg in drawn.items() if not name.endswith("icon") and "_part_" not in name)
    return pictures


FAMILIES = {"structures": structures, "icons": icon_pairs, "fish": shoal, "people": persons, "spots": waters,
            "furniture": drawn_by(rooms.read), "figures": drawn_by(figures.read), "guests": drawn_by(guests.read)}


def rows(pictures, width):
    row, used = [], 0
    for picture in pictures:
        if row and used + picture[1] > width:
            yield row
            row, used = [], 0
        row.append(picture)
        used += picture[1] + GAP
    yield row


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("out", type=Path, help="the PNG to write")
    parser.add_argument("names", nargs="*", help="only these structures, or the icons of these tables")
    parser.add_argument("--family", choices=FAMILIES, default="structures")
    parser.add_argument("--width", type=int, default=1600, help="in points")
    parser.add_argument("--zoom", default="2")
    parser.add_argument("--outlines", action="store_true", help="in one colour")
    options = parser.parse_intermixed_args()

    look = art.Look(RESOURCES)
    effect = 'filter="url(#locked)"' if options.outlines else ""
    drawings, y = [], GAP
    for row in rows(FAMILIES[options.family](look, options.names, options.outlines), options.width - GAP):
        x, y = GAP, y + max(height for _, _, height in row) + GAP
        for svg, width, height in row:
            placed = re.sub('width="[^"]*" height="[^"]*"', f'x="{x}" y="{y - height}" width="{width}" '
                            f'height="{height}" overflow="visible"', svg, count=1)
            drawings.append(f"<g {effect}>{_viewed(placed, svg)}</g>")
            x += width + GAP
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{options.width}" height="{y + GAP}">'
           f'<rect width="100%" height="100%" fill="$meadow"/>{"".join(drawings)}</svg>')
    subprocess.run(["rsvg-convert", "--unlimited", "--zoom", options.zoom, "--output", options.out],
                   input=art.with_glyphs(look.apply(svg)).encode(), check=True)


def _viewed(placed, svg):
    """Whoever has no view box gets one, so that he can be drawn at another size."""
    if "viewBox" in svg[:svg.index(">")]:
        return placed
    width, height = re.search('width="([^"]*)" height="([^"]*)"', svg).groups()
    return placed.replace(" overflow", f' viewBox="0 0 {width} {height}" overflow', 1)


main()
