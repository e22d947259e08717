#pragma once

class Layer;
class Node;
class Touch;

// What all that can be pressed shares: menu items and buttons.
namespace press {

constexpr float kGrowth = 1.1f;

// Whether a touch can reach the node: it and its ancestors are visible, and no list around it clips the touch away or
// is being dragged by it.
bool isReachable(const Node* node, const Touch* touch);

// For a button that swallows the touch which it claims: the list around it can still be dragged.
void shareWithList(const Layer* button, Touch* touch);

// Adds a picture in the middle of its owner, below what already lies there.
void layUnder(Node* owner, Node* picture);
void setGray(Node* picture, bool gray);
// The sound that goes with this picture, or the usual one.
void playClickSound(const Node* picture);

}  // namespace press
