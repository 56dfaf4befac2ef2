"""Makes what furnishes a room: its pictures, from behind too, icons and UI files. A line of Resources/look/rooms.txt is

    set NAME WOOD,CLOTH,ORNAMENT PLAN …     a piece of each plan, with the code house_NAME_PLAN
    piece CODE PLAN:TINT                    one piece
    floor CODE PAINT                        a piece of a floor, two tiles each way
    wall CODE PAINT                         a strip of a wall, two tiles wide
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
