"""The handbook, the achievements and the suit book."""
import items
from draw import *

out = Folder("collections")
UI = "ui/achieveUI/"

items.own_suits(out)

KINDS = (("life", "生活", "rose", house), ("styling", "搭配", "lilac", dress), ("duels", "竞技", "amber", cup), ("visits", "社交", "sky", people),
         ("luck", "幸运", "sun", a_star), ("town", "小镇", "mint", town),
         ("classics", "经典", "rose", bow_tie), ("seasons", "四季", "mint", flower), ("voyage", "远航", "sky", town))
for name, word, paint, sign in KINDS:
    out.icon(f"{UI}{name}.png", "", paint, sign, scale=1.4)
    out.words(f"{UI}{name}Title.png", word, 32, WHITE)
for name, word in (("achievements", "成就"), ("collections", "收集")):
    out.tab(f"{UI}{name}Tab.png", word, False)
    out.tab(f"{UI}{name}TabChosen.png", word, True)

LETTERS = "0123456789%"
out.digits("fonts/number1.png", LETTERS, 24, 30, "berry", WHITE)
(out.path / "fonts/number1.fnt").write_text('common lineHeight=30\npage id=0 file="number1.png"\n' + "".join(
    f"char id={ord(letter)} x={24 * i} y=0 width=24 height=30 xoffset={4 * (letter == '%')} yoffset=0 xadvance={26 if letter == '%' else 18} page=0\n"
    for i, letter in enumerate(LETTERS)))

out.button("ui/btnTagUI/btn_getThing.png", "领取", "amber", 116, 54)
out.button("ui/btnTagUI/btn_cantGet.png", "未达成", "plain", 116, 54)
out.button(UI + "allTaken.png", "已完成", "mint", 116, 54)

out.panel(UI + "achieveUI_selImg.png", 360, 336, "#fff3cf", "#f5b04c", 48, 7)
out.panel(UI + "card.png", paint=CREAM, edge=PINK, radius=22)
for name, paint in (("dark", "#8f5468"), ("gold", "#ee9a2e"), ("rose", "#e8668a")):
    out.panel(f"{UI}{name}Band.png", 54, 54, paint, WHITE, 16, 2)
for name, paint in (("white", WHITE), ("black", TEXT)):
    with out.picture(f"{UI}achieveUI_{name}PointOne.png", 10, 10) as c:
        disc(c, 5, 5, 4)
        fill(c, paint, TEXT, 1)
