"""Draws buildings as solids on the ground tiles."""
from dataclasses import dataclass

from colors import darker, lighter, mixed

TILE_X, TILE_Y = 32, 16  # from the middle of a tile to its corners
INSET = 0.14             # from the edge of the ground to the walls, in tiles
EAVES = 0.13
WALL_TILE = 36           # length of a wall as long as a tile, in its own drawing


@dataclass
class Solid:
    """A box on the ground between two corners, in tiles, and what is drawn on it."""
    x0: float
    y0: float
    x1: float
    y1: float
    height: float


def place(x, y, z=0):
    """x runs to the lower right, y to the lower left, z up."""
    return (x - y) * TILE_X, (x + y) * TILE_Y - z


def polygon(points, fill, line=None, extra=""):
    text = " ".join(f"{px:.1f},{py:.1f}" for px, py in (place(*point) for point in points))
    stroke = f' stroke="{line}" stroke-width="1.5" stroke-linejoin="round"' if line else ""
    return f'<polygon points="{text}" fill="{fill}"{stroke}{extra}/>'


def line(points, color, width=1.2, opacity=0.35):
    text = " ".join(f"{px:.1f},{py:.1f}" for px, py in (place(*point) for point in points))
    return (f'<polyline points="{text}" fill="none" stroke="{color}" stroke-width="{width}" opacity="{opacity}" '
            'stroke-linecap="round"/>')


def on_left_wall(solid, drawing):
    """Draws on the wall that faces the lower left: origin at its left foot, y up as negative numbers."""
    x, y = place(solid.x0, solid.y1)
    slope = TILE_Y / WALL_TILE
    return f'<g transform="matrix({TILE_X / WALL_TILE:.3f} {slope:.3f} 0 1 {x:.1f} {y:.1f})">{drawing}</g>'


def on_right_wall(solid, drawing):
    x, y = place(solid.x1, solid.y1)
    slope = -TILE_Y / WALL_TILE
    return f'<g transform="matrix({TILE_X / WALL_TILE:.3f} {slope:.3f} 0 1 {x:.1f} {y:.1f})">{drawing}</g>'


def draw(look, wide, deep, colors):
    """The building on its ground, whose top corner is at (0, 0), and how high it is."""
    walls = colors[look.get("walls", "paper")]
    height = float(look.get("height", 42))
    roof, roof_color = (look.get("roof", "gable") + ":red").split(":")[:2]
    extras = dict((extra + ":").split(":")[:2] for extra in look.get("with", "").split(",") if extra)
    solid = Solid(INSET, INSET, wide - INSET, deep - INSET, height)

    parts = [_ground(wide, deep, solid, colors)]
    if roof == "dome":
        parts.append(_drum(solid, walls, colors[roof_color]))
    else:
        parts += [_walls(solid, walls), _openings(solid, colors[look.get("door", "wood-deep")], colors)]
        if "awning" in extras:
            parts.append(_awning(solid, colors[extras["awning"] or "red"], colors))
        if "chimney" in extras:
            parts.append(_chimney(solid, roof, colors))
        parts.append(ROOFS[roof](solid, colors[roof_color], walls))
    if "sign" in look:
        parts.append(_sign(solid, look["sign"]))
    return "".join(parts), height + ROOF_HEIGHTS[roof] * deep + 8


def _ground(wide, deep, solid, colors):
    away = 0.22  # from the light
    shadow = polygon([(solid.x0 + away, solid.y0 + away / 2), (wide + away, solid.y0 + away / 2),
                      (wide + away, deep + away / 2), (solid.x0 + away, deep + away / 2)],
                     colors["wood-dark"], extra=' opacity="0.35" filter="url(#soft)"')
    return shadow + polygon([(0.04, 0.04), (wide - 0.04, 0.04), (wide - 0.04, deep - 0.04), (0.04, deep - 0.04)],
                            colors["sand"], colors["earth"])


def _walls(s, color):
    edge = darker(color)
    shaded = mixed(color, edge, 0.35)
    plinth = [polygon([(s.x0, s.y1), (s.x1, s.y1), (s.x1, s.y1, 5), (s.x0, s.y1, 5)], "#b9ae9d"),
              polygon([(s.x1, s.y1), (s.x1, s.y0), (s.x1, s.y0, 5), (s.x1, s.y1, 5)], "#968b7b")]
    return (polygon([(s.x0, s.y1), (s.x1, s.y1), (s.x1, s.y1, s.height), (s.x0, s.y1, s.height)], color, edge)
            + polygon([(s.x1, s.y1), (s.x1, s.y0), (s.x1, s.y0, s.height), (s.x1, s.y1, s.height)], shaded, edge)
            + "".join(plinth))


