// The cast of a story: the person in each role, and the people who walk about in the streets. A role can have a different person for a
// single hero: that person appears when this hero is played. QuenorWritersToolIssueWrangler chooses people who are related to each other in
// the actor library, and writes them into the <story>.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/tools/text/XmlText.h"
#include <string>
#include <vector>

struct StoryRole {
    QuenorWritersToolTag tag;
    const char *name, *text;                   // `name` is the role's name in panels, and `text` its name for writers
    const char *setting, *castSetting;         // names in the story's file: lead="sarnel", and <cast hero="kestro" ally="raskel"/>
    Text Series::*seriesMember;
    Text ActorsPerHero::*heroMember;

    std::string ActorFor(const Series& series, const std::string& hero) const;
    // Returns the person who has this role if the hero doesn't have their own person in it.
    std::string UsualActor(const Series& series, const std::string& hero) const;
    bool HasOwnActor(const Series& series, const std::string& hero) const { return ActorFor(series, hero) != UsualActor(series, hero); }
};
const std::vector<StoryRole>& storyRoles();
const StoryRole* storyRole(const std::string& name);           // finds a role by its name, such as "Ally"; null if there is no such role

class QuenorWritersToolIssueWrangler {
public:
    // Gives the role to `who`, except for heroes who have their own person in it. Then checks the roles that depend on it: a new lead may
    // need another mastermind, and a new mastermind another villain and helper.
    static void UpdateIssue(pugi::xml_node story, const StoryRole& role, const std::string& who);
    // If the mastermind isn't related to the story's lead, replaces the mastermind, and then checks the villain and the helper, too.
    static void VerifyMastermind(pugi::xml_node story);
    // Replaces a villain who isn't related to the mastermind. The story may have no villain.
    static void VerifyVillain(pugi::xml_node story);
    static void VerifyHenchmen(pugi::xml_node story);

    // AddIssueAct makes the people with this role walk about in the act's street, and RemoveIssueAct ends that. `act` is one-based.
    static void AddIssueAct(pugi::xml_node story, QuenorWritersToolTag eventType, int act);
    static void RemoveIssueAct(pugi::xml_node story, QuenorWritersToolTag eventType, int act);
};

List<engine::Text> relatedTo(const std::string& actor, QuenorWritersToolTag tag);

// Returns who walks about in the act's street: ids of people, and names of roles.
std::vector<std::string> guestsOf(const Series& series, int act);
