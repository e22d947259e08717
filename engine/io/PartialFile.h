#pragma once

#include <cstdint>
#include <fstream>
#include <string>
#include <string_view>

// A file that arrives in pieces, perhaps over several runs of the program. Missing folders are made, and what is there
// already stays.
class PartialFile {
public:
    explicit PartialFile(std::string path);

    bool isOpen() const { return file_.is_open(); }
    int64_t size() const { return size_; }
    const std::string& getPath() const { return path_; }

    // A piece for another place than the end cuts the file there first: the sender has begun anew. False when it can't
    // be written.
    bool put(std::string_view piece, int64_t position);
    bool cut(int64_t size);
    bool close();  // false when not all has reached the disk

private:
    std::string path_;
    std::fstream file_;
    int64_t size_ = 0;
};
