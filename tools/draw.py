"""What all generators of the demo's pictures draw with. `tools/pictures` runs them.

A shape function only lays a path on the cairo context `c`; `fill` or `stroke` then paints it. y runs downwards. A paint is
"#rrggbb", a pair of those for a gradient from top to bottom, or the name of one of the SWEETS.
"""
import contextlib
import math
import pathlib
import struct
import zlib

import cairo

DEMO = pathlib.Path(__file__).resolve().parent.parent / "demo"

WHITE, CREAM, BLUSH, PINK, INK, TEXT, FAINT = "#ffffff", "#fffaf4", "#ffe6ee", "#f79db5", "#b06a7c", "#7b4747", "#917967"
SWEETS = {"rose": ("#ffb9ca", "#f07f9e"), "sky": ("#b5dcff", "#6fabe8"), "mint": ("#bfeccd", "#6cc493"), "sun": ("#ffe3a1", "#f5b04c"),
          "lilac": ("#dccbfa", "#a487dc"), "plain": ("#ddd2d5", "#b5a3a9"), "berry": ("#ff9fb6", "#e8668a"), "amber": ("#ffc966", "#ee9a2e")}


# --- Painting

def rgb(color, darker=1.0):
    return [int(color[i:i + 2], 16) / 255 * darker for i in (1, 3, 5)]


def darker(paint, factor=0.8):
    """One colour that suits a paint as its edge."""
    paint = SWEETS.get(paint, paint)
    return "#%02x%02x%02x" % tuple(round(part * 255) for part in rgb(paint if isinstance(paint, str) else paint[1], factor))


def canvas(width, height, scale=1):
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, int(width * scale), int(height * scale))
    c = cairo.Context(surface)
    c.scale(scale, scale)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    return surface, c


def gradient(c, top, bottom, *stops):
    fade = cairo.LinearGradient(0, top, 0, bottom)
    for place, color in stops:
        fade.add_color_stop_rgb(place, *rgb(color))
    c.set_source(fade)


def fill(c, paint, edge=None, line=3, alpha=1):
    paint = SWEETS.get(paint, paint)
    if isinstance(paint, str):
        c.set_source_rgba(*rgb(paint), alpha)
    else:
        _, top, _, bottom = c.fill_extents()
        fade = cairo.LinearGradient(0, top, 0, bottom)
        for place, color in enumerate(paint):
            fade.add_color_stop_rgba(place, *rgb(color), alpha)
        c.set_source(fade)
    c.fill_preserve()
    stroke(c, edge, line) if edge else c.new_path()


def stroke(c, color, line=3, alpha=1):
    c.set_source_rgba(*rgb(color), alpha)
    c.set_line_width(line)
    c.stroke()


def text(c, words, size, x, y, paint=TEXT, edge=None, room=None):
    """By its middle; smaller where it would be wider than `room`."""
    c.select_font_face("WenQuanYi Micro Hei", cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD)
    c.set_font_size(size)
    if room and c.text_extents(words).width > room:
        c.set_font_size(size * room / c.text_extents(words).width)
    left, top, width, height = c.text_extents(words)[:4]
    for outline in (True, False) if edge else (False,):
        c.move_to(x - width / 2 - left, y - height / 2 - top)
        c.text_path(words)
        stroke(c, edge, size / 6) if outline else fill(c, paint)


@contextlib.contextmanager
def placed(c, x, y, scale=1, degrees=0):
    c.save()
    c.translate(x, y)
    c.rotate(math.radians(degrees))
    c.scale(scale, scale)
    yield
    c.restore()


def paste(c, surface, x, y, width, height):
    """Another picture, fitted into this box."""
    scale = min(width / surface.get_width(), height / surface.get_height())
    with placed(c, x + width / 2, y + height / 2, scale):
        c.set_source_surface(surface, -surface.get_width() / 2, -surface.get_height() / 2)
        c.paint()


# --- Shapes

