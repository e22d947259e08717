#include "engine/base/Geometry.h"

#include <algorithm>
#include <cstdio>

Rect Rect::intersection(const Rect& other) const {
    float x = std::max(left(), other.left()), y = std::max(bottom(), other.bottom());
    float width = std::min(right(), other.right()) - x, height = std::min(top(), other.top()) - y;
    return width > 0 && height > 0 ? Rect(x, y, width, height) : Rect(x, y, 0, 0);
}

Rect Rect::merged(const Rect& other) const {
    float x = std::min(left(), other.left()), y = std::min(bottom(), other.bottom());
    return Rect(x, y, std::max(right(), other.right()) - x, std::max(top(), other.top()) - y);
}

Rect Transform::apply(const Rect& rect) const {
    Point p1 = apply(rect.origin), p2 = apply(Point(rect.right(), rect.bottom()));
    Point p3 = apply(Point(rect.left(), rect.top())), p4 = apply(Point(rect.right(), rect.top()));
    auto [x1, x2] = std::minmax({p1.x, p2.x, p3.x, p4.x});
    auto [y1, y2] = std::minmax({p1.y, p2.y, p3.y, p4.y});
    return Rect(x1, y1, x2 - x1, y2 - y1);
}

Transform Transform::inverse() const {
    float determinant = a * d - b * c;
    if (determinant == 0) return {0, 0, 0, 0, -1e6f, -1e6f};
    float f = 1 / determinant;
    return {f * d, -f * b, -f * c, f * a, f * (c * ty - d * tx), f * (b * tx - a * ty)};
}

std::string toText(Point point) {
    char text[96];
    std::snprintf(text, sizeof text, "{%f,%f}", point.x, point.y);
    return text;
}

Point pointFromText(const std::string& text) {
    Point point;
    return std::sscanf(text.c_str(), " { %f , %f }", &point.x, &point.y) == 2 ? point : Point();
}
