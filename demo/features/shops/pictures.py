from draw import *

out = Folder("shops")

for name, words in (("shopTxt", "服装商店"), ("furnitureTXT", "家具商店"), ("vsShopTitle", "竞技商店"), ("cpShopTitle", "情侣商店"),
                    ("digShopTitle", "寻宝兑换")):
    out.words(f"ui/shopUI/shopUI_{name}.png", words, 36)


def tabs(plain, chosen, word):
    out.tab(f"ui/{plain}.png", word, False, 100, 60)
    out.tab(f"ui/{chosen}.png", word, True, 100, 60)


tabs("plotUI/plotUI_rhinoAskme1", "plotUI/plotUI_rhinoAskmeWork1", "热卖")
tabs("plotUI/plotUI_iconItemItem3", "plotUI/plotUI_iconItemItem3Work", "道具")
tabs("shopUI/shopUI_boysPage", "shopUI/shopUI_forBoys", "男装")
tabs("shopUI/shopUI_girlsPage", "shopUI/shopUI_forGirls", "女装")
for number, word in enumerate(("热卖", "家具", "电器", "摆设", "门窗", "墙地"), 1):
    tabs(f"homeUI/homeUI_shopiCon{number}", f"homeUI/homeUI_shopiConWork{number}", word)
with out.picture("commonItem/500003.png", 100, 100) as c:
    box(c, 10, 26, 80, 48, 8)
    fill(c, "rose", WHITE)
    star(c, 50, 50, 17)
    fill(c, "sun", WHITE)
