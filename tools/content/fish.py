"""Draws fish, one line of Resources/look/fish.txt for each:

    1102 trout body=plain tail=fan top=small marks=spots:red colors=wood-light,paper,wood size=0.9 bend=14

It gives the leaping icon, the small one, the outline in the book, and the shadow in the water, whose tail sways. Every
point of a fish is so far along its spine, from 0 at the mouth to 1 at the root of the tail, and so far aside; so fins,
marks and bending follow by themselves. BODIES, TAILS and TOPS list the shapes; the marks and the "extra" things are
methods of Side. "colors" are those of back, belly and fins. "size" is that of the shadow: 1.6 and more for a boss.

A fish that the farm's fisher brings too has an "item", the code of its goods, and their icon.

What is no common fish has a "plan" (look/plans/waters.txt), seen from above with its head up, and its outline as shadow.
"""
import json
import math
from dataclasses import dataclass
from functools import cached_property

import tables
from colors import mixed
from solids import INK, outline

LONG = 40       # points from mouth to tail root, in an icon's plan
STEPS = 28
SHADOW = 62     # points from mouth to tail root of a common fish in the water
SHADE = "#22628f"
CANVAS = (180, 130)
MOUTH = 66      # from the left of the canvas
HINGE = .66     # where the tail begins to sway
SWAYS = (("", 1.2, 9), ("_shake", 0.36, 17))  # endings of its sequences, seconds and degrees
# How far a body reaches up and down at places along its spine. The shadow takes its width from the same.
BODIES = {
    "slim": [(0, .01, .01), (.08, .07, .055), (.3, .13, .11), (.6, .1, .09), (.88, .045, .045), (1, .045, .045)],
    "plain": [(0, .01, .02), (.08, .1, .08), (.32, .18, .17), (.62, .13, .13), (.9, .06, .06), (1, .065, .065)],
    "deep": [(0, .01, .02), (.1, .15, .1), (.36, .29, .22), (.66, .2, .16), (.92, .07, .07), (1, .075, .075)],
    "round": [(0, .04, .04), (.08, .17, .14), (.38, .31, .33), (.7, .2, .22), (.93, .07, .08), (1, .07, .07)],
    "tall": [(0, .01, .02), (.1, .14, .12), (.42, .36, .34), (.74, .2, .2), (.95, .07, .07), (1, .07, .07)],
    "long": [(0, .025, .025), (.1, .045, .05), (.22, .085, .08), (.5, .11, .1), (.8, .085, .08), (1, .05, .05)],
    "eel": [(0, .03, .03), (.07, .055, .055), (.3, .06, .06), (.7, .045, .045), (1, .005, .005)],
    "head": [(0, .07, .07), (.08, .15, .13), (.24, .19, .17), (.5, .13, .12), (.8, .07, .07), (1, .05, .05)],
    "torpedo": [(0, .01, .01), (.1, .1, .08), (.38, .19, .17), (.7, .11, .1), (.93, .03, .03), (1, .03, .03)],
}
FLAT = {"deep": .55, "tall": .42, "round": .85}  # how broad a body is from above; others are as broad as high
# Beyond the root: so far along, so far aside.
TAILS = {
    "fork": [(-.03, .05), (.27, .25), (.15, 0), (.27, -.25), (-.03, -.05)],
    "fan": [(-.03, .05), (.16, .17), (.25, .1), (.26, -.1), (.16, -.17), (-.03, -.05)],
    "moon": [(-.03, .02), (.06, .1), (.27, .3), (.12, 0), (.27, -.3), (.06, -.1), (-.03, -.02)],
    "veil": [(-.03, .05), (.24, .27), (.5, .28), (.38, .04), (.56, -.12), (.36, -.3), (.14, -.18), (-.03, -.05)],
    "shark": [(-.03, .03), (.32, .36), (.13, 0), (.17, -.17), (-.03, -.03)],
    "none": [],
}
# On the back: so far along, so far above it.
TOPS = {
    "small": [(.42, -.02), (.5, .13), (.62, .1), (.64, -.02)],
    "spiny": [(.2, -.02), (.26, .12), (.31, .08), (.36, .16), (.42, .1), (.48, .16), (.53, .09), (.6, .12),
              (.68, -.02)],
    "sail": [(.2, -.02), (.27, .26), (.4, .3), (.56, .22), (.74, .1), (.78, -.02)],
    "long": [(.28, -.02), (.36, .08), (.6, .08), (.86, .06), (.92, -.01)],
    "fin": [(.34, -.02), (.55, .24), (.56, .08), (.6, -.02)],
    "plume": [(.24, -.02), (.42, .3), (.62, .5), (.62, .2), (.68, -.02)],
    "none": [],
}
SIDE_FIN = [(.05, -.01), (.2, -.02), (.22, -.1), (.08, -.1)]
WING = [(.03, .02), (.3, .42), (.5, .36), (.4, .1), (.2, -.04)]
BEHIND, BEFORE = {"sword", "saw"}, {"whiskers", "lamp", "teeth", "horn"}  # the body
# So far along, and which share of its height.
SPOTS = [(.36, .6), (.46, .2), (.5, .7), (.58, .35), (.66, .7), (.7, .1), (.78, .5), (.4, -.15), (.56, -.1), (.88, .3)]
SPIKES = [(.34, .75), (.5, .8), (.66, .7), (.42, .35), (.58, .3), (.72, .2), (.4, -.25), (.55, -.3), (.68, -.3)]


