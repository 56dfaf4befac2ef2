#!/usr/bin/env python3
"""Draws the structures of the farm side by side and without names, with a person for scale: can each be told? With
--icons, the icons of tables instead, large and as small as the game shows them."""
import argparse
import re
import subprocess
from pathlib import Path

import art
import icons
import objects
import people

RESOURCES = Path(__file__).resolve().parents[2] / "Resources"
GAP = 10
LARGE, SMALL = 76, 30  # of icons


def rows(pictures, width):
    row, used = [], 0
    for picture in pictures:
        if row and used + picture.width > width:
            yield row
            row, used = [], 0
        row.append(picture)
        used += picture.width + GAP
    yield row


def icon_sheet(names, width, effect):
    tables = [table for table in sorted(RESOURCES.rglob("*.icons")) if not names or table.stem in names]
    drawn = [svg for table in tables for name, svg in icons.read(table, RESOURCES / "look/icons")
             if not re.search("_(locked|disabled|dimmed)", name)]
    in_row, cell = width // (LARGE + SMALL + GAP), []
    for i, svg in enumerate(drawn):
        x, y = i % in_row * (LARGE + SMALL + GAP), i // in_row * (LARGE + GAP)
        for left, size in ((x, LARGE), (x + LARGE, SMALL)):
            cell.append(re.sub('width="[^"]*" height="[^"]*"', f'x="{left + 4}" y="{y + 4 + LARGE - size}" '
                               f'width="{size}" height="{size}"', svg, count=1))
    return f'<g {effect}>{"".join(cell)}</g>', (len(drawn) + in_row - 1) // in_row * (LARGE + GAP)


def structure_sheet(look, names, width, outlines, effect):
    things = [thing for thing in objects.read(RESOURCES, look)
              if (thing.name in names if names else thing.says.get("like") != "plot")]
    drawings, y = [], 0
    pictures = [objects.Picture(thing.name, thing.structure.portrait(shadow=not outlines)) for thing in things]
    for row in rows(pictures, width - 40):
        x, y = 40, y + max(picture.height for picture in row) + GAP
        drawings.append(f'<use href="#mina-whole" transform="translate(8 {y - 50}) scale({people.ON_MAP})"/>')
        for picture in row:
            drawings.append(f'<g transform="translate({x - picture.left} {y - picture.top - picture.height})" {effect}>'
                            f'{picture.drawing.text()}</g>')
            x += picture.width + GAP
    return "".join(drawings), y + GAP


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("out", type=Path, help="the PNG to write")
    parser.add_argument("names", nargs="*", help="only these lines of map/objects.txt, or these tables")
    parser.add_argument("--width", type=int, default=1600, help="in points")
    parser.add_argument("--zoom", default="2")
    parser.add_argument("--icons", action="store_true", help="of all tables, or of those named")
    parser.add_argument("--outlines", action="store_true", help="in one colour")
    options = parser.parse_intermixed_args()

    look = art.Look(RESOURCES)
    effect = 'filter="url(#locked)"' if options.outlines else ""
    drawing, height = (icon_sheet(options.names, options.width, effect) if options.icons
                       else structure_sheet(look, options.names, options.width, options.outlines, effect))
    ground = "$paper-shade" if options.icons else "$meadow"
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{options.width}" height="{height}">'
           f'<rect width="100%" height="100%" fill="{ground}"/>{drawing}</svg>')
    subprocess.run(["rsvg-convert", "--unlimited", "--zoom", options.zoom, "--output", options.out],
                   input=art.with_glyphs(look.apply(svg)).encode(), check=True)


main()
