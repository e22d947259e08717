from draw import *
from sheets import compact, key

out = Folder("missions")
PAINTS = ["rose", "sky", "mint", "sun", "lilac"]

# --- Choosing a mission
for i, (sign, marks) in enumerate([(dress, belt), (letter, envelope), (flower, None), (cup, None), (house, door)]):
    out.icon(f"ui/ccactionUI/gateIcon{i + 1}.png", "", PAINTS[i], sign, marks)
for i, sign in enumerate([book, flower, town]):
    with out.picture(f"ui/ccactionUI/cca_actBG{i + 1}.png", 150, 170) as c:
        box(c, 2, 2, 146, 166, 20)
        fill(c, ["sky", "rose", "mint"][i], WHITE, 4)
        symbol(c, sign, None, 75, 72, 76)
out.tab("ui/ccactionUI/cca_easy.png", "普通", True)
out.tab("ui/ccactionUI/cca_hard.png", "精英", True)
out.badge("ui/ccactionUI/cca_topGrade.png", "五星", "amber", 56, 26)
with out.picture("ui/ccactionUI/cca_next.png", 56, 56) as c:
    c.translate(56, 0)
    c.scale(-1, 1)
    paste(c, cairo.ImageSurface.create_from_png(str(Folder().path / "ui/kit/left.png")), 0, 0, 56, 56)
for digit in range(10):
    out.digits(f"ui/commonUI/commonUI_numGold{digit}.png", str(digit), 30, 40)
    out.digits(f"ui/storybeginUI/num{digit}.png", str(digit), 36, 50, WHITE, "#c8607f")

# --- Cards and recommended clothes
for name, words, paint in (("getGift", "获得物品", "berry"), ("rareFlag", "稀有", "sky"), ("veryrareFlag", "超稀有", "lilac"), ("veryrareFlag2", "传说", "amber")):
    out.button(f"ui/btnTagUI/tag_{name}.png", words, paint, 260, 64)
out.button("ui/btnTagUI/btn_whereToGet.png", "获取途径", "amber", 170, 56)
out.button("ui/btnTagUI/btn_ImmediatelyUse.png", "立即穿上", "berry", 170, 56)
out.button("ui/btnTagUI/btn_newEggDetails.png", "查看详情")
out.panel("ui/commonUI/commonUI_payBG.png", 396, 190, "#5a3c48", None, 20, alpha=0.92)

# --- The result
out.button("ui/plotUI/plotUI_playAgain2.png", "再玩一次", "amber", 200, 68)
out.button("ui/btnTagUI/btn_continue.png", "继续", "berry", 200, 68)
out.badge("ui/plotUI/plotUI_exp.png", "经验", "mint", 60, 30)
out.words("ui/commonUI/commonUI_lvl..png", "Lv", 16, WHITE)
out.icon("ui/tailorUI/tailorUI_clothesFeed.png", "进阶", "rose", dress, belt)
out.words("picture/unlockNewFunction_TXT.png", "新功能开启", 48)
with out.picture("ui/plotUI/plotUI_grooveBG.png", 444, 26) as c:  # the bar and its frame are the avatars'
    pill(c, 124, 0, 196, 26)
    fill(c, CREAM)
with out.picture("ui/commonUI/commonUI_circleFrame2.png", 90, 90) as c:
    sweet(c, 45, 45, 44, "rose")
for name, paint in (("Purple", "lilac"), ("Golden", "sun")):
    with out.picture(f"ui/plotUI/plotUI_score{name}.png", 260, 220) as c:
        box(c, 3, 70, 254, 140, 30)
        fill(c, paint, WHITE, 5)
        text(c, "得分", 36, 130, 108, WHITE, darker(paint))
with out.picture("picture/bg_showTime.png", 640, 1136) as c:
    box(c, 0, 0, 640, 1136)
    fill(c, ("#cdb8f0", "#ffdbe6"))
    shape(c, (200, 0), (320, 0), (500, 920), (20, 920))
    fill(c, WHITE, alpha=0.25)
    disc(c, 260, 920, 240, 78)  # where the figure stands on every shape of screen
    fill(c, WHITE, alpha=0.7)


def armature(name, picture, frames, keys, y=0, events=()):
    """One picture that moves once."""
    movement = {"name": name, "frames": frames, "loop": False, "bones": {"all": keys}}
    if events:
        movement["events"] = [dict(frame=frame, bone="all", name=event) for frame, event in events]
    bones = [{"name": "all", "x": 0, "y": y, "displays": [picture]}]
    (out.path / f"animation/{name}/{name}.ExportJson").write_text(compact({"armatures": [{"name": name, "bones": bones, "movements": [movement]}]}) + "\n")


for name, words, paint in (("chenggong", "成功", "berry"), ("shibai", "失败", "plain")):
    with out.picture(f"animation/{name}/stamp.png", 440, 240) as c:
        box(c, 4, 4, 432, 180, 60)
        fill(c, paint, WHITE, 6, 0.92)
        text(c, words, 50, 220, 42, WHITE, darker(paint))
    armature(name, "stamp.png", 30, [key(0, scale=2, opacity=0), key(14, scale=0.95), key(20), key(30)])

BLOSSOMS = [(2, 124), (-80, 213), (0, 300), (44, 412), (-50, 495)]
for count in range(1, 6):
    name, height = f"huateng{count}", BLOSSOMS[count - 1][1] + 20
    with out.picture(f"animation/{name}/vine.png", 220, height) as c:
        c.translate(110, height)
        c.move_to(0, -4)
        for (x0, y0), (x, y) in zip([(0, 0), *BLOSSOMS], BLOSSOMS[:count]):
            c.curve_to(x0, -(y0 + y) / 2, x, -(y0 + y) / 2, x, -y)
        stroke(c, "#6cc493", 7)
        for (x0, y0), (x, y) in zip([(0, 0), *BLOSSOMS], BLOSSOMS[:count]):
            with placed(c, (x0 + x) / 2, -(y0 + y) / 2, 1, -40):
                disc(c, 20, 0, 20, 10)
                fill(c, "mint", "#58b47c", 2)
    frames = 10 + 12 * count
    armature(name, "vine.png", frames, [key(0, opacity=0), key(12), key(frames)], height / 2,
             [(16 + 12 * i, f"flower_{i + 1}") for i in range(count)])
