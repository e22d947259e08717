#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

// Resource packages: one file that holds many, plain or packed in chunks.
namespace zp {

struct FileInfo {
    std::string name;
    uint32_t fileSize = 0;
    uint32_t packSize = 0;
    uint32_t flag = 0;           // see PackageFormat.h
    uint32_t availableSize = 0;  // how many of the packed bytes the package holds
    uint64_t contentHash = 0;
};

// An open file. It belongs to one thread at a time and may outlive its package.
class IReadFile {
public:
    virtual uint32_t size() const = 0;
    virtual uint32_t availableSize() const = 0;
    virtual uint32_t flag() const = 0;
    virtual void seek(uint32_t position) = 0;  // at most to the end
    virtual uint32_t tell() const = 0;
    // Answers the bytes read: fewer at the end, none when the package is damaged there.
    virtual uint32_t read(void* buffer, uint32_t count) = 0;
    virtual ~IReadFile() = default;
};

// Names differ in more than "\" for "/" and the case of ASCII letters. Safe from any thread.
class IPackage {
public:
    virtual const std::string& packageFilename() const = 0;
    virtual bool hasFile(std::string_view name) const = 0;
    virtual std::unique_ptr<IReadFile> openFile(std::string_view name) = 0;  // null when missing or damaged
    virtual uint32_t getFileCount() const = 0;                               // deleted ones too
    virtual std::optional<FileInfo> getFileInfo(uint32_t index) const = 0;
    virtual std::optional<FileInfo> getFileInfo(std::string_view name) const = 0;
    virtual uint32_t getFileUserDataSize() const = 0;
    virtual bool readFileUserData(std::string_view name, void* buffer, uint32_t length) const = 0;
    virtual ~IPackage() = default;
};

// From a file, or from the app's own assets. Null, with the reason in the log, when it is missing or damaged.
std::unique_ptr<IPackage> open(const std::string& path, bool inApk);

}  // namespace zp
