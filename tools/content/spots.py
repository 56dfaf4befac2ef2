"""Draws fishing spots, one line of Resources/look/spots.txt for each:

    11 brook water=brook bank=meadow far=oak:green,birch:green near=reeds,stones afloat=lily-pads

What is "far" stands on the opposite bank, "near" at both lower corners, and "afloat" lies on the water beside the place
where fish swim. That stays calm: a little darker than the rest, so that a shadow shows on it and does not drown. "light"
is that of the hour. The UI file is look/spot.json.
"""
import random
from dataclasses import dataclass

import tables
from colors import lighter, mixed

WIDE, HIGH = 640, 384  # covers every screen; 32 points above and below are not always seen
CALM = (320, 222, 246, 138)
SHORE = 92
WATERS = {"brook": ("#6fcbe6", "#3f9dc6"), "lake": ("#5dbfe2", "#378fc0"), "moor": ("#6fb9b0", "#41898c"),
          "harbour": ("#4fb6dd", "#2f88bd"), "reef": ("#5fd8d8", "#2fa5bd"), "ocean": ("#4aa3dc", "#2b76b5")}
LIGHTS = {"morning": ("$orange-light", 0.1), "noon": ("$white", 0), "mist": ("$white", 0.18), "evening": ("$pink", 0.16)}
BANKS = {"meadow": ("$meadow", "$meadow-light", "$earth"), "moor": ("#a9bf6c", "#c3d184", "$earth-deep"),
         "beach": ("$sand", "#fdeec4", "#ecd092"), "quay": ("$grey-light", "$paper", "$grey"), "none": ("", "", "")}


