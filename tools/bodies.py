"""The bodies of the demo's figures, and the pen that draws on them.

Everything is drawn in the figure's own space: x to the viewer's right, y up, the feet at (0, 0). A piece is drawn once for
each body that can wear it, cut out, and hung where it was drawn.
"""
import math
from dataclasses import dataclass

import cairo

from draw import rgb

HOME = "#f3eef6"
SKIN, SKIN_EDGE, SKIN_SHADE = "#fde4d3", "#d79f88", "#f7cdb8"


@dataclass
class Body:
    """Half widths and heights; limbs as points of the left side, which is the viewer's right."""
    face: tuple      # middle of the face
    head: tuple      # half width, half height
    neck: float
    shoulder: tuple
    elbow: tuple
    wrist: tuple
    hand: tuple
    arm: tuple       # half widths at shoulder, elbow, wrist
    chest: tuple     # half width, y
    waist: tuple
    hips: tuple
    crotch: float
    thigh: tuple     # the hip joint
    knee: tuple
    ankle: tuple
    leg: tuple       # half widths at hip, knee, ankle
    male: bool = False
    back: bool = False  # seen from behind
    line: float = 2


GIRL = Body(face=(0, 633), head=(49, 58), neck=11, shoulder=(47, 556), elbow=(66, 452), wrist=(80, 358), hand=(85, 322),
            arm=(12.5, 10, 7.5), chest=(43, 532), waist=(31, 474), hips=(49, 415), crotch=388, thigh=(25, 412), knee=(23, 214),
            ankle=(19, 38), leg=(25, 15.5, 9))
BOY = Body(face=(0, 697), head=(49, 59), neck=15, shoulder=(64, 612), elbow=(86, 495), wrist=(98, 388), hand=(102, 348),
           arm=(17, 14, 10), chest=(58, 580), waist=(45, 505), hips=(49, 448), crotch=414, thigh=(26, 436), knee=(27, 226),
           ankle=(25, 40), leg=(26, 19, 12), male=True)
# The small figure that walks through rooms, drawn three times as large.
CHILD = Body(face=(0, 500), head=(118, 118), neck=20, shoulder=(62, 372), elbow=(92, 296), wrist=(112, 232), hand=(120, 200), arm=(21, 18, 15),
             chest=(56, 338), waist=(48, 282), hips=(60, 222), crotch=186, thigh=(32, 204), knee=(31, 112), ankle=(30, 34), leg=(31, 25, 19), line=5)


# --- Drawing

