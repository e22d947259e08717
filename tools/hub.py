#!/usr/bin/python3
"""Draws the hub's rooms and buttons, and those of the photo mode: python3 tools/hub.py

Needs Debian's python3-cairo and fonts-wqy-microhei.
"""
import math

import cairo

from figures import CONTENT, rgb, save_png
from login import gradient, text, write_plate

INK = "#b06a7c"


def canvas(width, height, scale=1):
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, int(width * scale), int(height * scale))
    c = cairo.Context(surface)
    c.scale(scale, scale)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    return surface, c


def fill(c, color, edge=None, line=3, alpha=1):
    c.set_source_rgba(*rgb(color), alpha)
    if edge:
        c.fill_preserve()
        c.set_source_rgb(*rgb(edge))
        c.set_line_width(line)
        c.stroke()
    else:
        c.fill()


def box(c, x, y, width, height, radius=0):
    if not radius:
        return c.rectangle(x, y, width, height)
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


def shape(c, *points):
    for point in points:
        c.line_to(*point)
    c.close_path()


def star(c, x, y, radius, points=5):
    shape(c, *((x + r * math.sin(i * math.pi / points), y - r * math.cos(i * math.pi / points))
               for i in range(2 * points) for r in ((radius, radius * 0.48)[i % 2],)))


def heart(c, x, y, size):
    c.move_to(x, y + size)
    c.curve_to(x - size * 1.7, y - size * 0.1, x - size * 0.8, y - size * 1.3, x, y - size * 0.4)
    c.curve_to(x + size * 0.8, y - size * 1.3, x + size * 1.7, y - size * 0.1, x, y + size)
    c.close_path()


# --- Rooms. Half their size in the file; the figure stands at (422, 943) and the screen shows at most x 180…790, all of y.

WIDTH, HEIGHT, FLOOR = 880, 1150, 842


def window(c, sky, curtain, shade):
    left, top, width, height = 500, 250, 250, 400
    c.save()
    box(c, left, top, width, height, 100)
    gradient(c, top, top + height, (0, sky), (1, "#fff4e6"))
    c.fill_preserve()
    c.clip()
    for x, y, r in ((560, 370, 22), (588, 360, 30), (618, 372, 22), (690, 430, 18), (712, 424, 24)):
        disc(c, x, y, r)
        fill(c, "#ffffff", alpha=0.8)
    for x, y, r, color in ((540, 700, 130, "#bfe3b4"), (710, 720, 140, "#a6d6a8")):
        disc(c, x, y, r)
        fill(c, color)
    c.restore()
    box(c, left, top, width, height, 100)
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(14)
    c.stroke()
    for a, b in (((625, 250), (625, 650)), ((500, 450), (750, 450))):
        c.move_to(*a)
        c.line_to(*b)
        c.set_line_width(8)
        c.stroke()
    box(c, left - 26, top + height, width + 52, 18, 8)
    fill(c, "#ffffff", shade, 2)
    for side in (-1, 1):
        x = 625 + side * 165
        c.move_to(x + side * 22, 205)
        c.line_to(x - side * 80, 205)
        c.curve_to(x - side * 70, 380, x - side * 20, 440, x - side * 4, 520)
        c.curve_to(x - side * 26, 600, x - side * 24, 700, x - side * 30, 800)
        c.line_to(x + side * 22, 800)
        c.close_path()
        fill(c, curtain, shade, 2)
        for fold in (0, 14):
            c.move_to(x - side * (40 - fold), 215)
            c.curve_to(x - side * (30 - fold), 400, x + side * 2, 440, x + side * (4 + fold / 3), 515)
            c.stroke()
        box(c, x - 14 if side < 0 else x - 22, 508, 36, 16, 8)
        fill(c, "#fff2c9", shade, 2)
    box(c, 430, 192, 390, 18, 9)
    fill(c, "#fff2c9", shade, 2)


