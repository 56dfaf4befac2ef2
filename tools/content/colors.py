"""Tones of a colour, all kept a little warm."""


def mixed(color, other, share):
    return "#" + "".join(f"{round(a + (b - a) * share):02x}" for a, b in zip(_parts(color), _parts(other)))


def darker(color):
    """For outlines."""
    red, green, blue = _parts(color)
    return f"#{int(red * 0.76):02x}{int(green * 0.64):02x}{int(blue * 0.56):02x}"


def lighter(color):
    return mixed(color, "#fff7e2", 0.4)


def _parts(color):
    return [int(color[i:i + 2], 16) for i in (1, 3, 5)]
