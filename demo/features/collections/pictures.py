from draw import *

out = Folder("collections")
for name, word, sign in (("life", "生活", cup), ("suits", "套装", dress)):
    out.icon(f"ui/achieveUI/{name}.png", "", "rose", sign)
    out.words(f"ui/achieveUI/{name}Title.png", word, 32)
out.panel("ui/achieveUI/achieveUI_selImg.png", 96, 96, "#fff3cf", "#f5b04c")