def _openings(s, door, colors):
    """A door in the middle of the left wall, windows beside it and on the right wall."""
    length = (s.x1 - s.x0) * WALL_TILE
    middle = length / 2
    left = (f'<path d="M{middle - 8} 0 V-19 A8 7 0 0 1 {middle + 8} -19 V0 Z" fill="{door}" stroke="{darker(door)}" '
            f'stroke-width="1.6"/><path d="M{middle} -2 V-24" stroke="{darker(door)}" opacity="0.5"/>'
            f'<circle cx="{middle + 4.5}" cy="-11" r="1.3" fill="{colors["yellow"]}"/>')
    if length > 50:
        left += _window(middle - 22, colors) + _window(middle + 22, colors)
    depth = (s.y1 - s.y0) * WALL_TILE
    windows = max(1, round(depth / 30))
    right = "".join(_window(depth * (i + 0.5) / windows, colors) for i in range(windows))
    return on_left_wall(s, left) + on_right_wall(s, right)


def _window(x, colors):
    return (f'<rect x="{x - 6}" y="-25" width="12" height="13" rx="2" fill="{colors["blue-light"]}" stroke="{colors["wood-deep"]}" '
            f'stroke-width="1.8"/><path d="M{x} -25 V-12 M{x - 6} -18.5 H{x + 6}" stroke="{colors["wood-deep"]}" stroke-width="1.2"/>'
            f'<path d="M{x - 4} -20 L{x - 1.5} -23" stroke="#ffffff" stroke-width="1.4"/>')


def _awning(s, color, colors):
    length = (s.x1 - s.x0) * WALL_TILE
    stripes = max(4, round(length / 8))
    step = length / stripes
    cloth = "".join(f'<path d="M{i * step:.1f} -38 h{step:.1f} v13 a{step / 2:.1f} 4 0 0 1 {-step:.1f} 0 Z" '
                    f'fill="{color if i % 2 == 0 else "#ffffff"}" stroke="{darker(color)}" stroke-width="0.9"/>'
                    for i in range(stripes))
    return on_left_wall(s, cloth)


def _chimney(s, roof, colors):
    x, y = s.x1 - 0.45, s.y0 + (s.y1 - s.y0) * 0.42
    base, top = s.height + 6, s.height + 44
    a = 0.13
    brick = colors["red"]
    return (polygon([(x - a, y + a, base), (x + a, y + a, base), (x + a, y + a, top), (x - a, y + a, top)], brick, darker(brick))
            + polygon([(x + a, y + a, base), (x + a, y - a, base), (x + a, y - a, top), (x + a, y + a, top)], darker(brick), darker(brick))
            + polygon([(x - a, y - a, top), (x + a, y - a, top), (x + a, y + a, top), (x - a, y + a, top)], "#74481f", darker(brick)))


def _gable(s, color, walls):
    """The ridge runs along x; the slope seen lies over the left wall."""
    edge, middle = darker(color), (s.y0 + s.y1) / 2
    rise = (s.y1 - s.y0) * 17 + 5
    top = s.height + rise
    x0, x1, y0, y1 = s.x0 - EAVES, s.x1 + EAVES, s.y0 - EAVES, s.y1 + EAVES
    drop = s.height - 4
    gable = polygon([(s.x1, s.y1, s.height), (s.x1, s.y0, s.height), (s.x1, middle, top - 4)], mixed(walls, darker(walls), 0.35), darker(walls))
    round_window = on_right_wall(s, f'<circle cx="{(s.y1 - s.y0) * WALL_TILE / 2:.1f}" cy="{-s.height - rise * 0.38:.1f}" r="4" fill="#b8e6fa" stroke="#a06a35" stroke-width="1.8"/>')
    slope = polygon([(x0, y1, drop), (x1, y1, drop), (x1, middle, top), (x0, middle, top)], color, edge)
    rows = "".join(line([(x0, y1 + (middle - y1) * t, drop + (top - drop) * t), (x1, y1 + (middle - y1) * t, drop + (top - drop) * t)], edge)
                   for t in (0.25, 0.5, 0.75))
    shine = line([(x0 + 0.12, y1 + (middle - y1) * 0.88, drop + (top - drop) * 0.88), (x1 - 0.5, y1 + (middle - y1) * 0.88, drop + (top - drop) * 0.88)], "#ffffff", 2.4, 0.5)
    # The far slope shows only as the edge of its boards.
    far = polygon([(x1, middle, top), (x1, y0, drop), (x1, y0, drop - 4), (x1, middle, top - 5)], lighter(walls), edge)
    near = polygon([(x1, middle, top), (x1, y1, drop), (x1, y1, drop - 4), (x1, middle, top - 5)], lighter(walls), edge)
    return gable + round_window + slope + rows + shine + far + near


