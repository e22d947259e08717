from draw import *

out = Folder("vip")
out.button("ui/vipUI/vipUI_topUPTag.png", "充值", "rose", 300)
out.button("ui/vipUI/vipUI_rightTag.png", "VIP特权", "rose", 300)
out.badge("ui/vipUI/vipUI_notReached.png", "未达到", "plain", 90, 34)
out.button("ui/ccactionUI/cca_takeAll2.png", "领取", "amber", 200, 68)
out.button("ui/btnTagUI/cca_takeAll3.png", "领取", "plain", 200, 68)
out.button("ui/btnTagUI/cca_alreadyTakeAll.png", "已领取", "plain", 200, 68)
with out.picture("ui/inventoryUI/inventoryUI_whatLine2.png", 296, 20) as c:
    pill(c, 0, 0, 296, 20)
    fill(c, "amber")
