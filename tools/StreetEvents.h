// Makes events that are played in the street itself of what a <street> tells: the template that stands there, with its things and what they
// do, the records of what sentences make of them, and the comic at the end. docs/street.md tells how one is written.
#pragma once
#include "tools/RoomEvents.h"

class StreetEvents : public RoomEvents {
public:
    explicit StreetEvents(std::filesystem::path to) : RoomEvents(std::move(to)), mThings(add(mThingFile, "Interactables")), mTraits(add(mTraitFile, "Traits")) {}

    // `stage` is its template; its things are in it already.
    void AddStreet(pugi::xml_node street, pugi::xml_node stage, const std::vector<RoomThingKind>& things) {
        std::string name = text(street, "name");
        auto event = stage.child("NASEvent") ? stage.child("NASEvent") : add(stage, "NASEvent");
        event.append_attribute("Host").set_value(text(street, "host").c_str());
        event.append_attribute("Asks").set_value(text(street, "asks").c_str());
        for (auto& kind : things) {
            auto thing = street.find_child_by_attribute("thing", "id", kind.id.c_str());
            auto placed = stage.find_child_by_attribute("template", "name", kind.id.c_str());
            Describe(name + "_" + kind.id, thing, kind, placed);
        }
        WriteEvent(street, things);
    }

    void Write() {
        RoomEvents::Write();
        write(mTo / "Data/Interactable/Street.xml", mThingFile);
        write(mTo / "Data/Trait/Street.xml", mTraitFile);
    }

private:
    // What the verbs do. All others are said or done to somebody.
    struct Deed { const char *verb, *behaviour, *output; };
    static Deed DeedOf(const std::string& verb) {
        static constexpr Deed deeds[] = {{"Throw", "Throw", "Hit"}, {"Examine", "RevealObject", "Itself"}};
        for (auto& deed : deeds) if (verb == deed.verb) return deed;
        return {"", "Comfort", "Itself"};
    }

    void Describe(const std::string& id, pugi::xml_node thing, const RoomThingKind& kind, pugi::xml_node placed) {
        bool isNamed = std::isupper(static_cast<unsigned char>(kind.name[0]));
        std::vector<std::string> traits;
        auto newTrait = [&](const std::string& what, const std::string& actions, const std::string& output, const std::string& blockedBy) {
            traits.push_back(id + "_" + what);
            return add(mTraits, "Trait", {{"Id", traits.back()}, {"ActionIds", actions}, {"BehaviourOutput", output}, {"BlockedByStates", blockedBy}}).append_child("Reactions");
        };
        auto react = [](pugi::xml_node reactions, const std::string& input, const std::string& behaviour, const std::string& value) {
            add(reactions, "Reaction", {{"Input", input}, {"Behaviour", behaviour}, {"Value", value}});
        };
        for (auto state : thing.children("state")) {
            std::string name = text(state, "id"), gives = text(state, "gives"), to = text(state, "to");
            if (!gives.empty()) add(placed, "NASRevealObjectBehaviour", {{"InteractableToReveal", gives}});
            if (!to.empty()) add(placed, "NASMoveBehaviour", {{"MovePosition", to}});
            for (auto& rule : split(text(state, "by"), ';')) {
                auto verb = rule.substr(0, rule.find(' '));
                bool isHeard = rule.find('>') != rule.npos;        // "Throw >": something is thrown at it
                auto deed = DeedOf(verb);
                std::string input = isHeard ? deed.output : "Itself";
                auto reactions = newTrait(name + "_" + verb, isHeard ? "" : verb, "Itself", name);
                if (!isHeard) react(reactions, input, deed.behaviour, "");
                else if (!gives.empty()) react(reactions, input, "RevealObject", "");
                if (!to.empty()) react(reactions, input, "Move", "");
                react(reactions, input, "ChangeState", name);
                if (!isHeard && deed.behaviour == std::string("Comfort") && !placed.child("NASComfortBehaviour")) add(placed, "NASComfortBehaviour");
            }
        }
        for (auto& verb : split(text(thing, "also"), ',')) {
            auto deed = DeedOf(verb);
            react(newTrait(verb, verb, deed.output, ""), "Itself", deed.behaviour, "");
            if (deed.behaviour == std::string("Throw")) add(placed, "NASThrowBehaviour");
        }
        std::string ids;
        for (auto& trait : traits) ids += (ids.empty() ? "" : ", ") + trait;
        add(mThings, "Interactable", {{"Id", id}, {"Name", kind.name}, {"IsNamed", isNamed ? "true" : ""}, {"TraitIds", ids}});
        add(placed, "NASInteractableObject", {{"InteractableId", id}, {"Adjective", text(thing, "is")}, {"IsHidden", text(thing, "isHidden")}, {"Ring", text(thing, "up").empty() ? "Ring" : ""}});
    }

