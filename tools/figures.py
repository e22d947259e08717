#!/usr/bin/python3
"""Draws the demo's figures and their first clothes, and writes their skeletons: tools/pictures figures

What it writes lies in demo/content/character and demo/content/animation; commit both.

Everything is drawn in the figure's own space: x to the viewer's right, y up, the feet at (0, 0). A piece is drawn once for
each body that can wear it, cut out, and hung where it was drawn.

Slots and bones of clothes are numbers: the part of the body, the kind of cloth, and for some a layer (01 before, 02 behind
the body): 40701 is a dress on the chest, 207 its sleeve on the left upper arm.
"""
import json
import math
import sys
from dataclasses import dataclass, replace

import cairo

from draw import Folder, rgb, save_png

CONTENT = Folder().path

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


# --- Clothes. Those that look different from behind ask b.back.

def bangs(color, parting=0.15, length=0.0):
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        if b.back:
            return cap(p, b, color)
        low = y - h * length
        p.shape([(x, y + h * 1.16), (x + w * 0.88, y + h * 0.88), (x + w * 1.16, y + h * 0.1), (x + w * 1.06, low - h * 0.45), (x + w * 0.9, low - h * 0.2),
                 (x + w * 0.84, y + h * 0.3), (x + w * 0.5, y + h * 0.16), (x + w * 0.42, y + h * 0.34), (x + w * parting, y + h * 0.2),
                 (x + w * (parting - 0.2), y + h * 0.4), (x - w * 0.42, y + h * 0.14), (x - w * 0.52, y + h * 0.34), (x - w * 0.84, y + h * 0.26),
                 (x - w * 0.9, low - h * 0.2), (x - w * 1.06, low - h * 0.45), (x - w * 1.16, y + h * 0.1), (x - w * 0.88, y + h * 0.88)],
                color, sharp=(3, 5, 6, 7, 8, 9, 10, 11, 12, 14))
        p.open([(x - w * 0.55, y + h * 0.78), (x - w * 0.1, y + h * 0.88), (x + w * 0.4, y + h * 0.82)], "#ffffff", 0.98, 2.2)
        p.open([(x + w * 0.1, y + h * 1.1), (x + w * 0.28, y + h * 0.7), (x + w * 0.42, y + h * 0.36)], color, 0.8, 0.8)
        p.open([(x - w * 0.1, y + h * 1.1), (x - w * 0.36, y + h * 0.7), (x - w * 0.5, y + h * 0.36)], color, 0.8, 0.8)
    return draw


def long_hair(color, length):
    """The hair behind the head; from behind it hides the back."""
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        low = y - h * length
        p.shape2([(0, y + h * 1.1), (w * 0.95, y + h * 0.8), (w * 1.2, y - h * 0.2), (w * 1.22, (y + low) / 2), (w * 1.12, low + h * 0.25),
                  (w * 0.7, low), (w * 0.45, low + h * 0.18), (0, low - h * 0.04)], color, sharp=(4, 5, 6))
        for s in (1, -1):
            p.open([(s * w * 0.55, y - h * 0.5), (s * w * 0.62, (y + low) / 2), (s * w * 0.5, low + h * 0.3)], color, 0.85, 0.8)
    return draw


def tails(color):
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        for s in (1, -1):
            p.shape([(s * w * 0.95, y + h * 0.5), (s * w * 1.6, y + h * 0.45), (s * w * 1.95, y - h * 0.5), (s * w * 1.75, y - h * 1.7), (s * w * 1.45, y - h * 2.3),
                     (s * w * 1.35, y - h * 1.5), (s * w * 1.2, y - h * 0.4)], color, sharp=(0, 4))
            p.open([(s * w * 1.4, y + h * 0.1), (s * w * 1.6, y - h * 0.7), (s * w * 1.5, y - h * 1.6)], color, 0.85, 0.8)
            p.oval(s * w * 1.05, y + h * 0.48, w * 0.17, w * 0.17, "#ff8fa8", 0.75)
    return draw


def short_hair(color):
    """For boys: tousled, with the ears free."""
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        if b.back:
            return cap(p, b, color)
        p.shape([(x - w * 0.1, y + h * 1.24), (x + w * 0.5, y + h * 1.16), (x + w * 0.62, y + h * 1.02), (x + w * 1.05, y + h * 0.74), (x + w * 1.0, y + h * 0.58),
                 (x + w * 1.2, y + h * 0.26), (x + w * 1.02, y - h * 0.12), (x + w * 0.88, y + h * 0.26), (x + w * 0.56, y + h * 0.28), (x + w * 0.3, y + h * 0.46),
                 (x + w * 0.06, y + h * 0.24), (x - w * 0.22, y + h * 0.48), (x - w * 0.52, y + h * 0.22), (x - w * 0.86, y + h * 0.36), (x - w * 1.02, y - h * 0.12),
                 (x - w * 1.18, y + h * 0.3), (x - w * 1.02, y + h * 0.62), (x - w * 1.08, y + h * 0.8), (x - w * 0.62, y + h * 1.04)],
                color, sharp=(1, 2, 3, 4, 6, 7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 18))
        p.open([(x - w * 0.5, y + h * 0.86), (x, y + h * 0.94), (x + w * 0.45, y + h * 0.84)], "#ffffff", 0.95, 1.6)
    return draw


def dress(color, trim, knee=0.25):
    def draw(p, b):
        (cx, cy), (wx, wy), (hx, hy), (sx, sy) = b.chest, b.waist, b.hips, b.shoulder
        low = b.knee[1] + (b.crotch - b.knee[1]) * knee
        wide = hx * 1.75
        neck = -4 if b.back else -20
        p.shape2([(0, sy + neck), (14, sy + neck + 6), (23, sy + 8), (sx - 4, sy + 2), (sx, sy - 14), (cx + 3, cy - 6), (wx + 3, wy), (hx + 10, hy + 8),
                  (wide, low + 6), (wide * 0.62, low - 5), (wide * 0.3, low + 2), (0, low - 6)], color, sharp=(2, 3, 8))
        for x in (0.25, 0.62):
            for s in (1, -1):
                p.open([(s * wx * x * 1.2, wy - 12), (s * hx * x * 1.3, hy - 10), (s * wide * x, low + 8)], color, 0.86, 0.8)
        p.open([(-wide + 3, low + 16), (-wide * 0.62, low + 5), (0, low + 4), (wide * 0.62, low + 5), (wide - 3, low + 16)], trim, 0.98, 2.4)
        p.shape2([(0, wy + 6), (wx + 4, wy + 8), (wx + 5, wy - 6), (0, wy - 8)], trim, 0.82, sharp=(1, 2))
        if not b.back:
            bow(p, 0, sy + neck - 6, 13, trim)
    return draw


