#include "game/tools/writers/WritersToolOwners.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/pages/Tip.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include <algorithm>

DESCRIBE(WritersToolOwners, REQUIRED(Heads_), REQUIRED(Head_))

void WritersToolOwners::Show(const std::vector<std::string>& owners, const std::string& what) {
    auto photographer = scenes().find("Photographer")->get<PanelPhotographer>();
    std::vector<std::string> heroes{QuenorWritersToolDataHandler::Get()->ActiveHeroId()};
    auto isOwner = [&](const std::string& hero) { return std::ranges::count(owners, hero) > 0; };
    for (auto& owner : owners) if (owner != heroes[0]) heroes.push_back(owner);
    fill(Heads_, Head_, heroes, [&](Object& head, const std::string& hero) {
        head.name = hero;
        photographer->ShowHead(hero, head.find("Head")->get<Image>());
        bool isPlaying = hero == heroes[0];
        head.find("Own")->setActive(isOwner(hero));
        head.get<Tip>()->Text_ = !isPlaying ? "See " + heroName(hero) + "'s " + what
            : isOwner(hero)                 ? "Take " + heroName(hero) + "'s own " + what + " away"
                                            : "Own " + what + " for " + heroName(hero);
        head.get<Button>()->OnClick.add(this, [this, hero] { OnHero(hero); });
    });
}
