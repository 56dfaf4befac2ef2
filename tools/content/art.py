"""Turns our picture sources into plain SVG: colours by name, shared shapes, and characters of the emoji font.

A source may write `$wood` for a colour of the palette, refer to any shape or effect of Resources/look/*.svg by its
id, or to a person of Resources/look/people.txt (`#mina-whole`, `#mina-head` …). It shows a thing of Resources/look/plans
with `<image href="thing:carrot" …/>`, a character with `<image href="emoji:🌾" …/>`.
"""
import base64
import json
import re
import xml.etree.ElementTree as ET
from functools import lru_cache

import glyphs
import people
from buildings import Plans
from colors import mixed

THING = re.compile(r'<image ([^>]*)href="thing:([\w-]+):?([^"]*)"([^>]*)/>')

ET.register_namespace("", "http://www.w3.org/2000/svg")
ET.register_namespace("xlink", "http://www.w3.org/1999/xlink")


class Look:
    """The palette and the shapes that all pictures share."""

    def __init__(self, resources):
        theme = re.sub(r"^\s*//.*", "", (resources / "bryni/theme.json").read_text(), flags=re.M)
        self.colors = json.loads(theme)["colors"]
        self.shapes = {}
        for library in sorted((resources / "look").glob("*.svg")):
            for shape in ET.parse(library).getroot():
                self.shapes[shape.get("id")] = ET.tostring(shape, encoding="unicode")
        self.plans = Plans(resources / "look/plans", self)
        self.people = []
        for name, parts in people.read(resources / "look/people.txt", resources / "look/people.xml", self.colors):
            self.people.append(name)
            for part, svg in parts.items():
                box = f'data-box="{people.IN_PLANS[part]}" stroke-opacity="1"' if part in people.IN_PLANS else ""
                self.shapes[f"{name}-{part}"] = f'<g id="{name}-{part}" {box}><g stroke="none">{svg}</g></g>'

    def mix(self, names):
        """A colour of the palette, or a mix of some: red+wood."""
        first, *others = (self.colors[name] for name in names.split("+"))
        for count, other in enumerate(others, 2):
            first = mixed(first, other, 1 / count)
        return first

    def apply(self, source):
        """The source with its colours and the shapes that it needs, glyphs still by name."""
        body = self._with_shapes(THING.sub(self._thing, source))
        return re.sub(r"\$([a-z]+(?:-[a-z]+)*)", self._color, body)

    def _thing(self, match):
        """Fills its square, as far as its outline allows."""
        before, name, tint, after = match.groups()
        drawing = self.plans.thing(name, tint or "wood").portrait(shadow=False)
        left, top, right, bottom = drawing.bounds()
        size = max(right - left, bottom - top) + 2
        corner = f"{(left + right - size) / 2:.1f} {(top + bottom - size) / 2:.1f}"
        return (f'<svg {before}{after} viewBox="{corner} {size:.1f} {size:.1f}" overflow="visible">'
                f'{drawing.text()}</svg>')

    def _color(self, match):
        if match[1] not in self.colors:
            raise ValueError(f"the palette has no colour '{match[1]}'")
        return self.colors[match[1]]

    def _with_shapes(self, source):
        needed, waiting = {}, [source]
        while waiting:
            for name in re.findall(r"""(?:url\(|href=["'])#([\w-]+)""", waiting.pop()):
                if name in self.shapes and name not in needed:
                    needed[name] = self.shapes[name]
                    waiting.append(needed[name])
        if not needed:
            return source
        start = source.index(">", source.index("<svg")) + 1
        return source[:start] + "<defs>" + "".join(needed.values()) + "</defs>" + source[start:]


def with_glyphs(svg):
    return re.sub(r"emoji:([^\"']+)", lambda match: _glyph_address(match[1]), svg)


@lru_cache
def _glyph_address(text):
    return "data:image/png;base64," + base64.b64encode(glyphs.glyph_png(text)).decode()