def bow(p, x, y, size, color):
    for s in (1, -1):
        p.shape([(x, y), (x + s * size, y + size * 0.6), (x + s * size * 1.1, y - size * 0.5)], color, 0.78, sharp=(0,))
    p.oval(x, y, size * 0.28, size * 0.3, color, 0.78)


def sleeve(color, end=0.42, grow=5.0):
    return lambda p, b: upper_arm(p, b, color, shade(color, 0.72), grow, end)


def cuff(color, grow=4.0):
    """A long sleeve's lower half."""
    def draw(p, b):
        end = (b.elbow[0] + (b.wrist[0] - b.elbow[0]) * 0.96, b.elbow[1] + (b.wrist[1] - b.elbow[1]) * 0.96)
        p.limb(b.elbow, end, b.arm[1] + grow, b.arm[2] + grow + 1, color, shade(color, 0.72), (True, False))
        hem(p, b.elbow, end, b.arm[2] + grow + 1, color)
    return draw


def shade(color, factor):
    return "#" + "".join(f"{int(int(color[i:i + 2], 16) * factor):02x}" for i in (1, 3, 5))


def blouse(color, trim):
    def draw(p, b):
        (cx, cy), (wx, wy), (hx, hy), (sx, sy) = b.chest, b.waist, b.hips, b.shoulder
        p.shape2([(0, sy + 2), (b.neck + 3, sy + 14), (sx - 5, sy + 3), (sx, sy - 12), (cx + 3, cy), (wx + 4, wy), (hx + 2, hy + 14), (0, hy + 10)],
                 color, 0.78, sharp=(1, 2, 6))
        if b.back:
            return
        p.open([(0, sy), (0, hy + 12)], color, 0.82, 0.8)
        for i in range(4):
            p.oval(5, sy - 24 - i * (sy - hy - 40) / 4, 2, 2, trim)
        for s in (1, -1):
            p.shape([(0, sy - 2), (s * (b.neck + 2), sy + 17), (s * (b.neck + 9), sy + 4), (s * 12, sy - 12)], color, 0.78, sharp=(0, 1, 2, 3))
        bow(p, 0, sy - 7, 12, trim)
    return draw


def skirt(color, trim, knee=0.45):
    def draw(p, b):
        (wx, wy), (hx, hy) = b.waist, b.hips
        top = wy - 12
        low = b.knee[1] + (b.crotch - b.knee[1]) * knee
        wide = hx * 1.5
        p.shape2([(0, top), (wx + 5, top + 2), (hx + 6, hy), (wide, low + 4), (0, low - 4)], color, sharp=(1, 3))
        for i in range(-3, 4):
            p.open([(i * wx * 0.3, top - 8), (i * wide * 0.29, low + 1)], color, 0.84, 0.8)
        p.open([(-wide + 2, low + 12), (0, low + 4), (wide - 2, low + 12)], trim, 0.98, 1.8)
        p.shape2([(0, top + 1), (wx + 5, top + 4), (wx + 7, top - 8), (0, top - 11)], shade(color, 0.85), 0.8, sharp=(1, 2))
    return draw


def coat(color, lining, hem_at=0.75):
    """Open in front."""
    def draw(p, b):
        (cx, cy), (wx, wy), (hx, hy), (sx, sy) = b.chest, b.waist, b.hips, b.shoulder
        low = b.knee[1] + (b.crotch - b.knee[1]) * hem_at
        if b.back:
            return p.shape2([(0, sy + 10), (b.neck + 4, sy + 15), (sx - 1, sy + 5), (sx + 4, sy - 14), (cx + 7, cy), (wx + 10, wy), (hx + 11, hy),
                             (hx + 15, low), (0, low - 3)], color, sharp=(1, 2, 7))
        for s in (1, -1):
            p.shape([(s * (b.neck + 2), sy + 17), (s * (sx - 1), sy + 5), (s * (sx + 4), sy - 14), (s * (cx + 7), cy), (s * (wx + 10), wy), (s * (hx + 11), hy),
                     (s * (hx + 15), low), (s * 27, low - 3), (s * 21, wy), (s * 16, cy - 8)], color, sharp=(0, 1, 6, 7))
            p.shape([(s * (b.neck + 2), sy + 17), (s * (b.neck + 14), sy + 4), (s * 30, cy - 2), (s * 16, cy - 24)], lining, 0.8, sharp=(0, 2, 3))
            p.open([(s * (hx - 14), hy + 12), (s * (hx + 4), hy + 16)], color, 0.8)
    return draw


def trouser_top(color):
    def draw(p, b):
        (wx, wy), (hx, hy) = b.waist, b.hips
        top = (wy + hy) / 2 + 6
        p.shape2([(0, top), (hx - 1, top + 2), (hx + 3, hy), (hx + 4, b.crotch - 16), (6, b.crotch - 18), (0, b.crotch - 6)], color, 0.75, sharp=(1, 3, 4))
        p.open([(-hx, top - 8), (0, top - 11), (hx, top - 8)], color, 0.8, 0.9)
        if not b.back:
            p.open([(0, top - 10), (0, b.crotch + 2)], color, 0.8, 0.9)
    return draw


def trouser_leg(color):
    return lambda p, b: p.limb(b.thigh, b.knee, b.leg[0] + 3, b.leg[1] + 5, color, shade(color, 0.75), (False, True))


def trouser_end(color):
    def draw(p, b):
        end = (b.ankle[0], b.ankle[1] - 2)
        p.limb(b.knee, end, b.leg[1] + 5, b.leg[2] + 7, color, shade(color, 0.75), (True, False))
        hem(p, b.knee, end, b.leg[2] + 7, color)
    return draw


def sock(color, height=0.45):
    def draw(p, b):
        (kx, ky), (ax, ay) = b.knee, b.ankle
        top = (ax + (kx - ax) * height, ay + (ky - ay) * height)
        foot(p, b, color, 0.82, 1)
        p.limb(top, b.ankle, b.leg[2] + (b.leg[1] - b.leg[2]) * height + 5, b.leg[2] + 1.5, color, shade(color, 0.82), (False, True))
        hem(p, b.ankle, top, b.leg[2] + (b.leg[1] - b.leg[2]) * height + 5, color)
    return draw


def shoe(color, sole):
    def draw(p, b):
        x, y = b.ankle
        w = b.leg[2] + 3
        p.shape([(x - w, y - 4), (x - w * 1.1, 8), (x - w * 0.9, -3), (x + 3, -6), (x + w * 1.4, -3), (x + w * 1.4, 10), (x + w * 1.05, y - 6), (x + w * 0.5, y - 17),
                 (x - w * 0.4, y - 16)], color, sharp=(0, 6))
        p.open([(x - w * 1.05, 1), (x + 3, -3), (x + w * 1.45, 1)], sole, 0.95, 1.8)
    return draw


