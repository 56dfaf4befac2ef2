"""Puts people together from the parts of Resources/look/people.xml, one line for each:

    mina  skin=fair hair=bob:ginger wear=dress:red hat=straw:green extra=freckles voice=A5
"""
import copy
import random
import re
import xml.etree.ElementTree as ET

import tables
from colors import darker

SKINS = {"fair": "#ffdfc0", "tan": "#eebb8c", "brown": "#c98d5e", "dark": "#9a6540"}
HAIRS = {"black": "#46352e", "brown": "#8a5a2e", "ginger": "#f39a3e", "blond": "#ffd97a", "white": "#f1ece4",
         "grey": "#b9ae9d"}
# What each picture shows of a person, on 64 x 104.
VIEWS = {"head": "-8 -6 80 88", "body": "6 66 52 36", "arm": "2 66 24 30"}
SCALE = 0.6    # of the pictures
ON_MAP = 0.35  # as tall as a door: look/resident.json scales the pictures down to it
# Those parts that may stand in plans, with their reach.
IN_PLANS = {"face": "-35 -78 35 0", "figure": "-12 -37 12 0"}
LIGHTS = {"skin": "skin-light", "hair": "hair-light", "wear": "wear-light", "hat": "wear-light"}
VOICES = 3
NOTES = "C C# D D# E F F# G G# A A# B".split()
ICONS = {"icon": "sticker", "locked_icon": "locked"}
MOODS = {"normal": "face", **{mood: f"face-{mood}" for mood in ("happy", "surprised", "worried", "wink")}}
SPEAKER = '<svg xmlns="http://www.w3.org/2000/svg" width="144" height="198" viewBox="-8 -5 80 110">{}</svg>'


def read(table, parts_file, colors):
    """Yields for each person the name and the SVG groups of its parts, and of the whole."""
    parts = _parts(parts_file)
    for place, (name, *looks) in tables.read(table):
        try:
            yield name, _build(parts, dict(look.split("=") for look in looks), colors)
        except (KeyError, ValueError) as error:
            raise SystemExit(f"{place}: {error} is unknown")


def pictures(name):
    """The pictures of a person's parts, as the resident's UI file puts them together, and the icons."""
    for part, view in VIEWS.items():
        width, height = (float(side) * SCALE for side in view.split()[2:])
        yield f"{name}_{part}", (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width:.1f}" height="{height:.1f}" '
                                 f'viewBox="{view}"><use href="#{name}-{part}"/></svg>')
    yield f"{name}_standing", ('<svg xmlns="http://www.w3.org/2000/svg" width="108" height="148" viewBox="-8 -5 80 110">'
                               f'<use href="#{name}-whole"/></svg>')
    yield f"{name}_back", ('<svg xmlns="http://www.w3.org/2000/svg" width="108" height="148" viewBox="-8 -5 80 110">'
                           f'<use href="#{name}-back"/></svg>')
    yield f"{name}_speaker", SPEAKER.format(f'<use href="#{name}-faceless"/>')
    for icon, effect in ICONS.items():
        yield f"{name}_{icon}", ('<svg xmlns="http://www.w3.org/2000/svg" width="40" height="48" viewBox="-4 -2 72 88">'
                                 f'<g filter="url(#{effect})"><use href="#{name}-head"/></g></svg>')


def voices(table, language=""):
    """Yields name and tune of what people, or figures, say when they are tapped: a few syllables around their own note,
    others in each language."""
    for _, (name, *looks) in tables.read(table):
        note = dict(look.split("=") for look in looks if "=" in look).get("voice")
        for number in range(1, VOICES + 1) if note else ():
            manner = random.Random(f"{name} {number}{language}")
            pitch = NOTES.index(note[:-1]) + 12 * int(note[-1])
            syllables = []
            for _ in range(number + 1):
                start = pitch + manner.randint(-3, 4)
                syllables.append(f"{_note(start)}>{_note(start + manner.choice((-3, -2, 2, 4)))} - .")
            yield f"{name}_touch_voice{number:02}", ("level 0.35\ntempo 330\nplay voice 1\n  " +
                                                     " ".join(syllables)[:-1] + "- -\n")


def _note(pitch):
    return f"{NOTES[pitch % 12]}{pitch // 12}"


def moods(parts_file):
    """The faces that all speakers share, each to be laid over NAME_speaker."""
    parts = _parts(parts_file)
    for mood, part in MOODS.items():
        yield f"mood_{mood}", SPEAKER.format(f'<g stroke-linecap="round" stroke-linejoin="round">{parts[part]}</g>')


def _parts(file):
    """By their names, with light on whatever has one of the person's own colours."""
    parts = {}
    for part in ET.parse(file).getroot():
        _light(part, "")
        parts[part.get("id")] = ET.tostring(part, encoding="unicode")
    return parts


def _light(element, inherited):
    """Lays each shape over itself once more, filled with what a round thing shows of light and shade."""
    for i, child in reversed(list(enumerate(element))):
        fill = child.get("fill", element.get("fill", inherited))
        if len(child):
            _light(child, fill)
        elif fill.strip("{}") in LIGHTS:
            light = copy.deepcopy(child)
            light.attrib |= {"fill": f"url(#{LIGHTS[fill.strip('{}')]})", "stroke": "none"}
            element.insert(i + 1, light)


def _build(parts, look, colors):
    def choice(what, otherwise):
        shape, _, color = look.get(what, otherwise).partition(":")
        return shape, color or otherwise.partition(":")[2]

    hair, hair_color = choice("hair", "short:brown")
    wear, wear_color = choice("wear", "shirt:green")
    hat, hat_color = choice("hat", ":red")
    tones = {"skin": SKINS[look.get("skin", "fair")], "hair": HAIRS[hair_color], "wear": colors[wear_color],
             "hat": colors[hat_color]}

    def colored(match):
        tone = tones[match[1]]
        return darker(tone) if match[2] else tone

    def group(*names):
        drawing = "".join(re.sub(r"\{(\w+)(-line)?\}", colored, parts[name]) for name in names if name in parts)
        return f'<g stroke-linecap="round" stroke-linejoin="round">{drawing}</g>'

    extras = [f"extra-{extra}" for extra in look.get("extra", "").split(",") if extra]
    blank, top = ["head", f"hair-{hair}", *extras], f"hat-{hat}" if hat else "sprout"
    head = group(*blank, "face", top)
    body, arm, leg = group(f"wear-{wear}"), group("arm"), group("leg")
    trunk = leg + _mirrored(leg) + body + arm + _mirrored(arm)
    badge = f'<g transform="translate(5.8 -1) scale(0.82)">{head}</g>'
    crest = "" if hair == "none" else group(f"hair-{hair}", "back-hair")
    back = leg + _mirrored(leg) + arm + _mirrored(arm) + group(f"back-{wear}", "head-back") + crest + group(top)
    return {"head": head, "back": back, "body": body, "arm": arm, "whole": trunk + head, "badge": badge,
            "face": f'<g transform="translate(-32 -76)">{head}</g>',
            "figure": f'<g transform="scale({ON_MAP}) translate(-32 -104)">{trunk + head}</g>',
            "faceless": trunk + group(*blank, top)}


def _mirrored(part):
    return f'<g transform="matrix(-1 0 0 1 64 0)">{part}</g>'
