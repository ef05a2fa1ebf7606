// How the writers' tool calls and shows who and what can be in a panel.
#pragma once
#include "game/Game.h"
#include <memory>

namespace engine { class Drawing; class Image; }

inline bool isBlank(const std::string& text) { return text.find_first_not_of(' ') == std::string::npos; }
std::string readable(const std::string& id);                   // "WinterJar" and "WINTER_JAR" are both a "Winter jar"
std::shared_ptr<const engine::Drawing> drawingOf(const std::string& thing);     // that comics show it with; none: they don't show it
void drawThing(const std::string& id, Ref<engine::Image> where);               // with all that its state adds to it

struct CastMember {                            // of a role's or somebody's id, as the story has them now; none: "Nobody"
    explicit CastMember(const std::string& id);
    std::string name, figure;
};

struct CastRole { const char *id, *text; };
const std::vector<CastRole>& castRoles();      // whom a panel can mean without naming them
