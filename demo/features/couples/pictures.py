from draw import *

out = Folder("couples")
LABELS = "温柔 开朗 文艺 爱美 吃货 运动 学霸 宅家 旅行 音乐 电影 游戏 摄影 萌宠 夜猫"
for number, name in enumerate(LABELS.split(), 1):
    out.button(f"ui/cpUI/cpUI_tagWork{number}.png", name, "berry", 130, 48)
    out.tab(f"ui/cpUI/cpUI_tagUnWork{number}.png", name, False, 130, 48)
for name, words in {"TAG": "标签", "AGM": "精确"}.items():
    out.tab(f"ui/cpUI/cpUI_{name}isReadyBTN.png", words, True)
    out.tab(f"ui/cpUI/cpUI_{name}isReadyTXT.png", words, False)
# In the sizes that the list gives these buttons.
for number, (words, paint, width, height) in enumerate([("表白", "rose", 78, 78), ("有伴", "plain", 87, 82), ("已表白", "plain", 67, 83)], 1):
    with out.picture(f"ui/cpUI/cpUI_whatsThis{number}.png", width, height) as c:
        sweet(c, width / 2, 32, 31, paint)
        symbol(c, a_heart, None, width / 2, 30, 38)
        text(c, words, 20, width / 2, 65, WHITE, "#a45a70", width - 6)
out.words("ui/cpUI/cpUI_myProfileTag.png", "我的标签", 30, WHITE)
out.words("ui/detailsUI/detailsUI_changeHopeTxt.png", "我的心愿", 30, WHITE)
out.button("ui/btnTagUI/btn_addATag.png", "保存", "berry", 200, 68)
