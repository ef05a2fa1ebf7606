// Two buttons for developers, on the screen that F2 opens. "Grow" upgrades a random word of the hero. Players get such an upgrade after
// they have won a run. "Turn" turns the cards of the hand face up.
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/Enums.h"

namespace engine { class Label; }

namespace Tarnwick::NASPickACard::View {

// Shows the level of a card: stars, and a text beside them.
class VARORACardUpgrade : public Component {
public:
    void Show(bool enable) { object().setActive(enable); }
    void SetStars(int level);                  // the lowest level, 0, has one star
    void SetText(const std::string& levelText);

private:
    Array<Ref<Object>> Stars_;
    Ref<Label> Level_;
    DESCRIBED(VARORACardUpgrade);
};

class VARORACardLevelling : public Component {
public:
    void LevelUpAny();                         // upgrades a random adverb of the active hero
    static int GetRandomChance();              // returns a random number from 0 to 99
    static Model::NASCardType PickCardType() { return Model::NASCardType::AdverbMultiplier; }
    static void CardLevelUp(const std::string& heroDeckId, Model::NASCardType, const std::string& cardId);

private:
    Ref<VARORACardUpgrade> Widget_;            // shows which card was upgraded
    DESCRIBED(VARORACardLevelling);
};

class VARORAHandOfCardTester : public Component {
public:
    void Test1();                              // turns all cards face up, one after the other
    DESCRIBED(VARORAHandOfCardTester);
};

}
