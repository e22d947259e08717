from draw import *

out = Folder("home")


def armchair(c):
    box(c, 26, 17, 32, 27, 8)
    box(c, 26, 44, 32, 14, 2)
    for x in (15, 58):
        box(c, x, 33, 11, 28, 5)


for name, word, paint, sign in [
        ("homeUI/homeUI_zhijiemian", "返回", "sky", arrow), ("homeUI/homeUI_noteBook", "留言", "sun", book),
        ("homeUI/homeUI_wuzhu", "屋主", "mint", people), ("homeUI/homeUI_shezhi", "", "lilac", gear),
        ("iconUI/iconUI_builtBTN", "装修", "rose", house), ("iconUI/iconUI_backMyHouse", "回家", "rose", house),
        ("iconUI/iconUI_clearIcon", "清空", "plain", cross),
        ("iconUI/iconUI_homeSellClearIcon", "还原", "sky", arrow), ("iconUI/iconUI_mainIncreaseIcon", "扩建", "mint", plus),
        ("iconUI/iconUI_setIcon", "设置", "lilac", gear), ("iconUI/iconUI_saveIcon", "完成", "mint", tick),
        ("iconUI/inventoryUI_closetBTN2", "换装", "rose", dress)]:
    out.icon(f"ui/{name}.png", word, paint, sign)
out.icon("ui/iconUI/iconUI_menuIcon.png", "家具", "sun", armchair)
out.button("ui/homeUI/homeUI_saveBTN.png", "保存")
out.button("ui/homeUI/homeUI_toTargetHomeView.png", "拜访", width=110)
out.button("ui/btnTagUI/btn_randomView.png", "随便逛逛", width=180)
out.button("ui/detailsUI/detailsUI_changeInfoBTN.png", "改名", width=80, height=42)
# A tall piece reaches to 25 from a cell's upper edge, and the name stands 195 above its lower one. So the cell is low, and its frame
# holds only the piece: the name stands above it.
with out.picture("ui/homeUI/homeUI_mainFrame3.png", 190, 196) as c:
    box(c, 2, 18, 186, 176, 24)
    fill(c, CREAM, PINK)
with out.picture("ui/homeUI/homeUI_toShop.png", 190, 196) as c:
    box(c, 2, 18, 186, 176, 24)
    fill(c, "#fff3d6", "#f5b04c")
    sweet(c, 95, 86, 50, "sun")
    symbol(c, stall, None, 95, 84, 56)
    text(c, "去商店", 26, 95, 162)
with out.picture("ui/homeUI/homeUI_people.png", 36, 36) as c:
    symbol(c, people, None, 18, 18, 28, "#b5dcff")
out.button("ui/homeUI/homeUI_browing1.png", "串门", width=240)
with out.picture("ui/commonUI/commonUI_frameBottom.png", 560, 88) as c:
    box(c, 6, 2, 554, 72, 30)
    fill(c, BLUSH)
out.panel("ui/shopUI/shopUI_bubbleBG.png", 180, 180, radius=36)
with out.picture("ui/homeUI/homeUI_inUseTag.png", 176, 146) as c:  # laid on a cell's middle, it leaves the furniture free
    box(c, 1, 1, 68, 28, 10)
    fill(c, "berry", WHITE, 2)
    text(c, "使用中", 18, 35, 15, WHITE)
for chosen, other, words in [("AllWork", "NotAll", "全部")] + [
        (f"{k}Work", f"{k}NotWork", w) for k, w in zip("ABCED", "家具 电器 摆设 装修 挂饰".split())]:
    out.tab(f"ui/homeUI/homeUI_item{chosen}.png", words, True, 94)
    out.tab(f"ui/homeUI/homeUI_item{other}.png", words, False, 94)
for word, words in zip("desk chair bed locker kitchen bath media electric item plant food wallpaper board window door amulet floor".split(),
                       "桌子 椅子 床 柜子 厨房 卫浴 影音 电器 小物 植物 食物 墙纸 地板 窗 门 挂饰 地毯".split()):
    out.tab(f"ui/homeUI/homeUI_{word}FontWhite.png", words, True, 92, 44)
    out.tab(f"ui/homeUI/homeUI_{word}FontBlack.png", words, False, 92, 44)
for name, other, words in [("homeUI/homeUI_PublicIcon", "NotWork", "公开"), ("homeUI/homeUI_friendsIcon", "NotWork", "好友"),
                           ("chatfrdUI/frdUI_npcBTN", "UnWork", "邻居")]:
    out.tab(f"ui/{name}Work.png", words, True, 96, 44)
    out.tab(f"ui/{name}{other}.png", words, False, 96, 44)

with out.picture("ui/homeUI/homeUI_roomSlot.png", 160, 120) as c:
    box(c, 2, 2, 156, 116, 12)
    fill(c, "#ffe6ee", PINK)
    box(c, 4, 88, 152, 28, 8)
    fill(c, "#efd3aa")
    box(c, 106, 22, 36, 36, 4)
    fill(c, "sky", WHITE)
    box(c, 16, 34, 30, 54, 4)
    fill(c, "sun", WHITE)
out.panel("ui/homeUI/homeUI_roomHere.png", 166, 126, WHITE, "#e8668a", 14, 5, 0.01)
out.panel("ui/homeUI/homeUI_roomCover.png", 160, 120, "#ddd2d5", "#b5a3a9", 12)
with out.picture("picture/tingyuanmoren.png", 504, 272) as c:
    for paint, *corners in [("#fff0f0", (0, 0), (252, 0), (252, 110), (0, 236)), ("#ffdde4", (504, 0), (252, 0), (252, 110), (504, 236)),
                            ("#efd3aa", (0, 236), (252, 110), (504, 236), (504, 272), (0, 272))]:
        shape(c, *corners)
        fill(c, paint)
    for paint, *corners in [("sky", (90, 70), (170, 30), (170, 100), (90, 140)), ("sun", (340, 34), (400, 64), (400, 184), (340, 154))]:
        shape(c, *corners)
        fill(c, paint, WHITE, 5)
