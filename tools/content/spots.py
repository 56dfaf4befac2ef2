"""Draws fishing spots, one line of Resources/look/spots.txt for each:

    11 brook water=brook bank=meadow far=oak:green,birch:green near=reeds,stones afloat=lily:pink light=morning

What is "far" stands on the opposite bank, "near" at both lower corners, and "afloat" lies on the water beside the place
where fish swim. That stays calm: a little darker than the rest, so that a shadow shows on it and does not drown. What
"sways" is a picture of its own, in both lower corners. A part of the spot is seen on its card, and on that of the "area"
with that number.
The UI file is look/spot.json.
"""
import random
from dataclasses import dataclass

import tables
from colors import lighter, mixed

WIDE, HIGH = 640, 384  # covers every screen; 32 points above and below are not always seen
CALM = (320, 222, 246, 138)  # middle and radii
AREA_CARD, AREA_WINDOW = (176, 158), (196, 0, 234, 210)
SPOT_CARD, SPOT_WINDOW = (126, 84), (176, 0, 288, 192)
SHORE = 92
ROOM = 26  # the far bank lies so much higher: fish swim up to 66 points below the lowest screen's edge
SKY = 78
HILLS = 8
WATERS = {"brook": ("#6fcbe6", "#3f9dc6"), "lake": ("#5dbfe2", "#378fc0"), "moor": ("#6fb9b0", "#41898c"),
          "harbour": ("#4fb6dd", "#2f88bd"), "reef": ("#5fd8d8", "#2fa5bd"), "ocean": ("#4aa3dc", "#2b76b5")}
# Ground, what lies on it, and the edge towards the water.
BANKS = {"meadow": ("$meadow", "$meadow-light", "$earth"), "moor": ("#a9bf6c", "#c3d184", "$earth-deep"),
         "beach": ("$sand", "#fdeec4", "#ecd092"), "quay": ("$grey-light", "$paper", "$grey")}
# A haze over all, and how strong it is.
LIGHTS = {"noon": ("$white", 0), "morning": ("$orange-light", 0.1), "mist": ("$white", 0.18),
          "evening": ("$pink", 0.16)}
CORNERS = [(24, 352), (612, 356), (66, 374), (572, 376), (14, 318), (628, 322)]
SIDES = [(70, 170), (560, 150), (110, 300), (575, 290), (60, 235), (600, 225)]
ISLANDS = [(110, 84), (520, 82), (330, 80), (230, 82), (610, 84)]


