"""Puts people together from the parts of Resources/look/people.xml, one line for each:

    mina  skin=fair hair=bob:ginger wear=dress:red hat=straw:green extra=freckles
"""
import re
import xml.etree.ElementTree as ET

from colors import darker

SVG = "{http://www.w3.org/2000/svg}"
SKINS = {"fair": "#ffdfc0", "tan": "#eebb8c", "brown": "#c98d5e", "dark": "#9a6540"}
HAIRS = {"black": "#46352e", "brown": "#8a5a2e", "ginger": "#f39a3e", "blond": "#ffd97a", "white": "#f1ece4", "grey": "#b9ae9d"}
# What each picture shows of a person, on 64 x 104.
VIEWS = {"head": "-8 -6 80 88", "body": "6 66 52 36", "arm": "2 66 24 30", "icon": "-4 -2 72 88"}
SCALE = 0.6  # points on the map


def read(table, parts_file, colors):
    """Yields for each person the name and the SVG groups of its parts, and of the whole."""
    root = ET.parse(parts_file).getroot()
    parts = {part.get("id"): ET.tostring(part, encoding="unicode") for part in root}
    for number, line in enumerate(table.read_text().splitlines(), 1):
        name, *looks = line.split("#")[0].split() or [None]
        if not name:
            continue
        try:
            yield name, _build(parts, dict(look.split("=") for look in looks), colors)
        except (KeyError, ValueError) as error:
            raise SystemExit(f"{table}:{number}: {error} is unknown")


def _build(parts, look, colors):
    hair, hair_color = (look.get("hair", "short:brown") + ":brown").split(":")[:2]
    wear, wear_color = (look.get("wear", "shirt:green") + ":green").split(":")[:2]
    hat, hat_color = (look.get("hat", "") + ":red").split(":")[:2]
    tones = {"skin": SKINS[look.get("skin", "fair")], "hair": HAIRS[hair_color], "wear": colors[wear_color],
             "hat": colors[hat_color]}

    def part(*names):
        return "".join(re.sub(r"\{(\w+)(-line)?\}", lambda m: darker(tones[m[1]]) if m[2] else tones[m[1]], parts[name])
                       for name in names)

    extras = [f"extra-{extra}" for extra in look.get("extra", "").split(",") if extra]
    top = [f"hat-{hat}"] if hat else ["sprout"]
    round_ends = '<g stroke-linecap="round" stroke-linejoin="round">{}</g>'.format
    figure = {"head": part("head", f"hair-{hair}", *extras, "face", *top), "body": part(f"wear-{wear}"),
              "arm": part("arm"), "leg": part("leg")}
    figure = {name: round_ends(svg) for name, svg in figure.items()}
    badge = f'<g transform="translate(3 -14) scale(0.9)">{figure["head"]}</g>'
    return figure | {"whole": _whole(figure), "badge": badge}


def _whole(figure):
    mirrored = '<g transform="matrix(-1 0 0 1 64 0)">{}</g>'.format
    return (f'{figure["leg"]}{mirrored(figure["leg"])}{figure["body"]}{figure["arm"]}{mirrored(figure["arm"])}'
            f'{figure["head"]}')


def pictures(name):
    """The pictures of a person's parts, as the resident's UI file puts them together, and an icon."""
    for part, view in VIEWS.items():
        width, height = (float(side) for side in view.split()[2:])
        scale = 48 / height if part == "icon" else SCALE
        drawing = f'<g filter="url(#sticker)"><use href="#{name}-head"/></g>' if part == "icon" else f'<use href="#{name}-{part}"/>'
        yield f"{name}_{part}", (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width * scale:.1f}" '
                                 f'height="{height * scale:.1f}" viewBox="{view}">{drawing}</svg>')
