#!/usr/bin/env python3
"""Fills the content folder of a build from Resources/.

Each output has a key, the hash of all that it is made from. What has its key already stays as it is; the rest comes
from a cache that all builds on this machine share, or is made on all cores at once.
"""
import argparse
import hashlib
import json
import os
import shutil
import subprocess
import sys
import threading
import time
from concurrent.futures import ThreadPoolExecutor
from dataclasses import dataclass
from pathlib import Path
from typing import Callable

import art
import film
import icons
import maps
import objects
import people
from tunes import read as tunes_of

RESOURCES = Path(__file__).resolve().parents[2] / "Resources"
CACHE = Path(os.environ.get("XDG_CACHE_HOME", Path.home() / ".cache")) / "tobbinmoor-content"
CACHE_DAYS = 14
SYSTEM_FONTS = Path("/usr/share/fonts")
RESOLUTIONS = {"resources-iphone": 1, "resources-iphonehd": 2}
SOURCE_ONLY = {".svg", ".icons", ".tune", ".tunes"}


@dataclass
class Job:
    output: str
    key: str
    make: Callable[[Path], None]  # writes the file that it is given


def key_of(*parts):
    return hashlib.sha1("\0".join(map(str, parts)).encode()).hexdigest()


def fault(output, message):
    """What cannot even be tried is reported with the rest; the others are made all the same."""
    def fail(_):
        raise ValueError(message)
    return Job(output, key_of("fault", message), fail)


def pictures(look):
    for source in sorted((RESOURCES / "bryni").rglob("*.svg")):
        yield from picture_jobs(look, source.parent.relative_to(RESOURCES), source.stem, source.read_text())
    for table in sorted((RESOURCES / "bryni").rglob("*.icons")):
        for name, svg in icons.read(table, RESOURCES / "look/icons"):
            yield from picture_jobs(look, table.parent.relative_to(RESOURCES), name, svg)


def map_objects(look):
    template = RESOURCES / "look/object.json"
    for name, picture, icon, ui_file in objects.read(RESOURCES / "map/objects.txt", template, look):
        yield from picture_jobs(look, "bryni/main", name, picture)
        yield from picture_jobs(look, "bryni/icon_map_object", f"{name}_icon", icon)
        yield text_job(f"bryni/{name}.json", ui_file)


def residents(look):
    template = (RESOURCES / "look/resident.json").read_text()
    for name in look.people:
        for picture, svg in people.pictures(name):
            yield from picture_jobs(look, "bryni/resident", picture, svg)
        yield text_job(f"bryni/{name}.json", template.replace("{name}", name))


def text_job(output, text):
    return Job(output, key_of(text), lambda target: target.write_text(text))


def picture_jobs(look, folder, name, text):
    try:
        svg = look.apply(text)
    except ValueError as error:
        yield fault(f"{folder}/{name}.png", error)
        return
    for resolution, factor in RESOLUTIONS.items():
        yield Job(f"{folder}/{resolution}/{name}.png", key_of(svg, factor),
                  lambda target, factor=factor: draw(svg, factor, target))


def draw(svg, factor, target):
    subprocess.run(["rsvg-convert", "--zoom", str(factor), "--format", "png", "--output", target],
                   input=art.with_glyphs(svg).encode(), check=True, stderr=subprocess.PIPE)


def copies():
    for source in sorted(RESOURCES.rglob("*")):
        relative = source.relative_to(RESOURCES)
        if source.is_dir() or source.suffix in SOURCE_ONLY or relative.parts[0] not in ("bryni", "sound"):
            continue
        yield copy_job(source, packaged_place(relative))


def packaged_place(relative):
    """UI files may lie in a folder per feature; the package has them all in one."""
    if relative.parts[:2] == ("bryni", "ui"):
        return f"bryni/{relative.name}"
    return str(relative)


def fonts():
    table = RESOURCES / "bryni/font/fonts.txt"
    if not table.exists():
        return
    installed = {path.name: path for path in SYSTEM_FONTS.rglob("*.tt?")}
    for line in table.read_text().splitlines():
        if "<-" not in line or line.startswith("#"):
            continue
        packaged, system = (part.strip() for part in line.split("<-"))
        output = f"bryni/font/{packaged}"
        yield copy_job(installed[system], output) if system in installed else fault(output, f"{system} is not installed")


