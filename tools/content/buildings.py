"""Draws buildings on the tiles that they stand on."""
from solids import Box, Tone, WALL_TILE, face, midway, project, slope

INSET = 0.14  # from the edge of the ground to the walls, in tiles
EAVES = 0.13
PLINTH = 5    # points
WINDOWS_APART = 32
DOOR_AND_WINDOWS = 56


def draw(look, wide, deep, colors):
    """The building, with the top corner of its ground at (0, 0), and how high it is."""
    def tone(part, otherwise):
        return Tone(colors[look.get(part, otherwise).rpartition(":")[2]])

    walls = tone("walls", "paper")
    body = Box(INSET, INSET, wide - INSET, deep - INSET, 0, float(look.get("height", 42)))
    extras = dict(extra.partition(":")[::2] for extra in look.get("with", "").split(",") if extra)
    roof, rise = ROOFS[look["roof"].partition(":")[0]]

    plinth = body.grown(0.02).between(0, PLINTH).draw(Tone(colors["grey"]))
    parts = [_ground(wide, deep), plinth, body.between(PLINTH, body.high).draw(walls),
             _openings(body, look.get("door", "wood-deep"))]
    if "awning" in extras:
        parts.append(_awning(body, extras["awning"]))
    if "chimney" in extras:
        x, y = body.x1 - 0.45, midway((body.y0,), (body.y1,), 0.42)[0]
        parts.append(Box(x, y, x, y, body.high, body.high + 44).grown(0.13).draw(Tone(colors["red"])))
    parts += [roof(body, tone("roof", "red"), walls), _sign(body, look["sign"])]
    return "".join(parts), body.high + rise * deep + 8


def _ground(wide, deep):
    ground = Box(0, 0, wide, deep, 0, 0).grown(-0.04)
    away = 0.2  # the shadow, from the light
    shadow = [(x + away, y + away / 2, 0) for x, y, _ in ground.top()]
    return (face(shadow, "$wood-dark", "none", 'opacity="0.35" filter="url(#soft)"')
            + face(ground.top(), "$sand", "$earth"))


def _openings(body, door):
    """A door in the middle of the left wall, windows beside it and along the right wall."""
    length, depth = (body.x1 - body.x0) * WALL_TILE, (body.y1 - body.y0) * WALL_TILE
    left = f'<use href="#door" x="{length / 2}" color="${door}"/>'
    if length > DOOR_AND_WINDOWS:
        left += "".join(f'<use href="#window" x="{length / 2 + side}"/>' for side in (-22, 22))
    count = max(1, round(depth / WINDOWS_APART))
    right = "".join(f'<use href="#window" x="{depth * (i + 0.5) / count}"/>' for i in range(count))
    return body.on_left(left) + body.on_right(right)


def _awning(body, color):
    length = (body.x1 - body.x0) * WALL_TILE
    count = round(length / 16)
    cloth = "".join(f'<use href="#awning" x="{16 * i + 8}" color="${color}"/>' for i in range(count))
    return body.on_left(f'<g transform="scale({length / 16 / count} 1)">{cloth}</g>')


def _sign(body, character):
    x, y = project(((body.x0 + body.x1) / 2, body.y1 + EAVES, body.high + 16))
    return (f'<g transform="translate({x:.1f} {y:.1f})" filter="url(#shadow)"><use href="#sign-board"/>'
            f'<image href="emoji:{character}" x="-12.5" y="-12.5" width="25" height="25"/></g>')


# --- Roofs: each on a body, in its own colour and that of the walls -------------------------------------------

def _gable(body, roof, walls):
    """The ridge runs along x, so the slope seen lies over the left wall."""
    over, middle = body.grown(EAVES), (body.y0 + body.y1) / 2
    top, eaves = body.high + (body.y1 - body.y0) * 17 + 5, body.high - 4
    near, far, ridge = (over.x1, over.y1, eaves), (over.x1, over.y0, eaves), (over.x1, middle, top)
    peak = [(body.x1, body.y1, body.high), (body.x1, body.y0, body.high), (body.x1, middle, top - 4)]
    x, y = project(midway(midway(*peak[:2]), peak[2], 0.4))

    def board(end):
        return face([ridge, end, (*end[:2], end[2] - 4), (*ridge[:2], ridge[2] - 5)], walls.light, roof.line)

    return (face(peak, walls.shade, walls.line) + f'<use href="#round-window" x="{x:.1f}" y="{y:.1f}"/>'
            + slope((over.x0, over.y1, eaves), near, ridge, (over.x0, middle, top), roof.plain, roof.line, shines=True)
            + board(far) + board(near))


def _hip(body, roof, walls):
    over = body.grown(EAVES)
    half = min(over.x1 - over.x0, over.y1 - over.y0) / 2
    eaves, top = body.high - 3, body.high + half * 32 + 6
    left, front, right = (over.x0, over.y1, eaves), (over.x1, over.y1, eaves), (over.x1, over.y0, eaves)
    _, ridge_right, ridge_front, ridge_left = over.grown(-half).between(top, top).top()
    return (slope(left, front, ridge_front, ridge_left, roof.plain, roof.line, shines=True)
            + slope(front, right, ridge_right, ridge_front, roof.shade, roof.line))


def _flat(body, roof, walls):
    rim = body.grown(0.06).between(body.high - 2, body.high + 7)
    return rim.draw(roof) + face(rim.grown(-0.12).top(), roof.shade, roof.line)


# With how much each rises for a tile of depth.
ROOFS = {"gable": (_gable, 18), "hip": (_hip, 18), "flat": (_flat, 8)}
