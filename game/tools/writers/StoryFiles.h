// The files of all stories, and what the game makes of them: a change is written into both, or into neither.
#pragma once
#include "engine/core/Guid.h"
#include "game/Game.h"
#include <filesystem>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

using Texts = std::map<std::string, std::string>;              // by path. An empty one goes

// These stories, though without the change they could be told
struct Untellable : std::runtime_error { using runtime_error::runtime_error; };

// Files that can't be told aren't written. Where another story is in the way already, only what the game makes of them waits until it is
// mended. The truth comes first: once it `isWritten`, nothing is lost, whatever happens then.
void publish(const Texts& files, const std::function<void()>& isWritten = [] {});

// While one of these lives, no other tool does the same: between reading a story and writing it, nobody else writes.
class AloneWithStories {
public:
    AloneWithStories();
    ~AloneWithStories();
    AloneWithStories(const AloneWithStories&) = delete;
private:
    int mFolder;
};

std::string contentOf(const std::string& path);
std::string storySetting(const std::string& story, const char* setting);            // nothing when somebody has broken it
std::string fileOf(const Guid& series);

// ---- events
constexpr auto mEventsPath = "SerialisedData/EventData/";      // what the game makes of them
bool isBuilt(const std::string& event);                        // or it is only told so far: nobody can play it yet
std::string whereIsTold(const std::string& event);             // "resources/Stories/NewShoes.xml:41": where it is told; empty: nowhere
std::string freeEvent(const std::string& beginning);           // "N_13" is followed by the first number that nobody has

// ---- what waits in the data folder: stories that were deleted, and words that found no room where they belong
std::vector<std::filesystem::path> deletedStories();           // the last one at the end
std::filesystem::path unsavedCopy(const std::string& path);
