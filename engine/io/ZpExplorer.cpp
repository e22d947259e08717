#include "engine/io/ZpExplorer.h"

#include <algorithm>

#include "engine/io/PackageFormat.h"

bool ZpExplorer::open(const std::string& path, bool inApk) {
    close();
    package_ = zp::open(path, inApk);
    return isOpen();
}

void ZpExplorer::close() {
    package_.reset();
    root_.reset();
}

const std::string& ZpExplorer::packageFilename() const {
    static const std::string none;
    return package_ ? package_->packageFilename() : none;
}

static std::string asFolder(std::string path) {
    if (!path.empty() && path.back() != '/' && path.back() != '\\') path += '/';
    std::replace(path.begin(), path.end(), '\\', '/');
    return path;
}

void ZpExplorer::addSearchPath(std::string path) { searchPaths_.push_back(asFolder(std::move(path))); }
void ZpExplorer::removeSearchPath(std::string path) { std::erase(searchPaths_, asFolder(std::move(path))); }

bool ZpExplorer::hasFile(const std::string& name) const {
    return package_ && (package_->hasFile(name) || std::ranges::any_of(searchPaths_, [&](const std::string& path) {
                            return package_->hasFile(path + name);
                        }));
}

std::unique_ptr<zp::IReadFile> ZpExplorer::openFile(const std::string& name) const {
    if (!package_) return nullptr;
    if (auto file = package_->openFile(name)) return file;
    for (const auto& path : searchPaths_)
        if (auto file = package_->openFile(path + name)) return file;
    return nullptr;
}

static ZpNode* addNode(ZpNode* parent, std::string_view name, bool isDirectory) {
    auto node = std::make_unique<ZpNode>();
    node->name = name;
    node->lowerName = name;
    for (char& c : node->lowerName)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    node->parent = parent;
    node->isDirectory = isDirectory;
    auto& nodes = parent->children;
    if (!isDirectory) return nodes.emplace_back(std::move(node)).get();
    auto firstFile = std::ranges::find(nodes, false, &ZpNode::isDirectory);
    return nodes.insert(firstFile, std::move(node))->get();
}

static ZpNode* findFolder(ZpNode* parent, std::string_view name) {
    for (auto& node : parent->children) {
        if (!node->isDirectory) break;
        if (node->name == name) return node.get();
    }
    return nullptr;
}

const ZpNode& ZpExplorer::getRoot() const {
    if (root_) return *root_;
    root_ = std::make_unique<ZpNode>();
    root_->isDirectory = true;
    for (uint32_t i = 0; package_ && i < package_->getFileCount(); ++i) {
        auto info = package_->getFileInfo(i);
        if (info->flag & zp::kDeleted) continue;
        ZpNode* folder = root_.get();
        std::string_view rest = info->name;
        for (auto slash = rest.find('/'); slash != rest.npos; slash = rest.find('/')) {
            auto* inner = findFolder(folder, rest.substr(0, slash));
            folder = inner ? inner : addNode(folder, rest.substr(0, slash), true);
            rest.remove_prefix(slash + 1);
        }
        ZpNode* file = addNode(folder, rest, false);
        file->flag = info->flag;
        for (ZpNode* node = file; node; node = node->parent) {
            node->fileSize += info->fileSize;
            node->packSize += info->packSize;
        }
    }
    return *root_;
}
