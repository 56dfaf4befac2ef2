"""Makes a short film out of our own pictures, which ffmpeg lays over each other and moves.

A film file lists its layers from the back to the front. Each is an SVG fragment, perhaps of another "size" than the
film, or one of our pictures. "x" and "y" are formulas of the time t in points, "appears" and "goes" say when it fades
and for how long, "from" when it starts.
"""
import json
import subprocess
import tempfile
from pathlib import Path

FRAMES_A_SECOND = 30
PIXELS_A_POINT = 2
# One picture, converted once and then shown for ever.
STILL = f"format=yuva420p,loop=-1:1,setpts=N/{FRAMES_A_SECOND}/TB"


def read(film, resources, look):
    """The film's description, with the plain SVG of each layer in place of what it was made from."""
    film = json.loads(film.read_text())
    for layer in film["layers"]:
        width, height = layer.get("size", film["size"])
        if "picture" in layer:
            layer["svg"] = look.apply((resources / layer["picture"]).read_text())
        else:
            layer["svg"] = look.apply(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}">'
                                      f'{layer["svg"]}</svg>')
    return film


def make(film, sound, draw, target):
    with tempfile.TemporaryDirectory() as folder:
        inputs = []
        for number, layer in enumerate(film["layers"]):
            picture = Path(folder, f"{number}.png")
            draw(layer["svg"], PIXELS_A_POINT, picture)
            inputs += ["-framerate", str(FRAMES_A_SECOND), "-i", picture]
        subprocess.run(["ffmpeg", "-nostdin", "-loglevel", "error", *inputs, "-i", sound,
                        "-filter_complex", _filters(film), "-map", "[film]", "-map", f"{len(film['layers'])}:a",
                        "-t", str(film["seconds"]), "-c:v", "libx264", "-preset", "fast", "-crf", "21",
                        "-pix_fmt", "yuv420p", "-c:a", "aac", "-movflags", "+faststart", "-f", "mp4", target],
                       check=True, stderr=subprocess.PIPE)


def _filters(film):
    steps, below = [], None
    for number, layer in enumerate(film["layers"]):
        fades = [f"fade={way}:alpha=1:st={layer[name][0]}:d={layer[name][1]}"
                 for name, way in (("appears", "in"), ("goes", "out")) if name in layer]
        steps.append(f"[{number}]{','.join([STILL, *fades])}[layer{number}]")
        if below:
            x, y = (f"'{PIXELS_A_POINT}*({layer.get(axis, '0')})'" for axis in "xy")
            steps.append(f"[{below}][layer{number}]overlay=x={x}:y={y}:enable='gte(t,{layer.get('from', 0)})'"
                         f"[film{number}]")
        below = f"film{number}" if below else f"layer{number}"
    return ";".join(steps).replace(f"[{below}]", "[film]")
