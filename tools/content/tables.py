"""Our tables: one thing a line, words apart by blanks, and comments behind #."""


def read(file):
    """Yields for each line where it stands, for complaints, and its words."""
    for number, line in enumerate(file.read_text().splitlines(), 1):
        if words := line.split("#")[0].split():
            yield f"{file}:{number}", words


def build(file, make):
    """Yields what make() returns for each line: plain words are its arguments, and "key=value" those with names."""
    for place, words in read(file):
        plain = [word for word in words if "=" not in word]
        named = dict(word.split("=") for word in words if "=" in word)
        try:
            yield make(*plain, **named)
        except (KeyError, TypeError, ValueError) as error:
            raise SystemExit(f"{place}: {error!r}")
