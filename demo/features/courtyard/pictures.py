"""The courtyard with its pots, flowers and seeds, and the flower house: tools/pictures courtyard

Pots and flowers are furniture of 2 × 2 tiles, shown at half their size.
"""
import json
import random

from draw import *

out = Folder("courtyard")
LEAF, STEM, WOOD, SOIL, LINEN = "#7ccb8f", "#4fa56b", "#d9a570", "#9a6b4c", "#fff8ee"
random.seed(3)


# --- Flowers: a blossom is drawn about (0, 0), some 60 wide

def petals(c, count, reach, width, length, paint, turned=0):
    for i in range(count):
        with placed(c, 0, 0, 1, turned + 360 * i / count):
            disc(c, 0, -reach, width, length)
            fill(c, paint, darker(paint), 1.5)


def daisy(c):
    petals(c, 10, 17, 6, 12, WHITE)
    disc(c, 0, 0, 9)
    fill(c, "amber", darker("amber"), 1.5)


def tulip(c):
    for x, degrees in ((0, 0), (-10, -12), (10, 12)):
        with placed(c, x, 0 if x else -5, 1, degrees):
            disc(c, 0, 0, 13, 24)
            fill(c, ("#ffb58a", "#ff7a59"), "#d85f45", 1.5)


def rose(c):
    petals(c, 6, 14, 14, 14, "berry")
    petals(c, 4, 7, 10, 10, "rose", 30)
    c.arc(0, 0, 5, 0, 5)
    stroke(c, darker("berry"), 2)


def sunflower(c):
    petals(c, 14, 22, 6, 12, "amber")
    disc(c, 0, 0, 15)
    fill(c, SOIL, darker(SOIL), 1.5)


def lavender(c):
    for row in range(7):
        for side in (-1, 1):
            disc(c, side * (9 - row), 18 - row * 9, 8 - row * 0.5)
            fill(c, "lilac", darker("lilac"), 1.5)


def bluebell(c):
    for x, y, degrees in ((-16, 6, 25), (16, 4, -25), (0, -16, 0)):
        with placed(c, x, y, 1, degrees):
            c.arc(0, 0, 11, math.pi, 0)
            for point in ((15, 18), (6, 13), (0, 20), (-6, 13), (-15, 18)):
                c.line_to(*point)
            c.close_path()
            fill(c, "sky", darker("sky"), 1.5)


def bud(c):
    disc(c, 0, 0, 9, 14)
    fill(c, "mint", STEM, 1.5)


BLOSSOMS = (daisy, tulip, rose, sunflower, lavender, bluebell)


def leaves(c, x, y, size):
    for degrees in (-55, 55):
        with placed(c, x, y, size, degrees):
            disc(c, 0, -20, 8, 20)
            fill(c, LEAF, STEM, 1.5)


def plant(c, blossom, x, y, height, size, lean=0):
    lines(c, (x, y), (x + lean, y - height))
    stroke(c, STEM, 4 * size)
    leaves(c, x, y - 2, size)
    with placed(c, x + lean, y - height, size):
        blossom(c)


def bed(c, top, side):
    shape(c, (2, 60), (128, 120), (254, 60), (254, 68), (128, 128), (2, 68))
    fill(c, darker(side, 0.85))
    shape(c, (128, 1), (254, 60), (128, 120), (2, 60))
    fill(c, side, darker(side), 2)
    shape(c, (128, 11), (233, 60), (128, 110), (23, 60))
    fill(c, top)


def pots_and_flowers():
    with out.picture("furniture/100657.png", 256, 128, soft=False) as c:
        bed(c, SOIL, WOOD)
        for i in (1, 2, 3):
            lines(c, (36 + 26 * i, 60 + 12.4 * i - 6), (115 + 26 * i, 17 + 12.4 * i))
        stroke(c, darker(SOIL, 0.85), 6)
    with out.picture("furniture/100656.png", 256, 128, soft=False) as c:
        bed(c, "#b5cf8a", "#cfc6b8")
        for x, y in ((90, 64), (150, 46), (160, 80)):
            disc(c, x, y, 12, 7)
            fill(c, "plain", darker("plain"), 1.5)
    with out.picture("furniture/100664.png", 256, 140, soft=False) as c:
        for x, y in ((128, 56), (80, 80), (176, 80), (128, 104)):
            disc(c, x, y, 22, 10)
            fill(c, darker(SOIL, 0.85))
            lines(c, (x, y), (x, y - 16))
            stroke(c, STEM, 5)
            leaves(c, x, y - 14, 0.8)
    for number, blossom in enumerate(BLOSSOMS, 1):
        with out.picture(f"furniture/{100700 + number}.png", 220, 240, soft=False) as c:
            for x, y, height, lean in ((110, 160, 100, 0), (66, 182, 78, -14), (154, 182, 78, 14), (110, 206, 64, 0)):
                plant(c, blossom, x, y, height, 1.25, lean)
        with out.picture(f"seed/{number}.png", 80, 80) as c:
            box(c, 11, 3, 58, 74, 6)
            fill(c, ("#fdebc8", "#f3d5a0"), darker(WOOD), 2)
            lines(c, (12, 13), (68, 13))
            stroke(c, darker(WOOD), 1.5)
            with placed(c, 40, 47, 0.7):
                blossom(c)