def hat(color, ribbon):
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        p.shape2([(0, y + h * 1.62), (w * 0.7, y + h * 1.5), (w * 0.92, y + h * 0.86), (0, y + h * 0.74)], color, sharp=(2,))
        p.shape2([(0, y + h * 0.98), (w * 0.9, y + h * 1.08), (w * 0.94, y + h * 0.84), (0, y + h * 0.72)], ribbon, 0.8, sharp=(1, 2))
        p.shape2([(0, y + h * 0.78), (w * 1.0, y + h * 0.92), (w * 1.55, y + h * 0.72), (w * 0.9, y + h * 0.62), (0, y + h * 0.5)], color)
    return draw


def scarf(color):
    def draw(p, b):
        sy = b.shoulder[1]
        n = b.neck
        p.shape2([(0, sy + 16), (n + 6, sy + 22), (n + 14, sy + 10), (n + 6, sy - 2), (0, sy - 6)], color)
        if not b.back:
            p.shape([(4, sy + 2), (20, sy + 2), (26, sy - 62), (8, sy - 64)], color, sharp=(0, 1, 2, 3))
            p.open([(10, sy - 54), (25, sy - 52)], color, 1.12, 2)
    return draw


def handbag(color):
    def draw(p, b):
        x, y = -b.hand[0], b.hand[1]
        r = b.arm[2] * 3.4 if b.line < 5 else 36
        p.open([(x - r * 0.6, y - r * 0.7), (x, y + r * 0.4), (x + r * 0.6, y - r * 0.7)], color, 0.7, 1.5)
        p.shape([(x - r * 0.85, y - r * 0.6), (x + r * 0.85, y - r * 0.6), (x + r, y - r * 2), (x - r, y - r * 2)], color, sharp=(0, 1, 2, 3))
        bow(p, x, y - r, r * 0.4, "#ffffff")
    return draw


def earrings(color):
    def draw(p, b):
        (_, y), (w, h) = b.face, b.head
        for s in (1, -1):
            p.open([(s * w, y - h * 0.3), (s * w, y - h * 0.55)], "#f0c75e", 0.9)
            p.oval(s * w, y - h * 0.66, w * 0.15, w * 0.17, color, 0.75)
    return draw


def cloak(color):
    def draw(p, b):
        (sx, sy), low = b.shoulder, b.knee[1] + 30
        p.shape2([(0, sy + 12), (sx + 2, sy + 4), (sx * 1.7, (sy + low) / 2), (sx * 2.1, low), (0, low - 12)], color, sharp=(3,))
        for i in range(14):
            p.oval((i * 0.61 % 1 - 0.5) * sx * 3.2, low + (sy - low) * (0.05 + i * 0.035), b.line * 1.5, b.line * 1.5, "#fff2b8")
    return draw


def bracelet(color):
    def draw(p, b):
        (x, y), w = b.wrist, b.arm[2]
        for i in range(-2, 3):
            p.oval(x + i * w * 0.5, y + w * (0.5 + i * 0.08 + abs(i) * 0.12), w * 0.4, w * 0.4, color, 0.75)
    return draw


def sash(color):
    def draw(p, b):
        wx, wy = b.waist
        p.shape2([(0, wy + 7), (wx + 6, wy + 9), (wx + 7, wy - 7), (0, wy - 9)], color, sharp=(1, 2))
        bow(p, 0, wy, 24, color)
    return draw


# --- Who wears what: item, kind (1 hair, 2 face, 7 dress, 8 coat, 11 below, 12 socks, 13 shoes, 16 neck, 21 hat, 24 above), sex (2 both) and
# pieces by slot. Pieces of arms and legs are given for the left side and drawn for both.

def face(iris):
    def whole(p, b):
        eyes(p, b, iris)
        mouth(p, b)
    return {"302": whole, "30202": lambda p, b: eyes(p, b, iris), "30203": mouth}


BLACK_SUIT, NAVY = "#5b6478", "#4a67a8"
CLOTHES = [
    # The girl's hair and face, and her housekeeper's first clothes.
    (200005, 1, 1, "Long hair", {"30101": bangs("#8a5a3c"), "30102": long_hair("#8a5a3c", 2.2)}),
    (200022, 2, 1, "Blue eyes", face("#6b8fd6")),
    (200335, 24, 1, "Blouse", {"40601": blouse("#ffffff", "#6d8fd6"), "206": sleeve("#ffffff", 0.5)}),
    (200336, 11, 1, "Pleated skirt", {"51101": skirt("#5f7fc4", "#ffffff")}),
    (200627, 13, 1, "School shoes", {"71301": shoe("#6b4433", "#3a2a22")}),
    # What a girl is given at the start.
    (200656, 1, 1, "Blonde tails", {"30101": bangs("#f2c36b", -0.1), "30102": tails("#f2c36b")}),
    (200660, 7, 1, "Rose dress", {"40701": dress("#ffb7c9", "#ffffff"), "207": sleeve("#ffb7c9")}),
    (200662, 13, 1, "Rose shoes", {"71301": shoe("#d9657f", "#ffffff")}),
    (200399, 12, 1, "White socks", {"712": sock("#ffffff")}),
    (200584, 8, 1, "Sand coat", {"40801": coat("#e9c99a", "#fff4e0"), "208": sleeve("#e9c99a", 1, 7), "108": cuff("#e9c99a", 7)}),
    (200654, 21, 1, "Straw hat", {"32101": hat("#fff0d0", "#d9657f")}),
    (200628, 7, 1, "Mint dress", {"40701": dress("#a8dcc8", "#fff7d6", 0.45), "207": sleeve("#a8dcc8", 0.3)}),
    (201668, 7, 1, "Ball gown", {"40701": dress("#c9b4ee", "#fff2b8", -0.55), "207": sleeve("#c9b4ee", 0.3, 8)}),
    # The boy's, in the same order.
    (201206, 1, 0, "Dark hair", {"30101": short_hair("#4b3a36")}),
    (200030, 2, 0, "Green eyes", face("#5f9e78")),
    (200410, 24, 0, "Shirt", {"40601": blouse("#e8f1fb", NAVY), "206": sleeve("#e8f1fb", 1), "106": cuff("#e8f1fb", 3)}),
    (200412, 11, 0, "Grey trousers", {"51101": trouser_top(BLACK_SUIT), "61101": trouser_leg(BLACK_SUIT), "71101": trouser_end(BLACK_SUIT)}),
    (200409, 8, 0, "Navy jacket", {"40801": coat(NAVY, "#3d5690", 1), "208": sleeve(NAVY, 1, 6), "108": cuff(NAVY, 6)}),
    (200513, 13, 0, "Brown shoes", {"71301": shoe("#7a5340", "#f4f4f4")}),
    (200669, 24, 0, "Green shirt", {"40601": blouse("#bfe0b4", "#ffffff"), "206": sleeve("#bfe0b4", 0.5)}),
    (200670, 11, 0, "Blue jeans", {"51101": trouser_top("#6f8fbd"), "61101": trouser_leg("#6f8fbd"), "71101": trouser_end("#6f8fbd")}),
    (200716, 13, 0, "White trainers", {"71301": shoe("#f4f6fa", "#e0705f")}),
    (200034, 1, 0, "Fair hair", {"30101": short_hair("#d9a860")}),
    (200073, 8, 0, "Red jacket", {"40801": coat("#c8605a", "#f2e2d2", 1), "208": sleeve("#c8605a", 1, 6), "108": cuff("#c8605a", 6)}),
    (200035, 2, 0, "Brown eyes", face("#a0714f")),
    (200036, 16, 0, "Scarf", {"416": scarf("#f0c75e")}),
    (201387, 24, 0, "Striped shirt", {"40601": blouse("#fbe3c0", "#d98a4e"), "206": sleeve("#fbe3c0", 0.5)}),
    # The fitting room's, so that no tab is empty.
    (203001, 5, 2, "Handbag", {"100501": handbag("#e8668a")}),
    (203002, 14, 2, "Earrings", {"314": earrings("#8fd0f0")}),
    (203003, 10, 2, "Cloak", {"41002": cloak("#5a5f9e")}),
    (203004, 17, 2, "Bracelets", {"117": bracelet("#8fd8b8")}),
    (203005, 19, 2, "Sash", {"519": sash("#f0a05e")}),
    (203006, 16, 1, "Rose scarf", {"416": scarf("#f08fa8")}),
    (203007, 21, 0, "Navy hat", {"32101": hat(NAVY, "#ffffff")}),
    (203008, 12, 0, "Blue socks", {"712": sock("#8fb4e8", 0.3)}),
    # The workshop's.
    (203101, 1, 1, "Pink hair", {"30101": bangs("#f5a8c0"), "30102": long_hair("#f5a8c0", 2.2)}),
    (203102, 1, 1, "Silver hair", {"30101": bangs("#cfd4e4"), "30102": long_hair("#cfd4e4", 2.2)}),
    (203103, 1, 1, "Black tails", {"30101": bangs("#454058", -0.1), "30102": tails("#454058")}),
    (203104, 7, 1, "Night gown", {"40701": dress("#4f5a9e", "#ffe9a0", -0.55), "207": sleeve("#4f5a9e", 0.3, 8)}),
    (203105, 1, 1, "Brown tails", {"30101": bangs("#a8724c", -0.1), "30102": tails("#a8724c")}),
    (203106, 1, 1, "Mint tails", {"30101": bangs("#9edcc4", -0.1), "30102": tails("#9edcc4")}),
    (203107, 1, 0, "Silver short hair", {"30101": short_hair("#cfd4e4")}),
]

