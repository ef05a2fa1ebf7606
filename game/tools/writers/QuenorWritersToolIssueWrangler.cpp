#include "game/tools/writers/QuenorWritersToolIssueWrangler.h"
#include "engine/core/Parts.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/tools/writers/StoryElements.h"
#include <algorithm>

const std::vector<StoryRole>& storyRoles() {
    using enum QuenorWritersToolTag;
    static const std::vector<StoryRole> all{{Ally, "Ally", "Ally", "lead", "ally", &Series::Hero, &ActorsPerHero::ally},
        {Mastermind, "Mastermind", "Mastermind", "mastermind", "mastermind", &Series::SelectedMastermind, &ActorsPerHero::mastermind},
        {Villains, "Villains", "Villain", "villain", "villain", &Series::SelectedVillain, &ActorsPerHero::villain},
        {Henchmen, "Henchmen", "Helper", "helper", "helper", &Series::SelectedHenchmen, &ActorsPerHero::henchmen}};
    return all;
}

const StoryRole* storyRole(const std::string& name) {
    auto found = std::ranges::find(storyRoles(), name, &StoryRole::name);
    return found == storyRoles().end() ? nullptr : &*found;
}

// The usual ally is the story's lead. If the player plays the lead, the ally is "pim", because heroes can't meet themselves.
std::string StoryRole::UsualActor(const Series& series, const std::string& hero) const {
    return tag == QuenorWritersToolTag::Ally && hero == series.Hero ? "pim" : (series.*seriesMember).str();
}

std::string StoryRole::ActorFor(const Series& series, const std::string& hero) const {
    auto* cast = series.Actors.find(hero);
    return cast ? (cast->*heroMember).str() : UsualActor(series, hero);
}

List<engine::Text> relatedTo(const std::string& id, QuenorWritersToolTag tag) {
    auto actor = QuenorWritersToolActorLibrary::GetActor(id);
    return actor ? actor->GetRelatedActors(tag) : List<engine::Text>();
}

// If the person in the role `setting` isn't related to the one in the role `to`, replaces them with somebody who is, and returns false.
static bool keepIfRelated(pugi::xml_node story, const char* setting, const char* to, QuenorWritersToolTag tag) {
    auto related = relatedTo(settingIn(story, to), tag);
    if (related.empty() || std::ranges::count(related, engine::Text(settingIn(story, setting)))) return true;
    setSetting(story, setting, related[0]);
    return false;
}

void QuenorWritersToolIssueWrangler::UpdateIssue(pugi::xml_node story, const StoryRole& role, const std::string& who) {
    if (settingIn(story, role.setting) == who) return;
    setSetting(story, role.setting, who, "mastermind");
    // The usual ally is the story's lead. So a new ally is also a new lead, who may need another mastermind.
    if (role.tag == QuenorWritersToolTag::Ally) VerifyMastermind(story);
    if (role.tag != QuenorWritersToolTag::Mastermind) return;
    VerifyVillain(story);
    VerifyHenchmen(story);
}

void QuenorWritersToolIssueWrangler::VerifyMastermind(pugi::xml_node story) {
    if (keepIfRelated(story, "mastermind", "lead", QuenorWritersToolTag::Mastermind)) return;
    VerifyVillain(story);
    VerifyHenchmen(story);
}

void QuenorWritersToolIssueWrangler::VerifyVillain(pugi::xml_node story) {
    if (story.attribute("villain")) keepIfRelated(story, "villain", "mastermind", QuenorWritersToolTag::Villains);
}

void QuenorWritersToolIssueWrangler::VerifyHenchmen(pugi::xml_node story) {
    keepIfRelated(story, "helper", "mastermind", QuenorWritersToolTag::Henchmen);
}

static void setGuest(pugi::xml_node act, const std::string& role, bool isThere) {
    bool wasThere = std::ranges::count(split(settingIn(act, "guests"), ','), role) > 0;
    if (wasThere != isThere) toggleInList(act, "guests", role);
}

void QuenorWritersToolIssueWrangler::AddIssueAct(pugi::xml_node story, QuenorWritersToolTag eventType, int act) {
    setGuest(actIn(story, act - 1), std::string(nameOf(eventType)), true);
}

void QuenorWritersToolIssueWrangler::RemoveIssueAct(pugi::xml_node story, QuenorWritersToolTag eventType, int act) {
    setGuest(actIn(story, act - 1), std::string(nameOf(eventType)), false);
}

std::vector<std::string> guestsOf(const Series& series, int act) {
    std::vector<std::string> guests;
    for (auto& role : storyRoles())
        if (auto* acts = series.EventIssues.find(role.tag); acts && std::ranges::count(*acts, act + 1)) guests.push_back(role.name);
    for (auto& guest : series.Issues.at(std::size_t(act)).GuestStarData) guests.push_back(guest);
    return guests;
}
