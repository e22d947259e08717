#pragma once

#include <string>

class Dictionary;

// A property-list file as nested dictionaries, arrays, texts and numbers; null when missing or broken.
Dictionary* readPropertyList(const std::string& name);