class Pen:
    def __init__(self, line):
        self.surface = cairo.RecordingSurface(cairo.CONTENT_COLOR_ALPHA, None)
        self.c = cairo.Context(self.surface)
        self.c.scale(1, -1)
        self.c.set_line_join(cairo.LINE_JOIN_ROUND)
        self.c.set_line_cap(cairo.LINE_CAP_ROUND)
        self.line = line

    def path(self, points, closed=True, sharp=()):
        """A smooth line through the points; it turns sharply at those whose index is given."""
        n = len(points)
        get = lambda i: points[i % n] if closed else points[max(0, min(n - 1, i))]
        self.c.new_path()
        self.c.move_to(*points[0])
        for i in range(n if closed else n - 1):
            a, b, c, d = get(i - 1), get(i), get(i + 1), get(i + 2)
            k = 1 / 6
            out = (0, 0) if i in sharp else ((c[0] - a[0]) * k, (c[1] - a[1]) * k)
            into = (0, 0) if (i + 1) % n in sharp else ((d[0] - b[0]) * k, (d[1] - b[1]) * k)
            self.c.curve_to(b[0] + out[0], b[1] + out[1], c[0] - into[0], c[1] - into[1], *c)
        if closed:
            self.c.close_path()

    def fill(self, color, keep=False, alpha=1.0):
        self.c.set_source_rgba(*rgb(color), alpha)
        self.c.fill_preserve() if keep else self.c.fill()

    def stroke(self, color, darker=1.0, width=1.0):
        self.c.set_source_rgb(*rgb(color, darker))
        self.c.set_line_width(self.line * width)
        self.c.stroke()

    def both(self, half, sharp=()):
        """The path of a shape that is the same on both sides: its half from top to bottom, left side first."""
        rest = [i for i in reversed(range(len(half))) if half[i][0] != 0]
        mirror = {half_index: len(half) + i for i, half_index in enumerate(rest)}
        points = half + [(-half[i][0], half[i][1]) for i in rest]
        self.path(points, True, (*sharp, *(mirror[i] for i in sharp if i in mirror)))

    def shape2(self, half, color, edge=0.72, sharp=()):
        self.both(half, sharp)
        self.fill(color, keep=True)
        self.stroke(color, edge)

    def shape(self, points, color, edge=0.72, sharp=()):
        self.path(points, True, sharp)
        self.fill(color, keep=True)
        self.stroke(color, edge)

    def open(self, points, color, darker=0.72, width=1.0, sharp=()):
        self.path(points, False, sharp)
        self.stroke(color, darker, width)

    def oval(self, x, y, rx, ry, color, edge=None, alpha=1.0):
        self.c.new_path()
        self.c.save()
        self.c.translate(x, y)
        self.c.scale(rx, ry)
        self.c.arc(0, 0, 1, 0, 2 * math.pi)
        self.c.restore()
        self.fill(color, edge is not None, alpha)
        if edge is not None:
            self.stroke(color, edge)

    def limb(self, a, b, wa, wb, color, edge, ends=(False, False), bulge=0.0):
        """A tapered limb. Joints have no outline, so that the next piece continues without a seam."""
        dx, dy = b[0] - a[0], b[1] - a[1]
        length = math.hypot(dx, dy)
        nx, ny = -dy / length, dx / length
        side = lambda s: [(a[0] + nx * s * wa, a[1] + ny * s * wa),
                          ((a[0] * 2 + b[0]) / 3 + nx * s * (wa * 2 + wb + bulge) / 3, (a[1] * 2 + b[1]) / 3 + ny * s * (wa * 2 + wb + bulge) / 3),
                          (b[0] + nx * s * wb, b[1] + ny * s * wb)]
        for joint, width, has in ((a, wa, ends[0]), (b, wb, ends[1])):
            if has:
                self.oval(*joint, width, width, color)
        left, right = side(1), side(-1)
        self.path(left + right[::-1], True, sharp=(0, 2, 3, 5))
        self.fill(color)
        for line in (left, right):
            self.open(line, edge, 1)




# --- The body

def arm_root(b):
    return b.shoulder[0] - b.arm[0] * 0.45, b.shoulder[1] - b.arm[0] * 0.75


def upper_arm(p, b, color=SKIN, edge=SKIN_EDGE, grow=0.0, end=1.0):
    """Also a sleeve: wider, and cut off at a part of the way."""
    a, e = arm_root(b), b.elbow
    stop = (a[0] + (e[0] - a[0]) * end, a[1] + (e[1] - a[1]) * end)
    wa, wb = b.arm[0] + grow, b.arm[0] + (b.arm[1] - b.arm[0]) * end + grow
    p.limb(a, stop, wa, wb, color, edge, (True, end == 1))
    angle = math.atan2(e[1] - a[1], e[0] - a[0])
    p.c.new_path()
    p.c.arc(*a, wa, angle + math.pi / 2, angle + math.pi * 1.08)
    p.stroke(edge, 1)
    if end < 1:
        hem(p, a, stop, wb, color)


def hem(p, a, b, w, color):
    """The end of a sleeve or trouser leg."""
    dx, dy = b[0] - a[0], b[1] - a[1]
    length = math.hypot(dx, dy)
    nx, ny = -dy / length * w, dx / length * w
    p.open([(b[0] + nx, b[1] + ny), (b[0] + dx / length * 3, b[1] + dy / length * 3), (b[0] - nx, b[1] - ny)], color)


def hand(p, b):
    (wx, wy), (hx, hy) = b.wrist, b.hand
    w = b.arm[2]
    p.shape([(wx - w * 0.8, wy + 3), (wx - w * 1.15, wy - 13), (hx - w * 1.1, hy + 8), (hx - w * 0.4, hy - 6), (hx + w * 0.5, hy - 4),
             (hx + w * 0.8, hy + 12), (wx + w * 0.95, wy + 3)], SKIN, 0.84, sharp=(0, 6))
    p.open([(wx - w * 0.9, wy - 12), (wx - w * 0.9, wy - 24), (wx - w * 0.3, wy - 22)], SKIN, 0.84, 0.8)


