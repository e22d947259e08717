#pragma once

#include <string>
#include <vector>

class CCommonFileFunction {
public:
    static std::string pickFileName(const std::string& path);  // "" for a path without a folder
    static bool createDirectory(const std::string& path);      // also true when it was there
    // Unpacks into the folder, whose name ends with "/". False at the first fault: what came before it stays. Names
    // that lead out of the folder are faults. Adds the archive's own folders to the list.
    static bool uncompressZip(const std::string& zipFile, const std::string& destination,
                              std::vector<std::string>& createdDirs);
};
