#pragma once

#include <string>

#include "engine/base/Geometry.h"

class Node;
class Sprite;

// What shows over the heads of people: thoughts, speech and gains. The avatar keeps them in their place.
namespace Bubbles {

constexpr const char* kThought = "picture/story/xinqing_paopao.png";
constexpr int kOrder = 2000;

Sprite* create(const std::string& picture);  // empty when that is missing, so that its timers still run
void addPulsingIcon(Node* bubble, const std::string& picture, int tag);  // of "picture/story/"

Node* createSpeech(const std::string& text);  // goes by itself, once it can have been read
void keepOnScreen(Node& bubble);

// A picture in a glow that rises and is gone. Answers what an amount may be written on.
Node* addFloater(Node* avatar, Point position, Node* picture, float delay = 0);
void addAmount(Node* floater, const std::string& text, Point position);
void flyToTopBar(const Sprite* risen, Point end);  // when the floater has gone, a copy of its picture

}  // namespace Bubbles