def forearm(p, b):
    hand(p, b)
    p.limb(b.elbow, b.wrist, b.arm[1], b.arm[2], SKIN, SKIN_EDGE, (True, True), bulge=2)


def thigh(p, b):
    p.limb(b.thigh, b.knee, b.leg[0], b.leg[1], SKIN, SKIN_EDGE, (True, True), bulge=2)


def shin(p, b):
    foot(p, b)
    p.limb(b.knee, b.ankle, b.leg[1], b.leg[2], SKIN, SKIN_EDGE, (True, True), bulge=7)


def foot(p, b, color=SKIN, edge=0.84, grow=0.0):
    x, y = b.ankle
    w = b.leg[2] + grow
    p.shape([(x - w, y + 2), (x - w * 1.05, y - 12), (x - w * 0.9, 6 - grow), (x + 3, -grow), (x + w * 1.35, 4 - grow), (x + w * 1.3, y - 18),
             (x + w, y + 2)], color, edge, sharp=(0, 6))


def torso(b, slim=0.0):
    """The left side, from the neck down to the crotch."""
    (cx, cy), (wx, wy), (hx, hy), (sx, sy) = b.chest, b.waist, b.hips, b.shoulder
    return [(b.neck, b.face[1] - b.head[1] + 12), (b.neck, sy + 14), (b.neck + 6, sy + 9), (sx - 6 - slim, sy + 1), (sx - 2 - slim, sy - 12),
            (cx - slim, cy), (wx - slim, wy), (hx - slim, hy), (hx - slim - 2, b.crotch + 6), (6, b.crotch - 4)]


def chest(p, b, slim=0.0):
    side = torso(b, slim)[:7]
    p.both(side + [(side[-1][0], side[-1][1] - 4)], sharp=(0, 6, 7))
    p.fill(SKIN)
    for s in (1, -1):
        p.open([(s * x, y) for x, y in side[1:4]], SKIN_EDGE, 1)
        p.open([(s * x, y) for x, y in side[4:]], SKIN_EDGE, 1)
    if b.back:
        return
    x, y = b.neck, b.shoulder[1]
    p.both([(x, y + 32), (x, y + 22), (x * 0.4, y + 14)], sharp=(0, 1))  # the chin's shade
    p.fill(SKIN_SHADE)
    for s in (1, -1):
        p.open([(s * (x + 18), y + 1), (s * (x + 6), y - 2), (s * 5, y - 5)], SKIN_EDGE, 1, 0.7)


def waist(p, b, slim=0.0):
    side = torso(b, slim)[6:]
    p.both([(side[0][0], side[0][1] + 1)] + side, sharp=(0,))
    p.fill(SKIN)
    for s in (1, -1):
        p.open([(s * x, y) for x, y in side[:3]], SKIN_EDGE, 1)
    if not b.back:
        p.open([(0, b.waist[1] - 18), (0, b.waist[1] - 24)], SKIN_EDGE, 1, 0.8)


def home_top(p, b):
    (cx, cy), (wx, wy), (hx, hy), (sx, sy) = b.chest, b.waist, b.hips, b.shoulder
    p.shape2([(0, sy - 6), (b.neck + 2, sy + 4), (b.neck + 8, sy + 10), (sx - 5, sy + 3), (sx, sy - 12), (cx + 3, cy), (wx + 5, wy), (hx + 3, hy + 8),
              (0, hy + 5)], HOME, 0.8, sharp=(2, 3, 7))


def home_bottom(p, b):
    hx, hy = b.hips
    leg = b.crotch - 44
    p.shape2([(0, hy + 24), (hx - 3, hy + 26), (hx + 2, hy), (hx + 5, leg), (4, leg - 2), (0, b.crotch - 10)], "#8fa6c8", 0.75, sharp=(1, 3, 4))


# --- The head

