// Names and pictures of the people and things that can be in a panel, for the writers' tool.
#pragma once
#include "game/Game.h"
#include <memory>

namespace engine { class Drawing; class Image; }

inline bool isBlank(const std::string& text) { return text.find_first_not_of(' ') == std::string::npos; }
std::string readable(const std::string& id);                   // returns "Winter jar" for "WinterJar" and "WINTER_JAR"
std::shared_ptr<const engine::Drawing> drawingOf(const std::string& thing);     // the thing's drawing in comics; null if it has no drawing
void drawThing(const std::string& id, Ref<engine::Image> where); // draws the whole thing, including the parts that its state adds

// The person with this id, or with this role in the open story, such as "Mastermind". If the id is empty, the name is "Nobody".
struct CastMember {
    explicit CastMember(const std::string& id);
    std::string name, figure;
};

struct CastRole { const char *id, *text; };
const std::vector<CastRole>& castRoles();      // roles that a panel can have in place of a person