# All slots of the large figure, the hindmost first; bodies' own parts are 1 to 11. Numbers without a "/" are clothes.
ORDER = """/shadow 32102 40302 30102 30103 30104 100502 10402 41002 40902 40802 40702 40602 41102 51102 61102 71102 81102 91102 61104
71104 81104 91104 61302 71302 81302 91302 /8 /6 /9 /7 812 612 912 712 81103 61103 91103 71103 818 618 918 718 /5 /homedress-51105 81101
61101 91101 71101 81301 61301 913 713 91301 71301 /4 /homedress-40601 /homedress-41101 40601 51101 40701 41101 519 40901 41001 40801 416 /11 /2 /10 /1
/homedress-1107 /homedress-207 1136 236 1036 136 1137 237 1037 137 1138 238 1038 138 1127 227 1027 127 1106 206 1006 106 1107 207 1007 107
1108 208 1008 108 1117 217 1017 117 100501 10401 /ears /3 /cap 302 30202 30203 30204 30205 30206 30207 /meimao 301 30101 40301 314
315 320 322 323 32101""".split()

# Bones of the small figure for clothes, as its two sides have them, in no order: ORDER sorts them.
FRONT = """107 108 207 208 217 301 302 314 315 320 322 323 416 519 612 618 712 713 718 812 818 912 913 918 1007 1008 1017 1107 1108 1117 10401 10402
30101 30102 30103 30104 32101 32102 40301 40302 40601 40602 40701 40702 40801 40802 40901 40902 41001 41002 41101 41102 51101 51102 61101 61102
61103 61104 61301 61302 71101 71102 71103 71104 71301 71302 81101 81102 81103 81104 81301 81302 91101 91102 91103 91104 91301 91302 100501
100502""".split()
BACK = """107 108 117 207 208 217 315 322 416 519 612 618 712 718 812 818 912 918 1007 1008 1017 1107 1108 1117 10401 10402 30101 30102 32101 32102
40302 40601 40602 40701 40702 40801 40802 40901 40902 41001 41002 41101 41102 51101 51102 61101 61102 61103 61104 61302 71101 71102 71103 71104
71301 71302 81101 81102 81103 81104 81302 91101 91102 91103 91104 91301 91302 100501 100502""".split()
OTHER_SIDE = {1: 10, 2: 11, 6: 8, 7: 9}


def part_of(slot):
    """The part of the body that a cloth's slot or bone follows."""
    return int(slot[:{3: 1, 4: 2, 5: 1, 6: 2}[len(slot)]])


def other_side(slot):
    part = part_of(slot)
    return str(OTHER_SIDE[part]) + slot[len(str(part)):] if part in OTHER_SIDE else None


def flipped(draw):
    def flip(p, b):
        p.c.scale(-1, 1)
        draw(p, b)
    return flip


def both_sides(pieces):
    result = dict(pieces)
    for slot, draw in pieces.items():
        if other_side(slot):
            result[other_side(slot)] = flipped(draw)
    return result


# --- Pictures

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


# --- The large figure

def bones_of(body):
    """Bones by what they move: name, parent and the point they turn about."""
    arm, leg = arm_root(body), body.thigh
    x, y = body.face
    h = body.head[1]
    mirror = lambda point: (-point[0], point[1])
    names = dict(hips="bone", belly="bone9", chest="bone10", armL="2_l_arm", foreL="1_lf_arm", armR="11_r_arm", foreR="10_rf_arm", legL="6_l_leg",
                 shinL="7_lf_leg", legR="8_r_leg", shinR="9_rf_leg") if body.male else \
        dict(hips="body1", chest="body2", armL="l_arm1", foreL="lf_arm1", armR="r_arm1", foreR="rf_arm1", legL="l_leg", shinL="lf_leg", legR="r_leg",
             shinR="rf_leg")
    chest_at = body.chest[1] - 42
    places = {
        "root": (None, (0, 0)), "hips": ("root", (0, body.hips[1])), "belly": ("hips", (0, chest_at - 83)),
        "chest": ("belly" if body.male else "hips", (0, chest_at)),
        "armL": ("chest", arm), "foreL": ("armL", body.elbow), "armR": ("chest", mirror(arm)), "foreR": ("armR", mirror(body.elbow)),
        "legL": ("hips", leg), "shinL": ("legL", body.knee), "legR": ("hips", mirror(leg)), "shinR": ("legR", mirror(body.knee)),
        "head": ("chest", (x, y - h + 6)), "hair": ("head", (x, y + h * 0.3)), "brows": ("head", (x, y + h * 0.2)),
        "eyes": ("head", (x, y - h * 0.12)), "mouth": ("head", (x, y - h * 0.64)),
    }
    if not body.male:
        del places["belly"]
    names["brows"] = "meimao"
    return {role: (names.get(role, role), parent, point) for role, (parent, point) in places.items()}


