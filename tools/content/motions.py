"""How the parts of a structure move while it works, as nodes and keys of its UI file. All repeat within LOOP."""
import math

from solids import PLANES

LOOP = 2.4
PUFFS = 3


def _swing(times, *values):
    """Eases through the values and back to the first, some times in a loop."""
    steps = [*values * times, values[0]]
    return [[round(LOOP * i / (len(steps) - 1), 2), value, "in-out"] for i, value in enumerate(steps)]


MOTIONS = {
    "spin": {"turn": [[0, 0], [LOOP, 360]]},
    "sail": {"turn": [[0, 0], [LOOP, 180]]},  # for what looks the same upside down
    "sway": {"turn": _swing(1, -9, 9)},
    "rock": {"turn": _swing(2, -14, 14)},
    "drift": {"turn": _swing(1, -2, 2)},
    "bob": {"offset": _swing(2, [0, 0], [0, 5])},
    "stamp": {"offset": _swing(6, [0, 0], [0, -5])},
    "roll": {"offset": _swing(1, [0, 0], [14, 7])},
    "rattle": {"offset": _swing(3, [0, 0], [0, 3]), "turn": _swing(2, 0, -6, 6)},
    "toss": {"offset": _swing(2, [0, 0], [0, 16]), "turn": [[0, 0], [LOOP, 720]]},
    "flicker": {"zoom": _swing(4, [1, 1], [0.88, 1.3])},
    "pulse": {"zoom": _swing(2, [1, 1], [1.14, 1.14])},
    "twirl": {"zoom": _swing(1, [1, 1], [-1, 1])},
    "buzz": {"offset": _swing(1, [0, 0], [14, 9], [24, -2], [8, -8], [-10, 5]), "turn": _swing(4, -10, 10)},
}


def moving(name, motion, picture, plane):
    """The node of a part that is `picture`, and its keys."""
    keys = {f"{name}.{what}": values for what, values in MOTIONS[motion].items()}
    if plane == "facing" or "turn" not in MOTIONS[motion]:
        return picture | {"name": name}, keys
    # A wheel in a wall turns as an ellipse. Nodes cannot shear, but they can stretch along its axes: undo that
    # stretch, turn, and stretch again.
    angle, stretch = _axes(PLANES[plane])
    flat = {"scale": [round(1 / part, 3) for part in stretch],
            "children": [picture | {"position": [0, 0], "rotation": -angle}]}
    return {"position": picture["position"], "rotation": angle, "scale": stretch,
            "children": [{"name": name, "children": [flat]}]}, keys


def rising(name, file, position):
    """Nodes and keys for pictures that rise one after the other, grow and fade."""
    nodes, keys = [], {}
    for i in range(PUFFS):
        puff = f"{name}_{i + 1}"
        nodes.append({"kind": "picture", "name": puff, "file": file, "position": position, "visible": False})
        keys[f"{puff}.visible"] = True
        # In a loop, each is part of its way up when it begins.
        times = [(round(LOOP * step / 12, 2), (step + 12 * i // PUFFS) % 12 / 12) for step in range(13)]
        for what, value in (("offset", lambda age: [round(12 * age * age, 1), round(34 * age, 1)]),
                            ("zoom", lambda age: round(0.4 + 0.8 * age, 2)),
                            ("opacity", lambda age: round(255 * max(0, min(1, age * 12, (11 / 12 - age) * 2.5))))):
            keys[f"{puff}.{what}"] = [[time, value(age)] for time, age in times]
    return nodes, keys


def _axes(plane):
    """The clockwise angle of the long axis of a circle in that plane, and the length of both axes."""
    a, b, c, d = plane
    xx, yy, xy = a * a + c * c, b * b + d * d, a * b + c * d
    spread = math.hypot((xx - yy) / 2, xy)
    return (round(math.degrees(math.atan2(2 * xy, xx - yy)) / 2, 1),
            [round(math.sqrt((xx + yy) / 2 + side * spread), 3) for side in (1, -1)])
