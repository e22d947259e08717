from draw import *

out = Folder("activities")


def banner(name, words, paint, sign, marks, width, height):
    """A sign with words beside it."""
    with out.picture(name, width, height) as c:
        box(c, 5, 5, width - 10, height - 10, 22)
        fill(c, paint, WHITE, 4)
        symbol(c, sign, marks, height * 0.55, height / 2, height * 0.5)
        text(c, words, min(height * 0.3, 52), (width + height * 0.85) / 2, height / 2, WHITE, darker(paint), width - height)


# The shop hub
for name, *look in [("make_Icon", "制作", "rose", dress, belt), ("culTivate_Icon", "进阶", "rose", a_star, None),
                    ("colourAction_Icon", "染色", "rose", flower, middle), ("clothingShop_Icon", "服装店", "lilac", dress, belt),
                    ("clothing_cion", "家具店", "mint", house, door), ("cp_Icon", "情侣商店", "berry", a_heart, None),
                    ("npc_Icon", "邻居兑换", "sky", people, None), ("areanShop_Icon", "竞技商店", "amber", cup, None)]:
    banner(f"ui/shopEnterUI/{name}.png", *look, 372, 130)
for number, *look in [(1, "首充礼包", "berry", gift, ribbon), (2, "本月累充", "amber", gift, ribbon), (3, "挖宝", "mint", town, None),
                      (6, "每日签到", "sky", page, ticks), (8, "领体力", "rose", a_heart, None), (9, "VIP特权", "sun", a_star, None),
                      (15, "家具扭蛋", "lilac", house, door)]:
    banner(f"ui/shopEnterUI/active_{number}.png", *look, 243, 97)
out.icon("ui/shopEnterUI/flower_Icon.png", "扭蛋", "sun", flower, middle, 2.6)

# The board and the list of activities
out.icon("ui/activeUI/activeUI_sign.png", "签到", "sky", page, ticks, 1.2)
out.icon("ui/activeUI/activeUI_wabao.png", "挖宝", "mint", town, None, 1.2)
out.icon("ui/activeUI/activeUI_power.png", "体力", "rose", a_heart, None, 1.2)
out.icon("ui/activeUI/activeUI_shops.png", "花店", "sun", flower, middle, 1.2)
out.icon("ui/activeUI/activeUI_match.png", "连连消", "lilac", a_star, None, 1.2)
out.button("ui/activeUI/activeUI_go.png", "前往", "berry", 200, 68)
for number, *look in [(1, "每日体力", "rose", a_heart, None), (2, "首充礼包", "berry", gift, ribbon),
                      (3, "本月累充", "amber", gift, ribbon), (4, "春日集市", "plain", stall, None)]:
    banner(f"ui/activity/actableBg_{number}.png", *look, 580, 220)
out.badge("ui/activity/actype_1.png", "每日", "mint", 110, 44)
out.badge("ui/activity/actype_2.png", "限时", "lilac", 110, 44)

# Top-ups, stamina, signing in
out.button("ui/activity/firstrecharge_likechongzhi.png", "立刻充值", "berry", 200, 68)
out.button("ui/activity/rechargeBtn.png", "充值", "berry", 200, 68)
out.button("ui/activity/recieveBtn.png", "领取", "amber", 200, 68)
out.badge("ui/activity/recieved.png", "已领取", "mint", 100, 38)
out.icon("ui/activity/giftOpen.png", "", "amber", gift, ribbon, 1.2)
out.icon("ui/activity/giftShut.png", "", "plain", gift, ribbon, 1.2)
out.panel("ui/activity/powerWindow.png", 540, 480, radius=36, line=6)
out.badge("ui/activity/weekday.png", "平日", "sky", 100, 44)
out.badge("ui/activity/weekend.png", "周末", "amber", 100, 44)
with out.picture("ui/signUI/signUI_yjlq.png", 110, 126) as c:  # a veil over the day's cell, and a tick
    box(c, 3, 3, 104, 104, 18)
    fill(c, WHITE, alpha=0.5)
    sweet(c, 86, 86, 22, "mint")
    symbol(c, tick, None, 86, 86, 24, edge=darker("mint"))
out.corner_mark("ui/signUI/signUI_klq.png", "可领取", "berry", 112, 124)
for level in 1, 2, 3:
    out.badge(f"ui/signUI/signUI_Vip{level}BTN.png", f"VIP{level}", "amber", 70, 28)
out.panel("ui/commonUI/commonUI_itemShineMainBG2.png", 130, 130, ("#fff6d8", "#ffe3a1"), "#f5b04c", 20)
