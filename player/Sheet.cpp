#include "player/Sheet.h"

#include <algorithm>

namespace {

constexpr int kColumns = 6, kCellWidth = 320, kGap = 8, kChannels = 4;
constexpr int kShade = 0b111;  // bits that are dropped from each colour: it halves the file

// Each pixel is the mean of those that it stands for.
void drawSmall(const Image& picture, Image& sheet, int left, int top, int height) {
    for (int y = 0; y < height; ++y) {
        int y0 = y * picture.height / height, y1 = std::max(y0 + 1, (y + 1) * picture.height / height);
        for (int x = 0; x < kCellWidth; ++x) {
            int x0 = x * picture.width / kCellWidth, x1 = std::max(x0 + 1, (x + 1) * picture.width / kCellWidth);
            for (int channel = 0; channel < 3; ++channel) {
                int sum = 0;
                for (int row = y0; row < y1; ++row)
                    for (int column = x0; column < x1; ++column)
                        sum += picture.pixels[(row * picture.width + column) * kChannels + channel];
                sheet.pixels[((top + y) * sheet.width + left + x) * kChannels + channel] =
                    static_cast<uint8_t>(sum / ((y1 - y0) * (x1 - x0)) | kShade);
            }
        }
    }
}

}  // namespace

Image contactSheet(const std::vector<Image>& pictures) {
    if (pictures.empty() || !std::ranges::all_of(pictures, &Image::operator bool)) return {};
    int count = static_cast<int>(pictures.size()), rows = (count + kColumns - 1) / kColumns;
    int height = kCellWidth * pictures.front().height / pictures.front().width;
    Image sheet{kColumns * (kCellWidth + kGap) - kGap, rows * (height + kGap) - kGap};
    sheet.pixels.assign(static_cast<std::size_t>(sheet.width) * sheet.height * kChannels, 255);
    for (int i = 0; i < count; ++i)
        drawSmall(pictures[i], sheet, i % kColumns * (kCellWidth + kGap), i / kColumns * (height + kGap), height);
    return sheet;
}