PART_BONES = {1: "foreL", 2: "armL", 3: "head", 4: "chest", 5: "hips", 6: "legL", 7: "shinL", 8: "legR", 9: "shinR", 10: "foreR", 11: "armR"}
SLOT_BONES = {"/shadow": "root", "30102": "hair", "30103": "hair", "30104": "hair", "/ears": "head", "/cap": "head", "/meimao": "brows",
              "30202": "eyes", "30203": "mouth", "/homedress-207": "armL", "/homedress-1107": "armR", "/homedress-40601": "chest",
              "/homedress-41101": "chest", "/homedress-51105": "hips"}


def bone_of_slot(slot):
    return SLOT_BONES.get(slot) or PART_BONES[int(slot[1:]) if slot[0] == "/" else part_of(slot)]


def two_of(draw):
    def draw_two(p, b):
        draw(p, b)
        p.c.scale(-1, 1)
        draw(p, b)
        p.c.scale(-1, 1)
    return draw_two


def shadow(p, b):
    p.oval(0, 4, b.hips[0] * 1.7, 13, "#3c4a5a", alpha=0.25)


SLIM = 3
home_sleeve = sleeve(HOME, 0.42, 3)
# Slot, attachment, the girl's and the boy's picture, whether it shows from the start, and how it is drawn.
BODY = [
    ("/shadow", "shadowDown", "shadowDown", "../fernkinnv/shadowDown", True, shadow),
    ("/8", "r_leg", "r_leg", "8_r_leg", True, flipped(thigh)), ("/6", "l_leg", "l_leg", "6_l_leg", True, thigh),
    ("/9", "rf_leg", "rf_leg", "9_rf_leg", True, flipped(shin)), ("/7", "lf_leg", "lf_leg", "7_lf_leg", True, shin),
    ("/5", "yao", "yao", "5_crotch", True, waist), ("/5", "yaobeifen", "yaobeifen", "5_crotch-1", False, lambda p, b: waist(p, b, SLIM)),
    ("/4", "body", "body", "4_body", True, chest), ("/4", "shentibf", "shentibf", "4_body-1", False, lambda p, b: chest(p, b, SLIM)),
    ("/11", "r_arm", "r_arm", "11_r_arm", True, flipped(upper_arm)), ("/2", "l_arm", "l_arm", "2_l_arm", True, upper_arm),
    ("/10", "rf_arm", "rf_arm", "10_rf_arm", True, flipped(forearm)), ("/1", "lf_arm", "lf_arm", "1_lf_arm", True, forearm),
    ("/homedress-51105", "homedress-51105", None, None, True, home_bottom), ("/homedress-40601", "homedress-40601", None, None, True, home_top),
    ("/homedress-1107", "homedress-1107", None, None, True, flipped(home_sleeve)), ("/homedress-207", "homedress-207", None, None, True, home_sleeve),
    ("/ears", "ears", "l_ears", "nl_ears", True, two_of(ear)), ("/3", "head", "head", "3_head-1", True, skull), ("/cap", "head1", "head1", "head1", True, cap),
    ("/meimao", "meimao", "meimao", "meimao", True, brows), ("30202", "eyes", "eyes", "eyes", True, eyes), ("30203", "mouth", "mouth", "mouth", True, mouth),
]
# Pictures that the game loads with the body, but that these bodies have nothing to show on.
NOTHING = {False: ["empty", "713", "30103", "r_ears", "homedress-41101"], True: ["n713", "n30103", "nr_ears", "nhomedress-41101"]}

SMOOTH = [0.3, 0, 0.7, 1]


def sway(duration, *values):
    """Keys at equal distances."""
    step = duration / (len(values) - 1)
    return [(round(i * step, 3), *(v if isinstance(v, tuple) else (v,))) for i, v in enumerate(values)]


def blink(*times):
    frames = [(0, 1, 1)]
    for t in times:
        frames += [(t, 1, 1), (t + 0.06, 1, 0.1), (t + 0.14, 1, 1)]
    return frames


def breathing(d):
    return {"chest": {"translate": sway(d, (0, 0), (0, 2.5), (0, 0))}, "armL": {"rotate": sway(d, 0, 1.6, 0)}, "armR": {"rotate": sway(d, 0, -1.6, 0)},
            "head": {"rotate": sway(d, 0, 0.8, 0, -0.8, 0)}, "hair": {"rotate": sway(d, 0, -0.8, 0, 0.8, 0)}}


