#include "game/tools/writers/StoryFiles.h"
#include "engine/core/Host.h"
#include "engine/resources/Resources.h"
#include "game/content/ResourceContainer.h"
#include "game/tools/text/Tags.h"
#include "game/tools/writers/StoryText.h"
#include "generators/Storybook.h"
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

// Returns everything that is generated from all stories, as if `files` were already written.
Texts compileStories(const Texts& files) {
    Texts generatedFiles;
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
    generateStories({read, all, [&](const std::string& path, const std::string& words) { generatedFiles[path] = words; },
        [](const std::string& path) { return hasResource(path, ".xml") || hasResource(path, ".drawing"); }});
    return generatedFiles;
}

std::string compileError(const Texts& files, Texts& generatedFiles) {
    try {
        generatedFiles = compileStories(files);
        return "";
    } catch (std::exception& e) {
        return e.what();
    }
}

void write(const Texts& files, const char* sameRootAs) {
    for (auto& [path, text] : files) {
        std::string old;
        if (text.empty()) removeResource(path, ".xml");
        else if (!readResource(path, ".xml", old) || old != text) writeResource(path, ".xml", text, sameRootAs);
    }
}

}

void publish(const Texts& files, const std::function<void()>& onWritten) {
    Texts generatedFiles, unused;
    auto error = compileError(files, generatedFiles);
    if (!error.empty() && compileError({}, unused).empty()) throw InvalidChange(error);
    write(files, "");
    onWritten();
    if (!error.empty()) throw std::runtime_error(error);
    write(generatedFiles, library);
    ResourceContainer::RefreshSeriesCollection();
    ResourceContainer::RefreshIssueCollection();
}

StoryFilesLock::StoryFilesLock() : mFolder(-1) {
    auto all = resourcesIn("Stories", ".xml");
    if (!all.empty()) mFolder = open(fs::path(findResource(all[0], ".xml")).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (mFolder >= 0) flock(mFolder, LOCK_EX);
}
StoryFilesLock::~StoryFilesLock() { if (mFolder >= 0) close(mFolder); }

std::string storySetting(const std::string& story, const char* setting) {
    try {
        return StoryText(story).Get(0, setting);
    } catch (std::exception&) {
        return "";
    }
}

std::string fileOf(const Guid& series) {
    for (auto& path : resourcesIn("Stories", ".xml"))
        if (storyGuid(std::atoi(storySetting(contentOf(path), "number").c_str()), 0) == series.str()) return path;
    throw std::runtime_error("no file in Stories/ contains the story " + series.str());
}

// ---- events

bool isBuilt(const std::string& event) { return hasResource(mEventsPath + event, ".xml"); }

// Searches for the file that contains the event's text. This is the file in which the event's tag has a name. Other files only refer to the
// event by its id.
std::string fileAndLineOf(const std::string& event) {
    for (auto* folder : {"Stories", "Rooms"}) for (auto& path : resourcesIn(folder, ".xml")) {
        auto text = contentOf(path);
        for (auto* kind : {"room", "street", "tale"})
            for (auto element = findTag(text, kind, 0); element; element = findTag(text, kind, element->end)) {
                auto tag = text.substr(element->begin, element->end - element->begin), before = text.substr(0, element->begin);
                if (settingIn(tag, "event") != event || settingIn(tag, "name").empty()) continue;
                return findResource(path, ".xml") + ":" + std::to_string(1 + std::ranges::count(before, '\n'));
            }
    }
    return "";
}

std::string freeEventId(const std::string& beginning) {
    std::string all;
    for (auto* folder : {"Stories", "Rooms"}) for (auto& path : resourcesIn(folder, ".xml")) all += contentOf(path);
    int number = 1;
    while (all.find("\"" + beginning + std::to_string(number) + "\"") != all.npos) ++number;
    return beginning + std::to_string(number);
}

std::vector<fs::path> deletedStories() {
    std::vector<std::pair<fs::file_time_type, fs::path>> found;
    std::error_code none;
    for (auto& entry : fs::directory_iterator(host().dataFile("Deleted stories"), none))
        if (entry.path().extension() == ".xml") found.emplace_back(entry.last_write_time(none), entry.path());
    std::ranges::sort(found);
    std::vector<fs::path> files;
    for (auto& [time, file] : found) files.push_back(file);
    return files;
}

fs::path unsavedCopy(const std::string& path) { return host().dataFile("Unsaved stories") / (path.substr(path.rfind('/') + 1) + ".xml"); }
