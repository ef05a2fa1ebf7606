#include "game/tools/writers/StoryFiles.h"
#include "engine/core/Host.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/Series.h"
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/tools/writers/StoryText.h"
#include "tools/Storybook.h"
#include <algorithm>
#include <cstdlib>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

std::string contentOf(const std::string& path) {
    std::string text;
    if (!readResource(path, ".xml", text)) throw std::runtime_error("there is no " + path);
    return text;
}

namespace {

constexpr auto library = "WritersTool/SeriesData/SeriesLibrary";

// What the game makes of all stories, with these files in place of those that are there.
Texts toldWith(const Texts& files) {
    Texts made;
    auto read = [&](const std::string& path) {
        auto own = files.find(path);
        return own == files.end() ? contentOf(path) : own->second;
    };
    auto all = [&](const std::string& folder) {
        auto paths = resourcesIn(folder, ".xml");
        for (auto& [path, text] : files) {
            std::erase(paths, path);
            if (!text.empty() && path.starts_with(folder + "/")) paths.push_back(path);
        }
        return paths;
    };
    tellStories({read, all, [&](const std::string& path, const std::string& words) { made[path] = words; }, [](const std::string& path) { return hasResource(path, ".xml"); }});
    return made;
}

std::string faultWith(const Texts& files, Texts& made) {
    try {
        made = toldWith(files);
        return "";
    } catch (std::exception& e) {
        return e.what();
    }
}

void write(const Texts& files, const char* likeThis) {
    for (auto& [path, text] : files) {
        std::string old;
        if (text.empty()) removeResource(path, ".xml");
        else if (!readResource(path, ".xml", old) || old != text) writeResource(path, ".xml", text, likeThis);
    }
}

}

void publish(const Texts& files, const std::function<void()>& isWritten) {
    Texts made, none;
    auto fault = faultWith(files, made);
    if (!fault.empty() && faultWith({}, none).empty()) throw Untellable(fault);
    write(files, "");
    isWritten();
    if (!fault.empty()) throw std::runtime_error(fault);
    write(made, library);
    SeriesCollection::Refresh();
    IssueCollection::Refresh();
}

AloneWithStories::AloneWithStories() : mFolder(-1) {
    auto all = resourcesIn("Stories", ".xml");
    if (!all.empty()) mFolder = open(fs::path(findResource(all[0], ".xml")).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (mFolder >= 0) flock(mFolder, LOCK_EX);
}
AloneWithStories::~AloneWithStories() { if (mFolder >= 0) close(mFolder); }

std::string settingIn(const std::string& story, const char* setting) {
    try {
        return StoryText(story).Get(0, setting);
    } catch (std::exception&) {
        return "";
    }
}

std::string fileOf(const Guid& series) {
    for (auto& path : resourcesIn("Stories", ".xml"))
        if (storyGuid(std::atoi(settingIn(contentOf(path), "number").c_str()), 0) == series.str()) return path;
    throw std::runtime_error("no file in Stories/ tells the story " + series.str());
}

std::vector<fs::path> deletedStories() {
    std::vector<std::pair<fs::file_time_type, fs::path>> found;
    std::error_code none;
    for (auto& entry : fs::directory_iterator(host().dataFile("Deleted stories"), none)) if (entry.path().extension() == ".xml") found.emplace_back(entry.last_write_time(none), entry.path());
    std::ranges::sort(found);
    std::vector<fs::path> files;
    for (auto& [time, file] : found) files.push_back(file);
    return files;
}

fs::path unsavedCopy(const std::string& path) { return host().dataFile("Unsaved stories") / (path.substr(path.rfind('/') + 1) + ".xml"); }
