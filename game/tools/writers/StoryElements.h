// Finds and changes the elements of a story's file (docs/stories.md). Acts are counted from 0.
#pragma once
#include "game/tools/text/XmlText.h"
#include <vector>

pugi::xml_node actIn(pugi::xml_node story, int act);           // throws if there is no such act
pugi::xml_node coverOf(pugi::xml_node storyOrAct);             // adds an empty <cover> if there is none
// Sets the person who has a role for a single hero: <cast hero="kestro" ally="raskel"/>. If `who` is empty, the hero gets the usual person.
void setCast(pugi::xml_node story, const std::string& hero, const std::string& role, const std::string& who);

pugi::xml_node endOf(pugi::xml_node act);                      // the act's last event; throws if there is none
// Returns the last event, if it is one that all stories can use, such as <room event="S_001_A"/>. Null if this event is written
// in the story's own file.
pugi::xml_node sharedEndOf(pugi::xml_node act);
// Returns the ids of the last events that are written in the act itself. Leaves out those that only follow another event.
std::vector<std::string> ownEndsOf(pugi::xml_node act);
// Makes this event the last one. The act's own last events stay in the file. If they aren't used, they are marked as off.
void chooseEnd(pugi::xml_node act, const std::string& event);
// Adds an event before the act's last one. If `event` is itself a last event, it replaces the shared one.
void addEvent(pugi::xml_node act, pugi::xml_node event);
// Switches an event of the act on or off. If the event is written in this file, it stays there, and is marked as off. Otherwise, only a
// reference to the event is added or removed.
void toggleEvent(pugi::xml_node act, const std::string& event);
void replaceRoomsWithReferences(pugi::xml_node story);         // for a copy of a story, which refers to the rooms of the original
void replaceWithReference(pugi::xml_node event);
// The opposite: replaces the reference with a copy of the event that it refers to.
void replaceReference(pugi::xml_node reference, pugi::xml_node event);
