"""Makes the things that stand on the farm from a table: pictures, icons and UI file of each.

    bakery       Bakery           size=2x2 sound=kitchen
    map_rock_01  Rock             size=1x1 draw=rock:0.9 reach=30:40:12
    pig_pen      PigPen           size=4x4 like=pasture for=pig

A thing looks as the plan of its name says (buildings.py). "draw" takes a shape of Resources/look instead, and its
scale; "reach" then tells how far the shape goes to either side, up and down. "like" names the template of its UI file,
if that is not look/object.json. "moves" names the sequence in which its parts move, if that is not "work"; with
"looks", each look of the plan is a sequence that shows it, and in which they move. "sound" begins the names of two
tunes: store_touch, store_work. The icon shows the head of the animal that a thing is "for"; "icon" gives it another
name than that of the thing.
"""
import json
import math
import re
from dataclasses import dataclass

import motions
import tables
from buildings import Structure
from solids import TILE, Drawing, project

ICON, ICON_RIM = 60, 4
ORIGIN = (TILE / 2, TILE / 2, 0)  # a thing stands on the middle of the top tile of its ground


@dataclass
class Thing:
    name: str
    kind: str
    says: dict
    wide: int
    deep: int
    structure: Structure

    @property
    def middle(self):
        return self.wide * TILE / 2, self.deep * TILE / 2, 0


class Picture:
    """A drawing cut to whole points."""

    def __init__(self, name, drawing):
        self.name, self.drawing = name, drawing
        left, top, right, bottom = drawing.bounds()
        self.left, self.top = math.floor(left) - 2, math.floor(top) - 2
        self.width, self.height = math.ceil(right) + 2 - self.left, math.ceil(bottom) + 2 - self.top

    def svg(self):
        return _svg(self.width, self.height, f"{self.left} {self.top}", self.drawing.text())

    def inside(self, place):
        """For a child of its node: from the lower left corner, upwards."""
        x, y = project(place)
        return [round(x - self.left, 1), round(self.top + self.height - y, 1)]

    def node(self, pivot, position):
        x, y = self.inside(pivot)
        return {"kind": "picture", "file": f"{self.name}.png", "position": position,
                "anchor": [round(x / self.width, 4), round(y / self.height, 4)]}


def read(resources, look):
    for place, name, kind, says in _lines(resources):
        try:
            wide, deep = (int(side) for side in says["size"].split("x"))
            drawn = _shape(says, wide, deep) if "draw" in says else look.plans.build(name)
            yield Thing(name, kind, says, wide, deep, drawn)
        except (KeyError, ValueError) as error:
            raise SystemExit(f"{place}: {error!r}")


def sounds(resources):
    """Yields for each thing its name and what it sounds like."""
    for _, name, _, says in _lines(resources):
        yield name, says.get("sound", "nature" if "draw" in says else "kitchen")


def pictures(thing):
    """The one that stands, then one for each part."""
    return [Picture(thing.name, thing.structure.standing()),
            *(Picture(f"{thing.name}_part_{i}", part.drawing) for i, part in enumerate(thing.structure.parts, 1))]


def vent_pictures(things):
    for shape in sorted({shape for thing in things for shape, _ in thing.structure.vents}):
        yield _vent_picture(shape), _svg(24, 24, "-12 -12", f'<use href="#{shape}"/>')


def icons(thing):
    fitted = _fitted(Picture(thing.name, thing.structure.portrait(shadow=False)))
    if "for" in thing.says:
        fitted += f'<use href="#{thing.says["for"]}-head" transform="translate(9 10) scale(0.8)"/>'
    name = thing.says.get("icon", thing.name)
    for ending, drawing in (("icon", fitted), ("locked_icon", f'<g filter="url(#faded)">{fitted}</g>')):
        yield f"{name}_{ending}", _svg(ICON, ICON, f"{-ICON / 2} {-ICON / 2}",
                                       f'<g filter="url(#sticker)">{drawing}</g>')


