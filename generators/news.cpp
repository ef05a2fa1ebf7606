// Makes the files with which news are published: news FOLDER TO
//
// FOLDER contains News.xml, with a few lines for each piece of news, and the pictures (docs/news.md). TO gets the document that the game
// downloads, and the pictures that it names. Texts that are too long for their page, and pictures that devices wouldn't keep, are reported
// here, so that no player misses any news.
#include "engine/screen/Jpeg.h"
#include "generators/Records.h"
#include <map>
#include <ranges>
#include <set>

namespace fs = std::filesystem;
using pugi::xml_node;
using namespace std::string_literals;

namespace {

constexpr int layout = 5;                      // must be VelmoNewsBlockLayoutBase::CURRENT_BLOCK_LAYOUT_VERSION
// The limits of devices. They must be the same as in game/services/news/ReadersNewsDataController.cpp.
constexpr std::size_t maxPictures = 40, maxMegabytes = 2;
constexpr int maxPixels = 1440;
const std::map<std::string, std::string> kinds = {
    {"Studio", "StudioUpdate"}, {"World", "WroldOfQuenor"}, {"Guide", "GuideToQuenor"}, {"Word", "WordOfTheWeek"}, {"Soon", "ComingSoon"}};

constexpr auto gap = "\u2003\u2003\u2003\u2003\u2003"; // space after each line of short news, because the game shows all of them in one row

class Publisher {
public:
    Publisher(fs::path from, fs::path to) : mFrom(std::move(from)), mFile(mFrom / "News.xml"), mTo(std::move(to)) {}

    void publish() {
        auto source = read(mFile);
        auto news = source.child("news");
        pugi::xml_document document;
        auto feed = add(document, "NewsAndPollFeed", {{"xmlns:xsi", "http://www.w3.org/2001/XMLSchema-instance"}});
        withLocation(mFile, news, [](xml_node element) {
            if (!element.attribute("edition").as_int()) throw std::runtime_error("it needs an 'edition': one more than the last one had");
        });
        addMembers(feed, {{"Version", text(news, "edition")}, {"BlockLayoutVersion", std::to_string(layout)}});
        auto blocks = feed.append_child("LayoutBlocks"), flashes = feed.append_child("FlashNewsList");
        fs::remove_all(mTo / "velmo_news");
        Mistakes mistakes;
        knownSettingsOf("chapter");                    // marks <chapter> as known, because it has no attributes, only pages
        for (auto piece : news.children("piece")) {
            if (text(piece, "isDraft") == "true") continue;
            if (!mistakes.gather([&] { withLocation(mFile, piece, [&](xml_node element) { addPiece(blocks, element); }); })) continue;
            for (auto element : piece.select_nodes("descendant-or-self::*"))
                mistakes.gather([&] { withLocation(mFile, element.node(), checkSettings); });
        }
        for (auto element : news)
            mistakes.gather([&] {
                withLocation(mFile, element,
                    [](xml_node each) { needOneOf(std::array{"piece"s, "flash"s}, each.name(), "element for news called"); });
            });
        for (auto flash : news.children("flash"))
            mistakes.gather([&] {
                withLocation(mFile, flash,
                    [&](xml_node element) { addMember(flashes, "string", fitting("line", element.text().get(), 46) + gap); });
            });
        mistakes.gather([&] { withLocation(mFile, news, [this](xml_node) { checkNumberOfPictures(); }); });
        mistakes.throwIfAny();
        write(mTo / "velmo_news" / ("VelmoNews_" + std::to_string(layout) + ".xml"), document);
    }

private:
    static std::string fitting(const std::string& what, const std::string& words, std::size_t room) {
        if (words.empty()) throw std::runtime_error("the " + what + " is missing");
        checkLength(what, words, room);
        return words;
    }

