#pragma once

#include <string>

#include "Classes/core/CSingleton.h"

// Brings the game's resources up to date from the update server.
class CHotUpdate : public CSingleton<CHotUpdate> {
public:
    std::string getLocalVersion() const;
    float getSevrerFileTotalSize() const;  // of all that is to be fetched, in MB
};
