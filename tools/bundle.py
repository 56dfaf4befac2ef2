#!/usr/bin/env python3
"""Bundles sources that can be compiled as one, and prints what is to be compiled, as a CMake list.

Most of the time of a source goes into headers and templates that its neighbours need too; a bundle pays for them once.
The sources need not know. Their private constants get names of their own, and those whose other private names would
meet come into different bundles. Names are found by the layout that clang-format gives them; one that is overlooked
shows as a redefinition or an ambiguity in a bundle.
"""
import argparse
import re
from collections import defaultdict
from functools import cache
from math import ceil
from pathlib import Path

ROOT = Path(__file__).resolve().parents[1]
INCLUDE_FOLDERS = [ROOT, ROOT / "Classes", ROOT / "host/sdk"]

INCLUDE = re.compile(r'^#include "(.+)"', re.M)
NO_CODE = re.compile(r'''//(?! namespace$).*|/\*[\s\S]*?\*/|R"(\w*)\([\s\S]*?\)\1"|"(?:\\.|[^"\\\n])*"|'\\?.\'''', re.M)
ARGUMENTS = re.compile(r"<[^<>;{}]*>|\[\[.*?\]\]")
UNNAMED_NAMESPACE = re.compile(r"^namespace \{$[\s\S]*?(?:^\} // namespace$|\Z)", re.M)
USED_NAMESPACE = re.compile(r"^using namespace ([\w:]+);", re.M)
DECLARATIONS = [re.compile(pattern, re.M) for pattern in (
    r"^(?:class|struct|union|enum class|enum) (\w+)(?![\w:])",
    r"^using (\w+) =",
    r"^#define (\w+)",
    r"^(?!namespace|class|struct|enum|using)\w[\w:*& ]*[ *&](\w+) *[(\[{;=]",  # functions and values
    r"^([a-z]\w*)\(",  # a function below its long type
    r", (k[A-Z]\w*|g_\w+) =")]
PLAIN_ENUM = re.compile(r"^enum (?!class)[^{;]*\{([^}]*)", re.M)
BORROWED = re.compile(r"^using (?!namespace)[\w:, ]+;", re.M)
CONSTANT = re.compile(r"\b(?:k[A-Z]|g_)\w*")


def declared_in(code):
    count = 1
    while count:
        code, count = ARGUMENTS.subn("", code)
    names = set(re.findall(r"[A-Za-z]\w*", " ".join(PLAIN_ENUM.findall(code))))
    return names.union(*(kind.findall(code) for kind in DECLARATIONS)) - {"operator"}


class File:
    def __init__(self, path):
        text = path.read_text()
        self.path = path
        self.code = NO_CODE.sub("", text)
        self.declared = declared_in(self.code)
        self.constants = set(CONSTANT.findall(self.code))
        self.namespaces = set(USED_NAMESPACE.findall(self.code))
        places = (folder / name for name in INCLUDE.findall(text) for folder in [path.parent, *INCLUDE_FOLDERS])
        included = {header(place) for place in places if place.is_file()}
        self.headers = included.union(*(file.headers for file in included))


header = cache(File)


class Source(File):
    def __init__(self, path):
        super().__init__(path)
        public = set().union(*(file.declared for file in self.headers))
        private = declared_in("\n".join(UNNAMED_NAMESPACE.findall(self.code))) | self.declared - public
        self.renamed = (private & self.constants).difference(*(file.constants for file in self.headers))
        self.private = private - self.renamed
        self.borrowed = set(re.findall(r"(\w+)[,;]", " ".join(BORROWED.findall(self.code)))) - public
        self.known = self.private | public
        self.namespaces = self.namespaces.union(*(file.namespaces for file in self.headers))

    def disturbs(self, other):
        return self.namespaces != other.namespaces or (self.private | self.borrowed) & other.known

    def as_part(self):
        """Without a path of this work tree, so that others share what was compiled."""
        names = sorted(self.renamed)
        return [*(f"#define {name} {name}_of_{self.path.stem}" for name in names),
                f'#include "{self.path.relative_to(ROOT)}"', *(f"#undef {name}" for name in names)]


def bundles_of(paths, most):
    """Each source joins the first bundle that can take it."""
    most = ceil(len(paths) / ceil(len(paths) / most))  # of even size
    bundles = []
    for source in map(Source, sorted(paths)):
        for bundle in bundles:
            if len(bundle) < most and not any(source.disturbs(other) or other.disturbs(source) for other in bundle):
                bundle.append(source)
                break
        else:
            bundles.append([source])
    return bundles


def write(bundle, folder):
    first = bundle[0].path
    if len(bundle) == 1:
        return first
    file = folder / f"{first.parent.name}-{first.name}"
    text = "".join(f"{line}\n" for source in bundle for line in source.as_part())
    if not file.exists() or file.read_text() != text:
        folder.mkdir(parents=True, exist_ok=True)
        file.write_text(text)
    return file


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("folder", type=Path, help="where the bundles are written")
    parser.add_argument("most", type=int, help="sources in one bundle")
    parser.add_argument("sources", type=Path, nargs="+")
    options = parser.parse_args()

    by_folder = defaultdict(list)  # so that a new source changes only the bundles of its folder
    for path in options.sources:
        by_folder[path.parent].append(path.resolve())
    bundles = [bundle for paths in by_folder.values() for bundle in bundles_of(paths, options.most)]
    print(*(write(bundle, options.folder) for bundle in bundles), sep=";", end="")


main()