def skull(p, b):
    x, y = b.face
    w, h = b.head
    if b.back:
        return p.oval(x, y + 6, w, h * 0.95, SKIN, 0.84)
    p.shape([(x, y + h), (x + w * 0.72, y + h * 0.78), (x + w, y + h * 0.2), (x + w * 0.93, y - h * 0.32), (x + w * 0.55, y - h * 0.76), (x + 4, y - h),
             (x - 4, y - h), (x - w * 0.55, y - h * 0.76), (x - w * 0.93, y - h * 0.32), (x - w, y + h * 0.2), (x - w * 0.72, y + h * 0.78)], SKIN, 0.84)
    p.open([(x - 1.5, y - h * 0.42), (x + 1.5, y - h * 0.43)], SKIN_EDGE, 1, 1.1)  # the nose
    if not b.male:
        for s in (1, -1):
            p.oval(x + s * w * 0.62, y - h * 0.42, w * 0.17, h * 0.08, "#f9a3a3", alpha=0.55)


def ear(p, b):
    x, y = b.face
    w, h = b.head
    p.shape([(x + w - 4, y + 2), (x + w + 6, y + 4), (x + w + 7, y - 8), (x + w - 1, y - 20), (x + w - 6, y - 16)], SKIN, 0.84, sharp=(0, 4))


def brows(p, b):
    x, y = b.face
    w, h = b.head
    for s in (1, -1):
        p.open([(x + s * w * 0.24, y + h * 0.20), (x + s * w * 0.45, y + h * 0.27), (x + s * w * 0.68, y + h * 0.2)], "#7a5646", 0.95, 1.7 if b.male else 1.2)


def eyes(p, b, iris="#6b8fd6"):
    x, y = b.face
    w, h = b.head
    y -= h * 0.12
    for s in (1, -1):
        ex, rx, ry = x + s * w * 0.46, w * 0.2, h * (0.17 if b.male else 0.21)
        p.oval(ex, y, rx, ry, "#ffffff")
        p.oval(ex - s * w * 0.02, y, rx * 0.78, ry * 0.98, iris)
        p.oval(ex - s * w * 0.02, y + ry * 0.2, rx * 0.5, ry * 0.6, "#3a3550")
        p.oval(ex - s * w * 0.02, y - ry * 0.6, rx * 0.42, ry * 0.24, "#bcd3ff")
        p.oval(ex + w * 0.06, y + ry * 0.42, rx * 0.26, ry * 0.22, "#ffffff")
        lash = [(ex - s * rx * 1.05, y + ry * 0.35), (ex - s * rx * 0.3, y + ry * 1.06), (ex + s * rx * 0.7, y + ry * 0.86), (ex + s * rx * 1.25, y + ry * 0.2)]
        p.open(lash, "#4a3238", 1, 1.3 if b.male else 1.8)
        if not b.male:
            p.open([lash[3], (ex + s * rx * 1.6, y + ry * 0.42)], "#4a3238", 1, 1.2)


def mouth(p, b):
    x, y = b.face
    w, h = b.head
    y -= h * 0.62
    p.shape([(x - w * 0.15, y + 2), (x, y), (x + w * 0.15, y + 2), (x, y - h * 0.09)], "#e8757c", 0.72, sharp=(0, 2))


def cap(p, b, color="#9c6b4f"):
    """Short hair, so that nobody is bald between two hairdos."""
    x, y = b.face
    w, h = b.head
    if b.back:
        return p.shape([(x, y + h * 1.12), (x + w * 0.9, y + h * 0.7), (x + w * 1.1, y), (x + w * 0.8, y - h * 0.62), (x, y - h * 0.75), (x - w * 0.8, y - h * 0.62),
                        (x - w * 1.1, y), (x - w * 0.9, y + h * 0.7)], color)
    p.shape([(x, y + h * 1.1), (x + w * 0.85, y + h * 0.85), (x + w * 1.08, y + h * 0.1), (x + w * 0.9, y - h * 0.1), (x + w * 0.78, y + h * 0.36),
             (x + w * 0.2, y + h * 0.52), (x - w * 0.3, y + h * 0.36), (x - w * 0.78, y + h * 0.4), (x - w * 0.9, y - h * 0.1), (x - w * 1.08, y + h * 0.1),
             (x - w * 0.85, y + h * 0.85)], color, sharp=(3, 5, 6, 8))
