#pragma once

#include <string>

// Shows one layout file and nothing else. False, with a line in the log, when it is missing or broken.
bool showLayout(const std::string& name);
