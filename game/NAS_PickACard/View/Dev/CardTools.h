// For makers, on the page under F2: a word that grows without a won run, and the hand that turns.
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/Enums.h"

namespace engine { class Label; }

namespace Tarnwick::NASPickACard::View {

// How far a card is: stars, and a line beside them.
class VARORACardUpgrade : public Component {
public:
    void Show(bool enable) { object().setActive(enable); }
    void SetStars(int level);                  // the lowest level, 0, has one
    void SetText(const std::string& levelText);

private:
    Array<Ref<Object>> Stars_;
    Ref<Label> Level_;
    DESCRIBED(VARORACardUpgrade);
};

class VARORACardLevelling : public Component {
public:
    void LevelUpAny();                         // a word of the hero who runs, by chance
    static int GetRandomChance();              // 0 to 99
    static Model::NASCardType PickCardType() { return Model::NASCardType::AdverbMultiplier; }
    static void CardLevelUp(const std::string& heroDeckId, Model::NASCardType, const std::string& cardId);

private:
    Ref<VARORACardUpgrade> Widget_;            // tells what has grown
    DESCRIBED(VARORACardLevelling);
};

class VARORAHandOfCardTester : public Component {
public:
    void Test1();                              // turns all cards up, one after the other
    DESCRIBED(VARORAHandOfCardTester);
};

}
