"""The words that tutorials have in a screenplay, beyond those of scenes.py. Each stands for one or more steps:

    save                           after a restart the script goes on from here
    near                           zooms in, as every finger on the map does first
    tidy                           closes the trays and bubbles of objects
    pause 1.5                      so many seconds
    finger object 500010 30        a finger on the first object of this kind, so far below its top corner;
      en Tap the bakery.           the lines that follow are its text
    finger item 100001 FINISHED    the same on what makes this item, and is NONE, REGISTERED or FINISHED
    finger animal 100020 NONE      a finger without a text that goes along with the animal
    point seed_indicator [KEY]     a finger on this node of a popup, seen whenever that is open
    shop                           a finger on the shop button
    unpoint                        takes all of these away
    await { "user_level": 4 }      a condition. It is not saved: a lesson that was broken off is given whole
    card FLAG INDEX KIND COUNT …   in the shop: from the flag on a finger on a card, until the farm has so many
    repeat 5 … end                 the lines between, so many times
"""
import json

FINGER, POINTER = 1, 2
NEAR = {"type": "zoom", "destination_zoom": 0.75, "duration": 0.4}  # the fingers are drawn for this
NODE_KEYS = ("LESSON", "FLASH_EGG", "FLASH_BAKERY")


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


def _finger(rest):
    what, number, how = rest.split()
    step = {"type": "popup", "popup_id": FINGER, "uxf_name": "tutorial_finger", "animation_name": "open",
            "move_duration": 0, "signpost": True, "concurrent": True}
    if what == "object":
        return [NEAR, step | {"destination_object_id": int(number), "destination_y": -int(how)}]
    step |= {"destination_item_id": int(number), "destination_item_status": how}
    if what == "animal":
        step |= {"popup_id": POINTER, "uxf_name": "tutorial_pointer", "animation_name": "idle",
                 "stick_to_object": True, "destination_y": 10}
    return [NEAR, step]


def _point(rest):
    node, _, key = rest.partition(" ")
    return [{"type": "node_indicate", "doc_root_var": node, "global_key": key or NODE_KEYS[0]}]


def _hide(key):
    return {"type": "hide_indicator", "global_key": key}


def _unpoint(_):
    return ([_hide(key) for key in (*NODE_KEYS, "SHOP")] +
            [{"type": "popup", "popup_id": popup, "remove": True} for popup in (FINGER, POINTER)])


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
    "tidy": lambda _: [{"type": "camera"}],
    "pause": lambda rest: [_await({"time_to_end": float(rest)})],
    "finger": _finger,
    "point": _point,
    "shop": lambda _: [{"type": "node_indicate", "doc_root_var": "shop_btn", "global_key": "SHOP"}],
    "unpoint": _unpoint,
    "await": lambda rest: [_await(json.loads(rest))],
    "card": _card,
}
