#pragma once

#include <cstdlib>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/io/Xml.h"

// Fills records from the rows of a large table: which attribute goes into which field.
//
//   TableColumns<strCloth> columns{{"ID", &strCloth::id}, {"Name", &strCloth::name}};
//   for (XmlRow row : section) columns.read(row, cloths.emplace_back());
template <class Record>
class TableColumns {
public:
    struct Column {
        std::string_view name;
        std::variant<int Record::*, std::string Record::*> field;
    };
    TableColumns(std::initializer_list<Column> columns) : columns_(columns) {}

    void read(XmlRow row, Record& record) {
        std::size_t next = 0;
        row.forEachAttribute([&](const char* name, const char* value) {
            for (std::size_t i = next; i < columns_.size(); ++i) {
                if (columns_[i].name != name) continue;
                // The columns take the order of the file, so that the next row finds each at once.
                std::swap(columns_[i], columns_[next]);
                set(record, columns_[next++].field, value);
                return;
            }
        });
    }

private:
    static void set(Record& record, const std::variant<int Record::*, std::string Record::*>& field,
                    const char* value) {
        if (auto* number = std::get_if<0>(&field))
            record.** number = std::atoi(value);
        else
            record.*std::get<1>(field) = value;
    }

    std::vector<Column> columns_;
};
