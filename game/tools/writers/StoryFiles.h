// Reads and writes the files of stories, and updates the files that are generated from them.
#pragma once
#include "engine/core/Guid.h"
#include "game/Game.h"
#include <filesystem>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace pugi { class xml_document; }

using Texts = std::map<std::string, std::string>; // texts of files by their resource paths; writing an empty text deletes the file

// Returns everything that is generated from all stories, as if `files` were already written. Throws if the stories would be invalid.
Texts generatedFrom(const Texts& files);
// Returns what is generated from the stories without mistakes. Throws if the story in the file `needed` isn't one of them.
Texts generatedWithoutMistakes(const std::string& needed);
void writeStories(const Texts& files);
void writeGenerated(const Texts& generated);   // also makes the game use the new stories
// Does all of this. If the files would make the stories invalid, writes nothing, and throws.
void publish(const Texts& files);
// Writes a new story, and returns its title. If another story has the same title, adds a number to the title, because the names of the
// story's file and comics are made from it.
std::string publishNew(pugi::xml_document& story, const std::string& title);
// Returns the wanted number if it is free, or else a higher one. Saved games identify a story by its number, so no number is used twice,
// not even that of a deleted story.
int freeStoryNumber(int wanted = 0);
// Returns the title of another story that refers to rooms in this file; empty if there is none.
std::string storyWithRoomsOf(const std::string& file);

std::string contentOf(const std::string& path);
bool holdsWord(const std::string& text, const std::string& word);              // the word mustn't be a part of a longer one
// Returns a setting from the text of a story's file, or an empty text if the file is invalid.
std::string storySetting(const std::string& story, const char* setting);
std::string fileOf(const Guid& series);
// Splits the name of a generated comic into the name of its story and the rest: "TheVeryBigLeftShoe" and "_1_Intro".
std::pair<std::string, std::string> storyOfComic(const std::string& comic);

// ---- events
constexpr auto mEventsPath = "SerialisedData/EventData/";      // folder of the generated events
bool isBuilt(const std::string& event);        // true if the event can be played; false if the game must be built first
std::string fileAndLineOf(const std::string& event); // where the event is written, ".../Stories/NewShoes.xml:41"; empty if not found
std::string freeEventId(const std::string& beginning);         // returns the beginning with the first free number: "N_13" becomes "N_131"

std::vector<std::filesystem::path> deletedStories(); // files of the deleted stories; the one that was deleted most recently is at the end
