#pragma once

struct Image;

// Fills a picture of the size that it states from the current target, with plain colours, rows in the driver's order.
void readPixels(int left, int firstRow, Image& image);