def fitted_icon(whole, size, effect="sticker"):
    return _svg(ICON, ICON, f"{-ICON / 2} {-ICON / 2}", f'<g filter="url(#{effect})">{_fitted(whole)}</g>').replace(
        f'width="{ICON}" height="{ICON}"', f'width="{size}" height="{size}"', 1)


def _fitted(whole):
    scale = (ICON - 2 * ICON_RIM) / max(whole.width, whole.height)
    return (f'<g transform="scale({scale:.3f}) translate({-whole.left - whole.width / 2} '
            f'{-whole.top - whole.height / 2})">{whole.drawing.text()}</g>')


def ui_file(thing, drawn, templates):
    """The template, with the pictures hung into it and the motions added to its sequences."""
    whole, *parts = drawn
    file = template(templates / f"{thing.says.get('like', 'object')}.json", name=thing.name, width=thing.wide,
                     height=thing.deep, x=round(from_origin(thing.middle)[0]),
                     top=round(-thing.structure.portrait().bounds()[1]), **{"class": thing.kind})
    top = find(file, "node_top")
    carried, in_front, keys = _part_nodes(thing.structure, whole, parts)
    find(file, "picture").update(whole.node(thing.middle, from_origin(thing.middle)), children=carried)
    for name, place in thing.structure.marks.items():
        if not find(file, name):
            own = templates / f"{name}.json"
            top["children"].append((template(own) if own.exists() else {}) | {"name": name})
        find(file, name)["position"] = from_origin(place)
    top["children"] += in_front
    moves = thing.says.get("moves", "work")
    for loop, shown in _looks(thing.structure).items() if moves == "looks" else [(moves, {})] if keys else ():
        file["sequences"][loop] = shown | keys | {"length": motions.LOOP, "next": loop}
    return json.dumps(file)


def _looks(structure):
    """The keys that show each look, and hide the others."""
    looks = [part.look for part in structure.parts if part.look not in ("", "front")]
    return {look: {f"{other}.visible": other == look for other in looks} for look in looks}


def _part_nodes(structure, whole, pictures):
    """The nodes that the picture carries, those in front of all else, and the keys that move them."""
    carried, in_front, keys = [], [], {}
    first_look = structure.first_look()
    for part, picture in zip(structure.parts, pictures):
        if part.look == "front":
            in_front.append(picture.node((0, 0, 0), from_origin(part.place)) | {"name": "front"})
            continue
        node = picture.node((0, 0, 0), whole.inside(part.place))
        if part.look:
            node |= {"name": part.look, "visible": part.look == first_look}
        else:
            node, moves = motions.moving(part.name, part.motion, node, part.plane)
            keys |= moves
        carried.append(node)
    for i, (shape, place) in enumerate(structure.vents, 1):
        nodes, moves = motions.rising(f"vent_{i}", f"{_vent_picture(shape)}.png", whole.inside(place))
        carried += nodes
        keys |= moves
    return carried, in_front, keys


def _lines(resources):
    for place, (name, kind, *says) in tables.read(resources / "map/objects.txt"):
        yield place, name, kind, dict(word.split("=") for word in says)


def _shape(says, wide, deep):
    name, _, scale = says["draw"].partition(":")
    x, y = project((wide * TILE / 2, deep * TILE / 2, 0))
    aside, up, down = (float(way) for way in says["reach"].split(":"))
    return Structure(body=Drawing([f'<use href="#{name}" transform="translate({x} {y}) scale({scale or 1})"/>'],
                                  [(x - aside, y - up), (x + aside, y + down)]))


def template(file, **values):
    text = re.sub(r"^\s*//.*", "", file.read_text(), flags=re.M)
    for key, value in values.items():
        text = text.replace(f"{{{key}}}", str(value))
    return json.loads(text)


def find(node, name):
    if node.get("name") == name:
        return node
    return next(filter(None, (find(child, name) for child in node.get("children", []))), None)


def from_origin(place):
    (x, y), (origin_x, origin_y) = project(place), project(ORIGIN)
    return [round(x - origin_x, 1), round(origin_y - y, 1)]


def _vent_picture(shape):
    return f"rising_{shape}"


def _svg(width, height, corner, drawing):
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
            f'viewBox="{corner} {width} {height}">{drawing}</svg>')
