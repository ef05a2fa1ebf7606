// Types and functions for the designer records of the card game. All code shares the same records, so nobody may change them: copy a record
// to change it.
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/Enums.h"
#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Tarnwick::NASPickACard::Model {

template<class T> using Designed = std::shared_ptr<const T>;
template<class T> using DesignedMap = Map<std::string, Designed<T>>;      // type of most tables: records by id, in file order

// Checks the data of a record, for tests and tools for developers. If there is an error, IsValidData returns false and stores the first
// error's text in `error`.
struct IDataValidation {
    virtual ~IDataValidation() = default;
    virtual bool IsValidData(std::string& error) const { error.clear(); return true; }
};
// For IsValidData: returns the condition. If it is false, stores the text of the mistake in `error`.
inline bool require(std::string& error, bool condition, const char* mistake) {
    error = condition ? "" : mistake;
    return condition;
}

// Returns true if the text is empty or has only white space.
inline bool isBlank(std::string_view text) { return text.find_first_not_of(" \t\r\n") == text.npos; }

template<class T> Designed<T> lookUp(const DesignedMap<T>& table, const std::string& id) {
    auto* found = table.find(id);
    return found ? *found : nullptr;
}
template<class T, class F> Designed<T> firstWhere(const DesignedMap<T>& table, F holds) {
    for (auto& [id, record] : table) if (holds(*record)) return record;
    return nullptr;
}
template<class T, class F> std::vector<Designed<T>> allWhere(const DesignedMap<T>& table, F holds) {
    std::vector<Designed<T>> all;
    for (auto& [id, record] : table) if (holds(*record)) all.push_back(record);
    return all;
}
template<class T> void sortById(DesignedMap<T>& table) {
    std::map<std::string, Designed<T>> sorted;
    for (auto& [id, record] : table) sorted.emplace(id, record);
    table.clear();
    for (auto& [id, record] : sorted) table[id] = record;
}

// Returns the first of `bands` that covers this share (0 to 1) of the maximum power. A band ends at its CelingValue, where the next one
// begins, so the bands must be in ascending order. If no band covers the share, logs an error and returns null.
template<class Band> const Band* bandAt(const List<Band>& bands, float percentage01) {
    float percentage = std::clamp(percentage01, 0.f, 1.f) * 100, from = 0;
    for (auto& band : bands) {
        if (percentage >= from && percentage <= float(band.CelingValue)) return &band;
        from = float(band.CelingValue);
    }
    logError("Missing valid action adjective data for current hero - contact Corvy");
    return nullptr;
}

}
