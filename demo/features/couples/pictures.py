from draw import *

out = Folder("couples")
LABELS = "温柔 开朗 文艺 爱美 吃货 运动 学霸 宅家 旅行 音乐 电影 游戏 摄影 萌宠 夜猫"
for number, name in enumerate(LABELS.split(), 1):
    out.button(f"ui/cpUI/cpUI_tagWork{number}.png", name, "berry", 130, 48)
    out.button(f"ui/cpUI/cpUI_tagUnWork{number}.png", name, "plain", 130, 48)
for name, words in {"TAG": "标签", "AGM": "精确"}.items():
    out.tab(f"ui/cpUI/cpUI_{name}isReadyBTN.png", words, True)
    out.tab(f"ui/cpUI/cpUI_{name}isReadyTXT.png", words, False)
for number, (words, paint) in enumerate([("表白", "rose"), ("有伴", "plain"), ("已表白", "plain")], 1):
    out.icon(f"ui/cpUI/cpUI_whatsThis{number}.png", words, paint, a_heart)
out.words("ui/cpUI/cpUI_myProfileTag.png", "我的标签", 30, WHITE)
out.words("ui/detailsUI/detailsUI_changeHopeTxt.png", "我的心愿", 30, WHITE)
out.button("ui/btnTagUI/btn_addATag.png", "保存", "berry", 200, 68)
