"""Figures that are one plan, a line of Resources/look/figures.txt for each:

    house_cloud_lodger  lodger-cloud  wears=crown
    raid_robot_rock_s   robot-rock    like=robot size=1.6

They hop and stamp as their template says: Resources/look/lodger.json, if "like" names no other. A plan that does not
stand on 0 0 0 marks its "feet".
"""
import objects
import tables
from buildings import Builder
from solids import Drawing

WORN = 0.34  # size of what a figure wears
ICONS = (("icon", 56, "sticker"), ("locked_icon", 56, "locked"), ("small_icon", 24, "sticker"))


def read(resources, look):
    """For each its pictures, by name, and its UI file."""
    return tables.build(resources / "look/figures.txt",
                        lambda name, plan, **says: _build(resources / "look", look, name, plan, says))


def _build(templates, look, name, plan, says):
    whole = _dressed(look, look.plans.build(plan), float(says.get("size", 1)), says.get("wears"))
    picture = objects.Picture(name, whole)
    pictures = {name: picture.svg()} | {f"{name}_{ending}": objects.fitted_icon(picture, size, effect)
                                        for ending, size, effect in ICONS}
    x, y = picture.inside((0, 0, 0))
    text = (templates / f"{says.get('like', 'lodger')}.json").read_text()
    for key, value in {"name": name, "anchor": f"[{x / picture.width:.4f}, {y / picture.height:.4f}]",
                       "width": picture.width, "high": round(picture.height - y)}.items():
        text = text.replace(f"{{{key}}}", str(value))
    return pictures, f"{name}.json", text


def _dressed(look, structure, size, wears):
    whole = Drawing()
    feet = structure.marks.get("feet", (0, 0, 0))
    whole.add(structure.body, tuple(-part * size for part in feet), size)
    if wears:
        worn = Builder(look.plans, "wood")
        worn.pin(wears, (0, -whole.bounds()[1] - 3), WORN if ":" not in wears else 2 * WORN)
        whole.add(worn.structure.body)
    return whole