def box(c, x, y, width, height, radius=0):
    if not radius:
        return c.rectangle(x, y, width, height)
    radius = min(radius, width / 2, height / 2)
    c.new_sub_path()
    for cx, cy, turn in ((x + width - radius, y + radius, -1), (x + width - radius, y + height - radius, 0),
                         (x + radius, y + height - radius, 1), (x + radius, y + radius, 2)):
        c.arc(cx, cy, radius, turn * math.pi / 2, (turn + 1) * math.pi / 2)
    c.close_path()


def disc(c, x, y, radius, height=None):
    c.save()
    c.translate(x, y)
    c.scale(radius, height or radius)
    c.new_sub_path()
    c.arc(0, 0, 1, 0, 2 * math.pi)
    c.restore()


def pill(c, x, y, width, height):
    box(c, x, y, width, height, height / 2)


def lines(c, *points):
    c.new_sub_path()
    for point in points:
        c.line_to(*point)


def shape(c, *points):
    lines(c, *points)
    c.close_path()


def star(c, x, y, radius, points=5):
    shape(c, *((x + r * math.sin(i * math.pi / points), y - r * math.cos(i * math.pi / points))
               for i in range(2 * points) for r in ((radius, radius * 0.48)[i % 2],)))


def heart(c, x, y, size):
    c.move_to(x, y + size)
    c.curve_to(x - size * 1.7, y - size * 0.1, x - size * 0.8, y - size * 1.3, x, y - size * 0.4)
    c.curve_to(x + size * 0.8, y - size * 1.3, x + size * 1.7, y - size * 0.1, x, y + size)
    c.close_path()


# --- Signs for `symbol` and `Folder.icon`, drawn around (42, 38) and some 50 wide: first outlines, then lines to put on them

def dress(c):
    shape(c, (33, 18), (38, 23), (46, 23), (51, 18), (55, 30), (49, 35), (62, 60), (22, 60), (35, 35), (29, 30))


def house(c):
    shape(c, (42, 14), (68, 38), (60, 38), (60, 60), (24, 60), (24, 38), (16, 38))


def bubble(c):
    disc(c, 42, 35, 25, 19)
    shape(c, (28, 46), (24, 62), (44, 52))


def flower(c):
    for i in range(5):
        disc(c, 42 + 12 * math.sin(i * 1.2566), 36 - 12 * math.cos(i * 1.2566), 9)


def bag(c):
    box(c, 20, 28, 44, 33, 10)


def gift(c):
    box(c, 22, 34, 40, 26, 4)
    box(c, 18, 25, 48, 11, 4)


def page(c):
    box(c, 24, 15, 36, 46, 6)


def bow_tie(c):
    shape(c, (42, 36), (18, 22), (18, 52), (42, 38), (66, 52), (66, 22))


def book(c):
    c.move_to(42, 24)
    c.curve_to(34, 16, 22, 16, 15, 20)
    c.line_to(15, 56)
    c.curve_to(24, 52, 34, 52, 42, 59)
    c.curve_to(50, 52, 60, 52, 69, 56)
    c.line_to(69, 20)
    c.curve_to(62, 16, 50, 16, 42, 24)


def people(c):
    disc(c, 31, 28, 9)
    disc(c, 53, 28, 9)
    box(c, 18, 40, 26, 20, 9)
    box(c, 40, 40, 26, 20, 9)


def letter(c):
    box(c, 17, 22, 50, 35, 6)


def cup(c):
    shape(c, (26, 17), (58, 17), (54, 40), (46, 47), (46, 54), (55, 60), (29, 60), (38, 54), (38, 47), (30, 40))


def swords(c):
    shape(c, (20, 14), (28, 16), (62, 52), (54, 60), (20, 22))
    shape(c, (64, 14), (56, 16), (22, 52), (30, 60), (64, 22))


def stall(c):
    shape(c, (20, 18), (64, 18), (70, 34), (14, 34))
    box(c, 20, 36, 44, 25)


def town(c):
    box(c, 15, 32, 17, 29)
    box(c, 34, 15, 17, 46)
    box(c, 53, 26, 17, 35)


def camera(c):
    box(c, 33, 17, 18, 12, 4)
    box(c, 16, 25, 52, 35, 8)


