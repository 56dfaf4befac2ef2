"""Makes the things that stand on the farm from a table: picture, icon and UI file of each.

    bakery   Bakery  size=2x2 walls=paper height=42 roof=gable:red sign=🥐 door=wood-deep with=chimney,awning:red
    mailbox  Mailbox size=1x1 draw=mailbox:0.9 sound=store

Roofs are gable, hip and flat. "draw" takes a shape of Resources/look instead, and its scale; "height" then tells how
far the shape rises above its ground. "sound" begins the names of two tunes: store_touch, store_work.
"""
import buildings
import tables
from solids import TILE_X, TILE_Y

MARGIN = 12          # around the ground, for the shadow
ICON = 60
SHAPE_HEIGHT = 96    # of the highest shape at scale 1


def read(table, template, look):
    """Yields for each thing its name, its pictures as SVG by the ends of their names, and its UI file."""
    for place, name, kind, parts in _lines(table):
        try:
            yield name, *_make(name, kind, parts, template, look)
        except (KeyError, ValueError) as error:
            raise SystemExit(f"{place}: {error}")


def sounds(table):
    """Yields for each thing its name and what it sounds like."""
    for _, name, _, parts in _lines(table):
        yield name, parts.get("sound", "kitchen" if "sign" in parts else "nature")


def _lines(table):
    for place, (name, kind, *parts) in tables.read(table):
        yield place, name, kind, dict(part.split("=") for part in parts)


def _make(name, kind, parts, template, look):
    wide, deep = (int(side) for side in parts["size"].split("x"))
    if "draw" in parts:
        drawing, high = _shape(*parts["draw"].partition(":")[::2], wide, deep)
        high = int(parts.get("height", high))
    else:
        drawing, high = buildings.draw(parts, wide, deep, look.colors)

    ground = (wide + deep) * TILE_Y
    width, height = (wide + deep) * TILE_X + 2 * MARGIN, round(ground + high + MARGIN)
    box = f"{-deep * TILE_X - MARGIN} {round(-high)} {width} {height}"
    faded = f'<g filter="url(#faded)">{drawing}</g>'
    pictures = {"": _svg(width, height, box, drawing),
                "_icon": _svg(ICON, ICON, box, f'<g filter="url(#sticker)">{drawing}</g>'),
                "_locked_icon": _svg(ICON, ICON, box, f'<g filter="url(#sticker)">{faded}</g>')}
    # A thing stands on the middle of the top tile of its ground.
    values = {"name": name, "class": kind, "width": wide, "height": deep, "x": (wide - deep) * TILE_X // 2,
              "y": TILE_Y - ground - MARGIN, "top": round(high)}
    for key, value in values.items():
        template = template.replace(f"{{{key}}}", str(value))
    return pictures, template


def _shape(name, scale, wide, deep):
    scale = float(scale or 1)
    x, y = (wide - deep) * TILE_X / 2, (wide + deep) * TILE_Y / 2
    return f'<use href="#{name}" transform="translate({x} {y}) scale({scale})"/>', SHAPE_HEIGHT * scale


def _svg(width, height, box, drawing):
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="{box}">{drawing}</svg>'