@dataclass
class Spot:
    number: str
    name: str
    water: str
    bank: str = "meadow"
    far: str = ""
    near: str = ""
    afloat: str = ""
    light: str = "noon"

    def svg(self, look):
        self.look, self.chance = look, random.Random(self.name)
        parts = [self._water(), self._bank() if self.bank != "none" else self._horizon(), self._glints()]
        parts += self._row(self.afloat, [(70, 170), (560, 150), (110, 300), (575, 290), (60, 235), (600, 225)], 0.9)
        parts += self._row(self.near, [(24, 352), (612, 356), (66, 374), (572, 376), (14, 318), (628, 322)], 1.15)
        color, strength = LIGHTS[self.light]
        haze = (f'<linearGradient id="haze-{self.name}" x2="0" y2="1"><stop stop-color="{color}" stop-opacity="{2 * strength}"/>'
                f'<stop offset="0.6" stop-color="{color}" stop-opacity="{strength / 2}"/></linearGradient>'
                f'<rect width="{WIDE}" height="{HIGH}" fill="url(#haze-{self.name})"/>')
        return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{WIDE}" height="{HIGH}" viewBox="0 0 {WIDE} {HIGH}">'
                f'{"".join(parts)}{haze if strength else ""}</svg>')

    def _water(self):
        light, deep = WATERS[self.water]
        x, y, wide, high = CALM
        rings = "".join(f'<ellipse cx="{x}" cy="{y}" rx="{wide * size}" ry="{high * size}" fill="{mixed(light, deep, tone)}"/>'
                        for size, tone in ((1, 0.45), (0.74, 0.8)))
        return f'<rect width="{WIDE}" height="{HIGH}" fill="{light}"/><g filter="url(#soft)">{rings}</g>'

    def _bank(self):
        ground, pale, edge = BANKS[self.bank]
        if self.bank == "quay":
            curve = f"M0 {SHORE} H{WIDE}"
        else:
            hills = [SHORE + self.chance.uniform(-9, 7) for _ in range(9)]
            curve = f"M0 {hills[0]:.0f}" + "".join(
                f"Q{80 * i + 40} {(hills[i] + hills[i + 1]) / 2 + self.chance.uniform(-8, 8):.0f} {80 * i + 80} {hills[i + 1]:.0f}"
                for i in range(8))
        area = f"{curve}V-40H0Z"
        joints = "".join(f'<path d="M{x} {SHORE - 12}v14" stroke="$grey-deep" stroke-width="1.4"/>' for x in range(20, WIDE, 42))
        details = joints if self.bank == "quay" else "".join(
            f'<path d="M{self.chance.randint(0, WIDE)} {self.chance.randint(34, 74)}q2 -6 1 0q3 -7 4 -1" fill="none" stroke="{pale}" stroke-width="2"/>'
            for _ in range(26))
        things = self._row(self.far, [(x + self.chance.uniform(-12, 12), y) for x, y in _spread(self.chance)], 1)
        foam = f'<path d="{curve}" fill="none" stroke="{lighter(lighter(WATERS[self.water][0]))}" stroke-width="13"/>'
        return (f'{foam}<path d="{area}" fill="{edge}" stroke="{edge}" stroke-width="6"/>'
                f'<path d="{area}" fill="{ground}" transform="translate(0 -11)"/>{details}{"".join(things)}')

    def _horizon(self):
        islands = "".join(self._row(self.far, [(110, 84), (520, 82), (330, 80), (230, 82), (610, 84)], 0.62))
        return (f'<rect width="{WIDE}" height="78" fill="$sky-light"/><rect width="{WIDE}" height="44" fill="$sky"/>'
                f'<g fill="$white"><ellipse cx="150" cy="48" rx="46" ry="10"/><ellipse cx="130" cy="42" rx="22" ry="11"/>'
                f'<ellipse cx="470" cy="54" rx="58" ry="9"/><ellipse cx="490" cy="47" rx="26" ry="11"/></g>'
                f'<path d="M0 78H{WIDE}" stroke="{lighter(WATERS[self.water][0])}" stroke-width="4"/>{islands}')

    def _glints(self):
        """Small waves, fewer where fish swim."""
        x, y, wide, high = CALM
        marks = []
        while len(marks) < 44:
            u, v = self.chance.uniform(6, WIDE - 30), self.chance.uniform(SHORE + 18, HIGH)
            inside = ((u + 10 - x) / wide) ** 2 + ((v - y) / high) ** 2 < 0.62
            if not inside or len(marks) % 7 == 0:
                size = self.chance.uniform(0.6, 1.3)
                marks.append(f'<path d="M{u:.0f} {v:.0f}q{5 * size:.1f} -4 {10 * size:.1f} 0t{10 * size:.1f} 0"/>')
        return f'<g fill="none" stroke="$white" stroke-width="2" stroke-linecap="round" opacity="0.5">{"".join(marks)}</g>'

    def _row(self, names, places, size):
        """The things take turns, the farthest first, each with its shadow."""
        names, drawn = [name for name in names.split(",") if name], []
        for i, (x, y) in enumerate(sorted(places, key=lambda place: place[1]) if names else ()):
            name, _, tint = names[i % len(names)].partition(":")
            structure = self.look.plans.thing(name, tint or "green")
            scale = size * self.chance.uniform(0.88, 1.08)
            drawn.append(f'<g transform="translate({x:.0f} {y:.0f}) scale({scale:.2f})">{structure.standing().text()}</g>')
        return drawn


def boat_pictures():
    """The boat that lies on all spots, and the rod of its fisher."""
    for name, thing, wide, high in (("tsuri_boat", "rowing-boat", 150, 96), ("tsuri_boat_rod", "held-rod", 30, 74)):
        yield name, (f'<svg xmlns="http://www.w3.org/2000/svg" width="{wide}" height="{high}">'
                     f'<image href="thing:{thing}" x="{(wide - max(wide, high)) / 2}" y="{(high - max(wide, high)) / 2}" '
                     f'width="{max(wide, high)}" height="{max(wide, high)}"/></svg>')


def ui_file(template, spot):
    return template.read_text().replace("{number}", spot.number)


def read(resources):
    for place, (number, name, *says) in tables.read(resources / "look/spots.txt"):
        try:
            yield Spot(number, name, **dict(word.split("=") for word in says))
        except (TypeError, ValueError) as error:
            raise SystemExit(f"{place}: {error}")


def _spread(chance):
    """Places along the far bank, in two rows."""
    return ([(x, 44 + chance.uniform(-5, 5)) for x in range(14, WIDE, 62)]
            + [(x, 74 + chance.uniform(-4, 4)) for x in range(44, WIDE, 88)])
