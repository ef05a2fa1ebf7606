#include "game/tools/writers/StoryFiles.h"
#include "engine/core/Host.h"
#include "engine/resources/Resources.h"
#include "game/content/ResourceContainer.h"
#include "generators/Storybook.h"
#include <algorithm>
#include <cstdlib>
#include <pugixml.hpp>

namespace fs = std::filesystem;

std::string contentOf(const std::string& path) {
    std::string text;
    if (!readResource(path, ".xml", text)) throw std::runtime_error("there is no " + path);
    return text;
}

Texts generatedFrom(const Texts& files) {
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

Texts generatedWithoutMistakes(const std::string& needed) {
    Texts leftOut;                             // files with mistakes, as if they were deleted
    for (;;) {
        auto count = leftOut.size();
        try {
            return generatedFrom(leftOut);
        } catch (std::exception& e) {
            for (auto* folder : {"Stories", "Rooms"})
                for (auto& path : resourcesIn(folder, ".xml"))
                    if (path != needed && std::string_view(e.what()).find(path + ".xml:") != std::string_view::npos) leftOut[path] = "";
            if (leftOut.size() == count) throw;
        }
    }
}

static void write(const Texts& files, const char* sameRootAs) {
    for (auto& [path, text] : files) {
        std::string old;
        if (text.empty()) removeResource(path, ".xml");
        else if (!readResource(path, ".xml", old) || old != text) writeResource(path, ".xml", text, sameRootAs);
    }
}

void writeStories(const Texts& files) { write(files, ""); }

void writeGenerated(const Texts& generated) {
    write(generated, SeriesCollection::DATA_PATH);
    ResourceContainer::RefreshSeriesCollection();
    ResourceContainer::RefreshIssueCollection();
}

void publish(const Texts& files) {
    auto generated = generatedFrom(files);
    writeStories(files);
    writeGenerated(generated);
}

std::string storySetting(const std::string& story, const char* setting) {
    pugi::xml_document file;
    file.load_string(story.c_str());
    return file.child("story").attribute(setting).value();
}

std::string fileOf(const Guid& series) {
    for (auto& path : resourcesIn("Stories", ".xml"))
        if (storyGuid(std::atoi(storySetting(contentOf(path), "number").c_str()), 0) == series.str()) return path;
    throw std::runtime_error("no file in Stories/ contains the story " + series.str());
}

// ---- events

bool isBuilt(const std::string& event) { return hasResource(mEventsPath + event, ".xml"); }

// Searches for the file that contains the event's text. This is the file in which the event's element has a name. Other files only refer to
// the event by its id.
std::string fileAndLineOf(const std::string& event) {
    for (auto* folder : {"Stories", "Rooms"}) for (auto& path : resourcesIn(folder, ".xml")) {
        auto text = contentOf(path);
        pugi::xml_document file;
        file.load_string(text.c_str());
        auto found = file.select_node(("//*[@name and @event='" + event + "']").c_str()).node();
        if (!found) continue;
        auto linesBefore = std::count(text.begin(), text.begin() + found.offset_debug(), '\n');
        return findResource(path, ".xml") + ":" + std::to_string(1 + linesBefore);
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
