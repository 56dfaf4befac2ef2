"""Reads icon tables: one line makes one icon.

    # comment
    use sticker 48               how the following icons look (a file of Resources/look/icons), their size in points
    bread_icon loaf              a plan of Resources/look/plans, or a shape that has a data-box; loaf:orange tints it
    coin_icon =coin              a shape of Resources/look/*.svg, drawn on 64 x 64
    rod_ticket_icon =ticket+rod  with a small second picture in the corner
    gem_icon_disabled =gem grey  another look for one icon
    bingo_digit_07 "7            a number or letter
    sticker_sun 🌞               a character of the emoji font, which only the guest book's stickers are

With "use sticker 48 locked" each NAME_icon also gets a NAME_locked_icon, which shows only its outline.
"""
import tables


def read(table, looks):
    """Yields name and SVG source of each icon."""
    look, size, is_locked_too = "sticker", "48", False
    for place, words in tables.read(table):
        if words[0] == "use" and len(words) >= 3:
            look, size, is_locked_too = words[1], words[2], words[3:] == ["locked"]
        elif len(words) in (2, 3):
            name, what, *other_look = words
            yield name, _fill(looks / f"{other_look[0] if other_look else look}.svg", size, what)
            if is_locked_too:
                yield name.replace("_icon", "_locked_icon"), _fill(looks / "locked.svg", size, what)
        else:
            raise SystemExit(f"{place}: expected a name, a thing and perhaps a look")


def badge(looks, person):
    return _fill(looks / "round.svg", "48", f"={person}-badge")


def _fill(look, size, what):
    template = look.read_text()
    main, _, mark = what.partition("+")
    corner = '<use href="#mark"/>' + _picture(mark, 'x="35" y="35" width="22" height="22"') if mark else ""
    return (template.replace("{size}", size).replace("{mark}", corner)
            .replace("{picture}", _picture(main, 'width="64" height="64"')))


def _picture(what, place):
    if what.startswith("="):
        return f'<svg {place} viewBox="0 0 64 64" overflow="visible"><use href="#{what[1:]}"/></svg>'
    if what.startswith('"'):
        return (f'<svg {place} viewBox="0 0 64 64"><text x="32" y="42" font-family="NanumSquareRound" '
                f'font-weight="bold" font-size="29" text-anchor="middle">{what[1:]}</text></svg>')
    return f'<image {place} href="{"thing" if what.isascii() else "emoji"}:{what}"/>'