# --- The garden. Its picture is 1400 × 1700, to cover the tallest screen; `at` turns the room's points into the picture's.

def at(x, y):
    return x + 368, 1411 - y


def ground(a, b, z=0):
    """The corner of tiles that lies a along x and b along y from the back one, z above it."""
    return at(330 + (a - b) * 32, 728 - (a + b) * 16 + z)


def wall(c, start, end, paint):
    def spot(part, z):
        return ground(*(s + (e - s) * part for s, e in zip(start, end)), z)

    def face(left, right, bottom, top):
        shape(c, spot(left, bottom), spot(right, bottom), spot(right, top), spot(left, top))
    face(0, 1, 0, 290)
    fill(c, paint, darker(paint), 2)
    face(0, 1, 0, 28)
    fill(c, darker(paint, 0.88))
    face(0, 1, 280, 350)
    fill(c, "rose", darker("rose"), 3)
    return face, spot


def doorway(c, face, spot, middle, paint, words):
    face(middle - 0.06, middle + 0.06, 0, 215)
    fill(c, LINEN, darker(LINEN), 2)
    face(middle - 0.05, middle + 0.05, 0, 203)
    fill(c, paint, darker(paint), 2)
    face(middle - 0.03, middle + 0.03, 125, 180)
    fill(c, "#e4f1ff")
    disc(c, *spot(middle + 0.032, 95), 5)
    fill(c, "sun", darker("sun"), 1.5)
    text(c, words, 24, *spot(middle, 152), WHITE, INK)  # a 3:4 screen ends at the lintel


def window(c, face, middle):
    for left in (middle - 0.06, middle + 0.003):
        face(left, left + 0.057, 105, 205)
        fill(c, "sky", LINEN, 6)


def tree(name, paint):
    """Like the lantern it has room below it: the scene says where its middle is."""
    with out.picture(name, 170, 520) as c:
        box(c, 76, 140, 18, 116, 6)
        fill(c, WOOD, darker(WOOD), 2)
        for x, y, radius in ((48, 120, 44), (122, 120, 44), (85, 66, 58)):
            disc(c, x, y, radius)
            fill(c, paint, darker(paint, 0.9), 2)
        for _ in range(9):
            disc(c, random.uniform(35, 135), random.uniform(50, 140), 5)
            fill(c, WHITE, alpha=0.7)


def garden():
    with out.picture("picture/tingyuan_bg.jpg", 1400, 1700) as c:
        for top, height, paint in ((0, 430, "#bfe4ff"), (430, 260, "#d3edff"), (690, 1010, "#a9dc9a")):
            box(c, 0, top, 1400, height)
            fill(c, paint)
        for x, y in ((150, 300), (520, 210), (820, 110), (940, 310), (1250, 200), (110, 530), (1290, 510)):
            for dx, dy, radius in ((-50, 8, 30), (0, -8, 44), (52, 8, 32)):
                disc(c, x + dx, y + dy, radius)
            fill(c, WHITE)
        for a in range(0, 18, 2):
            for b in range(0, 18, 2):
                shape(c, ground(a, b), ground(a + 2, b), ground(a + 2, b + 2), ground(a, b + 2))
                fill(c, "#c3e8ab" if (a + b) % 4 else "#b9e3a1")
        for a, b in [(0.7, 6.5), (2, 6.5), (6.5, 0.7), (6.5, 2), (14.5, 0.7), (14.5, 2)] + [(i, 2) for i in (3.4, 5, 8, 9.6, 11.2, 12.8)] + [(2, 3.4), (2, 5)]:
            disc(c, *ground(a, b), 24, 12)
            fill(c, "#f3ead9", "#d9ccb5", 2)
        face, spot = wall(c, (0, 0), (0, 18), "#fff1e2")
        doorway(c, face, spot, 6 / 18, WOOD, "回家")
        for middle in (0.13, 0.56, 0.85):
            window(c, face, middle)
        face, spot = wall(c, (0, 0), (18, 0), "#ffe7d6")
        doorway(c, face, spot, 3.2 / 18, "#b9d8c2", "")
        doorway(c, face, spot, 14.5 / 18, "#c9b4ee", "")
        window(c, face, 0.5)
        for edge in (lambda i: (18, i), lambda i: (i, 18)):
            lines(c, ground(*edge(0), 22), ground(*edge(18), 22))
            stroke(c, LINEN, 7)
            for i in range(25):
                x, y = ground(*edge(i * 0.75))
                box(c, x - 6, y - 42, 12, 44, 5)
                fill(c, WHITE, "#d9ccb5", 1.5)
        for _ in range(110):
            x, y = random.uniform(20, 1380), random.uniform(1030, 1680)
            if y > 1320 - abs(x - 698) / 2:
                with placed(c, x, y, 0.36):
                    random.choice((daisy, rose, sunflower))(c)
    for number, height in ((1, 300), (2, 380), (3, 380)):  # never seen: they take the taps on the doors
        with out.picture(f"picture/tingyuan_room{number}.jpg", 90, height) as c:
            box(c, 0, 0, 90, height)
            fill(c, WOOD)
    tree("picture/tingyuan_room4.png", "mint")
    with out.picture("picture/tingyuan_room5.png", 60, 350) as c:
        lines(c, (30, 0), (30, 24))
        stroke(c, darker(WOOD), 3)
        disc(c, 30, 52, 24, 29)
        fill(c, "sun", darker("sun"), 2)
    tree("picture/tingyuan_room6.png", "rose")


