"""Lodgers of the house, one line of Resources/look/lodgers.txt for each. They hop: Resources/look/lodger.json."""
import objects
import tables
from buildings import Builder
from solids import Drawing

WORN = 0.34  # size of what a lodger wears
ICONS = (("icon", 56, "sticker"), ("locked_icon", 56, "locked"), ("small_icon", 24, "sticker"))


def read(resources, look):
    """Yields for each his pictures, by name, and his UI file."""
    template = (resources / "look/lodger.json").read_text()
    for place, (name, plan, *says) in tables.read(resources / "look/lodgers.txt"):
        try:
            whole = _dressed(look, plan, dict(word.split("=") for word in says).get("wears"))
        except (KeyError, ValueError) as error:
            raise SystemExit(f"{place}: {error!r}")
        picture = objects.Picture(name, whole)
        pictures = {name: picture.svg()} | {f"{name}_{ending}": objects.fitted_icon(picture, size, effect)
                                            for ending, size, effect in ICONS}
        x, y = picture.inside((0, 0, 0))
        anchor = f"[{x / picture.width:.4f}, {y / picture.height:.4f}]"
        yield pictures, f"{name}.json", template.replace("{name}", name).replace("{anchor}", anchor)


def _dressed(look, plan, wears):
    body = look.plans.build(plan).body
    if not wears:
        return body
    whole = Drawing()
    whole.add(body)
    worn = Builder(look.plans, "wood")
    worn.pin(wears, (0, -body.bounds()[1] - 3), WORN if ":" not in wears else 2 * WORN)
    whole.add(worn.structure.body)
    return whole