def wardrobe(c, wood, shade):
    box(c, 150, 330, 180, 520, 16)
    fill(c, wood, shade, 3)
    box(c, 166, 350, 148, 440, 10)
    fill(c, "#fff9f2", shade, 2)
    c.move_to(172, 378)
    c.line_to(308, 378)
    c.set_line_width(5)
    c.stroke()
    for i, color in enumerate(("#ffb3c6", "#bfd8ff", "#ffe0a3", "#cdeac0", "#dcc6f5")):
        x = 180 + i * 25
        shape(c, (x + 6, 384), (x + 16, 384), (x + 22, 420), (x + 26, 560 + 30 * (i % 2)), (x - 4, 560 + 30 * (i % 2)), (x, 420))
        fill(c, color, shade, 1.5)
    for x, color in ((182, "#f7a3b8"), (226, "#ffd98a"), (270, "#a9c8f2")):
        box(c, x, 742, 36, 40, 6)
        fill(c, color, shade, 1.5)


def room(name, wall, stripe, sky, curtain, wood, boards, rug, shade):
    surface, c = canvas(WIDTH, HEIGHT, 2)
    c.set_source_rgb(*rgb(wall))
    c.paint()
    for x in range(0, WIDTH, 80):
        box(c, x, 0, 40, FLOOR)
        fill(c, stripe)
    window(c, sky, curtain, shade)
    # The floor's boards run towards the viewer.
    box(c, 0, FLOOR, WIDTH, HEIGHT - FLOOR)
    fill(c, boards)
    c.set_source_rgba(*rgb(shade), 0.35)
    c.set_line_width(2)
    for i in range(-14, 15):
        c.move_to(440 + i * 50, FLOOR)
        c.line_to(440 + i * 105, HEIGHT)
        c.stroke()
    box(c, -5, FLOOR - 30, WIDTH + 10, 30)
    fill(c, "#ffffff", shade, 2)
    wardrobe(c, wood, shade)
    for inset, color in ((0, rug), (16, "#fffaf4"), (26, rug)):
        disc(c, 440, 962, 250 - inset, 74 - inset * 0.6)
        fill(c, color, shade if not inset else None, 2)
    # A plant
    for angle in range(-70, 71, 28):
        c.save()
        c.translate(770, 850)
        c.rotate(math.radians(angle))
        disc(c, 0, -70, 17, 62)
        fill(c, "#9fd3a0", "#6fae7d", 2)
        c.restore()
    shape(c, (730, 840), (810, 840), (798, 925), (742, 925))
    fill(c, "#ffffff", shade, 3)
    heart(c, 770, 878, 12)
    fill(c, curtain)
    save_png(surface, CONTENT / f"picture/{name}.png")
    return surface


# --- Buttons: a sweet with a picture on it and its name below

SWEETS = {"rose": ("#ffb9ca", "#f07f9e"), "sky": ("#b5dcff", "#6fabe8"), "mint": ("#bfeccd", "#6cc493"), "sun": ("#ffe3a1", "#f5b04c"),
          "lilac": ("#dccbfa", "#a487dc")}


def dress(c):
    shape(c, (33, 18), (38, 23), (46, 23), (51, 18), (55, 30), (49, 35), (62, 60), (22, 60), (35, 35), (29, 30))


def house(c):
    shape(c, (42, 14), (68, 38), (60, 38), (60, 60), (24, 60), (24, 38), (16, 38))


def bubble(c):
    disc(c, 42, 35, 25, 19)
    c.new_sub_path()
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
    c.new_sub_path()
    shape(c, (64, 14), (56, 16), (22, 52), (30, 60), (64, 22))


def stall(c):
    shape(c, (20, 18), (64, 18), (70, 34), (14, 34))
    c.new_sub_path()
    box(c, 20, 36, 44, 25)


def town(c):
    box(c, 15, 32, 17, 29)
    box(c, 34, 15, 17, 46)
    box(c, 53, 26, 17, 35)


def camera(c):
    box(c, 33, 17, 18, 12, 4)
    c.new_sub_path()
    box(c, 16, 25, 52, 35, 8)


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


