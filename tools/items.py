"""The icons of the shared items, clothes and suits. A feature that brings clothes of its own calls `own_icons`."""
import xml.etree.ElementTree as ET

from bodies import BOY, GIRL
from clothes import CLOTHES, ORDER, both_sides
from figures import BODY
from sheets import Cut
from draw import *

# --- Things, each drawn into 100 × 100


def gold(c):
    disc(c, 50, 50, 40)
    fill(c, ("#ffe9a0", "#f3b23f"), WHITE, 6)
    disc(c, 50, 50, 28)
    stroke(c, "#e09a2a", 3)
    star(c, 50, 52, 18)
    fill(c, "#fff6cf")


def diamond(c):
    shape(c, (28, 16), (72, 16), (94, 40), (50, 90), (6, 40))
    fill(c, ("#c9f0ff", "#5fb4ec"), WHITE, 6)
    lines(c, (8, 40), (92, 40))
    lines(c, (40, 18), (32, 40), (50, 86), (68, 40), (60, 18))
    stroke(c, WHITE, 2.5, 0.8)


def stamina(c):
    shape(c, (58, 6), (20, 56), (44, 56), (36, 94), (80, 40), (53, 40))
    fill(c, ("#ffd98a", "#f08f5a"), WHITE, 6)


def fabric(paint):
    def draw(c):
        with placed(c, 50, 50, 1, -20):
            box(c, -30, -6, 64, 38, 5)
            fill(c, paint, darker(paint), 2.5)
            box(c, -38, -28, 76, 30, 15)
            fill(c, paint, darker(paint), 2.5)
            disc(c, 28, -13, 9, 14)
            fill(c, WHITE, darker(paint), 2.5)
    return draw


def bottle(c, paint="berry"):
    box(c, 40, 18, 20, 26)
    fill(c, WHITE, INK)
    disc(c, 50, 62, 29)
    fill(c, paint, INK)
    box(c, 36, 8, 28, 14, 5)
    fill(c, "#d9b38c", INK)
    disc(c, 39, 53, 6, 9)
    fill(c, WHITE, alpha=0.6)


def chocolates(c):
    heart(c, 50, 50, 38)
    fill(c, ("#b07a5a", "#7a4a34"), WHITE, 4)
    symbol(c, bow_tie, None, 50, 48, 36, "rose", WHITE)


def bouquet(c):
    shape(c, (18, 42), (82, 42), (56, 94), (44, 94))
    fill(c, "mint", darker("mint"))
    for x, y, paint in ((28, 36, "sun"), (72, 36, "lilac"), (50, 26, "rose")):
        symbol(c, flower, None, x, y, 44, paint, WHITE)


def roses(c):
    shape(c, (14, 40), (86, 40), (56, 94), (44, 94))
    fill(c, BLUSH, darker("rose"))
    for x, y in ((50, 19), (25, 32), (75, 32), (50, 42)):
        disc(c, x, y, 16)
        fill(c, ("#f0607a", "#c92a4c"), WHITE, 2)
        c.new_path()
        for radius, start in ((10, 0.4), (6, 2.6), (2.5, 4.4)):
            c.new_sub_path()
            c.arc(x, y, radius, start, start + 4.4)
        stroke(c, "#96203c", 1.6)
    symbol(c, bow_tie, None, 50, 76, 30, "berry", WHITE)


def potion(c):
    bottle(c, "sky")
    heart(c, 52, 64, 12)
    fill(c, WHITE)
    lines(c, (53, 55), (49, 62), (55, 66), (52, 76))
    stroke(c, darker("sky"), 2)


def token(paint, sign):
    def draw(c):
        sweet(c, 50, 50, 44, paint)
        symbol(c, sign, None, 50, 50, 48)
    return draw


def lettered(paint, word):
    def draw(c):
        sweet(c, 50, 50, 44, paint)
        text(c, word, 30, 50, 50, WHITE, darker(paint))
    return draw


def blueprint(paint):
    def draw(c):
        box(c, 16, 8, 68, 84, 8)
        fill(c, paint, WHITE, 4)
        symbol(c, dress, belt, 50, 50, 62)
    return draw


