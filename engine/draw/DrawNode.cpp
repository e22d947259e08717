/*
 * Turns outlines into triangles once, when a shape is added, and draws the stored triangles each
 * frame. Shapes enter through drawPolygon(): triangulate() fills the outline, a band of two
 * triangles per edge makes the border, and add() appends both to one vertex and index list. draw()
 * applies transform and tint to a copy, so the shapes stay in the node's own coordinates until
 * clear().
 */
#include "engine/draw/DrawNode.h"

#include <algorithm>

namespace {

float cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }

// Positive when the points run counterclockwise with y upwards: (0,0), (2,0), (2,2), (0,2) gives
// 8. triangulate() needs only the sign.
float areaTwice(const std::vector<Point>& points) {
    float area = 0;
    for (std::size_t i = 0; i < points.size(); ++i) area += cross(points[i], points[(i + 1) % points.size()]);
    return area;
}

// Works for counterclockwise a, b, c only; points on an edge count as inside.
bool insideTriangle(Point p, Point a, Point b, Point c) {
    return cross(b - a, p - a) >= 0 && cross(c - b, p - b) >= 0 && cross(a - c, p - c) >= 0;
}

bool turnsLeftOnly(const std::vector<Point>& points, const std::vector<uint16_t>& outline) {
    for (std::size_t i = 0, n = outline.size(); i < n; ++i) {
        Point a = points[outline[i]], b = points[outline[(i + 1) % n]], c = points[outline[(i + 2) % n]];
        if (cross(b - a, c - b) <= 0) return false;
    }
    return true;
}

// Cuts off one ear after the other: a corner that no other point lies in.
std::vector<uint16_t> triangulate(const std::vector<Point>& points) {
    std::vector<uint16_t> left(points.size()), triangles;
    for (std::size_t i = 0; i < left.size(); ++i) left[i] = static_cast<uint16_t>(i);
    // The ear test expects left turns, so a clockwise outline is walked backwards; the points keep
    // their numbers.
    if (areaTwice(points) < 0) std::reverse(left.begin(), left.end());
    const bool isConvex = turnsLeftOnly(points, left);  // then every corner is an ear
    std::size_t at = 0, failures = 0;
    while (left.size() > 2) {
        std::size_t n = left.size();
        uint16_t before = left[(at + n - 1) % n], tip = left[at], after = left[(at + 1) % n];
        Point a = points[before], b = points[tip], c = points[after];
        bool isEar = isConvex || (cross(b - a, c - b) >= 0 && std::none_of(left.begin(), left.end(), [&](uint16_t i) {
                                      Point p = points[i];
                                      // Compared by position, not by number, so that a point
                                      // repeated at a corner doesn't keep the ear from being cut.
                                      return p != a && p != b && p != c && insideTriangle(p, a, b, c);
                                  }));
        // An outline that crosses itself may have no ears left: the rest is cut as it comes.
        if (!isEar && ++failures < n) {
            at = (at + 1) % n;
            continue;
        }
        failures = 0;
        triangles.insert(triangles.end(), {before, tip, after});
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(at));
        at %= left.size();
    }
    return triangles;
}

}  // namespace

void DrawNode::add(const std::vector<Point>& points, const std::vector<uint16_t>& triangles, Color4 color) {
    auto first = static_cast<uint16_t>(vertices_.size());
    for (Point p : points) vertices_.push_back({p.x, p.y, 0, 0, color});
    for (uint16_t i : triangles) indices_.push_back(static_cast<uint16_t>(first + i));
}

void DrawNode::drawPolygon(const std::vector<Point>& points, Color4 fill, float borderWidth, Color4 border) {
    constexpr std::size_t kMost = 4096;
    // Indices have 16 bits. A shape needs up to n vertices for the fill and 2n for the band; one
    // that might not fit is left out whole.
    if (points.size() < 3 || points.size() > kMost || vertices_.size() + 3 * points.size() > UINT16_MAX) return;
    if (vertices_.empty()) {  // most have one polygon
        vertices_.reserve(3 * points.size());
        // n points give n - 2 triangles of fill and 2n of border: a square has 6 + 24 = 30
        // indices, within the 36 reserved.
        indices_.reserve(9 * points.size());
    }
    if (fill.a > 0) add(points, triangulate(points), fill);
    if (borderWidth <= 0 || border.a == 0) return;

    // A band along the outline, half of it inside.
    std::vector<Point> band;
    std::vector<uint16_t> triangles;
    std::size_t n = points.size();
    for (std::size_t i = 0; i < n; ++i) {
        Point here = points[i];
        Point in = (here - points[(i + n - 1) % n]).normalized(), out = (points[(i + 1) % n] - here).normalized();
        // `across` halves the corner, so it has to be longer than half the width to keep the band
        // even: at a right angle the cross product is 0.71 and a border of 2 reaches 1.41. The
        // limit of 0.25 ends this at twice the width.
        Point across = Point(-in.y - out.y, in.x + out.x).normalized();
        // Sharp corners would reach out very far.
        float reach = borderWidth / 2 / std::max(0.25f, cross(out, across));
        band.insert(band.end(), {here + across * reach, here - across * reach});
        auto a = static_cast<uint16_t>(2 * i), b = static_cast<uint16_t>(2 * ((i + 1) % n));
        // Two triangles for the edge to the next point; the last edge returns to the first pair.
        for (int corner : {+a, a + 1, +b, +b, a + 1, b + 1}) triangles.push_back(static_cast<uint16_t>(corner));
    }
    add(band, triangles, border);
}

void DrawNode::drawPointArray(CCDrawArray* points, Color4 fill, float borderWidth, Color4 border) {
    if (points) drawPolygon(points->points, fill, borderWidth, border);
}

void DrawNode::drawRect(const Rect& rect, Color4 fill) {
    drawPolygon({rect.origin, {rect.right(), rect.bottom()}, {rect.right(), rect.top()}, {rect.left(), rect.top()}},
                fill, 0, {});
}

void DrawNode::clear() {
    vertices_.clear();
    indices_.clear();
}

void DrawNode::draw(Renderer& renderer, const DrawState& state) {
    if (indices_.empty()) return;
    Color4 tint = tintOver(state.tint);
    // Kept between calls for its memory; all nodes share it and each draw overwrites it.
    static std::vector<Vertex> placed;
    placed = vertices_;
    for (Vertex& v : placed) {
        Point p = state.transform.apply({v.x, v.y});
        v.x = p.x;
        v.y = p.y;
        v.color = v.color * tint;
    }
    renderer.triangles(nullptr, placed.data(), static_cast<int>(placed.size()), indices_.data(),
                       static_cast<int>(indices_.size()), Blend::Normal);
}