BUTTONS = {  # name: the word below, sweet, picture, lines on it
    "dailyIcon": ("每日", "sun", page, ticks), "bagIcon": ("背包", "mint", bag, strap), "activityIcon": ("活动", "rose", lambda c: star(c, 42, 40, 27), None),
    "firstIcon": ("首充", "rose", gift, ribbon), "checkIcon": ("签到", "sun", page, ticks),
    "clothesIcon": ("换装", "rose", dress, belt), "sirIcon": ("管家", "lilac", bow_tie, None), "homeIcon": ("我的家", "sun", house, door),
    "actIcon": ("故事", "rose", book, middle), "takeParty": ("串门", "mint", people, None), "chatIcon": ("聊天", "sky", bubble, None),
    "publicBTN": ("小镇", "sky", town, None), "plantIcon": ("庭院", "mint", flower, None), "shopIcon": ("商店", "sky", stall, None),
    "socialIcon": ("社交", "lilac", people, None), "friendIcon": ("好友", "mint", people, None), "mailIcon": ("邮件", "sky", letter, envelope),
    "achieveIcon": ("图鉴", "sun", book, middle), "likeIcon": ("邻居", "mint", house, door), "cpTXTIcon": ("情侣", "rose", lambda c: heart(c, 42, 38, 19), None),
    "arenaIcon": ("竞技", "lilac", swords, None), "skillIcon": ("技能", "sky", lambda c: star(c, 42, 38, 26, 4), None), "rankIcon": ("排行", "sun", cup, None),
    "photoIcon": ("拍照", "lilac", camera, lens),
}


def button(path, word, sweet, picture, lines=None, scale=1):
    surface, c = canvas(80, 96, scale)
    c.translate(-2, 0)
    top, bottom = SWEETS[sweet]
    disc(c, 42, 40, 38)
    fill(c, "#ffffff")
    disc(c, 42, 40, 34)
    gradient(c, 4, 76, (0, top), (1, bottom))
    c.fill()
    disc(c, 42, 22, 24, 13)
    fill(c, "#ffffff", alpha=0.25)
    c.save()
    c.translate(42, 37)
    c.scale(0.8, 0.8)
    c.translate(-42, -38)
    picture(c)
    fill(c, "#fffdf8", INK, 2.5)
    if lines:
        lines(c)
        c.set_line_width(3)
        c.stroke()
    c.restore()
    text(c, word, 20, 42, 82, "#ffffff", "#a45a70")
    save_png(surface, CONTENT / f"ui/{path}.png")


def ring():
    """The half disc that opens at the right edge, and the tab that opens it."""
    for name, x in (("banyuandi", 0), ("banyuandiReverse", 200)):
        surface, c = canvas(200, 400)
        disc(c, x, 200, 196)
        fill(c, "#fff1f5", "#ffffff", 6, 0.92)
        disc(c, x, 200, 92)
        fill(c, "#ffd3de")
        save_png(surface, CONTENT / f"ui/mainUI/mainUI_{name}.png")
    surface, c = canvas(56, 110)
    box(c, 3, 3, 80, 104, 26)
    gradient(c, 0, 110, (0, SWEETS["rose"][0]), (1, SWEETS["rose"][1]))
    c.fill_preserve()
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(5)
    c.stroke()
    save_png(surface, CONTENT / "ui/mainUI/mainUI_leftOutBG.png")
    surface, c = canvas(24, 30)
    shape(c, (20, 3), (4, 15), (20, 27))
    fill(c, "#ffffff", "#ffffff", 3)
    save_png(surface, CONTENT / "ui/mainUI/mainUI_arrows.png")


# --- The bar

def bar():
    surface, c = canvas(640, 95)
    c.rectangle(0, 0, 640, 52)
    gradient(c, 0, 52, (0, "#ffc4d3"), (1, "#f79db5"))
    c.fill()
    c.rectangle(0, 52, 640, 4)
    fill(c, "#ffffff")
    disc(c, 42, 42, 47)
    fill(c, "#ffffff")
    disc(c, 42, 42, 42)
    fill(c, "#ffe6ee")
    save_png(surface, CONTENT / "ui/commonUI/commonUI_top1.png")


def coin(name, top, bottom, draw):
    surface, c = canvas(36, 36)
    draw(c)
    gradient(c, 2, 34, (0, top), (1, bottom))
    c.fill_preserve()
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(2.5)
    c.stroke()
    save_png(surface, CONTENT / f"ui/commonUI/commonUI_{name}.png")


