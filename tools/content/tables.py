"""Our tables: one thing a line, words apart by blanks, and comments behind #."""


def read(file):
    """Yields for each line where it stands, for complaints, and its words."""
    for number, line in enumerate(file.read_text().splitlines(), 1):
        if words := line.split("#")[0].split():
            yield f"{file}:{number}", words
