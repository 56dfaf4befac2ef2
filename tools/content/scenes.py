"""Makes the scripts of cutscenes, one for each language, from the screenplays in Resources/scenes:

    cast uncle  Uncle | 삼촌           what a person of look/people.txt is called, in the order of LANGUAGES
    == unlock_cutscene/unlock_train    begins the scripts unlock_train_en.json and unlock_train_ko.json
    uncle happy                        who speaks, in a mood of look/speaker.json; "right" behind it puts him there
      en Hello, %%FARMNAME%%!
      ko 안녕, %%FARMNAME%%!
    page cutscene_how_train            a UI file that ends by its OK button
    step { "type": "gembonus" }        any other step, as it stands

The other languages have their lines in Resources/scenes/lines, each below the English one. A script is made once it has
all of them.

A scene with {kind} in its name is made for every building of map/masters.txt, whose "master" speaks.
Tutorials have further words: see lessons.py.
"""
import json

import lessons
from languages import WANTED as LANGUAGES

NEEDED = ("en", "ko")
# What the scripts of fishing and house call these keys.
OTHER_MODES = ("tsuri_tutorial/", "house_tutorial/")
THEIR_KEYS = {"uxf_name": "zev_name", "uxfs": "ui_files", "uxf_sequences": "zev_sequences"}


def read(folder, masters):
    """Yields name and text of each script."""
    cast, scenes = _parse(folder)
    for title, entries in scenes.items():
        for kind, master in masters.items() if "{kind}" in title else [("", None)]:
            for language in LANGUAGES:
                try:
                    steps = lessons.laid_out(list(_steps(entries, language, cast, master)))
                except KeyError as error:
                    if language not in NEEDED:
                        continue
                    raise SystemExit(f"{folder}: {title} lacks {error}")
                except ValueError as error:
                    raise SystemExit(f"{folder}: {title} {error}")
                if title.startswith(OTHER_MODES):
                    steps = [{THEIR_KEYS.get(key, key): value for key, value in step.items()} for step in steps]
                yield (f"{title.replace('{kind}', kind)}_{language}",
                       json.dumps({"tutorial": steps}, ensure_ascii=False, indent=1))


def _translations(folder):
    """By the English line, what other languages say."""
    said = {}
    for file in (folder / "lines").glob("*.txt"):
        lines = [line.strip() for line in file.read_text().splitlines() if line and line[0] != "#"]
        for english, line in zip(lines[::2], lines[1::2]):
            said.setdefault(english, {})[file.stem] = line
    return said


def _parse(folder):
    cast, scenes, entries = {}, {}, []
    translations = _translations(folder)
    for file in sorted(folder.glob("*.txt")):
        for line in lessons.unrolled(map(str.strip, file.read_text().splitlines())):
            word, _, rest = line.partition(" ")
            if word == "cast":
                name, _, names = rest.partition(" ")
                cast[name] = dict(zip(LANGUAGES, map(str.strip, names.split("|"))))
            elif word == "==":
                entries = scenes[rest] = []
            elif word == "page":
                entries.append({"type": "cutscene", "uxf_name": rest})
            elif word == "step":
                entries.append(json.loads(rest))
            elif word in lessons.WORDS:
                entries += lessons.WORDS[word](rest)
            elif word in LANGUAGES:
                entries[-1] |= {word: rest} | (translations.get(rest, {}) if word == "en" else {})
            elif word and not word.startswith("#"):
                mood, _, side = rest.partition(" ")
                entries.append({"speaker": word, "mood": mood, "side": side})
    return cast, scenes


def _steps(entries, language, cast, master):
    is_talking = False
    for entry in entries:
        if "speaker" in entry:
            name = master if entry["speaker"] == "master" else entry["speaker"]
            yield {"type": "cutscene", "uxf_name": "cutscene_talk_right" if entry["side"] else "cutscene_talk",
                   "animation_name": "talk" if is_talking else "open", "touch_to_end": True,
                   "comment_preprocessor": True, "comments": {"name": cast[name][language], "comment": entry[language]},
                   "uxfs": {"speaker": f"talk_{name}"}, "uxf_sequences": {f"talk_{name}": entry["mood"]}}
        elif LANGUAGES[0] in entry:  # a popup with a text
            yield {key: entry[key] for key in entry if key not in LANGUAGES} | {"doc_root_vars": {"comment": entry[language]}}
        else:
            yield entry
        is_talking = "speaker" in entry
