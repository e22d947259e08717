#pragma once

#include <cstdlib>
#include <functional>
#include <initializer_list>
#include <string>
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
        const char* name;
        std::variant<int Record::*, std::string Record::*> field;
    };
    TableColumns(std::initializer_list<Column> columns) : columns_(columns) {}

    void read(XmlRow row, Record& record) {
        std::size_t next = 0;
        auto take = [&](const char* name, const char* value) {
            for (std::size_t i = next; i < columns_.size(); ++i) {
                if (!isSame(columns_[i].name, name)) continue;
                // The columns take the order of the file, so that the next row finds each at once.
                std::swap(columns_[i], columns_[next]);
                set(record, columns_[next++].field, value);
                return;
            }
        };
        row.forEachAttribute(std::ref(take));  // a copy would cost each row an allocation
    }

private:
    // Names are so short that a call of strcmp() takes longer.
    static bool isSame(const char* a, const char* b) {
        for (; *a && *a == *b; ++a) ++b;
        return *a == *b;
    }

    // As atoi(), without its detour for the plain numbers that nearly all are.
    static int toNumber(const char* text) {
        int number = 0;
        const char* digit = text;
        for (; *digit >= '0' && *digit <= '9' && digit < text + 9; ++digit) number = 10 * number + (*digit - '0');
        return *digit ? std::atoi(text) : number;
    }

    static void set(Record& record, const std::variant<int Record::*, std::string Record::*>& field,
                    const char* value) {
        if (auto* number = std::get_if<0>(&field))
            record.** number = toNumber(value);
        else
            record.*std::get<1>(field) = value;
    }

    std::vector<Column> columns_;
};
