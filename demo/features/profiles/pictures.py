from draw import *

out = Folder("profiles")
for number, (name, paint) in enumerate([("勤劳之星", "mint"), ("小贵宾", "sun"), ("时尚名流", "lilac")], 2):
    out.badge(f"picture/titleinfo/{number}.png", name, paint, 140, 40)
out.badge("picture/titleinfo/detailsUI_bushiyong.png", "不使用", "plain", 140, 40)
for name, words in {"changeName": "修改昵称", "choseZodiac": "选择星座", "choseTitle": "选择称号"}.items():
    out.words(f"ui/detailsUI/detailsUI_{name}TXT.png", words, 30, WHITE)
for name, words in {"nick": "昵称", "title": "称号", "star": "星座"}.items():
    out.words(f"ui/mainUI/mainUI_{name}TXT.png", words, 24, TEXT, None)
out.button("ui/homeUI/homeUI_pingbi1.png", "取消屏蔽", "plain", 124, 54)
out.button("ui/homeUI/homeUI_pingbi2.png", "屏蔽", "plain", 124, 54)
out.button("ui/btnTagUI/btn_editBTN.png", "编辑", "berry", 124, 54)
out.icon("ui/iconUI/iconUI_blackListBTN.png", "屏蔽", "plain", cross)
out.icon("ui/iconUI/iconUI_mainViewIcon.png", "串门", "mint", house, door)
out.icon("ui/mainUI/mainUI_searchBTN.png", "穿搭", "sky", dress)
out.icon("ui/mainUI/mainUI_likeBTN.png", "送花", "rose", flower)
out.icon("ui/detailsUI/detailsUI_sohua.png", "送花", "rose", flower)
out.icon("ui/detailsUI/detailsUI_yisong.png", "已送", "plain", flower)
