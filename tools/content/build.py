#!/usr/bin/env python3
"""Fills the content folder of a build from Resources/. What each kind of content is made from stands in
Resources/README.md."""
import argparse
import json
import subprocess
import sys
from pathlib import Path
from xml.etree import ElementTree

import art
import crops
import figures
import film
import fish
import guests
import icons
import jobs
import languages
import maps
import objects
import people
import renderer
import rooms
import scenes
import spots
import tables
import tunes
from jobs import Job, key_of

RESOURCES = Path(__file__).resolve().parents[2] / "Resources"
SYSTEM_FONTS = Path("/usr/share/fonts")
RESOLUTIONS = {"resources-iphone": 1, "resources-iphonehd": 2}
SOURCE_ONLY = {".svg", ".icons"}


def pictures(look):
    for source in sorted((RESOURCES / "bryni").rglob("*.svg")):
        yield from picture(look, source.parent.relative_to(RESOURCES), source.stem, source.read_text())
    for table in sorted((RESOURCES / "bryni").rglob("*.icons")):
        for name, svg in icons.read(table, RESOURCES / "look/icons"):
            yield from picture(look, table.parent.relative_to(RESOURCES), name, svg)


def packs(look):
    """The game server makes an archive of each."""
    for source in sorted((RESOURCES / "sample/packs").rglob("*.svg")):
        yield from picture(look, source.parent.relative_to(RESOURCES / "sample"), source.stem, source.read_text())


def images(look):
    """Portraits and pictures of notices that the game server offers."""
    for source in sorted((RESOURCES / "sample/images").glob("*.svg")):
        yield from picture(look, "images", source.stem, source.read_text())
    for table in sorted((RESOURCES / "sample/images").glob("*.icons")):
        for name, svg in icons.read(table, RESOURCES / "look/icons"):
            yield from picture(look, "images", name, svg)


def picture(look, folder, name, source):
    try:
        svg = look.apply(source)
    except ValueError as error:
        yield jobs.fault(f"{folder}/{name}.png", error)
        return
    for resolution, factor in RESOLUTIONS.items():
        yield Job(f"{folder}/{resolution}/{name}.png", key_of(svg, factor),
                  lambda target, factor=factor: draw(svg, factor, target))


def draw(svg, factor, target):
    renderer.draw(art.with_glyphs(svg), factor, target)


def copies():
    """UI files, texts and data. UI files may lie in a folder per feature; the package has them all in one."""
    for source in sorted((RESOURCES / "bryni").rglob("*.*")):
        place = source.relative_to(RESOURCES)
        if source.suffix not in SOURCE_ONLY:
            yield jobs.copy(f"bryni/{place.name}" if place.parts[1] == "ui" else place.as_posix(), source)


def fonts():
    installed = {path.name: path for path in SYSTEM_FONTS.rglob("*.tt?")}
    for place, words in tables.read(RESOURCES / "bryni/font/fonts.txt"):
        packaged, _, system = words
        output = f"bryni/font/{packaged}"
        yield (jobs.copy(output, installed[system]) if system in installed
               else jobs.fault(output, f"{place}: {system} is not installed"))


def sounds(synth):
    known = tunes.read(RESOURCES / "sound")
    for table in ("people", "figures"):
        known |= people.voices(RESOURCES / f"look/{table}.txt")
    names = {name: name for name in known}
    for thing, kind in objects.sounds(RESOURCES):
        names |= {f"{thing}_{when}": f"{kind}_{when}" for when in ("touch", "work")}
    for name, tune in names.items():
        yield Job(f"sound/{name}.mp3", key_of(tool("synth.cpp"), known[tune]),
                  lambda target, tune=known[tune]: play(synth, tune, target))


def other_voices(synth):
    """The package has the English ones. These come as a pack, once they are chosen."""
    for table in ("people", "figures"):
        for name, tune in people.voices(RESOURCES / f"look/{table}.txt", " ja"):
            yield Job(f"packs/voices_ja/sound/{name}.mp3", key_of(tool("synth.cpp"), tune),
                      lambda target, tune=tune: play(synth, tune, target))


