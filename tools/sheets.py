"""Cuts drawings out, packs them into sheets, and writes the files of skeletons."""
import json
import math

import cairo

from bodies import Pen
from draw import save_png


class Cut:
    """What a piece covers: its pixels and where their middle lies in the figure."""
    def __init__(self, draw, body, scale=1.0):
        pen = Pen(body.line)
        draw(pen, body)
        x, y, w, h = pen.surface.ink_extents()
        left, top = math.floor(x * scale) - 2, math.floor(y * scale) - 2
        self.width, self.height = math.ceil((x + w) * scale) + 2 - left, math.ceil((y + h) * scale) + 2 - top
        self.middle = (left + self.width / 2, -(top + self.height / 2))
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, self.width, self.height)
        c = cairo.Context(self.surface)
        c.translate(-left, -top)
        c.scale(scale, scale)
        c.set_source_surface(pen.surface)
        c.paint()


def save_sheet(cuts, path, soft=False):
    """One picture with all the cuts, and its list of frames; their offsets are from the bone's point."""
    width = max(128, max(cut.width for cut, _ in cuts.values()) + 2)
    x = y = row = 0
    places = {}
    for name, (cut, _) in sorted(cuts.items(), key=lambda item: -item[1][0].height):
        if x + cut.width > width:
            x, y, row = 0, y + row, 0
        places[name] = (x, y)
        x, row = x + cut.width, max(row, cut.height)
    sheet = cairo.ImageSurface(cairo.FORMAT_ARGB32, width, y + row)
    c = cairo.Context(sheet)
    lines = ['<?xml version="1.0" encoding="UTF-8"?>', '<plist version="1.0"><dict>', "<key>frames</key><dict>"]
    for name, (cut, point) in cuts.items():
        px, py = places[name]
        c.set_source_surface(cut.surface, px, py)
        c.paint()
        dx, dy = cut.middle[0] - point[0], cut.middle[1] - point[1]
        lines.append(f"<key>{name}</key><dict><key>frame</key><string>{{{{{px},{py}}},{{{cut.width},{cut.height}}}}}</string>"
                     f"<key>offset</key><string>{{{dx:g},{dy:g}}}</string><key>rotated</key><false/>"
                     f"<key>sourceSize</key><string>{{{cut.width},{cut.height}}}</string></dict>")
    lines += ["</dict>", f"<key>metadata</key><dict><key>format</key><integer>2</integer><key>textureFileName</key><string>{path.name}.png</string></dict>",
              "</dict></plist>"]
    save_png(sheet, path.with_name(path.name + ".png"), soft)
    path.with_name(path.name + ".plist").write_text("\n".join(lines) + "\n")


def compact(value):
    return json.dumps(value, separators=(",", ":"), ensure_ascii=False)


def write_json(path, parts):
    """One entry of a list or object a line, so that changes can be read."""
    def lines(value):
        if isinstance(value, dict):
            return "{\n" + ",\n".join(f"{compact(k)}:{compact(v)}" for k, v in value.items()) + "\n}"
        return "[\n" + ",\n".join(map(compact, value)) + "\n]"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text("{\n" + ",\n".join(f"{compact(k)}:{lines(v)}" for k, v in parts.items()) + "\n}\n")


def short(number):
    return round(number, 2) if number % 1 else int(number)


def key(frame, **pose):
    return {"frame": frame, **{name: short(value) for name, value in pose.items()}, "ease": "inOut"}
