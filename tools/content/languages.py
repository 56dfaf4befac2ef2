"""Which languages the game can offer: those in which nothing is missing that Korean has. Only the texts of a language that
is not whole yet may have gaps, so that it can grow a file at a time."""
import json
import re

WANTED = ("en", "ko", "ja", "zh-tw", "th")  # in the order in which they stand in for others
MODEL = "ko"


def whole(resources, outputs):
    """The outputs are the names of all files of the package."""
    return [language for language in WANTED if _is_whole(resources, set(outputs), language)]


def _is_whole(resources, outputs, language):
    if language == "en":  # all else is measured by it: tests compare it with Korean
        return True
    return (all(_twin(name, language) in outputs for name in outputs)
            and _texts(resources, language) >= _texts(resources, MODEL)
            and all(text.count(f'"{MODEL}":') <= text.count(f'"{language}":')
                    for text in (file.read_text() for file in (resources / "sample").rglob("*.json"))))


def _twin(name, language):
    """Scripts end with their language, pictures with words lie in a folder of its name."""
    return re.sub(rf"(?<=[/_]){MODEL}(?=[/.])", language, name)


def _texts(resources, language):
    """What the player can read, by file and key."""
    found = {("str", key) for key in _read(resources / f"bryni/str_{language}.json")}
    for topic in ("lang", "notice"):
        for file in (resources / "sample" / topic / language).glob("*.json"):
            found |= {(topic, file.stem, entry.get("type"), entry.get("id")) for entry in _read(file)}
    return found


def _read(file):
    return json.loads(re.sub(r"(^|\s)//.*$", "", file.read_text(), flags=re.MULTILINE)) if file.exists() else {}
