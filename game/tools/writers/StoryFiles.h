// Reads and writes the files of stories, and updates the files that are generated from them.
#pragma once
#include "engine/core/Guid.h"
#include "game/Game.h"
#include <filesystem>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

using Texts = std::map<std::string, std::string>; // texts of files by their resource paths; writing an empty text deletes the file

// Thrown if the stories are invalid with a change, but valid without it.
struct InvalidChange : std::runtime_error { using runtime_error::runtime_error; };

// Writes the files, then everything that is generated from all stories. If the files would make the stories invalid, throws InvalidChange
// and writes nothing. If the stories were already invalid before, writes only the files, and throws. Calls `onWritten` as soon as the files
// are written. An error after that means that the generated files may be out of date.
void publish(const Texts& files, const std::function<void()>& onWritten = [] {});

// Locks the story files as long as this object exists, so that no other copy of the tool changes a story between reading and writing it.
// Text editors ignore the lock.
class StoryFilesLock {
public:
    StoryFilesLock();
    ~StoryFilesLock();
    StoryFilesLock(const StoryFilesLock&) = delete;
private:
    int mFolder;
};

std::string contentOf(const std::string& path);
// Returns a setting from the text of a story's file, or an empty text if the file is invalid.
std::string storySetting(const std::string& story, const char* setting);
std::string fileOf(const Guid& series);

// ---- events
constexpr auto mEventsPath = "SerialisedData/EventData/";      // folder of the generated events
bool isBuilt(const std::string& event);        // true if the event can be played; false if the game must be built first
std::string fileAndLineOf(const std::string& event); // where the event is written, ".../Stories/NewShoes.xml:41"; empty if not found
std::string freeEventId(const std::string& beginning);         // returns the beginning with the first free number: "N_13" becomes "N_131"

// ---- stories in the data folder: deleted ones, and copies with unsaved changes
std::vector<std::filesystem::path> deletedStories(); // files of the deleted stories; the one that was deleted most recently is at the end
std::filesystem::path unsavedCopy(const std::string& path);