def a_star(c):
    star(c, 42, 40, 27)


def a_heart(c):
    heart(c, 42, 38, 19)


def arrow(c):
    """To the left."""
    shape(c, (18, 38), (40, 18), (40, 30), (64, 30), (64, 46), (40, 46), (40, 58))


def cross(c):
    with placed(c, 42, 38, 1, 45):
        plus_at(c, 0, 0)


def plus(c):
    plus_at(c, 42, 38)


def plus_at(c, x, y, arm=22, half=6):
    shape(c, *((x + a * s, y + b * s) for s in (1, -1) for a, b in ((half, -arm), (half, -half), (arm, -half), (arm, half), (half, half), (half, arm))))


def tick(c):
    shape(c, (18, 40), (26, 32), (36, 42), (58, 18), (66, 26), (36, 59))


def gear(c):
    shape(c, *((42 + r * math.sin(a), 38 - r * math.cos(a)) for i in range(32) for a, r in ((i * math.pi / 16, 25 if i % 4 < 2 else 18),)))


def magnifier(c):
    shape(c, (46, 50), (53, 43), (67, 57), (60, 64))
    disc(c, 37, 34, 18)


def padlock(c):
    c.arc(42, 30, 15, math.pi, 0)
    c.arc_negative(42, 30, 8, 0, math.pi)
    c.close_path()
    box(c, 22, 31, 40, 30, 7)


def lens(c):
    disc(c, 42, 42, 10)


def ticks(c):
    for y in (26, 38, 50):
        c.move_to(31, y)
        c.line_to(53, y)


def envelope(c):
    c.move_to(20, 26)
    c.line_to(42, 43)
    c.line_to(64, 26)


def ribbon(c):
    c.move_to(42, 25)
    c.line_to(42, 60)


def door(c):
    c.move_to(37, 60)
    c.line_to(37, 46)
    c.line_to(47, 46)
    c.line_to(47, 60)


def middle(c):
    c.move_to(42, 26)
    c.line_to(42, 57)


def strap(c):
    c.arc(42, 28, 11, math.pi, 0)
    c.move_to(20, 42)
    c.line_to(64, 42)


def belt(c):
    c.move_to(35, 35)
    c.line_to(49, 35)


def symbol(c, sign, marks, x, y, size, paint="#fffdf8", edge=INK):
    """A sign by its middle, about `size` wide; `marks` may be None."""
    with placed(c, x, y, size / 50):
        c.translate(-42, -38)
        sign(c)
        fill(c, paint, edge, 2.5)
        if marks:
            marks(c)
            stroke(c, edge)


def sweet(c, x, y, radius, paint):
    """The round ground of an icon."""
    disc(c, x, y, radius)
    fill(c, WHITE)
    disc(c, x, y, radius * 0.895)
    fill(c, paint)
    disc(c, x, y - radius * 0.47, radius * 0.63, radius * 0.34)
    fill(c, WHITE, alpha=0.25)


# --- Files

def save_png(surface, path, soft=False):
    """Like cairo's own, but transparent pixels keep the colour of the edges, so that these don't darken when scaled. Unless the picture is
    soft, few steps of transparency are enough and make a small file."""
    surface.flush()
    width, height, stride, data = surface.get_width(), surface.get_height(), surface.get_stride(), bytes(surface.get_data())
    rows, edge = [], [0, 0, 0, 1]
    for y in range(height):
        row = []
        for i in range(y * stride, y * stride + width * 4, 4):
            b, g, r, a = data[i:i + 4]
            if a and a < 255:
                r, g, b = r * 255 // a, g * 255 // a, b * 255 // a
                edge = [edge[0] + r, edge[1] + g, edge[2] + b, edge[3] + 1]
                a = a if soft else min(255, (a + 8) // 16 * 16)
            row.append((r, g, b, a))
        rows.append(row)
    clear = (*(part // edge[3] for part in edge[:3]), 0)
    raw = b"".join(b"\0" + b"".join(bytes(p if p[3] else clear) for p in row) for row in rows)
    chunk = lambda kind, body: struct.pack(">I", len(body)) + kind + body + struct.pack(">I", zlib.crc32(kind + body))
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0)) +
                     chunk(b"IDAT", zlib.compress(raw, 9)) + chunk(b"IEND", b""))


