#pragma once

#include <iosfwd>
#include <string>
#include <string_view>
#include <vector>

// A file of comma-separated lines. Nothing is quoted or trimmed, and a comma at the end of a line adds no field.
class ASCSVDoc {
public:
    using Row = std::vector<std::string>;

    bool readCsvFileMemory(const std::string& path, std::string_view commentPrefix);  // false: it can't be read
    bool readLineFromFile(std::istream& input, std::string_view commentPrefix);       // false: that was the last one
    const std::vector<Row>& rows() const { return rows_; }

private:
    std::vector<Row> rows_;
};
