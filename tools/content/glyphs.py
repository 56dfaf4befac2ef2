"""Takes pictures of single characters out of the colour emoji font, which the SVG renderer cannot draw."""
import struct
from functools import lru_cache
from pathlib import Path

FONT = Path("/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf")
VARIATION_SELECTOR = 0xFE0F


def glyph_png(text):
    """The PNG (136 x 128 pixels) of one character, which may be a joined sequence such as a farmer."""
    glyph = _glyph_of(text)
    if glyph is None or glyph not in _pictures():
        raise ValueError(f"the emoji font has no single picture for '{text}'")
    start, length = _pictures()[glyph]
    return _table("CBDT")[start:start + length]


def _glyph_of(text):
    glyphs = [_characters().get(ord(c)) for c in text if ord(c) != VARIATION_SELECTOR]
    if len(glyphs) == 1:
        return glyphs[0]
    return _ligatures().get(tuple(glyphs))


@lru_cache
def _tables():
    data = FONT.read_bytes()
    count = struct.unpack_from(">H", data, 4)[0]
    entries = (struct.unpack_from(">4sIII", data, 12 + 16 * i) for i in range(count))
    return {tag.decode(): data[offset:offset + length] for tag, _, offset, length in entries}


def _table(tag):
    return _tables()[tag]


@lru_cache
def _characters():
    """Character code -> glyph, from the format that covers all of Unicode."""
    data = _table("cmap")
    for i in range(struct.unpack_from(">H", data, 2)[0]):
        offset = struct.unpack_from(">I", data, 8 + 8 * i)[0]
        if struct.unpack_from(">H", data, offset)[0] != 12:
            continue
        groups = struct.unpack_from(">I", data, offset + 12)[0]
        found = {}
        for j in range(groups):
            first, last, glyph = struct.unpack_from(">III", data, offset + 16 + 12 * j)
            found.update({code: glyph + code - first for code in range(first, last + 1)})
        return found
    raise ValueError(f"{FONT} has no full character table")


@lru_cache
def _pictures():
    """Glyph -> (start, length) of its PNG."""
    index, images = _table("CBLC"), _table("CBDT")
    found = {}
    array, _, count = struct.unpack_from(">III", index, 8)
    for i in range(count):
        first, last, extra = struct.unpack_from(">HHI", index, array + 8 * i)
        index_format, image_format, base = struct.unpack_from(">HHI", index, array + extra)
        if (index_format, image_format) != (1, 17):
            raise ValueError(f"{FONT} stores its pictures in an unknown way")
        offsets = struct.unpack_from(f">{last - first + 1}I", index, array + extra + 8)
        for glyph, offset in enumerate(offsets, first):
            length = struct.unpack_from(">I", images, base + offset + 5)[0]
            found[glyph] = (base + offset + 9, length)
    return found


@lru_cache
def _ligatures():
    """Sequence of glyphs -> the one glyph that stands for it."""
    data = _table("GSUB")
    lookups = struct.unpack_from(">H", data, 8)[0]
    found = {}
    for offset in _offsets(data, lookups):
        lookup = lookups + offset
        kind = struct.unpack_from(">H", data, lookup)[0]
        for sub_offset in _offsets(data, lookup + 4):
            sub = lookup + sub_offset
            if kind == 7:
                extended, far = struct.unpack_from(">HI", data, sub + 2)
                sub += far
            else:
                extended = kind
            if extended == 4:
                found.update(_ligature_subtable(data, sub))
    return found


def _ligature_subtable(data, sub):
    firsts = _covered(data, sub + struct.unpack_from(">H", data, sub + 2)[0])
    for first, set_offset in zip(firsts, _offsets(data, sub + 4)):
        for offset in _offsets(data, sub + set_offset):
            glyph, length = struct.unpack_from(">HH", data, sub + set_offset + offset)
            rest = struct.unpack_from(f">{length - 1}H", data, sub + set_offset + offset + 4)
            yield (first, *rest), glyph


def _offsets(data, at):
    count = struct.unpack_from(">H", data, at)[0]
    return struct.unpack_from(f">{count}H", data, at + 2)


def _covered(data, at):
    form, count = struct.unpack_from(">HH", data, at)
    if form == 1:
        return struct.unpack_from(f">{count}H", data, at + 4)
    ranges = (struct.unpack_from(">HHH", data, at + 4 + 6 * i) for i in range(count))
    return [glyph for first, last, _ in ranges for glyph in range(first, last + 1)]
