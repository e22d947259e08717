#pragma once

#include <string>

class View;

// Plays the content's "tour.txt" and writes its pictures into a folder; with a layout, just one picture of that. False
// when a step wasn't possible.
bool playTour(View& view, const std::string& folder, const std::string& layout);

// Shows one layout file and nothing else.
void showLayout(const std::string& name);