def sounds(synth):
    tunes = tunes_of(RESOURCES / "sound")
    names = {name: name for name in tunes}
    for thing, kind in objects.sounds(RESOURCES / "map/objects.txt"):
        names |= {f"{thing}_{when}": f"{kind}_{when}" for when in ("touch", "work")}
    for name, tune in names.items():
        yield Job(f"sound/{name}.mp3", key_of(source_of("synth.cpp"), tunes[tune]),
                  lambda target, tune=tunes[tune]: play(synth, tune, target))


def play(synth, tune, target):
    subprocess.run([synth, "/dev/stdin", target], input=tune.encode(), check=True, stderr=subprocess.PIPE)


def films(look, synth):
    for source in sorted((RESOURCES / "film").glob("*.json")):
        plan = film.sources(source, RESOURCES, look)
        tune = source.with_name(plan["sound"]).read_text()

        def make(target, plan=plan, tune=tune):
            sound = target.with_suffix(".mp3")
            play(synth, tune, sound)
            film.make(plan, sound, draw, target)
            sound.unlink()
        yield Job(f"bryni/intro_video/{source.stem}.mp4",
                  key_of(source_of("film.py"), source_of("synth.cpp"), json.dumps(plan), tune), make)


def tile_maps(look):
    for source in sorted((RESOURCES / "map").glob("*.svg")):
        drawing = look.apply(source.read_text())
        key = key_of(source_of("maps.py"), drawing, look.key)
        map_ = maps.Map(drawing, look)
        for ending, factor in (("", 2), ("_sd", 1)):
            name = f"{source.stem}{ending}"

            def write(target, map_=map_, name=name, factor=factor):
                target.write_text(map_.file(lambda kind: f"{name}_{kind}.png", factor))
            yield Job(f"bryni/map/{name}.tmx", key_of(key, name), write)
            for kind in ("land", "things"):
                yield Job(f"bryni/map/{name}_{kind}.png", key_of(key, name, kind),
                          lambda target, map_=map_, kind=kind, factor=factor: draw(map_.sheet(kind), factor, target))


def source_of(tool):
    return Path(__file__).with_name(tool).read_text()


def copy_job(source, output):
    state = source.stat()
    return Job(output, key_of(source, state.st_size, state.st_mtime_ns), lambda target: shutil.copyfile(source, target))


def run(job, folder):
    """Null when it went well, else what went wrong."""
    output, kept = folder / job.output, CACHE / job.key
    output.parent.mkdir(parents=True, exist_ok=True)
    try:
        if not kept.exists():
            fresh = kept.with_name(f"{job.key}.{os.getpid()}-{threading.get_ident()}")
            job.make(fresh)
            fresh.rename(kept)
        os.utime(kept)
        output.unlink(missing_ok=True)
        shutil.copyfile(kept, output)
    except subprocess.CalledProcessError as error:
        return f"{job.output}: {error.stderr.decode().strip()}"
    except (OSError, ValueError) as error:
        return f"{job.output}: {error}"


def forget_old_cache():
    oldest = time.time() - CACHE_DAYS * 86400
    for kept in CACHE.iterdir():
        if kept.stat().st_mtime < oldest:
            kept.unlink(missing_ok=True)


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("folder", type=Path, help="the content folder to fill")
    parser.add_argument("--synth", type=Path, required=True, help="the program that plays tunes")
    options = parser.parse_args()
    folder = options.folder
    CACHE.mkdir(parents=True, exist_ok=True)

    look = art.Look(RESOURCES)
    jobs = {job.output: job for source in (pictures(look), copies(), fonts(), sounds(options.synth),
                                               films(look, options.synth), tile_maps(look), map_objects(look), residents(look)) for job in source}
    record = folder / ".made.json"
    made = json.loads(record.read_text()) if record.exists() else {}
    due = [job for job in jobs.values() if made.get(job.output) != job.key or not (folder / job.output).exists()]
    for gone in made.keys() - jobs.keys():
        (folder / gone).unlink(missing_ok=True)

    with ThreadPoolExecutor(os.cpu_count()) as workers:
        faults = {job.output: fault for job, fault in zip(due, workers.map(lambda job: run(job, folder), due)) if fault}
    folder.mkdir(parents=True, exist_ok=True)
    record.write_text(json.dumps({name: job.key for name, job in jobs.items() if name not in faults}))
    if due:
        forget_old_cache()
        print(f"content: {len(due) - len(faults)} of {len(jobs)} files renewed")
    if faults:
        sys.exit("\n".join(faults.values()))


main()
