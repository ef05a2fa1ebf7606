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

// The usual ally is the story's lead. If the player plays the lead, the ally is "pim", because heroes can't meet themselves.
std::string StoryRole::UsualActor(const Series& series, const std::string& hero) const {
    return tag == QuenorWritersToolTag::Ally && hero == series.Hero ? "pim" : (series.*seriesMember).str();
}

std::string StoryRole::ActorFor(const Series& series, const std::string& hero) const {
    auto* cast = series.Actors.find(hero);
    return cast ? (cast->*heroMember).str() : UsualActor(series, hero);
}

void StoryRole::SetActor(Series& series, const std::string& hero, const std::string& who) const {
    if (auto* cast = series.Actors.find(hero)) cast->*heroMember = who.empty() ? UsualActor(series, hero) : who;
}

List<engine::Text> relatedTo(const std::string& id, QuenorWritersToolTag tag) {
    auto actor = QuenorWritersToolActorLibrary::GetActor(id);
    return actor ? actor->GetRelatedActors(tag) : List<engine::Text>(EMPTY);
}

// If `who` isn't related to `with`, replaces `who` with somebody who is, and returns false.
static bool keepIfRelated(engine::Text& who, const std::string& with, QuenorWritersToolTag tag) {
    auto relatedIds = relatedTo(with, tag);
    if (relatedIds.empty() || std::ranges::count(relatedIds, who)) return true;
    who = relatedIds[0];
    return false;
}

void QuenorWritersToolIssueWrangler::UpdateIssue(Series& series, const StoryRole& role, const std::string& who) {
    if (series.*role.seriesMember == who) return;
    series.*role.seriesMember = who;
    // The usual ally is the story's lead. So a new ally is also a new lead, who may need another mastermind.
    if (role.tag == QuenorWritersToolTag::Ally) VerifyMastermind(series);
    if (role.tag != QuenorWritersToolTag::Mastermind) return;
    VerifyVillain(series);
    VerifyHenchmen(series);
}

void QuenorWritersToolIssueWrangler::VerifyMastermind(Series& series) {
    if (keepIfRelated(series.SelectedMastermind, series.Hero, QuenorWritersToolTag::Mastermind)) return;
    VerifyVillain(series);
    VerifyHenchmen(series);
}

void QuenorWritersToolIssueWrangler::VerifyVillain(Series& series) {
    if (!series.SelectedVillain.empty()) keepIfRelated(series.SelectedVillain, series.SelectedMastermind, QuenorWritersToolTag::Villains);
}

void QuenorWritersToolIssueWrangler::VerifyHenchmen(Series& series) {
    keepIfRelated(series.SelectedHenchmen, series.SelectedMastermind, QuenorWritersToolTag::Henchmen);
}

void QuenorWritersToolIssueWrangler::AddIssueAct(Series& series, QuenorWritersToolTag eventType, int act) {
    auto& acts = series.EventIssues[eventType];
    if (!std::ranges::count(acts, act)) acts.push_back(act);
}

void QuenorWritersToolIssueWrangler::RemoveIssueAct(Series& series, QuenorWritersToolTag eventType, int act) {
    std::erase(series.EventIssues[eventType], act);
}

void updateHeroCasts(const Series& before, Series& now) {
    for (auto& role : storyRoles())
        for (auto& [hero, cast] : now.Actors)
            if (!role.HasOwnActor(before, hero) && role.ActorFor(before, hero) == role.ActorFor(now, hero)) role.SetActor(now, hero, "");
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
