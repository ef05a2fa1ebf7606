// Checks resources that the game reads as people have written them: checks RESOURCES BUILT
//
// This happens when the game is built. Otherwise, a missing quotation mark would leave the game without a table or scene. If the street, an
// encounter or a comic of a run didn't exist, the game would choose another one or leave it out. BUILT is the folder with the resources
// that the build has made.
#include "generators/Postures.h"
#include "generators/Records.h"

namespace fs = std::filesystem;
using pugi::xml_node;

namespace {

class Checks {
public:
    Checks(fs::path resources, fs::path built) : mResources(std::move(resources)), mBuilt(std::move(built)) {}

    // Reports files that aren't valid XML, or aren't saved as UTF-8.
    void checkFiles() {
        for (auto& file : fs::recursive_directory_iterator(mResources))
            if (file.path().extension() == ".xml") mMistakes.gather([&] { read(file.path()); });
        mMistakes.throwIfAny();
    }

    // Reports runs of the card game that name something that doesn't exist (docs/cards.md, "Runs").
    void checkRuns() {
        std::set<std::string> encounters, scenery;             // for BallGame: Event_BallGame, and BallGame
        learn(encounters, mBuilt / "XML/NAS_PAC/NASPickACardEventCollection.xml", keysInTable);
        for (auto& id : encounters) scenery.insert(id.substr(id.find('_') + 1));
        needAll(mResources / "NASPickACard/Events.xml", "//event/@id", scenery, "encounter");
        auto runs = mResources / "XML/NAS_PAC/NASPickACardRunCollection.xml";
        needAll(runs, "//TilesetTemplateId", filesIn(mResources / "scenes"), "scene");
        needAll(runs, "//EventIds/string", encounters, "encounter");
        auto comics = filesIn(mResources / "VelmoTheater/HeroOverrides");
        comics.merge(filesIn(mBuilt / "VelmoTheater/HeroOverrides"));
        needAll(runs, "//IntroSequence | //OutroSequence", comics, "comic");
        auto places = filesIn(mResources / "VelmoTheater/Places");
        for (auto* folder : {"scenes", "Prefabs/Places"})
            for (auto& name : filesIn(mResources / folder))
                needAll(mResources / folder / (name + ".xml"), "//@ComicPlace", places, "place for comics");
    }

    // Reports cards whose picture names a pose, face or drawing that doesn't exist. The game would leave it out.
    void checkCardPictures() {
        Postures postures(mResources);
        auto check = [&](xml_node picture) {
            postures.check(picture);
            std::string scene = picture.attribute("scene").value();
            if (!scene.empty() && !fs::exists(mResources / (scene + ".svg")))
                throw std::runtime_error("there is no drawing " + scene + ".svg");
        };
        for (auto& card : fs::recursive_directory_iterator(mResources / "Prefabs/UI/PickACard/CardDecks")) {
            if (card.path().extension() != ".xml") continue;
            auto file = read(card.path());
            for (auto& found : file.select_nodes("//CardPicture"))
                mMistakes.gather([&] { withLocation(card.path(), found.node(), check); });
        }
    }

    void throwIfAny() const { mMistakes.throwIfAny(); }        // throws one error with all mistakes

private:
    // Checks the names, with commas between them, in all elements and attributes that the XPath `path` finds in a file.
    void needAll(const fs::path& file, const char* path, const std::set<std::string>& known, const char* what) {
        auto document = read(file);
        for (auto& found : document.select_nodes(path)) {
            auto element = found.node() ? found.node() : found.parent();
            std::string names = found.node() ? element.text().get() : found.attribute().value();
            mMistakes.gather([&] {
                withLocation(file, element, [&](xml_node) { for (auto& name : split(names, ',')) needOneOf(known, name, what); });
            });
        }
    }

    fs::path mResources, mBuilt;
    Mistakes mMistakes;
};

}

int main(int count, char** arguments) {
    return generate("checks", count, arguments, [](auto& resources, auto& built) {
        Checks checks(resources, built);
        checks.checkFiles();
        checks.checkRuns();
        checks.checkCardPictures();
        checks.throwIfAny();
    });
}