def play(synth, tune, target):
    subprocess.run([synth, "/dev/stdin", target], input=tune.encode(), check=True, stderr=subprocess.PIPE)


def films(look, synth):
    for source in sorted((RESOURCES / "film").glob("*.json")):
        plan = film.read(source, RESOURCES, look)
        tune = source.with_name(plan["sound"]).read_text()

        def make(target, plan=plan, tune=tune):
            sound = target.with_suffix(".mp3")
            play(synth, tune, sound)
            film.make(plan, sound, draw, target)
            sound.unlink()
        yield Job(f"bryni/intro_video/{source.stem}.mp4",
                  key_of(tool("film.py"), tool("synth.cpp"), json.dumps(plan), tune), make)


def tile_maps(look):
    for source in sorted((RESOURCES / "map").glob("*.svg")):
        drawing = look.apply(source.read_text())
        for name, factor in ((source.stem, 2), (f"{source.stem}_sd", 1)):
            drawn = maps.Map(drawing, look, look.plans, factor)
            yield from tile_map(name, drawn, key_of(tool("maps.py"), name, drawing, drawn.shapes()))


def tile_map(name, drawn, key):
    yield Job(f"bryni/map/{name}.tmx", key, lambda target: target.write_text(drawn.file(name)))
    for kind in maps.SHEETS:
        yield Job(f"bryni/map/{name}_{kind}.png", key_of(key, kind),
                  lambda target, kind=kind: target.write_bytes(drawn.sheet(kind)))


def map_objects(look):
    things = list(objects.read(RESOURCES, look))
    for thing in things:
        drawn = objects.pictures(thing)
        for part in drawn:
            yield from picture(look, "bryni/main", part.name, part.svg())
        for name, svg in objects.icons(thing):
            yield from picture(look, "bryni/icon_map_object", name, svg)
        yield jobs.text(f"bryni/{thing.name}.json", objects.ui_file(thing, drawn, RESOURCES / "look"))
    for name, svg in objects.vent_pictures(things):
        yield from picture(look, "bryni/main", name, svg)


def residents(look):
    limbs = (RESOURCES / "look/limbs.json").read_text().partition("\n")[2]
    resident, visitor, customer = ((RESOURCES / f"look/{role}.json").read_text().replace("{limbs}", limbs)
                                   for role in ("resident", "visitor", "customer"))
    for name in look.people:
        for part, svg in people.pictures(name):
            yield from picture(look, "bryni/resident", part, svg)
        yield jobs.text(f"bryni/{name}.json", resident.replace("{name}", name))
        if not name.startswith("npc_"):  # those have their own work
            yield jobs.text(f"bryni/visit_{name}.json", visitor.replace("{name}", name))
            yield jobs.text(f"bryni/npc_{name}.json", customer.replace("{name}", name))


def event_guests(look):
    for things, file, text in guests.read(RESOURCES, look):
        for name, svg in things.items():
            yield from picture(look, "bryni/main", name, svg)
        yield jobs.text(f"bryni/{file}", text)


def waters(look):
    shoal = list(fish.read(RESOURCES))
    for one in shoal:
        for folder, name, svg in one.pictures(look):
            yield from picture(look, f"bryni/{folder}", name, svg)
        for name, svg in fish.shadow_pictures(one, look):
            yield from picture(look, "bryni/tsuri", name, svg)
    yield jobs.text("bryni/fish_shadows.json", fish.shadow_file(shoal))
    for spot in spots.read(RESOURCES):
        yield from picture(look, "bryni/tsuri", f"tsuri_spot_{spot.number}_bg", spot.svg(look))
        yield from picture(look, "bryni/tsuri", f"tsuri_spot_{spot.number}_plant", spots.swaying_picture(spot))
        yield from picture(look, "bryni/tsuri", f"tsuri_spot_{spot.number}_view", spot.view(look))
        if spot.area:
            yield from picture(look, "bryni/tsuri", f"tsuri_area_{spot.area}", spot.area_picture(look))
        yield jobs.text(f"bryni/tsuri_spot_{spot.number}.json", spots.ui_file(RESOURCES / "look/spot.json", spot))
    for name, svg in spots.boat_pictures():
        yield from picture(look, "bryni/tsuri", name, svg)