@dataclass
class Fish:
    number: str
    name: str
    body: str = "plain"
    tail: str = "fork"
    top: str = "small"
    marks: str = ""
    extra: str = ""
    colors: str = "grey,white,grey"
    size: str = "1"
    bend: str = "14"
    plan: str = ""
    item: str = ""

    def pictures(self, look):
        """Yields folder, name and SVG of all its pictures."""
        drawing = Side(self, look).text() if not self.plan else look.plans.build(self.plan).body.text()
        box = Side(self, look).box if not self.plan else _around(look.plans.build(self.plan).body.bounds())
        lean = 0 if not self.plan else -38
        icon = (f'<svg width="64" height="64" viewBox="{box}" overflow="visible"><g transform="rotate({lean} '
                f'{_middle(box)})">{drawing}</g></svg>')
        fish, item = f"fish_{self.number}", self.item
        wanted = [("icon_tsuri_fish", f"{fish}_icon", 96, "sticker"),
                  ("icon_tsuri_fish_small", f"{fish}_small_icon", 44, "sticker"),
                  ("icon_tsuri_fish", f"{fish}_locked_icon", 96, "locked")]
        if item:
            wanted += [("icon_product_items", f"{item}_icon", 48, "sticker"),
                       ("icon_product_items", f"{item}_locked_icon", 48, "locked")]
        for folder, name, size, effect in wanted:
            yield folder, name, (
                f'<svg xmlns="http://www.w3.org/2000/svg" width="{size}" height="{size}" viewBox="0 0 64 64">'
                f'<g filter="url(#{effect})"><g transform="translate(4 4) scale(0.87)">{icon}</g></g></svg>')


