// The templates that are made for each character in the cast: a rig for comics, a figure for the street, and portraits.
#pragma once
#include "engine/core/Letters.h"
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// In `name` and `text`, $id is replaced by the character's id and $accent by their accent colour.
struct CastPiece { const char *folder, *name, *text; };
constexpr CastPiece castPieces[] = {
    {"VelmoTheater/Characters", "$id_Theatre_Rig", R"(<template from="VelmoTheater/Rig" name="$id_Theatre_Rig"><object name="Figure"><Puppet figure="$id"/></object></template>)"},
    {"Prefabs/Heroes", "$id", R"(<template from="Prefabs/Heroes/Hero" name="$id"><object name="Figure"><Puppet figure="$id"/></object></template>)"},
    {"Prefabs/UI/Widgets/NarrativeWidget/NarrativeActorPrefabs", "$id", R"(<template from="Prefabs/UI/Widgets/NarrativeWidget/Portrait" name="$id">)"
        R"(<object name="Disc"><Image colour="$accent"/></object><object name="Window"><object name="Figure"><Puppet figure="$id"/></object></object></template>)"},
    {"Prefabs/UI/Widgets/ConversationDialogWidget/ActorPrefabs", "$id", R"(<template from="Prefabs/UI/Widgets/NarrativeWidget/NarrativeActorPrefabs/$id"/>)"},
    {"Prefabs/UI/PickACard/Icons/HeroIcons", "$id", R"(<template from="Prefabs/UI/PickACard/Icons/Portrait" name="$id"><object name="Face"><Puppet figure="$id"/></object></template>)"},
    {"Prefabs/UI/Hero/MiniMapIcon", "miniMapIcon-$id", R"(<template from="Prefabs/UI/Hero/MiniMapIcon/miniMapIcon-GenericHero" name="$id">)"
        R"(<object name="Portrait"><object name="Face"><Puppet figure="$id"/></object></object></template>)"},
};

// Returns the templates of this character: the path of each, without its extension, and its text.
inline std::vector<std::pair<std::string, std::string>> castTemplates(pugi::xml_node person) {
    std::vector<std::pair<std::string, std::string>> all;
    for (auto& piece : castPieces) {
        std::string path = std::string(piece.folder) + "/" + piece.name, text = std::string(piece.text) + "\n";
        for (auto* each : {&path, &text}) {
            engine::replaceAll(*each, "$id", person.attribute("id").value());
            engine::replaceAll(*each, "$accent", person.attribute("accent").value());
        }
        all.emplace_back(path, text);
    }
    return all;
}
