from draw import *

out = Folder("chat")
for name, word in dict(world="世界", private="私聊", here="当前", friends="好友", nearby="附近", recent="最近").items():
    out.tab(f"ui/chatfrdUI/chatUI_{name}Tab.png", word, False, 110)
    out.tab(f"ui/chatfrdUI/chatUI_{name}TabChosen.png", word, True, 110)
out.panel("ui/commonUI/commonUI_dialogBGWhiteChat.png", 60, 60, WHITE, radius=16)
out.panel("ui/commonUI/commonUI_dialogBGGrayChat.png", 60, 60, "#eeeeee", "#b5a3a9", radius=16)
out.icon("commonItem/500010.png", "", "sky", letter, envelope, 1.25)
