#include "game/tools/writers/QuenorWritersToolIssueWrangler.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/mission_editor/MissionEngineDataManager.h"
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

// Nobody meets themselves.
std::string StoryRole::Usual(const Series& series, const std::string& hero) const {
    return tag == QuenorWritersToolTag::Ally && hero == series.Hero ? "pim" : (series.*everybodys).str();
}

std::string StoryRole::With(const Series& series, const std::string& hero) const {
    auto* cast = series.Actors.find(hero);
    return cast ? (cast->*heros).str() : Usual(series, hero);
}

void StoryRole::Cast(Series& series, const std::string& hero, const std::string& who) const {
    if (auto* cast = series.Actors.find(hero)) cast->*heros = who.empty() ? Usual(series, hero) : who;
}

List<engine::Text> relatedTo(const std::string& id, QuenorWritersToolTag tag) {
    auto actor = QuenorWritersToolActorLibrary::GetActor(id);
    return actor ? actor->GetRelatedActors(tag) : List<engine::Text>(EMPTY);
}

// False: somebody else had to come
static bool stays(engine::Text& who, const std::string& with, QuenorWritersToolTag tag) {
    auto those = relatedTo(with, tag);
    if (those.empty() || std::ranges::count(those, who)) return true;
    who = those[0];
    return false;
}

void QuenorWritersToolIssueWrangler::UpdateIssue(Series& series, const StoryRole& role, const std::string& who) {
    if (series.*role.everybodys == who) return;
    series.*role.everybodys = who;
    if (role.tag == QuenorWritersToolTag::Ally) VerifyMastermind(series);      // the hero, who comes along with all others
    if (role.tag != QuenorWritersToolTag::Mastermind) return;
    VerifyVillain(series);
    VerifyHenchmen(series);
}

void QuenorWritersToolIssueWrangler::VerifyMastermind(Series& series) {
    if (stays(series.SelectedMastermind, series.Hero, QuenorWritersToolTag::Mastermind)) return;
    VerifyVillain(series);
    VerifyHenchmen(series);
}

void QuenorWritersToolIssueWrangler::VerifyVillain(Series& series) {
    if (!series.SelectedVillain.empty()) stays(series.SelectedVillain, series.SelectedMastermind, QuenorWritersToolTag::Villains);
}

void QuenorWritersToolIssueWrangler::VerifyHenchmen(Series& series) {
    stays(series.SelectedHenchmen, series.SelectedMastermind, QuenorWritersToolTag::Henchmen);
}

void QuenorWritersToolIssueWrangler::AddIssueAct(Series& series, QuenorWritersToolTag eventType, int act) {
    auto& acts = series.EventIssues[eventType];
    if (!std::ranges::count(acts, act)) acts.push_back(act);
}

void QuenorWritersToolIssueWrangler::RemoveIssueAct(Series& series, QuenorWritersToolTag eventType, int act) {
    std::erase(series.EventIssues[eventType], act);
}

void castAnew(const Series& before, Series& now) {
    for (auto& role : storyRoles())
        for (auto& [hero, cast] : now.Actors)
            if (!role.IsOwn(before, hero) && role.With(before, hero) == role.With(now, hero)) role.Cast(now, hero, "");
}

std::vector<std::string> guestsOf(const Series& series, int act) {
    std::vector<std::string> guests;
    for (auto& role : storyRoles())
        if (auto* acts = series.EventIssues.find(role.tag); acts && std::ranges::count(*acts, act + 1)) guests.push_back(role.name);
    for (auto& guest : series.Issues.at(std::size_t(act)).GuestStarData) guests.push_back(guest);
    return guests;
}

void toggleGuest(Series& series, int act, const std::string& who) {
    using Wrangler = QuenorWritersToolIssueWrangler;
    auto& guests = series.Issues.at(std::size_t(act)).GuestStarData;
    bool isThere = std::ranges::count(guestsOf(series, act), who) > 0;
    if (auto* role = storyRole(who)) (isThere ? Wrangler::RemoveIssueAct : Wrangler::AddIssueAct)(series, role->tag, act + 1);
    else if (isThere) std::erase(guests, Text(who));
    else InsertInOrder(guests, who, Cast::All("id"));
}