def controls():
    out.icon("ui/iconUI/iconUI_neighborNear.png", "好友", "sky", people)
    out.icon("ui/iconUI/iconUI_randomView.png", "逛逛", "lilac", magnifier)
    out.badge("ui/btnTagUI/btn_clickOpen.png", "点击开垦", "amber", 100, 32)
    out.badge("ui/btnTagUI/tag_freeToday.png", "免费", "berry", 56, 26)
    out.panel("ui/homeUI/homeUI_newUnknownBoard.png", 640, 220)
    with out.picture("ui/homeUI/homeUI_arrowUp.png", 110, 48) as c:
        pill(c, 2, 4, 106, 40)
        fill(c, "rose", WHITE, 3)
        lines(c, (42, 30), (55, 17), (68, 30))
        stroke(c, WHITE, 5)


# --- The flower house

def armature(name, displays, movements):
    """One bone; a movement is its length and its keys."""
    figure = {"name": name, "bones": [{"name": "all", "displays": displays}],
              "movements": [{"name": key, "frames": frames, "loop": True, "bones": {"all": keys}} for key, (frames, keys) in movements.items()]}
    (out.path / f"animation/flowers/{name}.ExportJson").write_text(json.dumps({"armatures": [figure]}) + "\n")


def swinging(frames, display, **middle):
    return frames, [{"frame": 0, "display": display}, {"frame": frames // 2, **middle}, {"frame": frames}]


def potted(name, blossoms):
    with out.picture(f"animation/flowers/{name}.png", 260, 290) as c:
        for blossom, height, size, lean in blossoms:
            plant(c, blossom, 130 + lean / 5, 222, height, size, lean)
        shape(c, (82, 226), (178, 226), (165, 287), (95, 287))
        box(c, 74, 212, 112, 22, 8)
        fill(c, "#eba483", darker("#eba483"), 2)
        if not blossoms:
            symbol(c, padlock, None, 130, 150, 90, "plain")
    return f"{name}.png"


def flower_house():
    with out.picture("ui/homeUI/homeUI_greenhouse.png", 530, 420) as c:
        box(c, 2, 2, 526, 416, 60)
        fill(c, ("#dff3ff", "#effbe9"), PINK, 3)
        for start, end in (((177, 5), (177, 415)), ((353, 5), (353, 415)), ((5, 150), (525, 150))):
            lines(c, start, end)
        stroke(c, WHITE, 5)
        pill(c, 110, 396, 310, 16)
        fill(c, WOOD, darker(WOOD), 2)
    locked = potted("locked", [])
    for number, blossom in enumerate((rose, tulip, sunflower, lavender, bluebell), 1):
        name = f"houseFlower{number}"
        young = potted(f"{name}_young", [(bud, 70, 1.1, -50), (bud, 76, 1.1, 50), (blossom, 115, 1.1, 0)])
        grown = potted(f"{name}_grown", [(blossom, 150, 1.6, 0), (blossom, 90, 1.5, -70), (blossom, 90, 1.5, 70)])
        armature(name, [young, grown, locked],
                 {"daiji": swinging(160, 0, scaleY=1.015), "chengshu": swinging(90, 1, scale=1.03), "suoding": swinging(60, 2)})
    for number, (paint, sign, marks) in enumerate((("rose", flower, None), ("amber", gift, ribbon), ("sky", a_star, None)), 1):
        name = f"houseBall{number}"
        for look, colours in (("dull", "plain"), ("ripe", paint)):
            out.icon(f"animation/flowers/{name}_{look}.png", "", colours, sign, marks)
        armature(name, [f"{name}_dull.png", f"{name}_ripe.png"],
                 {"idle": swinging(140, 0, y=6), "click": swinging(50, 1, scale=1.15), "clicked": swinging(24, 1, scale=1.5, opacity=0.3),
                  "unclick": swinging(20, 0, rotation=20)})


for draw in (pots_and_flowers, garden, controls, flower_house):
    draw()
