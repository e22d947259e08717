"""The login screen with its princess, who wears what tools/clothes.py draws, and the covers of the update."""
import json
import math

import cairo

from draw import *
from sheets import compact, write_json

out = Folder("login")
FIGURES, FOLDER = Folder().path / "character", out.path / "character"
WIDTH, HEIGHT, SCALE = 320, 760, 2  # soft enough to be drawn at half its size; as high as the tallest screens show
OUTFIT = (200005, 201668, 200662)   # hair, ball gown, shoes


def hill(c, top, swing, color, darker):
    c.move_to(0, HEIGHT)
    for x in range(0, WIDTH + 8, 8):
        c.line_to(x, top - swing * math.sin(x / WIDTH * math.pi * 1.7 + top))
    c.line_to(WIDTH, HEIGHT)
    gradient(c, top - 30, top + 140, (0, color), (1, darker))
    c.fill()


def castle(c, x, ground):
    for offset, width, height in ((-46, 20, 92), (-22, 16, 130), (0, 26, 168), (26, 16, 118), (46, 20, 84)):
        left, top = x + offset - width / 2, ground - height
        gradient(c, top, ground, (0, "#fff6fb"), (1, "#f3c9dd"))
        c.rectangle(left, top, width, height + 40)
        c.fill()
        c.move_to(left - 4, top)
        c.line_to(x + offset, top - width * 1.5)
        c.line_to(left + width + 4, top)
        c.set_source_rgb(*rgb("#e58fb1"))
        c.fill()


def background():
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, WIDTH, HEIGHT)
    c = cairo.Context(surface)
    c.translate(0, (HEIGHT - 700) / 2)
    gradient(c, 0, 340, (0, "#5a6fc0"), (0.45, "#7f86d0"), (0.8, "#ffd0e0"), (1, "#fff3dc"))  # dark where the pale version stands
    c.paint()
    for x, y in ((24, 40), (70, 96), (130, 24), (196, 60), (286, 30), (36, 150), (110, 190), (300, 176), (180, 200)):
        star(c, x, y, 3 + x % 3, 4)
        fill(c, "#fff6d8", alpha=0.8)
    for x, y, r in ((34, 262, 15), (54, 254, 22), (78, 263, 14)):
        disc(c, x, y, r)
    fill(c, WHITE, alpha=0.6)
    with placed(c, 250, 330, 0.62):
        castle(c, 0, 0)
    hill(c, 326, 8, "#cfe8bf", "#a9d3a6")
    hill(c, 470, 12, "#b9dfae", "#8ec594")
    for y in range(334, HEIGHT):  # the path to the castle
        way = y - 334
        half, middle = 5 + way * 0.3, 160 + 90 * math.exp(-way / 45)
        c.rectangle(middle - half, y, 2 * half, 1.5)
    c.set_source_rgb(*rgb("#fbeedb"))
    c.fill()
    return surface


def write_background():
    save_png(background(), FOLDER / "beijidonghua/garden.png")
    (FOLDER / "beijidonghua.atlas").write_text(
        f"\nbeijidonghua/garden.png\nsize: {WIDTH},{HEIGHT}\nformat: RGBA8888\nfilter: Linear,Linear\nrepeat: none\ngarden\n  rotate: false\n"
        f"  xy: 0, 0\n  size: {WIDTH}, {HEIGHT}\n  orig: {WIDTH}, {HEIGHT}\n  offset: 0, 0\n  index: -1\n")
    (FOLDER / "beijidonghua.json").write_text(compact({
        "bones": [{"name": "root"}, {"name": "garden", "parent": "root", "x": 320, "y": 568}],
        "slots": [{"name": "garden", "bone": "garden", "attachment": "garden"}],
        "skins": {"default": {"garden": {"garden": {"width": WIDTH * SCALE, "height": HEIGHT * SCALE}}}},
        "animations": {"dlbj": {"bones": {"garden": {"translate": [{"time": 0, "x": 0, "y": 0}]}}}}}) + "\n")


def write_princess():
    """The girl with clothes on from the start, and with nothing else to wear."""
    girl = json.loads((FIGURES / "fernkinnv.json").read_text())
    skin = {}
    for slot in girl["slots"]:
        choices = girl["skins"]["default"].get(slot["name"], {})
        worn = next((f"{item}-{slot['name']}" for item in OUTFIT if f"{item}-{slot['name']}" in choices), slot.get("attachment"))
        if worn and not worn.startswith("homedress"):
            slot["attachment"] = worn
            entry = choices[worn]
            skin[slot["name"]] = {worn: {**entry, "path": "../fernkinnv/" + entry.get("path", worn)}}
        else:
            slot.pop("attachment", None)
    # She stands above the login's buttons on every shape.
    root, *limbs = girl["bones"]
    bones = [{"name": "stand", "y": 320, "scaleX": 0.75, "scaleY": 0.75}, {**root, "parent": "stand"}, *limbs]
    write_json(FOLDER / "princess.json", {
        "bones": bones, "slots": [slot for slot in girl["slots"] if "attachment" in slot], "skins": {"default": skin},
        "animations": {"dengludaiji": girl["animations"]["daiji1"]}})
    # A folder of her own, from which the paths lead to the girl's.
    shadow = FOLDER / "princess/shadowDown.png"
    shadow.parent.mkdir(exist_ok=True)
    shadow.write_bytes((FIGURES / "fernkinnv/shadowDown.png").read_bytes())
    (FOLDER / "princess.atlas").write_text((FIGURES / "fernkinnv.atlas").read_text().replace("fernkinnv/", "princess/"))


def write_cover(name, height):
    """The login screen's garden, as far as this shape shows it."""
    with out.picture(name, 640, height) as c:
        with placed(c, 0, 0, SCALE):
            c.set_source_surface(background(), 0, (height / SCALE - HEIGHT) / 2)
            c.get_source().set_extend(cairo.EXTEND_PAD)  # else the sides are half transparent
            c.paint()
        text(c, "Sprigalla", 92, 320, height * 0.16, "#fffaf0", "#d9657f")


write_background()
write_princess()
write_cover("cover16x9.png", 1136)
write_cover("cover4x3.png", 853)
with out.picture("picture/title_login.png", 520, 160) as c:
    text(c, "Sprigalla", 92, 260, 80, "#fffaf0", "#d9657f")
out.button("ui/createUI/loginUI_enter2.png", "进入游戏", width=280, height=92)
out.button("ui/createUI/loginUI_createC2.png", "创建角色", width=280, height=92)
out.icon("ui/createUI/loginUI_manage.png", "账号", "sky", people)
out.icon("ui/iconUI/iconUI_repeat.png", "修复", "mint", gear, lens)
