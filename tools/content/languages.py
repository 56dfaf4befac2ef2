"""Which languages the game can offer: those in which nothing is missing that Korean has. Only the texts of a language that
is not whole yet may have gaps, so that it can grow a file at a time."""
import json
import re

WANTED = ("en", "ko", "ja", "zh-tw", "th")  # in the order in which they stand in for others
MODEL = "ko"


def whole(resources, outputs):
    """The outputs are the names of all files of the package."""
    gaps = {language: _gaps(resources, set(outputs), language) for language in WANTED}
    for language, missing in gaps.items():
        if missing:
            print(f"{language} is not offered: it lacks {missing[0]}, and {len(missing) - 1} more")
    return [language for language, missing in gaps.items() if not missing]


def _gaps(resources, outputs, language):
    if language == "en":  # all else is measured by it: tests compare it with Korean
        return []
    files = {_twin(name, language) for name in outputs} - outputs
    texts = _texts(resources, MODEL) - _texts(resources, language)
    unequal = {file for file in (resources / "sample").rglob("*.json")
               if file.read_text().count(f'"{MODEL}":') > file.read_text().count(f'"{language}":')}
    return sorted(map(str, files | texts | unequal))


def _twin(name, language):
    """Scripts end with their language. Pictures with words lie in a folder of its name, the Japanese ones beside it."""
    return re.sub(rf"(?<=[/_]){MODEL}(?=[/.])", language, name).replace("/ja/", "/")


def _texts(resources, language):
    """What the player can read, by file and key."""
    found = {("str", key) for key in _read(resources / f"bryni/str_{language}.json")}
    for topic in ("lang", "notice"):
        for file in (resources / "sample" / topic / language).glob("*.json"):
            found |= {(topic, file.stem, entry.get("type"), entry.get("id")) for entry in _read(file)}
    return found


def _read(file):
    return json.loads(re.sub(r"(^|\s)//.*$", "", file.read_text(), flags=re.MULTILINE)) if file.exists() else {}
