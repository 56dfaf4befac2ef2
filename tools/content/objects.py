"""Makes the things that stand on the farm from a table: picture, icon and UI file of each.

    bakery   Bakery  size=2x2 walls=paper height=42 roof=gable:red sign=🥐 door=wood-deep with=chimney,awning:red
    mailbox  Mailbox size=1x1 draw=mailbox:0.9

Roofs are gable, hip, flat and dome. "draw" takes a shape of Resources/look instead, and its scale. "sound" is the
first part of the names of two tunes: kitchen_touch, kitchen_work.
"""
import buildings
from buildings import TILE_X, TILE_Y

MARGIN = 12  # around the ground, for the shadow
ICON = 60


def read(table, template, look):
    """Yields for each thing its name, the SVG of its picture and of its icon, and its UI file."""
    for place, name, kind, parts in _lines(table):
        try:
            yield name, *_make(name, kind, parts, template.read_text(), look)
        except (KeyError, ValueError) as error:
            raise SystemExit(f"{place}: {error}")


def sounds(table):
    """Yields for each thing its name and what it sounds like."""
    for _, name, _, parts in _lines(table):
        yield name, parts.get("sound", "kitchen" if "sign" in parts else "nature")


def _lines(table):
    for number, line in enumerate(table.read_text().splitlines(), 1):
        if words := line.split("#")[0].split():
            name, kind, *parts = words
            yield f"{table}:{number}", name, kind, dict(part.split("=") for part in parts)


def _make(name, kind, parts, template, look):
    wide, deep = (int(side) for side in parts["size"].split("x"))
    if "draw" in parts:
        shape, _, scale = parts["draw"].partition(":")
        middle = f"translate({(wide - deep) * TILE_X / 2} {(wide + deep) * TILE_Y / 2}) scale({scale or 1})"
        drawing, high = f'<use href="#{shape}" transform="{middle}"/>', 96 * float(scale or 1)
    else:
        drawing, high = buildings.draw(parts, wide, deep, look.colors)

    width, height = (wide + deep) * TILE_X + 2 * MARGIN, round((wide + deep) * TILE_Y + high + MARGIN)
    box = f"{-deep * TILE_X - MARGIN} {round(-high)} {width} {height}"
    picture = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="{box}">{drawing}</svg>'
    icon = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{ICON}" height="{ICON}" viewBox="{box}">'
            f'<g filter="url(#sticker)">{drawing}</g></svg>')
    # A thing stands on the middle of the top tile of its ground.
    values = {"name": name, "class": kind, "width": wide, "height": deep, "x": (wide - deep) * TILE_X // 2,
              "y": TILE_Y - (wide + deep) * TILE_Y - MARGIN, "top": round(high)}
    for key, value in values.items():
        template = template.replace(f"{{{key}}}", str(value))
    return picture, icon, template
