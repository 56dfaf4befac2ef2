"""Reads icon tables: one line makes one icon, drawn from a character of the emoji font or from a shape of ours.

    # comment
    use sticker 48             how the following icons look (a file of Resources/look/icons), their size in points
    wheat_icon 🌾
    coin_icon =coin            a shape of Resources/look/*.svg, drawn on 64 x 64
    fish_ticket_icon 🎫+🐟     with a small second picture in the corner
    gem_icon_disabled 💎 grey  another look for one icon
"""
import tables


def read(table, looks):
    """Yields name and SVG source of each icon."""
    look, size = "sticker", "48"
    for place, words in tables.read(table):
        if words[0] == "use" and len(words) == 3:
            look, size = words[1:]
        elif len(words) in (2, 3):
            template = looks / f"{words[2] if len(words) == 3 else look}.svg"
            yield words[0], _fill(template.read_text(), size, words[1])
        else:
            raise SystemExit(f"{place}: expected a name, a character and perhaps a look")


def _fill(template, size, what):
    main, _, mark = what.partition("+")
    corner = '<use href="#mark"/>' + _picture(mark, 'x="36" y="36" width="26" height="26"') if mark else ""
    return (template.replace("{size}", size).replace("{mark}", corner)
            .replace("{picture}", _picture(main, 'width="64" height="64"')))


def _picture(what, place):
    if what.startswith("="):
        return f'<svg {place} viewBox="0 0 64 64"><use href="#{what[1:]}"/></svg>'
    return f'<image {place} href="emoji:{what}"/>'
