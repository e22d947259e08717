"""The hub's rooms and buttons, and those of the photo mode."""
import math

import cairo

from draw import *

out = Folder("hub")


# --- Rooms. Half their size in the file; the figure stands at (422, 943) and the screen shows at most x 180…790, all of y.

WIDTH, HEIGHT, FLOOR = 900, 1150, 842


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
    save_png(surface, out.path / f"picture/{name}.png")
    return surface


# --- Buttons

BUTTONS = {  # name: the word below, sweet, picture, lines on it
    "dailyIcon": ("每日", "sun", page, ticks), "bagIcon": ("背包", "mint", bag, strap), "activityIcon": ("活动", "rose", a_star, None),
    "firstIcon": ("首充", "rose", gift, ribbon), "checkIcon": ("签到", "sun", page, ticks),
    "clothesIcon": ("换装", "rose", dress, belt), "sirIcon": ("管家", "lilac", bow_tie, None), "homeIcon": ("我的家", "sun", house, door),
    "actIcon": ("故事", "rose", book, middle), "takeParty": ("串门", "mint", people, None), "chatIcon": ("聊天", "sky", bubble, None),
    "publicBTN": ("小镇", "sky", town, None), "plantIcon": ("庭院", "mint", flower, None), "shopIcon": ("商店", "sky", stall, None),
    "socialIcon": ("社交", "lilac", people, None), "friendIcon": ("好友", "mint", people, None), "mailIcon": ("邮件", "sky", letter, envelope),
    "achieveIcon": ("图鉴", "sun", book, middle), "likeIcon": ("邻居", "mint", house, door), "cpTXTIcon": ("情侣", "rose", a_heart, None),
    "arenaIcon": ("竞技", "lilac", swords, None), "skillIcon": ("技能", "sky", lambda c: star(c, 42, 38, 26, 4), None), "rankIcon": ("排行", "sun", cup, None),
    "clothShopIcon": ("服装店", "rose", dress, belt), "furnitureShopIcon": ("家具店", "sun", house, door), "mallIcon": ("商店", "sky", stall, None),
    "coupleShopIcon": ("情侣店", "rose", a_heart, None), "eggIcon": ("扭蛋", "lilac", gift, ribbon),
    "photoIcon": ("拍照", "lilac", camera, lens),
}


def ring():
    """The half disc that opens at the right edge, and the tab that opens it."""
    for name, x in (("banyuandi", 0), ("banyuandiReverse", 200)):
        surface, c = canvas(200, 400)
        disc(c, x, 200, 196)
        fill(c, "#fff1f5", "#ffffff", 6, 0.92)
        disc(c, x, 200, 92)
        fill(c, "#ffd3de")
        save_png(surface, out.path / f"ui/mainUI/mainUI_{name}.png")
    surface, c = canvas(56, 110)
    box(c, 3, 3, 80, 104, 26)
    gradient(c, 0, 110, (0, SWEETS["rose"][0]), (1, SWEETS["rose"][1]))
    c.fill_preserve()
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(5)
    c.stroke()
    save_png(surface, out.path / "ui/mainUI/mainUI_leftOutBG.png")
    surface, c = canvas(24, 30)
    shape(c, (20, 3), (4, 15), (20, 27))
    fill(c, "#ffffff", "#ffffff", 3)
    save_png(surface, out.path / "ui/mainUI/mainUI_arrows.png")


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
    save_png(surface, out.path / f"ui/photo/{path}.png")


def thumbnail(c, picture):
    c.scale(0.09, 0.09)
    c.set_source_surface(picture, -650, -600)
    c.paint()


def photo(rooms):
    for i, mood in enumerate(MOODS, 1):
        card(f"photoUI_DZ{i}", lambda c: face(c, mood, False))
        card(f"photoUI_DZM{i}", lambda c: face(c, mood, True))
    for i, picture in enumerate(rooms, 1):
        card(f"photoUI_PBG{i}", lambda c: thumbnail(c, picture))
    out.tab("ui/photo/photoUI_DZ.png", "动作", True, 110, 44)
    out.tab("ui/photo/photoUI_BQwork.png", "动作", False, 110, 44)
    out.tab("ui/photo/photoUI_BG.png", "背景", True, 110, 44)
    out.tab("ui/photo/photoUI_DZwork.png", "背景", False, 110, 44)
    out.icon("ui/photo/photoUI_paizhao.png", "拍照", "rose", camera, lens, 1.25)
    out.icon("ui/photo/photoUI_luxiang.png", "录像", "sky", lambda c: shape(c, (30, 18), (62, 39), (30, 60)))
    out.icon("ui/photo/photoUI_hezhao.png", "合照", "mint", people)
    for i, (word, paint, sign, marks) in enumerate((("好友", "mint", people, None), ("动态", "rose", a_star, None),
                                                       ("邮件", "sky", letter, envelope), ("聊天", "lilac", bubble, None)), 1):
        out.icon(f"ui/photo/photoShare_{i}.png", word, paint, sign, marks)

    surface, c = canvas(90, 90)  # stretched by its middle
    box(c, 0, 3, 90, 110, 28)
    fill(c, "#fff3f6", "#f79db5", 5)
    save_png(surface, out.path / "ui/photo/photoUI_BGframe.png")
    surface, c = canvas(120, 120)
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    box(c, 0, 0, 120, 120)
    box(c, 14, 14, 92, 92, 16)
    fill(c, "#fffaf4")
    box(c, 14, 14, 92, 92, 16)
    c.set_source_rgb(*rgb("#f79db5"))
    c.set_line_width(3)
    c.stroke()
    save_png(surface, out.path / "ui/photo/photoUI_frame.png")
    surface, c = canvas(3, 80)
    box(c, 0, 0, 3, 80)
    fill(c, "#ffd3de")
    save_png(surface, out.path / "ui/photo/photoUI_jiange.png")


rooms = [room("bg_fittingRoom_1", "#ffeef2", "#ffe6ec", "#a9d4ff", "#ffc2d1", "#f3d3b5", "#f2d9c0", "#ffcad8", "#d99aa8"),
         room("bg_fittingRoom_2", "#eaf5fb", "#e1f0f9", "#bfe0ff", "#bcd9f5", "#e9dcc6", "#e8dccb", "#cfe4f7", "#8fb0cc"),
         room("bg_fittingRoom", "#f4eefb", "#ede4f8", "#7f86c9", "#d8c6f2", "#dccbb8", "#ddcfc4", "#e2d3f7", "#a78fc4")]
for name, (word, paint, sign, marks) in BUTTONS.items():
    out.icon(f"ui/mainUI/mainUI_{name}.png", word, paint, sign, marks, 1.3 if name == "actIcon" else 1)
ring()
photo(rooms)