def animations():
    """By name: what each bone does, as (time, values), and when the moment for a photo is."""
    hold = lambda duration, value, back=0.3: [(0, 0), (back, value), (duration - back, value), (duration, 0)]
    still = lambda duration, values, rest=(1, 1): [(0, *rest), (0.15, *values), (duration - 0.25, *values), (duration, *rest)]
    all_of_them = {
        "daiji1": ({**breathing(3.6), "eyes": {"scale": blink(1.4, 2.9)}}, None),
        "beimo-shuang": ({"hips": {"translate": sway(1.8, (0, 0), (0, 22), (0, 0), (0, 22), (0, 0))}, "armL": {"rotate": hold(1.8, 128)},
                          "foreL": {"rotate": hold(1.8, 30)}, "armR": {"rotate": hold(1.8, -128)}, "foreR": {"rotate": hold(1.8, -30)},
                          "head": {"rotate": sway(1.8, 0, 5, -5, 5, 0)}, "eyes": {"scale": still(1.8, (1.1, 0.3))}, "mouth": {"scale": still(1.8, (1.4, 1.9))},
                          "hair": {"rotate": sway(1.8, 0, -3, 3, -3, 0)}}, 0.9),
        "beimo-bukaixin": ({"armL": {"rotate": hold(2, 58)}, "foreL": {"rotate": hold(2, -104)}, "armR": {"rotate": hold(2, -58)},
                            "foreR": {"rotate": hold(2, 104)}, "head": {"rotate": sway(2, 0, 6, -6, 6, -6, 0)}, "brows": {"translate": still(2, (0, -6), (0, 0))},
                            "mouth": {"scale": still(2, (1, -1))}}, 1.0),
        "beimo-jingya": ({"hips": {"translate": sway(1.6, (0, 0), (0, 26), (0, 0), (0, 0), (0, 0))}, "armL": {"rotate": hold(1.6, 30, 0.2)},
                          "foreL": {"rotate": hold(1.6, 158, 0.2)}, "armR": {"rotate": hold(1.6, -30, 0.2)}, "foreR": {"rotate": hold(1.6, -158, 0.2)},
                          "brows": {"translate": still(1.6, (0, 7), (0, 0))}, "eyes": {"scale": still(1.6, (1.12, 1.16))},
                          "mouth": {"scale": still(1.6, (0.7, 2.4))}}, 0.8),
        "daijikaixin": ({"chest": {"rotate": sway(2.4, 0, 3, -3, 3, 0)}, "head": {"rotate": sway(2.4, 0, 5, -5, 5, 0)}, "armL": {"rotate": hold(2.4, 20)},
                         "foreL": {"rotate": hold(2.4, -100)}, "armR": {"rotate": hold(2.4, -20)}, "foreR": {"rotate": hold(2.4, 100)},
                         "eyes": {"scale": still(2.4, (1.1, 0.35))}, "mouth": {"scale": still(2.4, (1.3, 1.5))}}, 0.6),
        "daiji-jianghua": ({"armR": {"rotate": hold(2.4, -24)}, "foreR": {"rotate": sway(2.4, 0, -96, -70, -96, -70, 0)}, "head": {"rotate": sway(2.4, 0, 3, -2, 3, 0)},
                            "mouth": {"scale": sway(2.4, (1, 1), (1.1, 2.2), (1, 0.6), (1.1, 2.4), (1, 0.7), (1.1, 2), (1, 0.6), (1.1, 2.2), (1, 1))},
                            "eyes": {"scale": blink(1.3)}}, 1.2),
        "daijifankun": ({"head": {"rotate": sway(3, 0, 7, 9, 7, 0), "translate": sway(3, (0, 0), (0, -5), (0, -7), (0, -5), (0, 0))},
                         "eyes": {"scale": still(3, (1, 0.18))}, "mouth": {"scale": sway(3, (1, 1), (1, 1), (0.9, 3.4), (1, 1), (1, 1))},
                         "armR": {"rotate": hold(3, -30, 0.8)}, "foreR": {"rotate": hold(3, -166, 0.8)}}, 1.5),
        "daijifachou": ({"head": {"rotate": sway(3.2, 5, 8, 5, 8, 5)}, "brows": {"translate": [(0, 0, 4)]}, "mouth": {"scale": [(0, 0.9, -0.8)]},
                         "armL": {"rotate": sway(3.2, 24, 26, 24)}, "foreL": {"rotate": sway(3.2, 164, 166, 164)}, "armR": {"rotate": [(0, -18)]},
                         "foreR": {"rotate": [(0, 78)]}, "chest": {"translate": sway(3.2, (0, 0), (0, 2), (0, 0))}, "eyes": {"scale": blink(1.5)}}, 1.6),
        # A complete suit's own: a turn, and a pose to stand in.
        "taozhuang": ({"hips": {"scale": sway(1.6, (1, 1), (-1, 1), (1, 1), (1, 1), (1, 1))}, "armL": {"rotate": hold(1.6, 60)}, "armR": {"rotate": hold(1.6, -60)},
                       "mouth": {"scale": still(1.6, (1.3, 1.6))}}, 1.1),
        "daiji-taozhuang": ({**breathing(3.6), "armL": {"rotate": sway(3.6, 58, 59, 58)}, "foreL": {"rotate": [(0, -104)]}, "eyes": {"scale": blink(1.8)}}, None),
    }
    # The head follows the finger: from rest, or from a neighbouring direction.
    for name, x, y in [("right", 1, 0), ("left", -1, 0), ("up", 0, 1), ("down", 0, -1), ("rightup", 0.8, 0.8), ("leftup", -0.8, 0.8), ("rightdown", 0.8, -0.8),
                       ("leftdown", -0.8, -0.8)]:
        for suffix, time in (("", 0.4), ("1", 0.25), ("2", 0.25)):
            to = lambda *values: [(0, *(0 for _ in values)), (time, *values)]
            all_of_them[f"daiji-{name}{suffix}"] = ({
                "head": {"rotate": to(-4.5 * x), "translate": to(3 * x, 2.5 * y)}, "eyes": {"translate": to(5 * x, 4 * y)}, "mouth": {"translate": to(4 * x, 3 * y)},
                "brows": {"translate": to(4 * x, 4.5 * y)}, "hair": {"translate": to(-2 * x, -2 * y)}, "chest": {"rotate": to(-1.2 * x)}}, None)
    return all_of_them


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


def write_figure(name, body, sex):
    folder = CONTENT / "character" / name
    bones = bones_of(body)
    skin, shown = {}, {}

    def add(slot, attachment, picture, draw, has_file=False):
        cut = Cut(draw, body)
        if not has_file:
            save_png(cut.surface, folder / (picture + ".png"))
        point = bones[bone_of_slot(slot)][2]
        entry = {"x": short(cut.middle[0] - point[0]), "y": short(cut.middle[1] - point[1]), "width": cut.width, "height": cut.height}
        if picture != attachment:
            entry["path"] = picture
        skin.setdefault(slot.strip("/"), {})[attachment] = entry

    for slot, attachment, girl, boy, shows, draw in BODY:
        if girl is None:
            girl, boy = attachment, "n" + attachment
            attachment = boy if body.male else girl
        picture = boy if body.male else girl
        add(slot, attachment, picture, draw, has_file=picture.startswith(".."))
        if shows:
            shown[slot] = attachment
    for item, _, item_sex, _, pieces in CLOTHES:
        for slot, draw in both_sides(pieces).items() if item_sex in (sex, 2) else ():
            if slot != "302":
                add(slot, f"{item}-{slot}", f"{item}-{slot}", draw)
    nothing = cairo.ImageSurface(cairo.FORMAT_ARGB32, 2, 2)
    for picture in NOTHING[body.male]:
        save_png(nothing, folder / (picture + ".png"))

    def bone(role):
        own, parent, (x, y) = bones[role]
        if not parent:
            return {"name": own}
        px, py = bones[parent][2]
        return {"name": own, "parent": bones[parent][0], "x": short(x - px), "y": short(y - py)}

    def slot_entry(slot):
        entry = {"name": slot.strip("/"), "bone": bones[bone_of_slot(slot)][0]}
        return {**entry, "attachment": shown[slot]} if slot in shown else entry

    def timeline(kind, frames):
        entries = []
        for time, *values in frames:
            entry = {"time": round(time, 3), **({"angle": values[0]} if kind == "rotate" else {"x": short(values[0]), "y": short(values[1])})}
            entries.append({**entry, "curve": SMOOTH} if len(frames) > 1 else entry)
        return entries

    def animation(moves, photo):
        result = {"bones": {bones[role][0]: {kind: timeline(kind, frames) for kind, frames in kinds.items()} for role, kinds in moves.items()}}
        return {**result, "events": [{"time": photo, "name": "demo"}]} if photo else result

    write_json(folder.parent / (name + ".json"), {
        "bones": [bone(role) for role in bones],
        "slots": [slot_entry(slot) for slot in ORDER],
        "skins": {"default": skin, "skins": {}},
        "events": {"demo": {}},
        "animations": {title: animation(*entry) for title, entry in animations().items()},
    })
    mark = Cut(shadow, GIRL)
    (folder.parent / (name + ".atlas")).write_text(
        f"\nfernkinnv/shadowDown.png\nsize: {mark.width},{mark.height}\nformat: RGBA8888\nfilter: Linear,Linear\nrepeat: none\nshadowDown\n"
        f"  rotate: false\n  xy: 0, 0\n  size: {mark.width}, {mark.height}\n  orig: {mark.width}, {mark.height}\n  offset: 0, 0\n  index: -1\n")


