from draw import *

out = Folder("draws")


def machine(name, title, paint, sky):
    with out.picture(f"picture/machine_{name}.png", 588, 1020) as c:
        box(c, 0, 0, 588, 1020)
        fill(c, sky)
        for ray in range(0, 360, 30):
            with placed(c, 294, 330, 1, ray):
                shape(c, (0, 0), (-70, -520), (70, -520))
                fill(c, WHITE, alpha=0.35)
        box(c, 0, 560, 588, 460)
        fill(c, CREAM)
        for across, color in ((330, sky), (300, WHITE), (290, sky)):
            disc(c, 294, 680, across, across - 200)
            fill(c, color)
        c.translate(0, 40)
        shape(c, (194, 600), (224, 400), (364, 400), (394, 600))
        fill(c, paint, WHITE, 5)
        disc(c, 294, 290, 140)
        fill(c, "#ffffff", darker(paint, 0.95), 6, 0.75)
        capsules = [(-75, 60), (-15, 92), (50, 80), (92, 25), (-95, 0), (-25, 25), (35, 10), (-45, -40), (65, -48), (8, -62)]
        for i, (x, y) in enumerate(capsules):
            sweet(c, 294 + x, 290 + y, 31, ["rose", "sky", "mint", "sun", "lilac"][i % 5])
        sweet(c, 294, 480, 30, "plain")
        box(c, 259, 530, 70, 50, 14)
        fill(c, darker(paint, 0.7))
    out.words(f"ui/shopUI/machineTitle_{name}.png", title, 48)


machine("gold", "金币扭蛋", "sun", "#ffeec2")
machine("diamond", "钻石扭蛋", "sky", "#d6ebff")
machine("furniture", "家具扭蛋", "mint", "#d9f5e2")
with out.picture("ui/shopUI/machineFrame.png", 96, 96) as c:
    box(c, 6, 6, 84, 84, 16)
    stroke(c, PINK, 12)

out.icon("ui/shopUI/bubble_list.png", "奖品", "rose", gift, ribbon)
out.icon("ui/shopUI/bubble_exchange.png", "兑换", "lilac", dress, belt)
out.icon("ui/shopUI/exchange_furniture.png", "兑换", "mint", house, door)
out.corner_mark("ui/shopUI/shopUI_gotGift.png", "已拥有", "mint", 144, 144)
out.words("ui/shopUI/shopUI_flowerGiftTitle.png", "扭蛋套装", 36)

out.panel("ui/commonUI/commonUI_earnBG.png", 88, 88, WHITE, radius=14, line=2)
for part in "Up", "mid", "bottom":
    with out.picture(f"ui/commonUI/commonUI_squareBG{part}.png", 72, 72) as c:
        box(c, 0, 0 if part == "Up" else -30, 72, 132 if part == "mid" else 102, 20)
        fill(c, BLUSH)
for side, x in ("Left", 82), ("Right", 14):
    with out.picture(f"ui/commonUI/commonUI_titleStar{side}.png", 96, 56) as c:
        lines(c, (6, 28), (90, 28))
        stroke(c, PINK, 2)
        star(c, x, 28, 10)
        fill(c, "sun", WHITE, 1)
out.badge("ui/commonUI/commonUI_tagReady6.png", "未获得", "plain", 90, 34)
with out.picture("ui/chatfrdUI/npcUI_NPCExchangeBg.png", 390, 820) as c:  # a light behind the chosen figure
    for ring in range(8):
        disc(c, 195, 410, 194 - 10 * ring, 408 - 14 * ring)
        fill(c, WHITE, alpha=0.14)
