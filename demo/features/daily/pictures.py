from draw import *

out = Folder("daily")
out.button("ui/btnTagUI/btn_goGetDaily.png", "前往", "berry", 124, 54)
out.button("ui/btnTagUI/btn_getGiftDaily.png", "领取", "amber", 124, 54)
out.button("ui/btnTagUI/btn_alreadyGetDaily.png", "已领取", "plain", 124, 54)
out.icon("ui/dailyUI/dailyUI_chest.png", "", "sun", gift, ribbon)
out.icon("ui/dailyUI/dailyUI_chestShut.png", "", "plain", gift, ribbon)
out.icon("ui/dailyUI/dailyUI_prize.png", "奖励", "rose", gift, ribbon)
