#include "game/tools/writers/WritersToolOwnWords.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/pages/Tip.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include <algorithm>

DESCRIBE(WritersToolOwnWords, REQUIRED(Heads_), REQUIRED(Head_), REQUIRED(Photographer_))

void WritersToolOwnWords::Show(const WritersToolSpeechBubble& bubble) {
    std::vector<std::string> heroes{QuenorWritersToolDataHandler::Get()->ActiveHeroId()};
    auto hasOwn = [&](const std::string& hero) { return std::ranges::any_of(bubble.overriderTexts, [&](auto& own) { return nameOf(own.heroID) == hero; }); };
    for (auto& own : bubble.overriderTexts) if (nameOf(own.heroID) != heroes[0]) heroes.emplace_back(nameOf(own.heroID));
    fill(Heads_, Head_, heroes, [&](Object& head, const std::string& hero) {
        head.name = hero;
        Photographer_->ShowHead(hero, head.find("Head")->get<Image>());
        bool isPlaying = hero == heroes[0];
        head.find("Own")->setActive(hasOwn(hero));
        head.get<Tip>()->Text_ = !isPlaying ? "What " + heroName(hero) + " says" : hasOwn(hero) ? "Say what all others say" : "Own words for " + heroName(hero);
        head.get<Button>()->OnClick.add(this, [this, hero] { OnHero(hero); });
    });
}
