"""The words that tutorials have in a screenplay, beyond those of scenes.py. Each stands for one or more steps:

    save                           after a restart the script goes on from here; the last one stands behind all talk
    places 7 14                    the step numbers of the script's save points, by which players keep their
                                   place. A lesson that is too short is filled up, one that is too long refused
    near                           zooms in, as every finger on the map does first
    nearer                         further, as a finger on an animal does
    tidy                           closes the trays and bubbles of objects
    pause 1.5                      so many seconds
    finger object 500010 30        a finger on the first object of this kind, so far below its top corner;
      en Tap the bakery.           the lines that follow are its text
    finger item 100001 FINISHED    the same on what makes this item, and is NONE, REGISTERED or FINISHED
    finger animal 100020 NONE      a finger without a text that goes along with the animal
    hint 500002 160 120            a text without a finger, so far right of and below that object, for "nearer"
    point seed_indicator [KEY]     a finger on this node of a popup, seen whenever that is open
    shop                           a finger on the shop button
    unpoint                        takes away those of these that are up
    await { "user_level": 4 }      a condition. It is not saved: a lesson that was broken off is given whole
    press NODE 49 40               a finger on this button, so far from its lower left corner; it comes back whenever
                                   the button's screen is opened anew
    tell                           a text at the top of the screen, from the lines that follow
    set FLAG, wait FLAG            marks what the player has been shown, or waits until it is marked
    opened CLASS, closed CLASS     waits until a screen comes or goes, by the "class_id" of its UI file
    done NAME                      this lesson is never given again on this phone
    card FLAG INDEX KIND COUNT …   in the shop: from the flag on a finger on a card, until the farm has so many
    repeat 5 … end                 the lines between, so many times
"""
import json

FINGER, POINTER, HINT = 1, 2, 3
NEAR = {"type": "zoom", "destination_zoom": 0.75, "duration": 0.4}  # the fingers are drawn for this
NEARER = NEAR | {"destination_zoom": 1}  # and those for animals for this
UNPOINT, FILLER = {"type": "unpoint"}, {"type": "skipblock"}


def unrolled(lines):
    block = None
    for line in lines:
        word, _, rest = line.partition(" ")
        if word == "repeat":
            block, times = [], int(rest)
        elif word == "end":
            yield from block * times
            block = None
        elif block is not None:
            block.append(line)
        else:
            yield line


def laid_out(steps):
    """The steps of a script as the game reads them. ValueError when its save points miss their places."""
    places = [place for step in steps for place in step.get("places", [])]
    script = []
    for step in _unpointed(step for step in steps if "places" not in step):
        if step.get("save_point"):
            if not places or places[0] < len(script):
                raise ValueError(f"has a save point at step {len(script)}, for which its places have no room")
            script += [FILLER] * (places.pop(0) - len(script))
        script.append(step)
    if places:
        raise ValueError(f"has lost its save point at step {places[0]}")
    saves = [place for place, step in enumerate(script) if step.get("save_point")]
    if saves and any(step["type"] == "cutscene" for step in script[saves[-1]:]):
        raise ValueError("speaks after its last save point, and would do so again each time")
    return script


def _unpointed(steps):
    removals = {}
    for step in steps:
        if step == UNPOINT:
            yield from removals.values()
            removals = {}
            continue
        if step["type"] == "node_indicate":
            removals[step["global_key"]] = _hide(step["global_key"])
        elif step.get("popup_id") in (FINGER, POINTER, HINT):
            removals[step["popup_id"]] = {"type": "popup", "popup_id": step["popup_id"], "remove": True}
        yield step


def _finger(rest):
    what, number, how = rest.split()
    step = {"type": "popup", "popup_id": FINGER, "uxf_name": "tutorial_finger", "animation_name": "open",
            "move_duration": 0, "signpost": True, "concurrent": True}
    if what == "object":
        return [NEAR, step | {"destination_object_id": int(number), "destination_y": -int(how)}]
    step |= {"destination_item_id": int(number), "destination_item_status": how}
    if what == "animal":
        step |= {"popup_id": POINTER, "uxf_name": "tutorial_pointer", "animation_name": "idle",
                 "stick_to_object": True, "destination_y": 16}
    return [NEARER if what == "animal" else NEAR, step]


def _hint(rest):
    kind, right, below = map(int, rest.split())
    return [{"type": "popup", "popup_id": HINT, "uxf_name": "tutorial_hint", "animation_name": "open",
             "move_duration": 0, "destination_object_id": kind, "destination_x": right, "destination_y": -below,
             "concurrent": True}]


def _point(rest):
    node, _, key = rest.partition(" ")
    return [{"type": "node_indicate", "doc_root_var": node, "global_key": key or "LESSON"}]


def _hide(key):
    return {"type": "hide_indicator", "global_key": key}


def _press(rest):
    node, x, y = rest.split()
    return [{"type": "node_indicate", "doc_root_var": node, "global_key": node, "offset_x": int(x), "offset_y": int(y),
             "until_hidden": True}]


def _tell(_):
    return [{"type": "popup", "popup_id": HINT, "uxf_name": "tsuri_tutorial_hint", "animation_name": "open",
             "concurrent": True}]


def _await(wanted):
    return {"type": "condition", "remove": True} | wanted


def _card(rest):
    flag, index, kind, *counts = rest.split()
    return [{"type": "checkflag", "flag": flag}, {"type": "indicate", "category": "SHOP_ITEM", "index": int(index)},
            *(_await({"object_id": int(kind), "object_add_count": 1, "object_mapped_count": int(count)})
              for count in counts),
            _hide("SHOP_ITEM")]


WORDS = {
    "save": lambda _: [{"type": "skipblock", "save_point": True}],
    "near": lambda _: [NEAR],
    "nearer": lambda _: [NEARER],
    "tidy": lambda _: [{"type": "camera"}],
    "pause": lambda rest: [_await({"time_to_end": float(rest)})],
    "finger": _finger,
    "hint": _hint,
    "point": _point,
    "shop": lambda _: [{"type": "node_indicate", "doc_root_var": "shop_btn", "global_key": "SHOP"}],
    "unpoint": lambda _: [UNPOINT],
    "places": lambda rest: [{"places": [int(place) for place in rest.split()]}],
    "await": lambda rest: [_await(json.loads(rest))],
    "card": _card,
    "press": _press,
    "tell": _tell,
    "set": lambda flag: [{"type": "setflag", "flag": flag}],
    "wait": lambda flag: [{"type": "checkflag", "flag": flag}],
    "opened": lambda screen: [_await({"class_id": screen, "class_open": True})],
    "closed": lambda screen: [_await({"class_id": screen, "class_open": False})],
    "done": lambda name: [{"type": "local_done", "flagname": f"tutorial_{name}_done"}],
}
