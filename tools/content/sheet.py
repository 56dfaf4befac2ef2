#!/usr/bin/env python3
"""Draws the structures of the farm side by side and without names, with a person for scale: can each be told?"""
import argparse
import subprocess
from pathlib import Path

import art
import objects
import people

RESOURCES = Path(__file__).resolve().parents[2] / "Resources"
GAP = 10


def rows(pictures, width):
    row, used = [], 0
    for picture in pictures:
        if row and used + picture.width > width:
            yield row
            row, used = [], 0
        row.append(picture)
        used += picture.width + GAP
    yield row


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("out", type=Path, help="the PNG to write")
    parser.add_argument("names", nargs="*", help="only these lines of map/objects.txt")
    parser.add_argument("--width", type=int, default=1600, help="in points")
    parser.add_argument("--zoom", default="2")
    parser.add_argument("--outlines", action="store_true", help="in one colour")
    options = parser.parse_intermixed_args()

    look = art.Look(RESOURCES)
    things = [thing for thing in objects.read(RESOURCES, look)
              if (thing.name in options.names if options.names else thing.says.get("like") != "plot")]
    effect = 'filter="url(#locked)"' if options.outlines else ""
    drawings, y = [], 0
    pictures = [objects.Picture(thing.name, thing.structure.portrait(shadow=not options.outlines)) for thing in things]
    for row in rows(pictures, options.width - 40):
        x, y = 40, y + max(picture.height for picture in row) + GAP
        drawings.append(f'<use href="#mina-whole" transform="translate(8 {y - 50}) scale({people.ON_MAP})"/>')
        for picture in row:
            drawings.append(f'<g transform="translate({x - picture.left} {y - picture.top - picture.height})" {effect}>'
                            f'{picture.drawing.text()}</g>')
            x += picture.width + GAP
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{options.width}" height="{y + GAP}">'
           f'<rect width="100%" height="100%" fill="$meadow"/>{"".join(drawings)}</svg>')
    subprocess.run(["rsvg-convert", "--zoom", options.zoom, "--output", options.out],
                   input=look.apply(svg).encode(), check=True)


main()
