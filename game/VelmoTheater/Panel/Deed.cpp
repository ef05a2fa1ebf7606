#include "game/VelmoTheater/Panel/Deed.h"
#include "engine/resources/Resources.h"
#include <utility>

Deed Deed::Of(const std::string& panelId) {
    auto id = panelId.substr(0, panelId.find('~'));
    if (engine::hasResource("VelmoTheater/ComicPanels/" + id, ".xml")) return Deed("");        // stories have their own panel of this name
    auto name = id.substr(id.find('_') + 1);
    Deed deed(name.find('+') == name.npos ? name : name.substr(0, name.rfind('_')));           // "Push_1+1": one character and one thing
    deed.mIsOnButton = panelId.ends_with("~Button");
    return deed;
}

bool Deed::Has(const std::string& part) const { return engine::hasResource(PathOf(part), ".xml"); }

std::string Deed::TemplateFor(bool isPerson, bool hasSecond, bool isSecondPerson) const {
    const std::pair<const char*, bool> parts[] = {{"Button", mIsOnButton}, {"ToPerson", hasSecond && isSecondPerson},
        {"PersonAndSecond", isPerson && hasSecond}, {"Second", hasSecond}, {"Person", isPerson}};
    for (auto& [part, isWanted] : parts) if (isWanted && Has(part)) return PathOf(part);
    return PathOf("Thing");
}