def marks():
    for level in range(6):
        write_plate(f"ui/vipUI/vip_logo{level}.png", 74, 30, f"VIP {level}", "#ffe3a1", "#f5a54c")
    coin("power", "#ffd98a", "#f08f5a", lambda c: shape(c, (21, 2), (7, 20), (16, 20), (13, 34), (29, 14), (19, 14)))
    coin("gold", "#ffe9a0", "#f3b23f", lambda c: disc(c, 18, 18, 15))
    coin("diamond", "#c9f0ff", "#5fb4ec", lambda c: shape(c, (10, 5), (26, 5), (34, 14), (18, 33), (2, 14)))
    surface, c = canvas(30, 30)
    disc(c, 15, 15, 13)
    gradient(c, 2, 28, (0, "#d2f5c4"), (1, "#74c476"))
    c.fill()
    for width, height in ((16, 5), (5, 16)):
        box(c, 15 - width / 2, 15 - height / 2, width, height, 2)
        fill(c, "#ffffff")
    save_png(surface, CONTENT / "ui/commonUI/commonUI_plus2.png")
    surface, c = canvas(26, 26)
    disc(c, 13, 13, 11)
    fill(c, "#ff4d5e", "#ffffff", 3)
    save_png(surface, CONTENT / "ui/commonUI/commonUI_redPoint.png")


# --- Photo mode

MOODS = ("smile", "sad", "wow", "tired", "grin", "happy", "worried")


def face(c, mood, boy):
    hair, skin = ("#5b5470", "#fde4d3") if boy else ("#8a5a3c", "#fde4d3")
    if not boy:
        box(c, 24, 40, 52, 42, 14)
        fill(c, hair)
    disc(c, 50, 50, 27)
    fill(c, skin, INK, 2)
    c.arc(50, 48, 28, math.pi * 1.03, math.pi * 1.97)
    c.curve_to(66, 34, 54, 36, 50, 30)
    c.curve_to(44, 40, 32, 38, 22, 46)
    c.close_path()
    fill(c, hair)
    c.set_line_width(3)
    for side in (-1, 1):
        c.set_source_rgb(*rgb("#5a4152"))
        x = 50 + side * 11
        if mood in ("happy", "grin"):
            c.arc(x, 55, 5, math.pi, 0)
        elif mood == "tired":
            c.move_to(x - 5, 53)
            c.line_to(x + 5, 53)
        else:
            disc(c, x, 52, 2.5, 4.5 if mood == "wow" else 3.5)
        c.stroke()
        if mood in ("sad", "worried"):
            c.move_to(x - 5, 44 + side * 2)
            c.line_to(x + 5, 44 - side * 2) if mood == "sad" else c.line_to(x + 5, 44 + side * 2)
            c.stroke()
        disc(c, 50 + side * 18, 61, 5, 3)
        fill(c, "#f9a8b4", alpha=0.7)
    c.set_source_rgb(*rgb("#b5485c"))
    if mood == "wow":
        disc(c, 50, 66, 4, 5)
    elif mood in ("sad", "worried"):
        c.arc(50, 71, 6, math.pi * 1.15, math.pi * 1.85)
    elif mood == "tired":
        c.move_to(45, 66)
        c.line_to(55, 66)
    else:
        c.arc(50, 60, 7, math.pi * 0.1, math.pi * 0.9)
        if mood == "grin":
            c.close_path()
            c.fill_preserve()
    c.stroke()


def card(path, draw):
    surface, c = canvas(100, 100)
    box(c, 4, 4, 92, 92, 18)
    fill(c, "#fff6ee")
    c.save()
    box(c, 4, 4, 92, 92, 18)
    c.clip()
    draw(c)
    c.restore()
    box(c, 4, 4, 92, 92, 18)
    c.set_source_rgb(*rgb("#f79db5"))
    c.set_line_width(4)
    c.stroke()
    save_png(surface, CONTENT / f"ui/photo/{path}.png")


def thumbnail(c, picture):
    c.scale(0.09, 0.09)
    c.set_source_surface(picture, -650, -600)
    c.paint()