def plain_figures(look):
    for drawn, file, text in figures.read(RESOURCES, look):
        for name, svg in drawn.items():
            folder = "icon_deco_chr" if name.endswith("icon") else "house"
            yield from picture(look, f"bryni/{folder}", name, svg)
        yield jobs.text(f"bryni/{file}", text)


def furniture(look):
    for drawn, file, text in rooms.read(RESOURCES, look):
        for name, svg in drawn.items():
            folder = "icon_deco_housing" if name.endswith("icon") else "house"
            yield from picture(look, f"bryni/{folder}", name, svg)
        yield jobs.text(f"bryni/{file}", text)
    for file, text in rooms.sparkles():
        yield jobs.text(f"bryni/{file}", text)


def cutscenes(look):
    speaker, master = ((RESOURCES / f"look/{role}.json").read_text() for role in ("speaker", "master"))
    for name, svg in people.moods(RESOURCES / "look/people.xml"):
        yield from picture(look, "bryni/resident", name, svg)
    for name in look.people:
        yield jobs.text(f"bryni/talk_{name}.json", speaker.replace("{name}", name))
    masters = {kind: name for _, (name, *kinds) in tables.read(RESOURCES / "map/masters.txt") for kind in kinds}
    for kind, name in masters.items():
        yield jobs.text(f"bryni/npc_master_{kind}.json", master.replace("{name}", name))
        yield from picture(look, "bryni/icon_map_object", f"{kind}_portrait_icon", icons.badge(RESOURCES / "look/icons", name))
    for name, script in scenes.read(RESOURCES / "scenes", masters):
        yield jobs.text(f"bryni/{name}.json", script)


def fields(look):
    template = (RESOURCES / "look/crop.json").read_text()
    for crop in crops.read(RESOURCES / "look/crops.txt"):
        for name, svg in crops.pictures(crop, look):
            yield from picture(look, "bryni/main", name, svg)
        yield jobs.text(f"bryni/{crop.name}.json", template.replace("{name}", crop.name))


def families():
    for _, (template, *names) in tables.read(RESOURCES / "map/families.txt"):
        text = (RESOURCES / f"look/{template}.json").read_text()
        for name, _, scale in (word.partition(":") for word in names):
            title = name.title().replace("_", "")
            filled = text.replace("{name}", name).replace("{Name}", title).replace("{scale}", scale)
            yield jobs.text(f"bryni/{name}.json", filled)


MAKERS = (pictures, packs, images, map_objects, residents, event_guests, waters, furniture, plain_figures, fields,
          cutscenes, tile_maps)


def tool(name):
    """The text of a tool, since another one makes other files."""
    return Path(__file__).with_name(name).read_text()


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("folder", type=Path, help="the content folder to fill")
    parser.add_argument("--synth", type=Path, required=True, help="the program that plays tunes")
    options = parser.parse_args()

    try:
        look = art.Look(RESOURCES)
        wanted = [job for make in MAKERS for job in make(look)]
        wanted += [*families(), *copies(), *fonts(), *sounds(options.synth), *other_voices(options.synth),
                   *films(look, options.synth)]
        spoken = languages.whole(RESOURCES, [job.output for job in wanted])
        wanted.append(jobs.text("languages.json", json.dumps(spoken)))
    except (KeyError, ValueError, ElementTree.ParseError) as error:
        sys.exit(f"Resources: {error}")
    due, faults = jobs.renew(wanted, options.folder)
    if due:
        print(f"{due - len(faults)} of {len(wanted)} files renewed")
    if faults:
        sys.exit("\n".join(f"{output}: {message}" for output, message in faults.items()))


main()
