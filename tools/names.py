#!/usr/bin/env python3
"""Fails with file and line where a public header declares what scripts can't name or replace.

tools/names.txt tells what they need not, and why. `build/release/client -names` tells what they can.
"""
import collections
import functools
import pathlib
import re
import subprocess
import sys


def run(*command):
    return subprocess.run(command, capture_output=True, text=True, check=True).stdout.splitlines()


class Names:
    """What scripts find in each class, and what of it they can replace."""

    def __init__(self, lines):
        self.found, self.replaceable = collections.defaultdict(set), collections.defaultdict(set)
        self.bases = {}
        for line in lines:
            if not line.startswith(" "):
                owner, _, base = line.partition(" : ")
                self.found[owner], self.bases[owner] = set(), base
            elif name := re.match(r" +(\* )?(?:static )?(\w+)", line):
                plain = re.sub(r"_\d*$", "", name[2])  # of overloads and of private data
                self.found[owner] |= {name[2], plain}
                if name[1]:
                    self.replaceable[owner] |= {name[2], plain}

    def has(self, names, owner, member):
        member = member.rstrip("_")
        while owner and member not in names[owner]:
            owner = self.bases.get(owner)
        return bool(owner)


class Exceptions:
    """Lines as "    Log: Caught Set" below their reason."""

    def __init__(self, path):
        self.path, self.lines, self.used = path, {}, set()
        for number, line in enumerate(path.read_text().splitlines(), 1):
            if line.startswith(" "):
                owner, _, members = line.strip().partition(": ")
                self.lines |= {(owner, member): number for member in members.split()}

    def has(self, owner, member, kind):
        known = [key for key in [(owner, member), (owner, "*"), ("*", member), (kind, "*")]
                 if key in self.lines]
        self.used |= set(known)
        return bool(known)

    def unused(self):
        for (owner, member), number in self.lines.items():
            if (owner, member) not in self.used:
                yield f"{self.path}:{number}: error: {owner}.{member} needs no exception"


def tags():
    """What the headers declare: name, file, kind, the facts about it, and where it stands."""
    for tag in run("ctags", "--languages=C++", "--langmap=C++:.h", "--kinds-C++=cspfm",
                   "-I", "REFLECT+,REFLECT_DERIVED+", "--fields=+aiksnm",
                   "--fields-C++=+{template}", "-f", "-", "-R", "src"):
        name, file, rest = tag.split("\t", 2)
        kind, *fields = rest.partition(';"\t')[2].split("\t")
        facts = dict(field.partition(":")[::2] for field in fields)
        owner = facts.get("class") or facts.get("struct") or facts.get("namespace") or ""
        yield name, file, kind, facts, owner.replace("::", ".")


def heirs():
    """The classes that derive from each, as they are written."""
    classes, written = set(), []
    for name, _, kind, facts, scope in tags():
        if kind in "cs":
            classes.add(f"{scope}.{name}".strip("."))
            bases = re.sub(r"<[^<>]*>", "", re.sub(r"<[^<>]*>", "", facts.get("inherits", "")))
            written += [(f"{scope}.{name}".strip("."), base.replace("::", "."))
                        for base in bases.split(",") if base]
    found = collections.defaultdict(set)
    for name, base in written:
        scope = name.rpartition(".")[0]
        while scope and f"{scope}.{base}" not in classes:
            scope = scope.rpartition(".")[0]
        found[f"{scope}.{base}".strip(".")].add(name)
    return found


def knownAs(owner):
    """The class itself, or those that scripts know with its members as their own."""
    if owner in names.found:
        return {owner}
    return set().union(*(knownAs(heir) for heir in derived[owner]))


def declared():
    """The public members of classes above the engine: class, name, kind and place."""
    for name, file, kind, facts, owner in tags():
        if "namespace" in facts:
            continue
        isOurs = facts.get("access") == "public" and not file.startswith("src/engine/")
        isMade = name.strip("~") == owner.rpartition(".")[2] or name.startswith(("operator", "__"))
        if kind in "cs" or not isOurs or isMade:
            continue
        if "template" in facts:
            kind = "template"
        elif kind == "p" and isPure(file, int(facts["line"])):
            kind = "pure"
        yield owner, name, kind, f"{file}:{facts['line']}"


@functools.cache
def linesOf(file):
    return pathlib.Path(file).read_text().splitlines()


def isPure(file, line):
    return re.match(r"[^;{]*= 0;", " ".join(linesOf(file)[line - 1:line + 4]))


names = Names(run(sys.argv[1] if len(sys.argv) > 1 else "build/release/client", "-names"))
exceptions = Exceptions(pathlib.Path(__file__).with_suffix(".txt"))
derived = heirs()
faults = []
for owner, name, kind, place in declared():
    fault = None
    for known in sorted(knownAs(owner)):
        if not names.has(names.found, known, name):
            fault = f"scripts don't find {known}.{name}"
        elif kind in ("p", "pure") and not names.has(names.replaceable, known, name):
            fault = f"scripts can't replace {known}.{name}"
    if fault and not exceptions.has(owner, name, kind):
        faults.append(f"{place}: error: {fault}")
faults += exceptions.unused()
print(*faults, sep="\n", end="\n" if faults else "")
if faults:
    sys.exit("A member belongs into REFLECT or members::addMembers, a method begins with HOTFIX, "
             "and what scripts need not have stands in tools/names.txt")
