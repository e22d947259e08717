"""The town's characters, large and as portraits, and what their screens show: tools/pictures npcs"""
import json
import xml.etree.ElementTree as ET

import items
from clothes import CLOTHES
from draw import *

out = Folder("npcs")


def swaying(kind, *frames):
    return {"bones": {"root": {kind: [{"time": time, **values} for time, values in frames]}}}


def write_skeleton(path, width, height):
    """One picture on one bone, with its feet at the origin."""
    path.with_suffix(".atlas").write_text(
        f"\n{path.name}.png\nsize: {width},{height}\nformat: RGBA8888\nfilter: Linear,Linear\nrepeat: none\nbody\n"
        f"  rotate: false\n  xy: 0, 0\n  size: {width}, {height}\n  orig: {width}, {height}\n  offset: 0, 0\n  index: -1\n")
    path.with_suffix(".json").write_text(json.dumps({
        "bones": [{"name": "root"}], "slots": [{"name": "body", "bone": "root", "attachment": "body"}],
        "skins": {"default": {"body": {"body": {"y": height / 2, "width": width, "height": height}}}},
        "animations": {"daiji": swaying("rotate", *((i * 2, {"angle": angle}) for i, angle in enumerate((0, 0.6, 0)))),
                       "kaixin": swaying("translate", *((i / 4, {"x": 0, "y": 24 * (i % 2)}) for i in range(5)))}}) + "\n")


for row, paint in zip(ET.parse(out.path / "table/npcs.xml").getroot(), ("mint", "sky", "lilac", "sun")):
    worn = [int(item) for item in row.get("cloth").split(",")]
    figure = items.portrait(int(row.get("sex")), [cloth for cloth in CLOTHES if cloth[0] in worn],
                            lambda slot: "homedress" not in slot and slot != "/shadow")
    height = int(row.get("npchigh"))
    width = figure.get_width() * height // figure.get_height()
    items.fitted(out, f"character/{row.get('File')}.png", figure, width, height)
    write_skeleton(out.path / "character" / row.get("File"), width, height)
    with out.picture(f"picture/{row.get('File')}.png", 88, 88) as c:
        sweet(c, 44, 44, 43, paint)
        disc(c, 44, 44, 39)
        c.clip()
        paste(c, figure, -156, 2, 400, 370)

with out.picture("commonItem/500009.png", 100, 100) as c:
    items.token("amber", a_heart)(c)
with out.picture("commonItem/300201.png", 100, 100) as c:
    disc(c, 50, 76, 44, 12)
    fill(c, "sky", darker("sky"))
    disc(c, 78, 48, 13)
    stroke(c, darker("sky"), 6)
    c.arc(47, 36, 34, 0, math.pi)
    fill(c, WHITE, darker("sky"))
    disc(c, 47, 36, 34, 10)
    fill(c, "#c9703f", darker("sky"))
with out.picture("ui/npcUI/heart.png", 30, 30) as c:
    heart(c, 15, 15, 11)
    fill(c, "berry", WHITE, 2)

out.words("ui/chatfrdUI/npcUI_NPCBubbleTitle.png", "心愿泡泡", 30, WHITE, "#c8607f")
out.words("ui/chatfrdUI/npcUI_NPCGiftTitle.png", "送礼物", 30, WHITE, "#c8607f")
out.words("ui/commonUI/commonUI_impressionTXT.png", "好感度", 24, WHITE, "#c8607f")
out.icon("ui/shopUI/shopUI_npcGiftList.png", "交换", "sun", dress, belt)
out.icon("ui/mainUI/mainUI_rollingIcon.png", "泡泡", "sky", a_heart)
out.icon("ui/chatfrdUI/frdUI_songliwu.png", "送礼", "rose", gift, ribbon)
for name, words, paint in (("getGift", "领取", "amber"), ("alreadyGet", "已领取", "plain"), ("getGiftUnable", "未达成", "plain")):
    out.button(f"ui/btnTagUI/btn_{name}.png", words, paint, 124, 54)
