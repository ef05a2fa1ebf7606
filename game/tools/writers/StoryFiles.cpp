#include "game/tools/writers/StoryFiles.h"
#include "engine/core/Host.h"
#include "engine/core/XmlFault.h"
#include "engine/resources/Resources.h"
#include "engine/system/Files.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/text/XmlText.h"
#include "generators/Storybook.h"
#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <pugixml.hpp>
#include <set>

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
    // The next build makes the pictures of things in new rooms.
    auto isInNewRoom = [&](const std::string& path) {
        constexpr std::string_view pictures = "VelmoTheater/Props/";
        auto id = path.starts_with(pictures) ? path.substr(pictures.size()) : "";
        for (; !id.empty(); id.resize(id.find('_') == id.npos ? 0 : id.rfind('_')))        // KING_Cross is a state of KING
            for (auto& file : all("Stories")) if (read(file).find("<thing id=\"" + id + "\"") != std::string::npos) return true;
        return false;
    };
    generateStories({read, all, [&](const std::string& path, const std::string& words) { generatedFiles[path] = words; },
        [&](const std::string& path) { return hasResource(path, ".xml") || hasResource(path, ".drawing") || isInNewRoom(path); }});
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

// Deletes the generated files of stories, acts and comics that were deleted or renamed. Otherwise, the tool would go on offering their
// comics, and send them to the spreadsheet.
static void removeOldFiles(const Texts& generated) {
    std::string library = SeriesCollection::DATA_PATH, libraryFile = findResource(library, ".xml");
    auto folder = libraryFile.substr(0, libraryFile.size() - (library + ".xml").size());
    auto remove = [&](const std::string& path) {
        if (!generated.contains(path) && findResource(path, ".xml") == folder + path + ".xml") removeResource(path, ".xml");
    };
    auto comics = resourcesIn("VelmoTheater/HeroOverrides", ".xml");           // the card game has comics there, too
    for (auto& covers : resourcesIn("Data/Stories", ".xml")) {
        auto name = covers.substr(covers.rfind('/') + 1);
        for (auto& comic : comics) if (storyOfComic(comic.substr(comic.rfind('/') + 1)).first == name) remove(comic);
        remove(covers);
    }
}

void writeGenerated(const Texts& generated) {
    write(generated, SeriesCollection::DATA_PATH);
    removeOldFiles(generated);
    ResourceContainer::RefreshSeriesCollection();
    ResourceContainer::RefreshIssueCollection();
}

void publish(const Texts& files) {
    auto generated = generatedFrom(files);
    writeStories(files);
    writeGenerated(generated);
}

std::pair<std::string, std::string> storyOfComic(const std::string& comic) {
    auto end = comic.npos;
    for (auto* kind : {"_Intro", "_Finale", "_Outro"}) if (auto at = comic.rfind(kind); at != comic.npos) end = std::min(end, at);
    if (end == comic.npos) return {comic, ""};
    if (end >= 2 && comic[end - 2] == '_' && std::isdigit(static_cast<unsigned char>(comic[end - 1]))) end -= 2;
    return {comic.substr(0, end), comic.substr(end)};
}

// Returns the file name for a new story. If a name began with a dot, the file would be hidden from the writers.
static std::string fileFor(const std::string& title) {
    auto name = StringExtensions::ToResourceName(title).str();
    return name.starts_with('.') ? "Story" + name : name;
}

std::string publishNew(pugi::xml_document& story, const std::string& title) {
    std::set<std::string> names;
    for (auto& path : resourcesIn("Stories", ".xml")) {
        names.insert(StringExtensions::ToResourceName(storySetting(contentOf(path), "title")));
        names.insert(path.substr(path.rfind('/') + 1));
    }
    auto freeTitle = title;
    auto isTaken = [&] { return names.contains(StringExtensions::ToResourceName(freeTitle)) || names.contains(fileFor(freeTitle)); };
    for (int i = 2; isTaken(); ++i) freeTitle = title + " " + std::to_string(i);
    setSetting(story.child("story"), "title", freeTitle);
    auto file = "Stories/" + fileFor(freeTitle);
    try {
        publish({{file, toText(story)}});
    } catch (...) {
        removeResource(file, ".xml");
        throw;
    }
    return freeTitle;
}

int freeStoryNumber(int wanted) {
    std::set<int> taken{0};
    auto take = [&](const std::string& text) { taken.insert(std::atoi(storySetting(text, "number").c_str())); };
    for (auto& path : resourcesIn("Stories", ".xml")) take(contentOf(path));
    for (auto& file : deletedStories()) take(readFile(file));
    return taken.contains(wanted) ? *taken.rbegin() + 1 : wanted;
}

std::string storyWithRoomsOf(const std::string& file) {
    auto original = readXml(contentOf(file));
    for (auto& path : resourcesIn("Stories", ".xml")) {
        auto other = readXml(contentOf(path));
        if (path == file) continue;
        for (auto& reference : other.select_nodes("//act/*[@event and not(@name)]")) {
            auto event = settingIn(reference.node(), "event");
            if (original.select_node(("//act/*[@name and @event='" + event + "']").c_str()))
                return settingIn(other.child("story"), "title");
        }
    }
    return "";
}

bool holdsWord(const std::string& text, const std::string& word) {
    auto isLetter = [&](std::size_t at) { return at < text.size() && std::isalnum(static_cast<unsigned char>(text[at])); };
    for (auto at = text.find(word); at != text.npos; at = text.find(word, at + 1))
        if (!isLetter(at - 1) && !isLetter(at + word.size())) return true;
    return false;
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
        if (found) return findResource(path, ".xml") + ":" + engine::lineAt(text, found.offset_debug());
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