@dataclass
class Spot:
    number: str
    name: str
    water: str
    bank: str = "none"
    far: str = ""
    near: str = ""
    afloat: str = ""
    light: str = "noon"
    sways: str = ""
    area: str = ""

    def svg(self, look):
        self.look, self.chance = look, random.Random(self.name)
        self.pale, self.deep = WATERS[self.water]
        far = self._bank() if self.bank in BANKS else self._horizon()
        parts = [self._water(), f'<g transform="translate(0 {-ROOM})">{far}</g>', self._glints(),
                 self._row(self.afloat, SIDES, 0.9), self._row(self.near, CORNERS, 1.15), self._haze()]
        return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDE}" height="{HIGH}" viewBox="0 0 {WIDE} {HIGH}">'
                f'{"".join(parts)}</svg>')

    def area_picture(self, look):
        """For the card of its area."""
        return self._seen_through(look, AREA_CARD, AREA_WINDOW)

    def view(self, look):
        """For its own card in the list of spots."""
        return self._seen_through(look, SPOT_CARD, SPOT_WINDOW)

    def _seen_through(self, look, card, window):
        wide, high = card
        scene = self.svg(look).replace(f'width="{WIDE}" height="{HIGH}" viewBox="0 0 {WIDE} {HIGH}"',
                                       f'width="{wide}" height="{high}" viewBox="{" ".join(map(str, window))}"', 1)
        return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{wide}" height="{high}"><clipPath id="card">'
                f'<rect width="{wide}" height="{high}" rx="12"/></clipPath><g clip-path="url(#card)">{scene}</g></svg>')

    def _water(self):
        x, y, wide, high = CALM
        rings = "".join(f'<ellipse cx="{x}" cy="{y}" rx="{wide * size}" ry="{high * size}" '
                        f'fill="{mixed(self.pale, self.deep, tone)}"/>' for size, tone in ((1, 0.45), (0.74, 0.8)))
        return f'<rect width="{WIDE}" height="{HIGH}" fill="{self.pale}"/><g filter="url(#soft)">{rings}</g>'

    def _bank(self):
        ground, details, edge = BANKS[self.bank]
        curve = self._shoreline()
        area = f"{curve}V-40H0Z"
        return (f'<path d="{curve}" fill="none" stroke="{lighter(lighter(self.pale))}" stroke-width="13"/>'
                f'<path d="{area}" fill="{edge}" stroke="{edge}" stroke-width="6"/>'
                f'<path d="{area}" fill="{ground}" transform="translate(0 -11)"/>'
                + (self._joints() if self.bank == "quay" else self._blades(details))
                + self._row(self.far, self._places_on_bank(), 1))

    def _shoreline(self):
        if self.bank == "quay":
            return f"M0 {SHORE} H{WIDE}"
        step = WIDE / HILLS
        ends = [SHORE + self.chance.uniform(-9, 7) for _ in range(HILLS + 1)]
        return f"M0 {ends[0]:.0f}" + "".join(
            f"Q{(i + 0.5) * step} {(start + end) / 2 + self.chance.uniform(-8, 8):.0f} {(i + 1) * step} {end:.0f}"
            for i, (start, end) in enumerate(zip(ends, ends[1:])))

    def _joints(self):
        return "".join(f'<path d="M{x} {SHORE - 12}v14" stroke="$grey-deep" stroke-width="1.4"/>'
                       for x in range(20, WIDE, 42))

    def _blades(self, color):
        blades = "".join(f"M{self.chance.randint(0, WIDE)} {self.chance.randint(34, 74)}q2 -6 1 0q3 -7 4 -1"
                         for _ in range(26))
        return f'<path d="{blades}" fill="none" stroke="{color}" stroke-width="2"/>'

    def _places_on_bank(self):
        """In two rows."""
        return [(x + self.chance.uniform(-12, 12), y + self.chance.uniform(-5, 5))
                for start, step, y in ((14, 62, 44), (44, 88, 74)) for x in range(start, WIDE, step)]

    def _horizon(self):
        clouds = "".join(f'<ellipse cx="{x}" cy="{y}" rx="{wide}" ry="{high}"/>' for x, y, wide, high in
                         ((150, 48, 46, 10), (130, 42, 22, 11), (470, 54, 58, 9), (490, 47, 26, 11)))
        return (f'<rect width="{WIDE}" height="{SKY}" fill="$sky-light"/><rect width="{WIDE}" height="44" fill="$sky"/>'
                f'<g fill="$white">{clouds}</g>'
                f'<path d="M0 {SKY}H{WIDE}" stroke="{lighter(self.pale)}" stroke-width="4"/>'
                + self._row(self.far, ISLANDS, 0.62))

    def _glints(self):
        """Small waves, fewer where fish swim."""
        x, y, wide, high = CALM
        path = []
        while len(path) < 44:
            u, v = self.chance.uniform(6, WIDE - 30), self.chance.uniform(SHORE + 18, HIGH)
            size = self.chance.uniform(6, 13)
            if ((u + 10 - x) / wide) ** 2 + ((v - y) / high) ** 2 > 0.62 or len(path) % 7 == 0:
                path.append(f"M{u:.0f} {v:.0f}q{size / 2:.1f} -4 {size:.1f} 0t{size:.1f} 0")
        return (f'<path d="{"".join(path)}" fill="none" stroke="$white" stroke-width="2" stroke-linecap="round" '
                'opacity="0.5"/>')

    def _row(self, names, places, size):
        """The things take turns, the farthest first, each with its shadow."""
        if not names:
            return ""
        names, drawn = names.split(","), []
        for i, (x, y) in enumerate(sorted(places, key=lambda place: place[1])):
            name, _, tint = names[i % len(names)].partition(":")
            thing = self.look.plans.thing(name, tint or "green").standing()
            scale = size * self.chance.uniform(0.88, 1.08)
            drawn.append(f'<g transform="translate({x:.0f} {y:.0f}) scale({scale:.2f})">{thing.text()}</g>')
        return "".join(drawn)

    def _haze(self):
        color, strength = LIGHTS[self.light]
        if not strength:
            return ""
        return (f'<linearGradient id="haze-{self.name}" x2="0" y2="1"><stop stop-color="{color}" '
                f'stop-opacity="{2 * strength}"/><stop offset="0.6" stop-color="{color}" stop-opacity="{strength / 2}"/>'
                f'</linearGradient><rect width="{WIDE}" height="{HIGH}" fill="url(#haze-{self.name})"/>')


def boat_pictures():
    """The boat that lies on all spots, and the rod of its fisher."""
    for name, thing, wide, high in (("tsuri_boat", "rowing-boat", 150, 96), ("tsuri_boat_rod", "held-rod", 30, 74)):
        size = max(wide, high)
        yield name, (f'<svg xmlns="http://www.w3.org/2000/svg" width="{wide}" height="{high}"><image '
                     f'href="thing:{thing}" x="{(wide - size) / 2}" y="{(high - size) / 2}" width="{size}" '
                     f'height="{size}"/></svg>')


def swaying_picture(spot):
    """Its foot is in the middle of its lower edge."""
    thing = f'<image href="thing:{spot.sways}" width="72" height="72"/>' if spot.sways else ""
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="72" height="72">{thing}</svg>'


def ui_file(template, spot):
    return template.read_text().replace("{number}", spot.number)


def read(resources):
    return tables.build(resources / "look/spots.txt", Spot)
