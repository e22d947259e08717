#include "Classes/town/Huts.h"

#include "Classes/core/player/MyTools.h"
#include "engine/io/Xml.h"

bool addHutFurniture(int hutId) {
    MyTools* tools = MyTools::GetInstance();
    const XmlTable huts("table/hut.xml");
    bool found = false;
    for (XmlRow hut : huts.root()) {
        if (hut.number("hutID") != hutId) continue;
        found = true;
        tools->sc_nowRoomScale = hut.number("RoomScale");
        for (XmlRow piece : hut)
            tools->addNowFurnitureLua(piece.number("UID"), piece.number("ID"), 1, piece.number("X"), piece.number("Y"),
                                      piece.number("Orient"));
    }
    return found;
}