def tab(name, word, chosen):
    surface, c = canvas(110, 44)
    box(c, 3, 3, 104, 38, 19)
    top, bottom = SWEETS["rose"] if chosen else ("#fff4f7", "#ffe3ea")
    gradient(c, 0, 44, (0, top), (1, bottom))
    c.fill()
    text(c, word, 20, 55, 22, "#ffffff" if chosen else "#c8607f", "#c8607f" if chosen else None)
    save_png(surface, CONTENT / f"ui/photo/photoUI_{name}.png")


def photo(rooms):
    for i, mood in enumerate(MOODS, 1):
        card(f"photoUI_DZ{i}", lambda c: face(c, mood, False))
        card(f"photoUI_DZM{i}", lambda c: face(c, mood, True))
    for i, picture in enumerate(rooms, 1):
        card(f"photoUI_PBG{i}", lambda c: thumbnail(c, picture))
    tab("DZ", "动作", True)
    tab("BQwork", "动作", False)
    tab("BG", "背景", True)
    tab("DZwork", "背景", False)
    button("photo/photoUI_paizhao", "拍照", "rose", camera, lens, 1.25)
    button("photo/photoUI_luxiang", "录像", "sky", lambda c: shape(c, (30, 18), (62, 39), (30, 60)))
    button("photo/photoUI_hezhao", "合照", "mint", people)
    for i, (word, sweet, picture, lines) in enumerate((("好友", "mint", people, None), ("动态", "rose", lambda c: star(c, 42, 40, 27), None),
                                                       ("邮件", "sky", letter, envelope), ("聊天", "lilac", bubble, None)), 1):
        button(f"photo/photoShare_{i}", word, sweet, picture, lines)

    surface, c = canvas(90, 90)  # stretched by its middle
    box(c, 0, 3, 90, 110, 28)
    fill(c, "#fff3f6", "#f79db5", 5)
    save_png(surface, CONTENT / "ui/photo/photoUI_BGframe.png")
    surface, c = canvas(120, 120)
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    box(c, 0, 0, 120, 120)
    box(c, 14, 14, 92, 92, 16)
    fill(c, "#fffaf4")
    box(c, 14, 14, 92, 92, 16)
    c.set_source_rgb(*rgb("#f79db5"))
    c.set_line_width(3)
    c.stroke()
    save_png(surface, CONTENT / "ui/photo/photoUI_frame.png")
    surface, c = canvas(3, 80)
    box(c, 0, 0, 3, 80)
    fill(c, "#ffd3de")
    save_png(surface, CONTENT / "ui/photo/photoUI_jiange.png")
    surface, c = canvas(90, 64)
    box(c, -40, 4, 124, 56, 28)
    gradient(c, 0, 64, (0, SWEETS["rose"][0]), (1, SWEETS["rose"][1]))
    c.fill_preserve()
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(5)
    c.stroke()
    shape(c, (18, 32), (38, 16), (38, 26), (60, 26), (60, 38), (38, 38), (38, 48))
    fill(c, "#ffffff")
    save_png(surface, CONTENT / "ui/iconUI/iconUI_backStepIcon.png")


if __name__ == "__main__":
    for folder in ("picture", "ui/mainUI", "ui/commonUI", "ui/photo", "ui/iconUI", "ui/vipUI"):
        (CONTENT / folder).mkdir(parents=True, exist_ok=True)
    rooms = [room("bg_fittingRoom_1", "#ffeef2", "#ffe6ec", "#a9d4ff", "#ffc2d1", "#f3d3b5", "#f2d9c0", "#ffcad8", "#d99aa8"),
             room("bg_fittingRoom_2", "#eaf5fb", "#e1f0f9", "#bfe0ff", "#bcd9f5", "#e9dcc6", "#e8dccb", "#cfe4f7", "#8fb0cc"),
             room("bg_fittingRoom", "#f4eefb", "#ede4f8", "#7f86c9", "#d8c6f2", "#dccbb8", "#ddcfc4", "#e2d3f7", "#a78fc4")]
    for name, (word, sweet, picture, lines) in BUTTONS.items():
        button(f"mainUI/mainUI_{name}", word, sweet, picture, lines, 1.3 if name == "actIcon" else 1)
    ring()
    bar()
    marks()
    photo(rooms)
