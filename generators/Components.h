// Knows which settings each component has, from the DESCRIBEs in the game's sources. So a mistyped setting is reported in the file where
// somebody wrote it, and not only when the game loads the template that was generated from it.
#pragma once
#include "generators/Writing.h"

class Components {
public:
    // `described` is a file in which the build has collected all DESCRIBEs: they list the settings of each component.
    explicit Components(const std::filesystem::path& described) {
        auto all = wholeText(described);
        constexpr std::string_view start = "DESCRIBE(";
        for (auto at = all.find(start); at != all.npos; at = all.find(start, at + 1)) {
            auto begin = at + start.size(), end = begin;
            for (int depth = 1; depth && end < all.size(); ++end) depth += all[end] == '(' ? 1 : all[end] == ')' ? -1 : 0;
            learn(split(all.substr(begin, end - 1 - begin), ','));
        }
    }

    // Throws if there is no component with the element's name, or if the element has a setting that this component doesn't know.
    void check(pugi::xml_node component) const {
        auto kind = mKinds.find(component.name());
        if (kind == mKinds.end()) throw std::runtime_error("there is no component " + std::string(component.name()));
        std::set<std::string> known{"enabled"};
        for (; kind != mKinds.end(); kind = mKinds.find(kind->second.base)) {
            known.insert(kind->second.settings.begin(), kind->second.settings.end());
            if (kind->second.base.empty()) break;
        }
        auto checkSetting = [&](const std::string& setting) {
            if (!known.contains(setting))
                throw std::runtime_error("a " + std::string(component.name()) + " has no " + setting + ". It has: " + listed(known));
        };
        for (auto setting : component.attributes()) checkSetting(setting.name());
        for (auto setting : component.children()) if (setting.type() == pugi::node_element) checkSetting(setting.name());
    }

private:
    struct Kind { std::set<std::string> settings; std::string base; };

    // Reads one DESCRIBE, split at its commas: Fidget, BASE(Idle), MEMBER(every), MEMBER_AS(mText, "text"), REQUIRED(Who_)
    void learn(const std::vector<std::string>& rows) {
        auto& kind = mKinds[lastName(rows.at(0))];
        for (auto& row : rows) {
            auto open = row.find('(');
            auto word = row.substr(0, open), what = open == row.npos ? "" : row.substr(open + 1, row.find(')') - open - 1);
            if (word == "BASE") kind.base = lastName(what);
            else if (word == "MEMBER" || word == "REQUIRED") kind.settings.insert(what.substr(0, what.size() - what.ends_with('_')));
            // This word is the second half of MEMBER_AS(mText, "text"): the name that the setting has in files.
            else if (word.starts_with('"')) kind.settings.insert(word.substr(1, word.find('"', 1) - 1));
        }
    }
    static std::string lastName(const std::string& name) {     // "Tarnwick::NAS::EventData" becomes "EventData"
        auto colon = name.rfind(':');
        return colon == name.npos ? name : name.substr(colon + 1);
    }

    std::map<std::string, Kind> mKinds;
};
