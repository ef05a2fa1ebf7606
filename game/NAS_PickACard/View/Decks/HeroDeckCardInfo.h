// Shows an enlarged card of a deck page. On the hero-deck screen, a list beside an action card has the words for this action, from the
// weakest to the strongest. Beside other cards, a description of the word is shown instead.
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/HeroDecks.h"

namespace engine { class Image; class Label; }

namespace Tarnwick::NASPickACard::View {

using namespace Model;

struct HeroCardDeckLevelInfoData {
    float CardLevelProgress = 0;               // highest power for which the hero uses this word, as a share of the maximum power (0 to 1)
    int CardLevel = 0;
    std::string CardLevelTitle, CardLevelDesperation;
};

class HeroCardDeckLevelInfo : public Component {
public:
    void SetCardLevel(const HeroCardDeckLevelInfoData&);

private:
    Ref<Image> CardLevelProgress_;
    Ref<Label> Level_, LevelTitle_, LevelDescription_;
    DESCRIBED(HeroCardDeckLevelInfo);
};

class HeroDeckCardInfo : public Component {
public:
    void LoadCardPrefab(Ref<Object> cardObj, bool enablePowerBar);
    void SetCardLevelInfo(const List<HeroDeckAdjective>& card);
    void HideImmidiate() { object().setActive(false); }
    void OnClickClose() { HideImmidiate(); }

private:
    Ref<Object> CardRoot_, PowerBar_;
    Ref<Label> Meaning_;                       // description of the card; hidden while the list of words is shown
    Array<Ref<HeroCardDeckLevelInfo>> CardLevelInfos;
    DESCRIBED(HeroDeckCardInfo);
};

}
