// Who plays which part in a story: with everybody who plays it, and with heroes who have somebody of their own there. And who else is
// about. QuenorWritersToolIssueWrangler keeps them people who belong together, as the library of actors knows it.
#pragma once
#include "game/MissionsEngine/Series.h"
#include <string>
#include <vector>

struct StoryRole {
    QuenorWritersToolTag tag;
    const char *name, *text;                   // in panels; and for writers to read
    const char *setting, *own;                 // in the story's file: lead="sarnel", and <cast hero="kestro" ally="raskel"/>
    Text Series::*everybodys;
    Text ActorsPerHero::*heros;

    std::string With(const Series& series, const std::string& hero) const;
    std::string Usual(const Series& series, const std::string& hero) const;    // who would play it without one of the hero's own
    bool IsOwn(const Series& series, const std::string& hero) const { return With(series, hero) != Usual(series, hero); }
    void Cast(Series& series, const std::string& hero, const std::string& who) const;      // empty: the usual one
};
const std::vector<StoryRole>& storyRoles();
const StoryRole* storyRole(const std::string& name);           // "Ally"; or none

class QuenorWritersToolIssueWrangler {
public:
    // Somebody else plays it with all; who doesn't belong to them any more is replaced by the first who does
    static void UpdateIssue(Series& series, const StoryRole& role, const std::string& who);
    static void VerifyMastermind(Series& series);              // the hero's, with villain and helper
    static void VerifyVillain(Series& series);                 // the mastermind's; there may be none
    static void VerifyHenchmen(Series& series);

    // Whoever has this role walks about in the act's street, or doesn't; it counts from 1
    static void AddIssueAct(Series& series, QuenorWritersToolTag eventType, int act);
    static void RemoveIssueAct(Series& series, QuenorWritersToolTag eventType, int act);
};

List<engine::Text> relatedTo(const std::string& actor, QuenorWritersToolTag tag);
void castAnew(const Series& before, Series& now);              // heroes without somebody of their own follow everybody's

// Who walks about in an act's street: people, and roles by their names.
std::vector<std::string> guestsOf(const Series& series, int act);
void toggleGuest(Series& series, int act, const std::string& who);             // people stay in the cast's order
