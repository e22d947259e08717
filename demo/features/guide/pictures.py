from draw import *

out = Folder("guide")
out.panel("ui/commonUI/commonUI_noobBG.png", 560, 130)
out.panel("picture/noviceGuideBoard.png", 128, 128)
out.button("ui/plotUI/plotUI_roger2.png", "就它了", "berry", 120, 44)
out.button("ui/btnTagUI/btn_confirm2.png", "确定", "berry", 200, 64)
out.panel("ui/settings/row.png", 96, 88, "#cf6f8d", "#f9c6d3", 20)
out.button("ui/btnTagUI/tag_notice.png", "公告", "rose", 220)
for name, paint, x, word in (("on", "mint", 90, "开"), ("off", "plain", 30, "关")):
    with out.picture(f"ui/settings/{name}.png", 120, 56) as c:
        pill(c, 2, 2, 116, 52)
        fill(c, paint, darker(paint), 2)
        disc(c, x, 28, 22)
        fill(c, WHITE)
        text(c, word, 24, 120 - x + (8 if x > 60 else -8), 28, WHITE, darker(paint))
for number, (paint, word) in enumerate((("rose", "甜美"), ("sky", "清爽"), ("mint", "田园")), 1):
    with out.picture(f"picture/noviceGuideRoom{number}.jpg", 480, 218) as c:
        box(c, 2, 2, 476, 214, 18)
        fill(c, CREAM, PINK)
        for side in (-1, 1):
            shape(c, (170, 14), (170 + side * 130, 64), (170 + side * 130, 144), (170, 94))
            fill(c, paint, darker(paint), 2)
        shape(c, (170, 94), (300, 144), (170, 204), (40, 144))
        fill(c, "sun", darker("sun"), 2)
        symbol(c, (a_heart, a_star, flower)[number - 1], None, 170, 148, 70, paint)
        text(c, word, 40, 390, 80)
with out.picture("other-yindao11.png", 40, 100) as c:
    shape(c, (13, 2), (27, 2), (27, 64), (38, 64), (20, 98), (2, 64), (13, 64))
    fill(c, "amber", WHITE, 2)
