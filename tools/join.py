#!/usr/bin/env python3
"""Joins demo/content and the content of every feature into one folder: tools/join.py FOLDER

Without a folder it only checks, and fails when two of them bring the same key, id or file. The build runs both.
"""
import os
import pathlib
import re
import shutil
import sys
import xml.etree.ElementTree as ET

PROJECT = pathlib.Path(__file__).resolve().parent.parent
KEYS = ("ID", "id", "name")  # what tells a row from the others; without one of these, its first attribute


class Content:
    def __init__(self, demo):
        self.errors = []
        self.sources = {}  # by their path in the content: the files that bring it
        for folder in [demo / "content", *sorted(demo.glob("features/*/content"))]:
            for place, _, names in os.walk(folder):
                for name in sorted(names):
                    file = os.path.join(place, name)
                    self.sources.setdefault(os.path.relpath(file, folder), []).append(file)

    def clash(self, what, first, second):
        self.errors.append(f"{second}: error: {what} is also in {first}")

    def join_rows(self, into, rows, file, owners):
        """An element without attributes, or one that both have with the same attributes and with rows in it, is a group."""
        for row in list(rows):
            key = next((name for name in KEYS if name in row.attrib), next(iter(row.attrib), None))
            twin = next((old for old in into if old.tag == row.tag and old.get(key) == row.get(key) and owners[old] != file), None)
            if twin is None:
                into.append(row)
                owners.update(dict.fromkeys(row.iter(), file))
            elif twin.attrib == row.attrib and len(row.attrib) <= 1 and len(twin) + len(row) > 0:
                self.join_rows(twin, row, file, owners)
            else:
                self.clash(f'{row.tag} {key}="{row.get(key)}"' if key else row.tag, owners[twin], file)

    def join_xml(self, files):
        joined, owners = None, {}
        for file in files:
            try:
                root = ET.parse(file).getroot()
            except ET.ParseError as error:
                self.errors.append(f"{file}: error: {error}")
                continue
            if joined is None:
                joined = ET.Element(root.tag, root.attrib)
            self.join_rows(joined, root, file, owners)
        return b"" if joined is None else ET.tostring(joined, "UTF-8", xml_declaration=True)

    def join_plates(self, files):
        lines = {}
        for file in files:
            for line in filter(str.strip, pathlib.Path(file).read_text("UTF-8").splitlines()):
                name = line.split()[0]
                if name in lines:
                    self.clash(f'the plate "{name}"', lines[name][0], file)
                lines.setdefault(name, (file, line))
        return "".join(line + "\n" for _, line in lines.values()).encode()

    def files(self):
        """By their path: the bytes of what is made here, or the file to copy."""
        files = {}
        for path, sources in self.sources.items():
            if path == "plates.txt":
                files[path] = self.join_plates(sources)
            elif path.endswith(".xml") and len(sources) > 1:
                files[path] = self.join_xml(sources)
            else:
                files[path] = sources[0]
                for other in sources[1:]:
                    self.clash("this file", sources[0], other)
        starts = sorted(path[len("script/"):-len(".lua")] for path in files if re.fullmatch(r"script/feature/\w+\.lua", path))
        files["script/game/Features.lua"] = "".join(f'require "{name.replace("/", ".")}"\n' for name in starts).encode()
        files["script/game/Schemas.lua"] = schemas(PROJECT / "Classes/pb").encode()
        return files


def schemas(folder):
    """The protocol for script/game/Message.lua: the fields of each message as {number, name, type, is it repeated}."""
    texts = [re.sub(r"//.*", "", file.read_text("UTF-8")) for file in sorted(folder.glob("*.proto"))]
    messages = {}
    for text in texts:
        package = re.search(r"package ([\w.]+);", text)[1]
        for name, body in re.findall(r"message (\w+) *\{(.*?)\}", text, re.S):
            messages[f"{package}.{name}"] = (package, re.findall(r"(required|optional|repeated) +([\w.]+) +(\w+) *= *(\d+)", body))
    lines = ["return {"]
    for name, (package, fields) in messages.items():
        full = lambda kind: f"{package}.{kind}" if f"{package}.{kind}" in messages else kind
        listed = (f'{{{number}, "{field}", "{full(kind)}", {str(rule == "repeated").lower()}}}' for rule, kind, field, number in fields)
        lines.append(f'["{name}"] = {{{", ".join(listed)}}},')
    return "\n".join(lines) + "\n}\n"


def write(files, folder):
    """Only what has changed, and nothing stays that is no longer brought."""
    for place, _, names in os.walk(folder):
        for file in (os.path.join(place, name) for name in names):
            if os.path.relpath(file, folder) not in files:
                os.remove(file)
    stamp = lambda file: (os.stat(file).st_mtime_ns, os.stat(file).st_size)
    for path, source in files.items():
        target = folder / path
        target.parent.mkdir(parents=True, exist_ok=True)
        if isinstance(source, bytes):
            if not target.exists() or target.read_bytes() != source:
                target.write_bytes(source)
        elif not target.exists() or stamp(target) != stamp(source):
            shutil.copy2(source, target)


if __name__ == "__main__":
    content = Content(pathlib.Path(os.environ.get("DEMO_SOURCE", PROJECT / "demo")))
    joined = content.files()
    if len(sys.argv) > 1:
        write(joined, pathlib.Path(sys.argv[1]))
    elif content.errors:
        sys.exit("\n".join(content.errors))
