"""The workshop, the backpack and the tips, and the icons of the clothes that are made here."""
import items
from draw import *

out = Folder("workshop")

items.own_icons(out)
for item in (300101, 300102):
    with out.picture(f"commonItem/{item}.png", 100, 100) as c:
        items.blueprint("sky")(c)

out.panel("ui/tailorUI/ground.png", 12, 12, BLUSH, None, 0)
for name, turn in (("previousTab", 0), ("nextTab", 180)):
    with out.picture(f"ui/tailorUI/{name}.png", 56, 56) as c, placed(c, 28, 28, 1, turn):
        sweet(c, 0, 0, 26, "berry")
        symbol(c, arrow, None, 0, 0, 30)

for name, title, button, caption, needs, paint in (
        ("Make", "衣服制作", ("Make", "制作"), "materialTXT", "所需材料", "sky"), ("Feed", "衣服进阶", ("Feed", "进阶"), "makeMateriaTXT", "所需衣服", "sun"),
        ("Updata", "衣服染色", ("Color", "染色"), "neeedWhatTXT", "染色需要", "lilac"), ("Decom", "衣服分解", ("Decom", "分解"), "clothesDecomlist", "分解列表", "mint")):
    out.words(f"ui/tailorUI/tailorUI_clothes{name}Title.png", title, 32, WHITE, "#c8607f")
    out.panel(f"ui/tailorUI/tailorUI_clothes{name}pic.png", 200, 206, (WHITE, SWEETS[paint][0]), WHITE)
    out.button(f"ui/tailorUI/tailorUI_begin{button[0]}.png", "开始" + button[1], "berry", 170, 64)
    out.words(f"ui/tailorUI/tailorUI_{caption}.png", needs, 20, TEXT, None)
out.panel("ui/tailorUI/tailorUI_clothesType.png", 106, 80, SWEETS["rose"], WHITE, 20)
with out.picture("ui/commonUI/commonUI_update.png", 150, 150) as c:
    with placed(c, 124, 26, 1, 90):
        symbol(c, arrow, None, 0, 0, 34, "mint", WHITE)

for number, word in enumerate(("发型", "连衣裙", "外套", "上衣", "下装", "套装", "袜子", "鞋子", "饰品", "其他"), 2):
    out.tab(f"ui/plotUI/plotUI_rhinoAskme{number}.png", word, False, 100, 60)
    out.tab(f"ui/plotUI/plotUI_rhinoAskmeWork{number}.png", word, True, 100, 60)

for name, word in (("clothes", "服装"), ("items", "物品")):
    out.tab(f"ui/inventoryUI/{name}Tab.png", word, False)
    out.tab(f"ui/inventoryUI/{name}TabChosen.png", word, True)
out.panel("ui/inventoryUI/inventoryUI_whatBG3.png", 300, 150)
out.panel("ui/inventoryUI/inventoryUI_whatBG4.png", 300, 150, "#fff3cf", "#f5b04c", line=4)
out.panel("ui/inventoryUI/notOwned.png", 300, 150, "#8d7a80", None, alpha=0.35)

SOURCES = {"shopBTN": "服装商店", "makeBTN": "衣服制作", "upgradeBTN": "衣服进阶", "rollEggBTN": "金币扭蛋", "goldEggBTN": "钻石扭蛋", "plantBTN": "庭院种植",
           "colorBTN": "衣服染色", "decomBTN": "衣服分解", "cpBTN": "情侣商店", "vipBTN": "VIP礼包", "rollBTN": "兑换商店", "achieveBTN": "成就奖励",
           "jjcshop": "竞技商店", "jibanrichang": "情侣日常", "wabao": "挖宝商店", "huodong": "活动", "yuanmenghuafang": "邻居兑换"}
for name, word in SOURCES.items():
    out.button(f"ui/inventoryUI/inventoryUI_{name}.png", word, "berry", 230, 64)
out.button("ui/inventoryUI/signIn.png", "每日签到", "berry", 230, 64)
for name, word, paint in (("easy", "普通关卡", "sky"), ("hard", "精英关卡", "lilac")):
    with out.picture(f"ui/ccactionUI/cca_{name}Mission.png", 230, 64) as c:
        pill(c, 2, 2, 226, 60)
        fill(c, paint, WHITE)
        text(c, word, 26, 86, 32, WHITE, darker(paint, 0.85))
