/*
 * Appends pieces to a file that stays open between calls, with size_ recording where the next one
 * belongs. put() checks each piece's position against it and calls cut() when the piece starts
 * earlier.
 */
#include "engine/io/PartialFile.h"

#include <filesystem>

namespace fs = std::filesystem;

PartialFile::PartialFile(std::string path) : path_(std::move(path)) {
    std::error_code error;
    fs::create_directories(fs::path(path_).parent_path(), error);
    std::ofstream(path_, std::ios::binary | std::ios::app);  // there must be a file to go on in
    // Opening with in and out keeps the content, where out alone would empty the file.
    file_.open(path_, std::ios::binary | std::ios::in | std::ios::out);
    auto size = fs::file_size(path_, error);
    size_ = error ? 0 : static_cast<int64_t>(size);
}

bool PartialFile::cut(int64_t size) {
    // Buffered bytes must go out before the resize, or they could land beyond the new end.
    file_.flush();
    std::error_code error;
    fs::resize_file(path_, static_cast<std::uintmax_t>(size), error);
    if (error) return false;
    size_ = size;
    return true;
}

bool PartialFile::put(std::string_view piece, int64_t position) {
    // With size_ at 100, position 100 appends, 60 first cuts to 60, and 120 is refused because it
    // would leave a gap.
    if (position > size_ || (position < size_ && !cut(position))) return false;
    file_.seekp(position);
    file_.write(piece.data(), static_cast<std::streamsize>(piece.size()));
    size_ = position + static_cast<int64_t>(piece.size());
    return static_cast<bool>(file_);
}

bool PartialFile::close() {
    file_.close();
    return !file_.fail();
}