class Side:
    """A fish from its side, leaping to the left."""

    def __init__(self, fish, look):
        self.fish, self.look = fish, look
        self.back, self.belly, self.fins = map(look.mix, fish.colors.split(","))
        self.line = outline(mixed(self.back, self.fins, 0.4))
        self.reach, self.svg = [], []
        self._draw()
        xs, ys = zip(*self.reach)
        self.box = _around((min(xs), min(ys), max(xs), max(ys)))

    def text(self):
        return f'<g stroke-width="1.5" stroke-linejoin="round" stroke-linecap="round">{"".join(self.svg)}</g>'

    # --- Places -----------------------------------------------------------------------------------------------

    @cached_property
    def _spine(self):
        """Points and headings along it; it goes on beyond both ends."""
        bend, places, x, y = math.radians(float(self.fish.bend)), {}, 0, 0
        eel = self.fish.body == "eel"
        for i in range(-STEPS, 3 * STEPS):
            share = i / STEPS
            turn = math.radians(18) + (2.2 * math.sin(share * 5.4 + 0.6) * bend if eel else bend * (share - 0.3) * 2.4)
            places[i] = (x, y, turn)
            x += math.cos(turn) * LONG / STEPS
            y += math.sin(turn) * LONG / STEPS
        return places

    def at(self, along, aside):
        place = max(-STEPS, min(3 * STEPS - 2, along * STEPS))
        low = math.floor(place)
        (x0, y0, turn), (x1, y1, _) = self._spine[low], self._spine[low + 1]
        x, y = x0 + (x1 - x0) * (place - low), y0 + (y1 - y0) * (place - low)
        return x + math.sin(turn) * aside * LONG, y - math.cos(turn) * aside * LONG

    def up(self, along):
        return _profile(BODIES[self.fish.body], along, 1)

    def down(self, along):
        return _profile(BODIES[self.fish.body], along, 2)

    def _rim(self, start, end, upper, lower):
        """A strip of the body between two shares of its height, 1 being the back and -1 the belly."""
        marks = [start + (end - start) * i / STEPS for i in range(STEPS + 1)]

        def height(along, share):
            return share * (self.up(along) if share > 0 else self.down(along))
        return ([(along, height(along, upper)) for along in marks]
                + [(along, height(along, lower)) for along in marks[::-1]])

    # --- Strokes ----------------------------------------------------------------------------------------------

    def _area(self, places, fill, line=None, opacity=1, smooth=False):
        points = [self.at(*place) for place in places]
        self.reach += points
        path = _smooth(points) if smooth else _straight(points)
        self.svg.append(f'<path d="{path}" fill="{fill}" stroke="{line or "none"}" opacity="{opacity}"/>')

    def _stroke(self, places, color, width, opacity=1):
        points = [self.at(*place) for place in places]
        self.reach += points
        self.svg.append(f'<polyline points="{" ".join(f"{x:.1f},{y:.1f}" for x, y in points)}" fill="none" '
                        f'stroke="{color}" stroke-width="{width}" opacity="{opacity}"/>')

    def _dot(self, along, aside, radius, fill, line="none"):
        x, y = self.at(along, aside)
        self.reach += [(x - radius, y - radius), (x + radius, y + radius)]
        self.svg.append(f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{radius:.1f}" fill="{fill}" stroke="{line}"/>')

    # --- The fish ---------------------------------------------------------------------------------------------

    def _draw(self):
        self._back_fin()
        self._tail()
        if self.fish.body != "eel":
            self._belly_fins()
        self._wear(BEHIND)
        self._area(self._rim(0, 1, 1, -1), self.back, self.line)
        self._area(self._rim(0.01, 1, -0.12, -0.95), self.belly)
        self._area(self._rim(0.01, 1, 0.1, -0.16), mixed(self.back, self.belly, 0.5))
        if self.fish.marks:
            kind, _, color = self.fish.marks.partition(":")
            getattr(self, f"_{kind}")(self.look.mix(color or "ink"))
        self._area(self._rim(0.1, 0.98, -0.62, -1), "$wood-dark", opacity=0.14)
        self._stroke([(along, self.up(along) * 0.68) for along in (.2, .3, .4, .5, .6, .68)], "$white", 1.7, 0.5)
        self._area(self._rim(0, 1, 1, -1), "none", self.line)
        if self.fish.body != "eel":
            self._gill()
        self._face()
        self._wear(BEFORE)

    def _back_fin(self):
        top = [(along, self.up(along) + above) for along, above in TOPS[self.fish.top]]
        if not top:
            return
        self._area(top, self.fins, self.line, smooth=self.fish.top not in ("spiny", "fin"))
        for along, height in top[1:-1]:
            self._stroke([(along - .01, height - .03), (along - .03, self.up(along))], self.line, 0.7, 0.4)

    def _tail(self):
        tail = [(1 + along, aside) for along, aside in TAILS[self.fish.tail]]
        if not tail:
            return
        self._area(tail, self.fins, self.line, smooth=self.fish.tail in ("fan", "veil"))
        for aside in (-.12, 0, .12):
            self._stroke([(1.02, aside / 4), (1.13, aside)], self.line, 0.8, 0.45)

    def _belly_fins(self):
        for along, long in ((.42, .14), (.72, .13)):
            low = -self.down(along)
            self._area([(along, low + .03), (along + .1, low - long), (along + .17, low - long * 0.7),
                        (along + .14, low + .03)], self.fins, self.line, smooth=True)

    def _gill(self):
        place = self._eye + .13
        self._stroke([(place, self.up(place) * .5), (place + .03, 0), (place, -self.down(place) * .6)],
                     self.line, 1.1, 0.6)
        fin = WING if "wings" in self.fish.extra else SIDE_FIN
        self._area([(place + along, aside) for along, aside in fin], self.fins, self.line, smooth=True)

    @property
    def _eye(self):
        return {"long": .24, "eel": .13}.get(self.fish.body, .17)

    def _face(self):
        along, above = self._eye, self.up(self._eye) * .22
        size = min(4.6, LONG * (self.up(along) + self.down(along)) * 0.26 + 1)
        self._dot(along, above, size, "$white", self.line)
        self._dot(along - .012, above, size * .64, "$ink")
        self._dot(along - .03, above + .03, size * .24, "$white")
        self._dot(along + .01, -self.down(along) * .62, size * .5, "$pink")
        mouth = .1 if self.fish.body == "long" else .06
        self._stroke([(.012, -.012), (mouth, -.03 - self.down(mouth) * .2)], self.line, 1.3)

    # --- What some have besides -------------------------------------------------------------------------------

    def _wear(self, extras):
        for extra in extras & set(self.fish.extra.split(",")):
            getattr(self, f"_{extra}")()

    def _sword(self):
        self._area([(.04, .05), (-.46, .03), (.04, -.02)], mixed(self.back, INK, 0.25), self.line)

    def _saw(self):
        self._area([(.04, .06), (-.34, .05), (-.34, -.02), (.04, -.04)], self.back, self.line)
        for along in (-.04, -.1, -.16, -.22, -.28):
            self._stroke([(along, .06), (along - .02, .11)], self.line, 1.4)
            self._stroke([(along, -.03), (along - .02, -.08)], self.line, 1.4)

    def _whiskers(self):
        for aside in (0, -.05):
            self._stroke([(.03, -.04), (-.04, -.12 + aside), (-.02, -.24 + aside)], self.line, 1.4)

    def _lamp(self):
        self._stroke([(.2, self.up(.2)), (.12, .42), (-.02, .44), (-.07, .34)], self.line, 1.5)
        self._dot(-.07, .32, 3.6, "$yellow", "$orange-deep")
        self._dot(-.085, .34, 1.2, "$white")

    def _teeth(self):
        for along, gum in ((.03, -.04), (.07, -.05), (.11, -.065)):
            self._area([(along, gum), (along + .018, gum - .055), (along + .036, gum - .01)], "$white")

    def _horn(self):
        self._area([(.1, self.up(.1) - .01), (-.02, .42), (.18, self.up(.18) - .01)], "$paper", self.line)

    # --- Marks ------------------------------------------------------------------------------------------------

    def _stripes(self, color):
        for along in (.36, .48, .6, .72, .84):
            self._area([(along, self.up(along) * .98), (along + .05, self.up(along + .05) * .98),
                        (along + .035, -self.down(along) * .3)], color)

    def _bands(self, color):
        for along in (.32, .62, .88):
            self._area(self._rim(along, along + .1, .97, -.95), color, self.line)

    def _line(self, color):
        self._area(self._rim(.2, 1, .2, -.12), color)

    def _waves(self, color):
        for along in (.32, .395, .47, .545, .62, .695, .77, .845):
            high = self.up(along)
            self._stroke([(along, high * .95), (along + .03, high * .62), (along, high * .32)], color, 1.5)

    def _spots(self, color):
        for i, (along, share) in enumerate(SPOTS):
            self._dot(along, share * self.up(along), 1.6 if i % 3 else 2.1, color)

    def _patches(self, color):
        for along, wide in ((.3, .16), (.6, .18), (.88, .1)):
            self._area(self._rim(along, along + wide, .96, -.1), color)

    def _scales(self, color):
        for row, share in enumerate((.75, .4, .05, -.3)):
            for column in range(6):
                along = .38 + column * .095 + row % 2 * .045
                x, y = self.at(along, share * (self.up(along) if share > 0 else self.down(along)))
                self.svg.append(f'<path d="M{x - 2:.1f} {y - 2:.1f}q3.6 2 0 4.4" fill="none" stroke="{color}" '
                                'stroke-width="1" opacity="0.75"/>')

    def _spikes(self, color):
        for along, share in SPIKES:
            height = share * self.up(along)
            self._area([(along - .025, height), (along + .05, height + .07), (along + .03, height - .01)],
                       color, self.line)

    def _saddle(self, color):
        self._area(self._rim(.32, .95, 1, .35), color)


def shadow_pictures(fish, look):
    """Yields name and SVG of a shadow's front and tail, on the same canvas."""
    if fish.plan:
        body = look.plans.build(fish.plan).body
        left, top, right, bottom = body.bounds()
        scale = SHADOW * 1.3 / (bottom - top)
        parts = [f'<g transform="rotate(-90) scale({scale:.2f}) translate({-(left + right) / 2:.1f} '
                 f'{-(top + bottom) / 2:.1f})" filter="url(#fish-shade)">{body.text()}</g>', ""]
        places = [f"translate({CANVAS[0] / 2} {CANVAS[1] / 2})"] * 2
    else:
        parts = ["".join(f'<path d="{_smooth(area) if round_ else _straight(area)}"/>' for area, round_ in areas)
                 for areas in _from_above(fish)]
        places = [f"translate({MOUTH} {CANVAS[1] / 2})"] * 2
    for part, place, ending in zip(parts, places, ("", "_tail")):
        yield f"fish_{fish.number}_shadow{ending}", (
            f'<svg xmlns="http://www.w3.org/2000/svg" width="{CANVAS[0]}" height="{CANVAS[1]}">'
            f'<filter id="fish-shade"><feFlood flood-color="{SHADE}"/>'
            '<feComposite in2="SourceAlpha" operator="in"/></filter>'
            f'<g transform="{place}" fill="{SHADE}">{part}</g></svg>')


def shadow_file(shoal):
    """The UI file of all shadows: one sequence for each swims, one shakes on the hook."""
    hinge = round((MOUTH + HINGE * SHADOW) / CANVAS[0], 4)
    sequences = {}
    for fish in shoal:
        for ending, seconds, turn in SWAYS:
            name = f"{fish.number}{ending}"
            sequences[name] = {
                "next": name, "front.file": f"fish_{fish.number}_shadow.png",
                "tail.file": f"fish_{fish.number}_shadow_tail.png",
                "whole.scale": float(fish.size), "front_node.position": [round(-SHADOW / 2 * float(fish.size), 1), 0],
                "tail.rotation": [[0, -turn], [seconds / 2, turn, "in-out"], [seconds, -turn, "in-out"]],
                "whole.rotation": [[0, turn / 5], [seconds / 2, -turn / 5, "in-out"], [seconds, turn / 5, "in-out"]]}
    picture = {"kind": "picture", "file": "dummy_blank.png", "size": list(CANVAS)}
    return json.dumps({"kind": "layer", "class": "TsuriShadow", "size": 0, "children": [
        {"name": "whole", "children": [
            picture | {"name": "tail", "anchor": [hinge, 0.5], "position": [round((HINGE - 0.5) * SHADOW, 1), 0]},
            picture | {"name": "front", "anchor": [round((MOUTH + SHADOW / 2) / CANVAS[0], 4), 0.5], "position": 0}]},
        {"name": "front_node"}], "sequences": sequences})


def _from_above(fish):
    """What stays and what sways of a fish whose mouth is at 0 0, to the left: areas, and whether they are round."""
    broad, extra = FLAT.get(fish.body, .95), fish.extra.split(",")

    def half(along):
        return broad * (_profile(BODIES[fish.body], along, 1) + _profile(BODIES[fish.body], along, 2)) / 2

    def strip(start, end):
        marks = [start + (end - start) * i / 16 for i in range(17)]
        return [(along, half(along)) for along in marks] + [(along, -half(along)) for along in marks[::-1]]

    front, rear = [strip(0, .7)], [strip(HINGE - .03, 1)]
    fins = []
    for side in (-1, 1) if fish.body != "eel" else ():
        long = .5 if "wings" in extra else .2
        fins.append([(.26, side * half(.3) * .5), (.34 + long * .5, side * (half(.3) + long * 1.2)),
                     (.46 + long * .7, side * (half(.3) + long * 1.1)), (.46, side * half(.42) * .5)])
    if "sword" in extra:
        front.append([(.05, .03), (-.4, 0), (.05, -.03)])
    if "saw" in extra:
        front.append([(.05, .05), (-.32, .045), (-.32, -.045), (.05, -.05)])
    if "horn" in extra:
        front.append([(.05, .05), (-.2, 0), (.05, -.05)])
    if "whiskers" in extra:
        front += [[(.04, side * .08), (-.1, side * .2), (-.08, side * .17), (.06, side * .05)] for side in (-1, 1)]
    if "lamp" in extra:
        front.append([(.1, .015), (-.12, .015), (-.15, .05), (-.21, .05),
                      (-.21, -.05), (-.15, -.05), (-.12, -.015), (.1, -.015)])
    if tail := TAILS[fish.tail]:
        rear.append([(1 + along, aside * .62) for along, aside in tail])

    def sized(areas, is_round):
        return [([(along * SHADOW, aside * SHADOW) for along, aside in area], is_round) for area in areas]
    return sized(front, False) + sized(fins, True), sized(rear, False)


def read(resources):
    return tables.build(resources / "look/fish.txt", Fish)


def _profile(table, along, column):
    along = max(0, min(1, along))
    for before, start, end, after in zip([table[0], *table], table, table[1:], [*table[2:], table[-1]]):
        if along <= end[0]:
            share = (along - start[0]) / (end[0] - start[0])
            ease = share * share * (3 - 2 * share)
            slope = (end[0] - start[0]) * share * (1 - share) * 0.5
            rise = ((end[column] - before[column]) / ((end[0] - before[0]) or 1) * (1 - share)
                    - (after[column] - start[column]) / ((after[0] - start[0]) or 1) * share)
            return start[column] + (end[column] - start[column]) * ease + rise * slope
    return table[-1][column]


def _straight(points):
    return "M" + " ".join(f"{x:.1f} {y:.1f}" for x, y in points) + "Z"


def _smooth(points):
    """A closed curve past the points, which are its corners."""
    halfway = [((a + c) / 2, (b + d) / 2) for (a, b), (c, d) in zip(points, points[1:] + points[:1])]
    return "M{:.1f} {:.1f}".format(*halfway[-1]) + "".join(
        f"Q{a:.1f} {b:.1f} {c:.1f} {d:.1f}" for (a, b), (c, d) in zip(points, halfway)) + "Z"


def _around(bounds):
    left, top, right, bottom = bounds
    size = max(right - left, bottom - top) + 2.5
    return f"{(left + right - size) / 2:.1f} {(top + bottom - size) / 2:.1f} {size:.1f} {size:.1f}"


def _middle(box):
    left, top, size, _ = map(float, box.split())
    return f"{left + size / 2:.1f} {top + size / 2:.1f}"