# --- The small figure
SMALL = 0.35


def key(frame, **pose):
    return {"frame": frame, **{name: short(value) for name, value in pose.items()}, "ease": "inOut"}


def turns(frames, *angles):
    return [key(round(i * frames / (len(angles) - 1)), rotation=angle) for i, angle in enumerate(angles)]


def lifts(frames, *heights):
    return [key(round(i * frames / (len(heights) - 1)), y=height) for i, height in enumerate(heights)]


def walk(frames, swing=16, step=7):
    up = lambda first: [key(0, y=step * first, scaleY=1 - 0.12 * first), key(frames // 2, y=step * (1 - first), scaleY=1 - 0.12 * (1 - first)),
                        key(frames, y=step * first, scaleY=1 - 0.12 * first)]
    return {"hips": lifts(frames, 0, 2, 0, 2, 0), "armL": turns(frames, -swing, swing, -swing), "armR": turns(frames, -swing, swing, -swing), "legL": up(0),
            "legR": up(1), "head": turns(frames, -2, 2, -2)}


def breath(frames=120):
    return {"chest": lifts(frames, 0, 1.5, 0), "armL": turns(frames, 0, -3, 0), "armR": turns(frames, 0, 3, 0), "head": turns(frames, -1, 1, -1)}


def seated(drop=-20, thigh=0.35):
    pose = {"hips": [key(0, y=drop)]}
    for side in "LR":
        pose["leg" + side] = [key(0, scaleY=thigh)]
        pose["shin" + side] = [key(0, scaleY=1 / thigh)]
    return pose


# Name: length in frames, whether it loops, what the bones do, and the events as frame, bone and name. "daduan" lets the game
# break off an action at a piece of furniture; the events of the face change its picture.
OPEN_EYES, CLOSED_EYES = "zhengyan", "biyan"
DONE = (100, "biankuang", "daduan")
FRONT_MOVES = {
    "huxi": (120, True, breath(), [(0, "302", OPEN_EYES), (70, "302", CLOSED_EYES), (77, "302", OPEN_EYES)]),
    "zouluzhengmian": (40, True, walk(40), []),
    "doubipao": (28, True, {**walk(28, 30, 11), "head": turns(28, -8, 8, -8)}, []),
    "npcnvzou": (60, True, walk(60, 10, 6), []),
    "npcnanzou": (60, True, walk(60, 14, 7), []),
    "zuoxiazhengmian": (120, True, {**breath(), **seated()}, [DONE]),
    "tiaoqilaizuoxia": (24, True, {**seated(), "hips": lifts(24, 0, 34, -20), "armL": turns(24, 0, -70, 0), "armR": turns(24, 0, 70, 0)}, []),
    "shuijiao": (150, True, {"root": [key(0, rotation=-62, x=-50, y=24)], "chest": lifts(150, 0, 1.5, 0)}, [(0, "302", CLOSED_EYES), DONE]),
    "xizao": (120, True, {**seated(-34, 0.1), "armL": turns(120, -40, -70, -40, -70, -40), "foreL": turns(120, 100, 60, 100, 60, 100), "head": turns(120, -4, 4, -4)},
              [DONE]),
    "jiaoshui": (120, False, {"armL": turns(120, 0, -62, -62, -62, 0), "foreL": turns(120, 0, -20, -42, -20, 0), "head": turns(120, 0, 6, 6, 0)}, [DONE]),
    "cahui": (120, False, {"armL": turns(120, 0, -80, -50, -80, -50, -80, 0), "foreL": turns(120, 0, -20, -50, -20, -50, -20, 0)}, [DONE]),
    "chidongxi": (120, False, {"armR": turns(120, 0, 30, 30, 30, 30, 0), "foreR": turns(120, 0, 128, 100, 128, 100, 0), "head": turns(120, 0, 4, 0, 4, 0)}, [DONE]),
    "gaoxing": (90, False, {"hips": lifts(90, 0, 18, 0, 18, 0), "armL": turns(90, 0, -108, -90, -108, 0), "armR": turns(90, 0, 108, 90, 108, 0)}, []),
    "jizhang": (60, True, {"armL": turns(60, 0, -95, -105, 0), "foreL": turns(60, 0, -20, -20, 0), "hips": lifts(60, 0, 8, 0)}, []),
    "tiaowu1": (80, True, {"hips": lifts(80, 0, 5, 0, 5, 0), "chest": turns(80, -6, 6, -6), "armL": turns(80, -20, -100, -20), "armR": turns(80, 100, 20, 100)}, []),
    "tiaowu2": (60, True, {"root": turns(60, -5, 5, -5), "armL": turns(60, -80, -100, -80), "foreL": turns(60, -70, 70, -70), "armR": turns(60, 80, 100, 80),
                           "foreR": turns(60, -70, 70, -70)}, []),
    "tiaowu3": (64, True, {"hips": [key(0), key(32, scaleX=-1), key(64)], "armL": turns(64, -90, -108, -90), "armR": turns(64, 90, 108, 90)}, []),
    "tiaowu4": (72, True, {**walk(72, 40, 12), "head": turns(72, -9, 9, -9)}, []),
    "shengli": (90, False, {"hips": lifts(90, 0, 16, 0, 0, 0), "armR": turns(90, 0, 108, 92, 108, 0), "head": turns(90, 0, -5, 5, 0)}, []),
    "shibai": (120, False, {"head": [key(0), key(30, rotation=10, y=-6), key(90, rotation=10, y=-6), key(120)], "armL": turns(120, 0, 10, 10, 0),
                            "armR": turns(120, 0, -10, -10, 0), "hips": lifts(120, 0, -5, -5, 0)}, []),
    "wabao": (60, True, {"armL": turns(60, -30, -120, -30), "armR": turns(60, -20, 60, -20), "chest": turns(60, 6, -4, 6), "hips": lifts(60, -4, 2, -4)}, []),
}
BACK_MOVES = {
    "huxibeimian": (120, True, breath(), []),
    "zoulubeimian": (40, True, walk(40), []),
    "doubipaobeimian": (28, True, walk(28, 30, 11), []),
    "npcnvzoubeimian": (60, True, walk(60, 10, 6), []),
    "npcnanzoubeimian": (60, True, walk(60, 14, 7), []),
    "zuoxiabeimian": (120, True, {**breath(), **seated()}, [DONE]),
}


def all_in(*draws):
    def draw(p, b):
        for part in draws:
            part(p, b)
    return draw


def closed_eyes(p, b):
    x, y = b.face
    w, h = b.head
    for s in (1, -1):
        ex, ey = x + s * w * 0.46, y - h * 0.1
        p.oval(ex, ey, w * 0.32, h * 0.28, SKIN)
        p.open([(ex - w * 0.2, ey), (ex, ey - h * 0.07), (ex + w * 0.2, ey)], "#4a3238", 1, 1.6)


SMALL_BODY = {"8": flipped(thigh), "6": thigh, "9": flipped(shin), "7": shin, "5": all_in(waist, home_bottom), "4": all_in(chest, home_top),
              "11": flipped(upper_arm), "2": upper_arm, "10": flipped(forearm), "1": forearm,
              "3": all_in(two_of(ear), skull, cap, eyes, mouth, brows)}


def point_of(role, bones):
    x, y = bones[role][2]
    return x * SMALL, y * SMALL


def write_small_figure():
    folder = CONTENT / "animation/nanzhuang"
    bones = {role: entry for role, entry in bones_of(CHILD).items() if role not in ("hair", "brows", "eyes", "mouth")}
    cuts, armatures = {}, []
    for name, body, layers, prefix, moves, box in (
            ("nanzhuang(zhengmian)", CHILD, FRONT, "", FRONT_MOVES, [-245, -66.67, 490, 320]),
            ("nanzhuang(beimian)", replace(CHILD, back=True), BACK, "b", BACK_MOVES, [-127.55, -48, 300, 320])):
        parts = dict(SMALL_BODY)
        if prefix:
            parts["3"] = all_in(skull, two_of(ear), cap)
        before = ORDER.index("/8")
        order = ORDER[before:] + ORDER[:before] if prefix else ORDER  # what hangs behind the body is in front of it here
        entries = [{"name": "root"}]
        for slot in order:
            if slot in layers:
                entries.append({"name": prefix + slot, "parent": PART_BONES[part_of(slot)]})
            elif slot.strip("/") in parts:
                part = slot.strip("/")
                role = PART_BONES[int(part)]
                (x, y), (px, py) = point_of(role, bones), point_of(bones[role][1], bones)
                picture = f"nanzhuang_{prefix}{part}.png"
                cuts[picture] = (Cut(parts[part], body, SMALL), point_of(role, bones))
                entries.append({"name": role, "parent": bones[role][1], "x": short(x - px), "y": short(y - py), "displays": [picture]})
        entries.append({"name": "biankuang", "parent": "root"})
        missing = set(layers) - {entry["name"].removeprefix(prefix) for entry in entries}
        assert not missing, missing
        armatures.append({"name": name, "box": box, "bones": entries, "movements": [
            {"name": title, "frames": frames, "loop": loop, "bones": bones_moves, **({"events": [dict(frame=f, bone=b, name=n) for f, b, n in events]} if events else {})}
            for title, (frames, loop, bones_moves, events) in moves.items()]})
    save_sheet(cuts, folder / "nanzhuang")
    text = '{"sheets":["nanzhuang.plist"],"armatures":[\n' + ",\n".join(
        "{" + f'"name":{compact(a["name"])},"box":{compact(a["box"])},\n"bones":[\n' + ",\n".join(map(compact, a["bones"])) + '\n],\n"movements":[\n' +
        ",\n".join(map(compact, a["movements"])) + "\n]}" for a in armatures) + "\n]}\n"
    (folder / "nanzhuang.ExportJson").write_text(text)
    return bones


def small_slot(slot):
    """The small figure has no bones of their own for a shirt's sleeves: these hang where a dress has them."""
    return slot[:-2] + "07" if slot.endswith("06") and len(slot) < 5 else slot


def save_single(cut, point, path):
    """A cut as a file of its own, for figures outside rooms: the bone's point is its middle."""
    dx, dy = cut.middle[0] - point[0], cut.middle[1] - point[1]
    width, height = cut.width + 2 * round(abs(dx)), cut.height + 2 * round(abs(dy))
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, width, height)
    c = cairo.Context(surface)
    c.set_source_surface(cut.surface, (width - cut.width) // 2 + round(dx), (height - cut.height) // 2 - round(dy))
    c.paint()
    save_png(surface, path)


def write_small_clothes(bones):
    for item, kind, _, _, pieces in CLOTHES:
        cuts = {}
        for slot, draw in both_sides(pieces).items():
            slot = small_slot(slot)
            point = point_of(PART_BONES[part_of(slot)], bones)
            if slot in FRONT:
                cuts[f"{item}_{slot}.png"] = (Cut(draw, CHILD, SMALL), point)
            if slot in BACK:
                cuts[f"{item}_b{slot}.png"] = (Cut(draw, replace(CHILD, back=True), SMALL), point)
        if kind == 2:
            cuts[f"{item}_302_{OPEN_EYES}.png"] = cuts[f"{item}_302.png"]
            cuts[f"{item}_302_{CLOSED_EYES}.png"] = (Cut(all_in(closed_eyes, mouth), CHILD, SMALL), point)
        save_sheet(cuts, CONTENT / "character/fernkinminiPlist" / str(item))
        for name, (cut, point) in cuts.items():
            if not name.startswith(f"{item}_b"):
                save_single(cut, point, CONTENT / "character/fernkinmini" / name.replace("_302.", "_302_0."))


def item_rows():
    """What the item table says of these clothes: the slots of the large figure, and the bones of the small one's two sides."""
    for item, kind, sex, name, pieces in CLOTHES:
        slots = list(both_sides(pieces))
        front = [small_slot(slot) for slot in slots if small_slot(slot) in FRONT]
        back = ["b" + small_slot(slot) for slot in slots if small_slot(slot) in BACK]
        # The last slot is read with the comma behind it.
        large = "".join(slot + "," for slot in slots if slot != "302")
        yield f'ID="{item}" Name="{name}" Ctype="{kind}" Sex="{sex}" SpineFront="{large}" Front="{",".join(front) or 0}" Back="{",".join(back) or 0}"'


if __name__ == "__main__":
    if sys.argv[1:] == ["rows"]:
        print(*item_rows(), sep="\n")
    else:
        write_figure("fernkinnv", GIRL, 1)
        write_figure("fernkinnan", BOY, 0)
        write_small_clothes(write_small_figure())
