#include "Classes/room/furniture/baseGroundItem.h"

#include <algorithm>

void baseGroundItem::rotatePictureWithOrientation() {
    constexpr std::size_t kEnding = 4;
    if (getFaceNumber() == 2 && getPicture()) {
        std::string file = getPszFileName();
        if ((getNowOrientation() == 2 || getNowOrientation() == 3) && file.size() >= kEnding)
            file.replace(file.size() - kEnding, kEnding, "_back.png");
        if (Frame* frame = findPicture(file)) getPicture()->setFrame(frame);
    }
    setMirrored(getNowOrientation() % 2 == 0);
}

int baseGroundItem::getCellsPerSide() const { return static_cast<int>(std::max(getTiledSize().x, getTiledSize().y)); }

void baseGroundItem::createFurnitureGridPicture() {
    if (getGridArray() || getGridFileName().empty()) return;
    setGridArray(Array::create());
    const Point front(getContentSize().width / 2, 0);
    for (int i = 0; i < getCellsPerSide(); ++i)
        for (int j = 0; j < getCellsPerSide(); ++j)
            addCell(getGridFileName(), {0.5f, 0},
                    front + Point(static_cast<float>(32 * (j - i)), static_cast<float>(16 * (i + j))));
}

void baseGroundItem::setInRangeGrideVisible(const std::string& picture) {
    setGridePictureVisible(false);
    const int side = getCellsPerSide();
    if (!getGridArray() || side < 1) return;
    for (int index = 0; index < getGridArray()->count(); ++index) {
        paintCell(index, picture);
        const Point cell(static_cast<float>(index / side), static_cast<float>(index % side));
        if (auto* node = getGridArray()->at<Node>(index))
            node->setVisible(cell.x < getTiledSize().x && cell.y < getTiledSize().y);
    }
}
