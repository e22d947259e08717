#include "Classes/minigame/ASTables.h"

#include <sstream>

#include "Classes/core/util/Lookup.h"
#include "Classes/core/util/Text.h"
#include "engine/base/Platform.h"
#include "engine/io/Files.h"

// ---- Files

bool ASCSVDoc::readCsvFileMemory(const std::string& path, std::string_view commentPrefix) {
    auto bytes = Files::get().read(path);
    if (!bytes) return false;
    std::istringstream input(std::string(bytes->begin(), bytes->end()));
    while (readLineFromFile(input, commentPrefix)) continue;
    return true;
}

bool ASCSVDoc::readLineFromFile(std::istream& input, std::string_view commentPrefix) {
    std::string line;
    std::getline(input, line);
    if (line.starts_with(commentPrefix)) return input.good();
    Row& row = rows_.emplace_back(split(line, ","));
    if (row.back().empty())
        row.pop_back();
    else if (row.back().ends_with('\r'))  // from Windows, where the last field may be empty
        row.back().pop_back();
    return input.good();
}

// ---- Values

const ASDataObject::ASData* ASDataObject::find(unsigned key) const { return findValue(values, key); }

int ASDataObject::getType(unsigned key) const {
    const ASData* value = find(key);
    return value ? static_cast<int>(value->index()) : 0;
}

void ASDataObject::setValue(unsigned key, ASData value) {
    const ASData before = std::exchange(values[key], value);
    for (const auto& [handle, watcher] : std::map(callbacks))  // one may remove itself
        if (watcher.key == key) watcher.callback(before.index() ? &before : nullptr, &value);
}

void ASDataObject::addUnsignedIntValue(unsigned key, unsigned amount) {
    if (!find(key)) return setUnsignedIntValue(key, amount);
    if (auto* value = std::get_if<unsigned>(&values[key])) *value += amount;
}

unsigned ASDataObject::setCallBack(unsigned key, Callback callback) {
    static unsigned handles = 0;
    callbacks[handles] = {key, std::move(callback)};
    return handles++;
}

// ---- Rows

namespace {

template <class T>
std::vector<T> numbers(const std::string& list) {
    std::vector<T> all;
    for (int number : splitToVec(list, "/")) all.push_back(static_cast<T>(number));
    return all;
}

template <class T>
std::vector<std::vector<T>> groupsOf(const std::string& cell) {
    std::vector<std::vector<T>> groups;
    for (const auto& group : split(cell, ";")) groups.push_back(numbers<T>(group));
    return groups;
}

unsigned packedPair(const std::string& cell) {
    auto halves = numbers<uint16_t>(cell);
    halves.resize(2);
    return halves[0] | static_cast<unsigned>(halves[1]) << 16;
}

}  // namespace

bool ASRow::readFile(ASCSVDoc& document, const std::string& path, std::string_view table) {
    if (document.readCsvFileMemory(path, "##")) return true;
    platform().showMessage("fail", "load " + std::string(table));
    return false;
}

bool ASRow::read(const ASCSVDoc::Row& cells, std::string_view columns) {
    if (cells.size() != columns.size()) return false;
    for (unsigned column = 0; column < columns.size(); ++column) {
        const std::string& cell = cells[column];
        switch (columns[column]) {
            case 'n':
                setUnsignedIntValue(column, static_cast<unsigned>(std::strtoll(cell.c_str(), nullptr, 10)));
                break;
            case 't': setString(column, cell); break;
            case 'p': setUnsignedIntValue(column, packedPair(cell)); break;
            case 'l': readList(column, cell); break;
        }
    }
    return true;
}

void ASRow::getRealValue(std::vector<uint16_t>& list, unsigned packed) {
    list.insert(list.end(), {static_cast<uint16_t>(packed), static_cast<uint16_t>(packed >> 16)});
}

void ASMap::readList(unsigned, const std::string& cell) { units_ = numbers<uint8_t>(cell); }
void ASSpiritUpdate::readList(unsigned, const std::string& cell) { groups = groupsOf<uint16_t>(cell); }

void ASPve::readList(unsigned column, const std::string& cell) {
    if (column != kWeights) {
        groups = groupsOf<unsigned>(cell);
        return;
    }
    uint16_t total = 0;
    for (const auto& entry : groupsOf<uint16_t>(cell))
        if (entry.size() == 2) weights_.push_back({entry[0], total += entry[1]});
}

uint16_t ASPve::getRandElement(unsigned levelsId) {
    const ASPve* level = byId(levelsId);
    if (!level || level->weights_.empty() || level->weights_.back().total == 0) return kNoElement;
    const uint32_t drawn = platform().random() % level->weights_.back().total;
    for (const Weight& weight : level->weights_)
        if (weight.total > drawn) return weight.element;
    return kNoElement;
}
