"""Makes what furnishes a room: its pictures, from behind too, icons and UI files. A line of Resources/look/rooms.txt is

    set NAME WOOD,CLOTH,ORNAMENT PLAN …     a piece of each plan, with the code house_NAME_PLAN
    piece CODE PLAN:TINT                    one piece
    floor CODE PAINT                        a piece of a floor, two tiles each way
    wall CODE PAINT                         a strip of a wall, two tiles wide

New floors and walls glitter, in a room of any size.
"""
import json

import objects
import tables
from buildings import Builder
from colors import mixed
from solids import TILE, Drawing

WALL = 96       # points high
SKIRTING = 7
THICK = 5
HANGING = 38    # above the floor
PIECE = 2       # tiles along each side of a piece of floor or wall
LAP = 0.6       # over the next piece, so that no gap shows
DARK = 0.13     # of the wall that looks away from the light
ICONS = (("icon", 60), ("small_icon", 20))
ROOMS = range(6, 31)  # tiles along each side
MOST_SPARKS = 8       # along a side
WAVE = 0.4            # seconds until the last spark begins


def read(resources, look):
    """Yields for each piece its pictures and icons, by name, and its UI file."""
    makers = {"set": _furniture, "piece": _furniture, "floor": _floor, "wall": _wall}
    for place, (kind, name, what, *plans) in tables.read(resources / "look/rooms.txt"):
        pieces = [(f"house_{name}_{plan.replace('-', '_')}", f"{plan}:{what}") for plan in plans] or [(name, what)]
        for code, thing in pieces:
            try:
                pictures, file = makers[kind](resources / "look", look, code, thing)
            except (KeyError, ValueError) as error:
                raise SystemExit(f"{place}: {error!r}")
            yield pictures, f"{code}.json", json.dumps(file)


def _furniture(templates, look, code, thing):
    plan, _, tint = thing.partition(":")
    front, back = (look.plans.build(plan, tint or "wood", turned) for turned in (False, True))
    wide, deep = (max(1, round(side / TILE)) for side in front.size)
    piece = objects.Thing(code, "map_deco", {"like": "furniture", "moves": "idle"}, wide, deep, front)
    drawn = objects.pictures(piece)
    if plan.startswith("wall"):  # without a shadow on the floor
        drawn[0] = objects.Picture(code, front.body)
        return _svgs(*drawn) | _icons(code, front.portrait(shadow=False)), _hung(piece, drawn, templates)
    behind = objects.Picture(f"{code}_back", back.portrait())
    file = json.loads(objects.ui_file(piece, drawn, templates))
    objects.find(file, "back").update(behind.node(piece.middle, objects.from_origin(piece.middle)))
    return _svgs(*drawn, behind) | _icons(code, front.portrait(shadow=False)), file


def _hung(piece, drawn, templates):
    """The UI file of what hangs on a wall. Nobody sees its back."""
    file = json.loads(objects.ui_file(piece, drawn, templates))
    for name in ("picture", "output_pos", "ui_pos", "edit_ui_pos"):
        objects.find(file, name)["position"][1] += HANGING
    top = objects.find(file, "node_top")
    top["children"] = [node for node in top["children"] if node.get("name") != "back"]
    file["sequences"] = {name: keys for name, keys in file["sequences"].items() if not name.startswith("back_")}
    return file


def _floor(_, look, code, paint):
    color, material = Builder(look.plans, "wood").paint(paint)

    def square(side):
        return [(0, 0, 0), (side, 0, 0), (side, side, 0), (0, side, 0)]
    tile, sample = Drawing(), Drawing()
    tile.face(square(PIECE * TILE + LAP), color, material, lined=False)
    sample.face(square(PIECE * TILE), color, material)
    picture = objects.Picture(code, tile)
    return _svgs(picture) | _icons(code, sample), _covering([_laid(picture, "picture")], deep=PIECE)


def _wall(_, look, code, paint):
    """Two pictures: the game mirrors the one for the left wall, which is a little darker."""
    color, material = Builder(look.plans, "wood").paint(paint)

    def band(wide, low, high):
        return [(0, 0, low), (wide, 0, low), (wide, 0, high), (0, 0, high)]

    def strip(shade):
        drawing = Drawing()
        for low, high, tone, pattern in ((0, WALL, color, material), (0, SKIRTING, look.colors["white"], None),
                                         (SKIRTING, SKIRTING + 1, look.colors["wood"], None),
                                         (WALL - 4, WALL, look.colors["wood"], None)):
            shaded = mixed(tone, look.colors["wood-dark"], shade)
            drawing.face(band(PIECE * TILE + LAP, low, high), shaded, pattern, lined=False)
        along, top = PIECE * TILE + LAP, mixed(look.colors["wood-light"], look.colors["wood-dark"], shade)
        drawing.face([(-THICK, -THICK, WALL), (along, -THICK, WALL), (along, 0, WALL), (0, 0, WALL)], top, lined=False)
        return drawing
    sample = Drawing()
    sample.face(band(PIECE * TILE, 0, 2 * TILE), color, material)
    lit, dark = objects.Picture(code, strip(0)), objects.Picture(f"{code}_r", strip(DARK))
    return _svgs(lit, dark) | _icons(code, sample), _covering([_laid(lit, "1"), _laid(dark, "1_r")])


def _laid(picture, name):
    return picture.node((0, 0, 0), objects.from_origin((0, 0, 0))) | {"name": name}


def _covering(nodes, deep=1):
    """The UI file of a piece that lies beside others of its kind."""
    return {"kind": "layer", "class": "map_deco", "size": 0, "custom": {"width": PIECE, "height": deep},
            "children": [{"name": "node_top", "children": nodes}], "sequences": {"idle": {}}}


def _svgs(*pictures):
    return {picture.name: picture.svg() for picture in pictures}


def _icons(code, drawing):
    return {f"{code}_{ending}": objects.fitted_icon(objects.Picture("", drawing), size) for ending, size in ICONS}


def sparkles():
    """Yields the UI files that the game shows over a new floor and new walls. Their origin is the middle of the floor,
    and they glitter from the corner of the walls to the front."""
    for side in ROOMS:
        count = min(side // PIECE, MOST_SPARKS)
        wide, high = side * TILE / count, side * TILE / 2 / count  # from spark to spark
        corner = side * TILE / 2
        rows = [min(i, 2 * count - 2 - i) + 1 for i in range(2 * count - 1)]
        floor = [_spark(i, [-wide * (long - 1), corner - high * (i + 1)], 44, long, [2 * wide, 0])
                 for i, long in enumerate(rows)]
        walls = [_spark(i, [way * (wide * (i + 0.5) + beside), corner - high * (i + 0.5) + up], size)
                 for i in range(count) for way in (1, -1) for beside, up, size in ((0, 28, 44), (18, 64, 36))]
        for name, sparks, steps in (("floor", floor, len(rows)), ("wall", walls, count)):
            keys = {f"spark{i}.zoom": [[round(WAVE * i / (steps - 1) + after, 2), *key]
                                       for after, *key in ((0, 0), (0.22, 1, "out"), (0.5, 0, "in"))]
                    for i in range(steps)}
            yield f"house_{name}_effect_{side}x{side}.json", json.dumps(
                {"kind": "layer", "size": 0, "children": sparks, "sequences": {"click": keys}})


def _spark(number, place, size, count=1, step=(0, 0)):
    return {"kind": "picture", "name": f"spark{number}", "file": "spark.png", "size": size, "position": place,
            "repeat": {"count": count, "step": step}}
