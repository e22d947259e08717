#include "Classes/core/player/clothesItemDetail.h"

void clothesItemDetail::copy(const clothesItemDetail* other) {
    if (other) *this = *other;
}
