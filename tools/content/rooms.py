"""Makes what furnishes a room: pictures from the front and from behind, icons, and UI files. Resources/look/rooms.txt has

    set NAME WOOD,CLOTH,ORNAMENT PLAN …     a piece of each plan, with the code house_NAME_PLAN
    piece CODE PLAN:TINT                    one piece
    floor CODE PAINT                        a tile of a floor
    wall CODE PAINT                         a strip of a wall, as wide as a tile
"""
import json

import objects
import tables
from buildings import Builder
from colors import mixed
from solids import TILE, Drawing

WALL = 96       # points high
SKIRTING = 7
LAP = 0.6       # over the next piece, so that no gap shows
DARK = 0.13     # of the wall that looks away from the light
SMALL = 20


def read(resources, look):
    """Yields for each piece its pictures and icons, by name, and its UI file."""
    for place, (kind, name, what, *plans) in tables.read(resources / "look/rooms.txt"):
        pieces = [(f"house_{name}_{plan.replace('-', '_')}", f"{plan}:{what}") for plan in plans] or [(name, what)]
        for code, thing in pieces:
            try:
                yield {"set": _furniture, "piece": _furniture, "floor": _floor, "wall": _wall}[kind](
                    resources / "look", look, code, thing)
            except (KeyError, ValueError) as error:
                raise SystemExit(f"{place}: {error!r}")


def _furniture(templates, look, code, thing):
    plan, _, tint = thing.partition(":")
    front, back = (look.plans.build(plan, tint or "wood", turned) for turned in (False, True))
    wide, deep = (max(1, round(side / TILE)) for side in front.size)
    piece = objects.Thing(code, "map_deco", {"like": "furniture", "moves": "idle"}, wide, deep, front)
    drawn = objects.pictures(piece)
    if plan.startswith("wall"):  # it hangs, and casts no shadow on the floor
        drawn[0] = objects.Picture(code, front.body)
    behind = objects.Picture(f"{code}_back", back.portrait())
    file = json.loads(objects.ui_file(piece, drawn, templates))
    objects.find(file, "back").update(behind.node(piece.middle, objects.from_origin(piece.middle)))
    return ({picture.name: picture.svg() for picture in [*drawn, behind]} | dict(objects.icons(piece)) | _small(code, thing),
            f"{code}.json", json.dumps(file))


def _floor(templates, look, code, paint):
    tile = Drawing()
    side = TILE + LAP
    tile.face([(0, 0, 0), (side, 0, 0), (side, side, 0), (0, side, 0)], *Builder(look.plans, "wood").paint(paint), lined=False)
    return _covering(templates, look, code, {"": tile}, _sample(look, paint, flat=True))


def _wall(templates, look, code, paint):
    """Two pictures: the game mirrors the one for the left wall, which is a little darker."""
    color, material = Builder(look.plans, "wood").paint(paint)
    looks = {}
    for ending, shade in (("", 0), ("_r", DARK)):
        strip = looks[ending] = Drawing()

        def band(low, high):
            return [(0, 0, low), (TILE + LAP, 0, low), (TILE + LAP, 0, high), (0, 0, high)]
        for low, high, tone, pattern in ((0, WALL, color, material), (0, SKIRTING, look.colors["white"], None),
                                         (SKIRTING, SKIRTING + 1, look.colors["wood"], None),
                                         (WALL - 4, WALL, look.colors["wood"], None)):
            strip.face(band(low, high), mixed(tone, look.colors["wood-dark"], shade), pattern, lined=False)
    return _covering(templates, look, code, looks, _sample(look, paint, flat=False))


def _covering(templates, look, code, drawings, sample):
    """Pieces that lie side by side: no rim, and no gap between two."""
    pictures = {ending: objects.Picture(f"{code}{ending}", drawing) for ending, drawing in drawings.items()}
    nodes = [picture.node((0, 0, 0), objects.from_origin((0, 0, 0))) | {"name": f"1{ending}" if len(drawings) > 1 else "picture"}
             for ending, picture in pictures.items()]
    file = {"kind": "layer", "class": "map_deco", "size": 0, "custom": {"width": 1, "height": 1},
            "children": [{"name": "node_top", "children": nodes}], "sequences": {"idle": {}}}
    return ({picture.name: picture.svg() for picture in pictures.values()} | sample(code), f"{code}.json", json.dumps(file))


def _sample(look, paint, flat):
    """A piece of it, cut out as an icon."""
    drawing = Drawing()
    color, material = Builder(look.plans, "wood").paint(paint)
    side = 2 * TILE
    if flat:
        drawing.face([(0, 0, 0), (side, 0, 0), (side, side, 0), (0, side, 0)], color, material)
        for wall in ([(0, side, -6), (side, side, -6), (side, side, 0), (0, side, 0)],
                     [(side, side, -6), (side, 0, -6), (side, 0, 0), (side, side, 0)]):
            drawing.face(wall, color)
    else:
        drawing.face([(0, 0, 0), (side, 0, 0), (side, 0, side), (0, 0, side)], color, material)
    whole = objects.Picture("", drawing)
    return lambda code: {f"{code}_icon": objects.fitted_icon(whole, 60), f"{code}_small_icon": objects.fitted_icon(whole, SMALL)}


def _small(code, thing):
    return {f"{code}_small_icon": f'<svg xmlns="http://www.w3.org/2000/svg" width="{SMALL}" height="{SMALL}">'
                                  f'<image href="thing:{thing}" width="{SMALL}" height="{SMALL}"/></svg>'}