    void WriteEvent(pugi::xml_node street, const std::vector<RoomThingKind>& things) const {
        std::string id = text(street, "event"), name = text(street, "name"), host = text(street, "host");
        pugi::xml_document file;
        auto event = add(file, "EventData", {{"ID", id}, {"Name", name}, {"IsNewEvent", "true"}, {"EventType", text(street, "type")}, {"EventSpawnLocations", text(street, "spawns", "Street")},
            {"EventMarker", name}, {"EventExpositionText", text(street, "goal")}, {"EventEndState", "RespawnOnFail"}});
        auto comic = [&](pugi::xml_node to, const char* setting, const std::string& what, auto fill) {
            pugi::xml_document sequence;
            fill(add(sequence, "TheaterPanelSequence").append_child("Panels"));
            to.append_attribute(setting).set_value(Save(name + what, sequence).c_str());
        };
        auto show = [&](pugi::xml_node panels, const RoomThingKind& thing, const std::string& state, const std::string& tells) {
            AddPanel({street, name, thing.id, thing.heights, {}}, panels, StarPanel({street, name, thing.id, thing.heights, {}}, state), "", thing.id + "_" + state, {{0, 0, tells, "Caption"}});
        };
        Room room{street, name, things.front().id, things.front().heights, {}};
        comic(event, "IntroBridgingSequence", "_Intro", [&](pugi::xml_node panels) {
            show(panels, things.front(), "Default", text(street, "trouble"));
            AddPanel(room, panels, "ComicPanel_Trouble", host + ", HERO", "", {{0, 0, text(street, "asks"), "Default"}, {1, 0, text(street, "answer"), "Default"}});
        });
        comic(event, "OutroFailComicPanelSequence", "_Lost", [&](pugi::xml_node panels) {
            AddPanel(room, panels, "ComicPanel_Talk", "HERO, " + host, "", {{0, 0, "Those were my words for today.", "Default"}, {1, 0, text(street, "comforts"), "Default"}});
        });
        auto conditions = event.append_child("NewWinConditions");
        for (auto& thing : things)
            for (auto state : street.find_child_by_attribute("thing", "id", thing.id.c_str()).children("state")) {
                if (text(state, "wins") != "true") continue;
                auto stateId = text(state, "id");
                auto condition = conditions.append_child("Condition");
                comic(condition, "OutroComicPanelSequence", "_" + stateId, [&](pugi::xml_node panels) {
                    show(panels, thing, stateId, text(state, "tells"));
                    AddPanel(room, panels, "ComicPanel_Thanks", "HERO, " + host, "", {{1, 0, text(state, "thanks", text(street, "thanks")), "Default"}});
                });
                add(condition.append_child("WinConditionRules"), "Rule", {{"ObjectID", thing.id}, {"StateID", stateId}});
            }
        write(mTo / "SerialisedData/EventData" / (id + ".xml"), file);
    }

    pugi::xml_document mThingFile, mTraitFile;
    pugi::xml_node mThings, mTraits;
};