    void addPiece(xml_node to, xml_node piece) {
        auto id = text(piece, "id"), kind = text(piece, "kind"), bar = text(piece, "bar");
        if (id.empty() || !mIds.insert(id).second) throw std::runtime_error("each piece needs an id of its own");
        needOneOf(std::views::keys(kinds), kind, "kind");
        auto made = addRecord(to, "VelmoNewsBlockLayoutBase", "VelmoNewsFullBlockImageRectangleBlockLayout");
        addMembers(made,
            {{"UUID", id}, {"HasBottomBarTextOverlay", bar.empty() ? "false" : "true"},
                {"BottomBarOverlayText", bar.empty() ? "" : fitting("bar", bar, 22)}, {"FrameTheme", kinds.at(kind)}});
        auto row = made.append_child("ImageBlockContent");
        addMember(row, "IsInteractable", piece.select_node("descendant::page") ? "true" : "false");
        auto popups = row.append_child("BlockPopups");
        int number = 0;
        for (auto chapter : piece.select_nodes("self::*[page] | chapter")) {
            auto pages = popups.append_child("VelmoNewsPopUp").append_child("ListOfPopUps");
            for (auto page : chapter.node().children("page"))
                withLocation(mFile, page, [&](xml_node element) { addPage(pages, element, id + "/" + std::to_string(++number)); });
        }
        addMember(row, "NewsTitle", fitting("title", text(piece, "title"), 30));
        addPicture(row, text(piece, "picture"));
    }

    void addPage(xml_node to, xml_node page, const std::string& id) {
        auto made = to.append_child("VelmoNewsPopUpContent");
        addMembers(made,
            {{"UUID", id}, {"Title", fitting("title", text(page, "title"), 34)},
                {"Description", fitting("text", page.text().get(), 170)},
                {"FooterNote", page.attribute("note") ? fitting("note", text(page, "note"), 32) : ""}});
        if (page.attribute("picture")) addPicture(made.append_child("SideImage"), text(page, "picture"));
    }

    static void checkPicture(const std::string& file, const std::string& bytes) {
        if (bytes.size() > maxMegabytes << 20)
            throw std::runtime_error(file + " has more than " + std::to_string(maxMegabytes) + " MB, so no device would show it");
        auto data = std::span(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
        try {
            if (engine::isJpeg(data)) engine::readJpeg(data, maxPixels);
            else engine::readPng(data, maxPixels);
        } catch (std::exception& e) {
            throw std::runtime_error(file + " " + e.what() + ". It can be up to " + std::to_string(maxPixels) + " pixels wide and high");
        }
    }

    void checkNumberOfPictures() const {
        if (mPictures.size() > maxPictures)
            throw std::runtime_error("the news have " + std::to_string(mPictures.size()) + " pictures, and devices keep only "
                + std::to_string(maxPictures) + ". Remove old pieces, or use pictures twice");
    }

    // Copies a picture, adds a checksum to its name, and writes the name into the document. A changed picture needs another name, otherwise
    // devices would keep showing the old one. The name is part of a web address, so other characters than letters and digits become
    // hyphens.
    void addPicture(xml_node to, const std::string& name) {
        auto file = mFrom / "pictures" / (name + ".png");
        if (!fs::exists(file)) file.replace_extension(".jpg");
        if (!fs::exists(file)) throw std::runtime_error("there is no picture " + name + ".png or .jpg in " + file.parent_path().string());
        auto bytes = wholeText(file);
        checkPicture(file.filename().string(), bytes);
        unsigned sum = 2166136261u;
        for (unsigned char c : bytes) sum = (sum ^ c) * 16777619u;
        char mark[16];
        std::snprintf(mark, sizeof mark, "-%08x", sum);
        auto id = name + mark;
        for (char& c : id) if (!std::isalnum(static_cast<unsigned char>(c))) c = '-';
        mPictures.insert(id);
        auto key = "velmo_news/pictures/" + id + file.extension().string();
        fs::create_directories((mTo / key).parent_path());
        fs::copy_file(file, mTo / key, fs::copy_options::overwrite_existing);
        addMembers(to, {{"ImageUniqueId", id}, {"ImageUrl", key}});
    }

    fs::path mFrom, mFile, mTo;
    std::set<std::string> mIds, mPictures;
};

}

int main(int count, char** arguments) {
    return run("news FOLDER TO", count, [&] { Publisher(arguments[1], arguments[2]).publish(); });
}
