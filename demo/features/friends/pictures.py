from draw import *

out = Folder("friends")


def art(name):
    return f"ui/chatfrdUI/{name}.png"


out.words(art("frdUI_friendTitle"), "我的好友", 36)
for name, word in dict(friendBTN="好友", msg="申请", blackListBTN="黑名单").items():
    out.tab(art(f"frdUI_{name}UnWork"), word, False)
    out.tab(art(f"frdUI_{name}Work"), word, True)
out.panel(art("frdUI_whatBG"), paint=BLUSH, edge=WHITE, radius=18)
out.button(art("frdUI_listSet"), "管理", "lilac", 110, 50)
out.button("ui/btnTagUI/btn_delFrd.png", "删除", "berry", 130, 50)
out.button("ui/btnTagUI/btn_friendsChangeAD.png", "换一批", "amber", 120, 44)
out.badge("ui/btnTagUI/tag_adviceFriend.png", "推荐同学", "rose", 140, 38)
out.button(art("frdUI_blockBTN"), "移出", "plain", 110, 54)
for name, word, paint, sign, marks in [("frdUI_viewBTN", "串门", "sun", house, door), ("frdUI_chatBTN", "私聊", "sky", bubble, None),
                                       ("frdUI_powerMe", "送体力", "rose", a_heart, None), ("frdUI_powerMeUnable", "送体力", "plain", a_heart, None),
                                       ("frdUI_acceptBTN", "同意", "mint", tick, None), ("frdUI_disAcceptBTN", "拒绝", "plain", cross, None),
                                       ("frdUI_noFriendTipBG", "", "rose", people, None), ("frdUI_nobbFriendTipBG", "", "plain", bubble, None),
                                       ("chatUI_fakeMale", "", "sky", bow_tie, None), ("chatUI_fakeFemale", "", "rose", dress, None)]:
    out.icon(art(name), word, paint, sign, marks)
out.icon(art("chatUI_circlePLus"), "", "berry", tick, scale=0.7)
with out.picture(art("chatUI_circle"), 56, 56) as c:
    disc(c, 28, 28, 25)
    fill(c, WHITE, PINK)
# These two stand right of their middle, which in a row lies under the VIP badge.
with out.picture(art("frdUI_sweetTag"), 56, 34) as c:
    heart(c, 41, 17, 12)
    fill(c, "rose", WHITE, 2)
with out.picture(art("frdUI_likedTag"), 56, 34) as c:
    star(c, 41, 18, 14)
    fill(c, "sun", WHITE, 2)
for name, word in dict(sweet="亲密度", liked="人气").items():
    with out.picture(art(f"frdUI_{name}TXT"), 76, 30) as c:
        text(c, word, 22, 38, 15, FAINT)
with out.picture("ui/commonUI/commonUI_viplvlBG.png", 30, 30) as c:
    disc(c, 15, 15, 14)
    fill(c, "lilac", WHITE, 2)
with out.picture("ui/homeUI/homeUI_crown.png", 20, 16) as c:
    shape(c, (2, 14), (1, 3), (6, 8), (10, 1), (14, 8), (19, 3), (18, 14))
    fill(c, "amber", WHITE, 1)
