from draw import *

out = Folder("match3")
for number, (paint, sign) in enumerate((("rose", a_heart), ("sky", dress), ("mint", flower), ("sun", a_star), ("lilac", bow_tie)), 1):
    for chosen in (False, True):
        # Opaque down to the lower edge: a unit is hit half a cell below the finger.
        with out.picture(f"match3/unit{number}{'_chosen' * chosen}.png", 80, 80) as c:
            box(c, 2, 2, 76, 77, 14)
            fill(c, paint, "#ffffff" if chosen else darker(paint), 7 if chosen else 2)
            symbol(c, sign, None, 40, 40, 74 if chosen else 58)
with out.picture("match3/block.png", 80, 80) as c:
    box(c, 2, 2, 76, 76, 6)
    fill(c, "plain", darker("plain"))
    symbol(c, padlock, None, 40, 40, 54)
for name, color in (("a", "#f6dfe3"), ("b", "#fdf0ee")):
    with out.picture(f"sanxiao_bg_{name}.png", 80, 80) as c:
        box(c, 0, 0, 80, 80)
        fill(c, color)
out.words("sanxiao_lianji.png", "连击", 46)
out.digits("picture/sanxiao_shuzi_a.pvr.ccz", "0123456789", 46, 62)
out.digits("picture/sanxiao_shuzi_b.pvr.ccz", "-./0123456789", 30, 39)
