"""Fills a field with plants, for each step of their growth. Resources/look/crops.txt has one line for each crop:

    tomato   habit=bush fruit=round:red plants=2x2 size=0.9

The habit and the fruit are shapes of look/crops.svg; a habit tells in "data-fruits" where its fruits hang (x,y,angle).
Several colours of a fruit take turns, row by row. "leaves" is the colour of the plant, "straw" its colour when ripe,
"bed" a shape that covers the soil.
"""
import random
import re
from dataclasses import dataclass

import tables
from colors import mixed
from solids import TILE, outline, project

RIM = 1.5                     # of soil without plants
VIEW = (-40, -40, 80, 76)     # around the field's back corner; look/crop.json places the picture by it
# The size of a plant and of its fruits in each step. Fruits have their colour only in the last.
STEPS = {1: (0.7, 0), 2: (0.6, 0), 3: (0.85, 0.62), 4: (1, 1)}
SOWN, RIPE = min(STEPS), max(STEPS)


@dataclass
class Crop:
    name: str
    habit: str
    fruit: str
    plants: str
    size: str = "1"
    leaves: str = "green"
    straw: str = ""
    bed: str = ""


def read(table):
    return tables.build(table, Crop)


def pictures(crop, look):
    for step in STEPS:
        shadows, plants = [], []
        for row, (x, y), size, lean in _places(crop):
            size *= STEPS[step][0] * (1 if step == SOWN else float(crop.size))
            shadows.append(f'<ellipse cx="{x + 2:.1f}" cy="{y:.1f}" rx="{8 * size:.1f}" ry="{3.5 * size:.1f}"/>')
            plants.append(f'<g transform="translate({x:.1f} {y:.1f}) rotate({lean:.0f}) scale({size:.2f})">'
                          f'{_plant(crop, step, row, look)}</g>')
        bed = f'<use href="#{crop.bed}"/>' if crop.bed else ""
        yield f"crop_{crop.name}_{step}", (
            f'<svg xmlns="http://www.w3.org/2000/svg" width="{VIEW[2]}" height="{VIEW[3]}" '
            f'viewBox="{" ".join(map(str, VIEW))}">{bed}<g fill="$shade" opacity="0.2">{"".join(shadows)}</g>'
            f'<g stroke-width="0.9" stroke-linejoin="round" stroke-linecap="round">{"".join(plants)}</g></svg>')


def _places(crop):
    """Row, point, size and lean of each plant, the farthest first. No two are quite alike."""
    chance = random.Random(crop.name)
    rows, in_row = map(int, crop.plants.split("x"))

    def along(i, count):
        return RIM + (TILE - 2 * RIM) * (i + 0.5) / count + chance.uniform(-0.7, 0.7)

    places = [(row, project((along(row, rows), along(i, in_row), 0)), chance.uniform(0.92, 1.06), chance.uniform(-5, 5))
              for row in range(rows) for i in range(in_row)]
    return sorted(places, key=lambda place: place[1][1])


def _plant(crop, step, row, look):
    def shape(name, fill, transform=""):
        return f'<use href="#{name}" fill="{fill}" color="{fill}" stroke="{outline(fill)}" transform="{transform}"/>'

    young = look.mix("green+green-light")
    if step == SOWN:
        return shape("habit-sprout", young)
    leaves = look.mix(crop.straw or crop.leaves) if step == RIPE else mixed(look.mix(crop.leaves), young, (RIPE - step) / 4)
    drawing = shape(f"habit-{crop.habit}", leaves)
    if fruit_size := STEPS[step][1]:
        fruit, *tones = crop.fruit.split(":")
        fill = look.mix(tones[row % len(tones)] if step == RIPE else "green-light")
        for spot in re.search(r'data-fruits="([^"]*)"', look.shapes[f"habit-{crop.habit}"])[1].split():
            x, y, angle = spot.split(",")
            drawing += shape(f"fruit-{fruit}", fill, f"translate({x} {y}) rotate({angle}) scale({fruit_size})")
    return drawing
