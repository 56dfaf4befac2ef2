"""Finds the tunes from which sounds are played: NAME.tune holds one, a *.tunes file many short ones.

In the latter a name stands at the start of a line, its tune indented below it; lines with == are headings.
"""


def read(folder):
    """Name -> text."""
    tunes = {file.stem: file.read_text() for file in folder.glob("*.tune")}
    for file in folder.glob("*.tunes"):
        name = None
        for line in file.read_text().splitlines():
            if line.startswith("  ") and name:
                tunes[name] += line[2:] + "\n"
            elif line.strip() and not line.startswith(("//", "==")):
                name = line.strip()
                tunes[name] = "level 0.4\n"
    return tunes
