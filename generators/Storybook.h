// What the game knows of its stories, made of what their writers wrote: Stories/*.xml, one file a series (docs/stories.md).
// The rooms in them are furnished by generators/rooms.cpp.
//
// The build does it (generators/stories.cpp), and so does the writers' tool whenever it saves.
#pragma once
#include <functional>
#include <string>
#include <vector>

struct StoryFiles {                        // resources, by path without extension
    std::function<std::string(const std::string& path)> read;
    std::function<std::vector<std::string>(const std::string& folder)> all;
    std::function<void(const std::string& path, const std::string& text)> write;
    std::function<bool(const std::string& path)> isThere;      // whoever made it
};

// Throws when something in them can't be, and says where, a line each: "Stories/NewShoes.xml:12: ..."
void tellStories(const StoryFiles&);

// Saved games know a story by this, so its number stays when its title changes. Act 0 is the series itself.
std::string storyGuid(int number, int act);