def _hip(s, color, walls):
    edge = darker(color)
    x0, x1, y0, y1 = s.x0 - EAVES, s.x1 + EAVES, s.y0 - EAVES, s.y1 + EAVES
    drop, top = s.height - 3, s.height + min(x1 - x0, y1 - y0) * 16 + 6
    half = min(x1 - x0, y1 - y0) / 2
    a, b = (x0 + half, y0 + half), (x1 - half, y1 - half)
    left = polygon([(x0, y1, drop), (x1, y1, drop), (*b, top), (a[0], b[1], top) if x1 - x0 > y1 - y0 else (*b, top)], color, edge)
    right = polygon([(x1, y1, drop), (x1, y0, drop), (b[0], a[1], top), (*b, top)], mixed(color, edge, 0.45), edge)
    rows = "".join(line([(x0 + half * t, y1 - half * t, drop + (top - drop) * t), (x1 - half * t, y1 - half * t, drop + (top - drop) * t),
                         (x1 - half * t, y0 + half * t, drop + (top - drop) * t)], edge) for t in (0.3, 0.6))
    shine = line([(x0 + half * 0.1 + 0.1, y1 - half * 0.1, drop + (top - drop) * 0.1), (x0 + half * 0.85, y1 - half * 0.85, drop + (top - drop) * 0.85)], "#ffffff", 2.4, 0.5)
    return left + right + rows + shine


def _flat(s, color, walls):
    edge = darker(color)
    x0, x1, y0, y1 = s.x0 - 0.06, s.x1 + 0.06, s.y0 - 0.06, s.y1 + 0.06
    low, high = s.height - 2, s.height + 6
    return (polygon([(x0, y1, low), (x1, y1, low), (x1, y1, high), (x0, y1, high)], color, edge)
            + polygon([(x1, y1, low), (x1, y0, low), (x1, y0, high), (x1, y1, high)], mixed(color, edge, 0.45), edge)
            + polygon([(x0, y0, high), (x1, y0, high), (x1, y1, high), (x0, y1, high)], lighter(color), edge)
            + polygon([(x0 + 0.12, y0 + 0.12, high), (x1 - 0.12, y0 + 0.12, high), (x1 - 0.12, y1 - 0.12, high), (x0 + 0.12, y1 - 0.12, high)], mixed(color, edge, 0.25)))


ROOFS = {"gable": _gable, "hip": _hip, "flat": _flat}
ROOF_HEIGHTS = {"gable": 18, "hip": 18, "flat": 8, "dome": 14}  # for each tile of depth


def _drum(s, color, roof):
    """A round tower: silo or tank."""
    middle, foot = place((s.x0 + s.x1) / 2, (s.y0 + s.y1) / 2)
    rx = (s.x1 - s.x0) * TILE_X * 0.72
    ry, top = rx / 2, foot - s.height
    bands = "".join(f'<path d="M{middle - rx} {top + h} a{rx} {ry} 0 0 0 {2 * rx} 0" fill="none" stroke="{darker(color)}" opacity="0.4" stroke-width="1.2"/>'
                    for h in range(14, int(s.height), 14))
    return (f'<path d="M{middle - rx} {top} V{foot} a{rx} {ry} 0 0 0 {2 * rx} 0 V{top} Z" fill="{color}" stroke="{darker(color)}" stroke-width="1.5"/>'
            f'<path d="M{middle + rx * 0.35} {top} V{foot + ry * 0.93} Q{middle + rx * 0.85} {foot + ry * 0.7} {middle + rx} {foot} V{top} Z" fill="{darker(color)}" opacity="0.3"/>{bands}'
            f'<path d="M{middle - rx * 0.62} {top + 8} V{foot}" stroke="#ffffff" stroke-width="4" opacity="0.6" stroke-linecap="round"/>'
            f'<path d="M{middle - rx - 2} {top} C{middle - rx} {top - rx * 1.1} {middle + rx} {top - rx * 1.1} {middle + rx + 2} {top} a{rx + 2} {ry + 1} 0 0 1 {-2 * rx - 4} 0 Z" fill="{roof}" stroke="{darker(roof)}" stroke-width="1.5"/>'
            f'<path d="M{middle - rx * 0.6} {top - rx * 0.3} Q{middle - rx * 0.4} {top - rx * 0.62} {middle} {top - rx * 0.66}" fill="none" stroke="#ffffff" stroke-width="2.6" opacity="0.6" stroke-linecap="round"/>')


def _sign(s, character):
    """Faces the player, so that it can be read at any zoom."""
    x, y = place((s.x0 + s.x1) / 2, s.y1 + EAVES, s.height + 16)
    return (f'<g transform="translate({x:.1f} {y:.1f})" filter="url(#shadow)"><circle r="19" fill="$wood" stroke="$wood-dark" stroke-width="1.5"/>'
            f'<circle r="15.5" fill="$paper"/><image href="emoji:{character}" x="-12.5" y="-12.5" width="25" height="25"/></g>')