class Folder:
    """The content of a feature, or without a name the shared content. Each method writes one picture there."""

    def __init__(self, feature=None):
        self.path = (DEMO / "features" / feature if feature else DEMO) / "content"

    @contextlib.contextmanager
    def picture(self, name, width, height, scale=1, soft=True):
        """with out.picture(…) as c: draws freely."""
        surface, c = canvas(width, height, scale)
        yield c
        save_png(surface, self.path / name, soft)

    def button(self, name, words="", paint="berry", width=150, height=60):
        """A pill; without words it may be stretched."""
        with self.picture(name, width, height) as c:
            pill(c, 2, 2, width - 4, height - 4)
            fill(c, paint, WHITE, 3)
            pill(c, height * 0.24, 6, width - height * 0.48, height * 0.3)
            fill(c, WHITE, alpha=0.2)
            text(c, words, height * 0.44, width / 2, height / 2, WHITE, darker(paint, 0.85), width - height * 0.5)

    def tab(self, name, words, chosen, width=130, height=52):
        with self.picture(name, width, height) as c:
            pill(c, 3, 3, width - 6, height - 6)
            fill(c, "rose" if chosen else ("#fff4f7", "#ffe3ea"), WHITE if chosen else "#f9c6d3", 2)
            text(c, words, height * 0.45, width / 2, height / 2, WHITE if chosen else "#c8607f", "#c8607f" if chosen else None, width - 24)

    def icon(self, name, word, paint, sign, marks=None, scale=1):
        """A round button like the hub's: 80 × 96 with a word below it, 80 × 80 without."""
        with self.picture(name, 80, 96 if word else 80, scale) as c:
            sweet(c, 40, 40, 38, paint)
            symbol(c, sign, marks, 40, 37 if word else 40, 40)
            text(c, word, 20, 40, 82, WHITE, "#a45a70", 76)

    def panel(self, name, width=96, height=96, paint=CREAM, edge=PINK, radius=24, line=3, alpha=1):
        """A rounded ground. It stretches as a nine-slice whose insets (else its thirds) hold the radius."""
        with self.picture(name, width, height) as c:
            inset = line / 2 + 0.5 if edge else 0
            box(c, inset, inset, width - 2 * inset, height - 2 * inset, radius)
            fill(c, paint, edge, line, alpha)

    def badge(self, name, words, paint="rose", width=70, height=32):
        """A small mark with a word on it."""
        with self.picture(name, width, height) as c:
            box(c, 1.5, 1.5, width - 3, height - 3, height * 0.35)
            fill(c, paint, WHITE, 2)
            text(c, words, height * 0.58, width / 2, height / 2, WHITE, darker(paint), width - 10)

    def corner_mark(self, name, words, paint, width, height):
        """For code that lays a mark on the middle of a cell of this size: it shows in the upper left corner, and the picture stays free."""
        with self.picture(name, width, height) as c:
            box(c, 1, 1, 66, 25, 9)
            fill(c, paint, WHITE, 2)
            text(c, words, 17, 34, 13.5, WHITE, darker(paint, 0.7), 58)

    def words(self, name, words, size=40, paint="sun", edge="#a45a70"):
        """A heading alone, as large as it needs."""
        width = int(size * (sum(1 if ord(letter) > 255 else 0.72 for letter in words) + 0.4))
        with self.picture(name, width, int(size * 1.4)) as c:
            text(c, words, size, width / 2, size * 0.7, paint, edge)

    def digits(self, name, letters, width, height, paint="sun", edge="#a45a70"):
        """A sheet for a DigitLabel: each letter in a cell of this size."""
        with self.picture(name, width * len(letters), height) as c:
            size = min(height, width * 1.35)
            for i, letter in enumerate(letters):
                text(c, letter, size, (i + 0.5) * width, height / 2 + (size * 0.3 if letter in ".," else 0), paint, edge)
