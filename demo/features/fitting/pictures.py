"""The fitting room and the search, and the icons of the clothes that fill its tabs."""
import items
from draw import *

out = Folder("fitting")

items.own_icons(out)
items.own_suits(out)

# A tab shows one of its clothes, or a sign.
TABS = (("Hair", "发型", 200656), ("Dress", "连衣裙", 200660), ("Coat", "外套", 200584), ("Upper", "上衣", 200669), ("Lower", "下装", 200336),
        ("Shoes", "鞋子", 200662), ("HD1", "饰品", bow_tie), ("Other", "其他", 203001), ("FD", "妆容", 200022), ("Socks", "袜子", 203008),
        ("Suit", "套装", dress), ("Wallpaper", "背景", house), ("HD2", "头饰", 200654), ("Pendant", "耳饰", 203002), ("Amulet", "颈饰", 200036),
        ("Cloak", "披风", 203003), ("Bracelet", "手饰", 203004), ("HD3", "腰饰", 203005))
for name, word, sign in TABS:
    with out.picture(f"ui/plotUI/plotUI_icon{name}Shop.png", 88, 104, soft=False) as c:
        sweet(c, 44, 43, 41, ("#fff6f8", "#ffd3df"))
        if callable(sign):
            symbol(c, sign, None, 44, 42, 46, "rose")
        else:
            items.paste_cloth(c, sign, 16, 14, 56, 56)
        text(c, word, 20, 44, 90, WHITE, "#a45a70", 84)

out.panel("ui/commonUI/commonUI_huangzhuangjiugongBG.png", alpha=0.85)
out.badge("ui/plotUI/plotUI_huanzhuangnew.png", "新", "berry", 32, 28)
out.badge("ui/plotUI/plotUI_amulet1.png", "饰品", "rose", 110, 36)
for name, word in (("new", "最新"), ("rare", "稀有")):
    out.tab(f"ui/plotUI/plotUI_{name}NotWork.png", word, False, 88, 42)
    out.tab(f"ui/plotUI/plotUI_{name}Work.png", word, True, 88, 42)

out.panel("ui/plotUI/plotUI_okBG.png", 331, 73, radius=36, alpha=0.85)
out.button("ui/plotUI/plotUI_ok.png", "OK", "berry", 112, 66)
out.button("ui/plotUI/plotUI_takePic.png", "拍照", "sky", 88, 52)
out.button("ui/plotUI/plotUI_back1.png", "重置", "lilac", 80, 52)
out.icon("ui/iconUI/iconUI_mainWannaIcon.png", "推荐", "rose", a_heart)
out.icon("ui/iconUI/iconUI_mainHighScoreIcon.png", "最高分", "sun", cup)
out.icon("ui/ccactionUI/cca_jineng.png", "技能", "lilac", a_star)
with out.picture("ui/btnTagUI/btn_bigSearch.png", 196, 64) as c:
    pill(c, 2, 2, 192, 60)
    fill(c, "rose", WHITE)
    symbol(c, magnifier, None, 36, 31, 34)
    text(c, "搜索", 24, 126, 31, WHITE, "#c8607f")

# The task hangs below the top bar, by its middle at (180, 10) of that: its upper part lies behind the bar.
with out.picture("ui/commonUI/commonUI_someBG10.png", 440, 100) as c:
    box(c, 30, 20, 408, 78, 14)
    fill(c, CREAM, PINK, 2, 0.92)
with out.picture("ui/plotUI/plotUI_unnamed1.png", 26, 26) as c:
    star(c, 13, 14, 12)
    fill(c, "sun", darker("sun"), 1.5)

for name, word in (("byStyle", "按风格"), ("byName", "按名字")):
    out.tab(f"ui/searchUI/{name}.png", word, False, 160)
    out.tab(f"ui/searchUI/{name}Chosen.png", word, True, 160)
