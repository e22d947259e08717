#pragma once

#include "Classes/room/RoomGrid.h"

class Array;

// Who is drawn in front of whom. The comparison is no strict order, so the result belongs to this very way of sorting:
// another algorithm would draw other rooms.
namespace depth {

enum class Axis { X, Y };

bool isInFront(const Footprint& a, const Footprint& b, Axis axis);

// An array of baseGroundItem, back to front: bubble-sorted along x, then along y.
void sort(Array& items);
// The same, and the decorations on each desk among themselves.
void sortWithDecorations(Array& items);
// Sorts, and makes each index the z order of its item and of what stands on that. Who is lifted stays above all.
void apply(Array& items);

}  // namespace depth
