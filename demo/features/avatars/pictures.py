"""What shows over the avatars' heads, and what they dig up."""
from draw import *

out = Folder("avatars")


def thumb(c):
    box(c, 6, 24, 11, 24, 3)
    fill(c, "sky", INK, 2)
    shape(c, (19, 25), (26, 17), (28, 6), (34, 8), (34, 21), (47, 22), (48, 30), (43, 47), (19, 47))
    fill(c, "sun", INK, 2)


def shovel(c):
    with placed(c, 27, 27, 1, 35):
        box(c, -3, -25, 6, 30, 2)
        fill(c, "amber", INK, 2)
        shape(c, (-11, 2), (11, 2), (10, 17), (0, 26), (-10, 17))
        fill(c, "sky", INK, 2)


def hand(c):
    for x, top in ((14, 12), (22, 6), (30, 7), (38, 14)):
        box(c, x, top, 8, 26, 4)
    box(c, 5, 27, 16, 9, 4)
    box(c, 14, 24, 32, 25, 11)
    path = c.copy_path()
    stroke(c, INK, 4)
    c.append_path(path)
    fill(c, "sun")


for name, sign in (("dianzan", thumb), ("chanzi", shovel), ("jizhang", hand)):
    with out.picture(f"picture/story/{name}_pao.png", 54, 54) as c:
        sign(c)

with out.picture("ui/homeUI/homeUI_noticeMission1.png", 40, 44) as c:
    shape(c, (12, 3), (28, 3), (28, 20), (37, 20), (20, 41), (3, 20), (12, 20))
    fill(c, "amber", WHITE, 3)

with out.picture("ui/homeUI/homeUI_bubble.png", 95, 95) as c:
    disc(c, 47.5, 47.5, 45)
    fill(c, ("#ffffff", "#cfe9ff"), WHITE, 3, alpha=0.6)

with out.picture("ui/plotUI/plotUI_grooveFrame.png", 200, 32) as c:
    pill(c, 2, 2, 196, 28)
    fill(c, CREAM, INK, 3, alpha=0.25)  # the result scene lays it over the bar
with out.picture("ui/plotUI/plotUI_groove.png", 186, 18) as c:
    pill(c, 0, 0, 186, 18)
    fill(c, "mint")

for name, paint in (("baoxiang", "sky"), ("baoxiang2", "rose")):
    with out.picture(f"ui/wabaoUI/wabaoUI_{name}.png", 80, 70) as c:
        box(c, 5, 6, 70, 40, 16)
        fill(c, paint, INK)
        box(c, 5, 30, 70, 35, 5)
        fill(c, paint, INK)
        box(c, 33, 23, 14, 18, 4)
        fill(c, "sun", INK, 2)
