"""Puts guests of events beside their things, one line of Resources/look/guests.txt for each."""
import json

import objects
import tables

HELD = 17  # points that a thing in the hand measures


def read(resources, look):
    """For each guest the pictures of his things, by name, and his UI file."""
    return tables.build(resources / "look/guests.txt",
                        lambda name, person, **says: _build(resources / "look/guest.json", look, name, person, says))


def _build(template, look, name, person, says):
    below, _, high = says.get("on", "").partition(":")
    file = objects.template(template, name=name, person=person, high=high or 0)
    picture = objects.Picture(f"{name}_thing", look.plans.build(below or says["behind"]).standing())
    objects.find(file, "below" if below else "before")["children"] = [picture.node((0, 0, 0), [0, 0])]
    held = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{HELD}" height="{HELD}" viewBox="0 0 {HELD} {HELD}">'
            f'<image href="thing:{says["holds"]}" width="{HELD}" height="{HELD}"/></svg>')
    return {picture.name: picture.svg(), f"{name}_held": held}, f"{name}.json", json.dumps(file)