THINGS = {
    300001: blueprint("amber"), 300002: roses, 300003: potion, 300004: bottle, 300005: chocolates, 300006: bouquet,
    300012: fabric("lilac"), 300013: fabric(("#fffdf5", "#efe3c8")),
    400001: stamina, 400002: gold, 400003: diamond, 400005: lettered("sky", "等级"), 400006: lettered("rose", "情侣"),
    400008: lettered("mint", "经验"), 400009: token("rose", a_heart), 500001: token("lilac", swords), 500002: token("mint", gear),
    500005: token("sky", bubble), 600001: lambda c: symbol(c, gift, ribbon, 50, 46, 84, "rose"),
}


# --- Clothes, cut from the large figure

HAIR, FACE = 1, 2
HEAD = ("/ears", "/3", "/meimao", "30202", "30203")


def portrait(sex, clothes, body_slots):
    """These entries of CLOTHES, on as much of the body as is named."""
    pieces = {slot: draw for slot, _, _, _, shows, draw in BODY if shows and body_slots(slot)}
    for cloth in clothes:
        pieces.update(both_sides(cloth[4]))

    def draw_all(pen, body):
        for slot in ORDER:
            if slot in pieces and slot != "302":
                pen.c.save()
                pieces[slot](pen, body)
                pen.c.restore()
    return Cut(draw_all, GIRL if sex else BOY, 2).surface


def fitted(out, name, surface, width, height):
    with out.picture(name, width, height, soft=False) as c:
        paste(c, surface, 2, 2, width - 4, height - 4)


def cloth_picture(cloth):
    _, kind, sex = cloth[:3]
    return portrait(sex, [cloth], lambda slot: kind in (HAIR, FACE) and (slot in HEAD or slot == "/cap"))


def paste_cloth(c, item, *box):
    paste(c, cloth_picture(next(cloth for cloth in CLOTHES if cloth[0] == item)), *box)


def own_icons(out):
    """Of the clothes in that folder's item table."""
    listed = {int(row.get("ID")) for row in ET.parse(out.path / "table/itemXmlData.xml").iter("cloth")}
    for cloth in CLOTHES:
        if cloth[0] in listed:
            cloth_icons(out, cloth)


def own_suits(out):
    for row in ET.parse(out.path / "table/suits.xml").getroot():
        parts = [int(part) for part in row.get("PartID").split(",")]
        suit_pictures(out, row.get("ID"), int(row.get("Sex")), [cloth for cloth in CLOTHES if cloth[0] in parts])


def cloth_icons(out, cloth):
    item, picture = cloth[0], cloth_picture(cloth)
    fitted(out, f"clothes/smallicon/s-{item}.png", picture, 100, 100)
    fitted(out, f"clothes/{item}.png", picture, 200, 200)


def suit_pictures(out, suit, sex, clothes):
    first = [next(cloth for cloth in CLOTHES if cloth[1:3] == (kind, sex)) for kind in (HAIR, FACE)]
    picture = portrait(sex, first + clothes, lambda slot: "homedress" not in slot and slot != "/shadow")
    with out.picture(f"clothes/suit/{suit}.png", 240, 240, soft=False) as c:
        paste(c, picture, 2, 2, 236, 200)  # the name is written below the feet
    fitted(out, f"clothes/bigsuit/big_{suit}.png", picture, 300, 600)


if __name__ == "__main__":
    shared = Folder()
    for item, thing in THINGS.items():
        with shared.picture(f"commonItem/{item}.png", 100, 100) as c:
            thing(c)
    for name, thing in (("power", stamina), ("gold", gold), ("diamond", diamond)):
        with shared.picture(f"ui/commonUI/commonUI_{name}.png", 100, 100, 0.36) as c:
            thing(c)
    for name, paint in (("low", "mint"), ("mid", "sky"), ("hign", "amber")):
        with shared.picture(f"picture/icon_{name}Blueprint.png", 100, 100) as c:
            blueprint(paint)(c)
    own_icons(shared)
    own_suits(shared)
