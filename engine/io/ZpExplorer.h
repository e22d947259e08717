#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/io/Package.h"

// A folder or file of a package's tree. Folders come first; their sizes are the sums of what lies below.
struct ZpNode {
    std::string name;
    std::string lowerName;
    ZpNode* parent = nullptr;
    std::vector<std::unique_ptr<ZpNode>> children;
    bool isDirectory = false;
    uint64_t fileSize = 0;
    uint64_t packSize = 0;
    uint32_t flag = 0;
};

// A mounted package, in which files are also found below search paths.
class ZpExplorer {
public:
    bool open(const std::string& path, bool inApk);  // instead of the one it held
    void close();
    bool isOpen() const { return package_ != nullptr; }
    zp::IPackage* getPack() const { return package_.get(); }
    const std::string& packageFilename() const;  // "" when closed

    void addSearchPath(std::string path);
    void removeSearchPath(std::string path);
    void clearSearchPath() { searchPaths_.clear(); }

    // The name itself, then below each search path.
    bool hasFile(const std::string& name) const;
    std::unique_ptr<zp::IReadFile> openFile(const std::string& name) const;

    const ZpNode& getRoot() const;  // the tree of all names; made when first asked for

private:
    std::unique_ptr<zp::IPackage> package_;
    std::vector<std::string> searchPaths_;
    mutable std::unique_ptr<ZpNode> root_;
};
