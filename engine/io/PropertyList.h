#pragma once

#include <string>

class Dictionary;

// A property-list file as nested dictionaries, arrays and texts; null when missing or broken. Numbers and booleans are
// texts too, so that String's intValue(), doubleValue() and boolValue() read them however they were written.
Dictionary* readPropertyList(const std::string& name);
