// Two buttons for developers, on the screen that F2 opens. "Grow" upgrades a random word of the hero. Players get such an upgrade after
// they have won a run. "Turn" turns the cards of the hand face up.
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/World.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/Screen/VARORAHandOfCard.h"

namespace Tarnwick::NASPickACard::View {

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

// Shows the level of a card: stars, and a text beside them.
class VARORACardUpgrade : public Component {
public:
    void Show(bool enable) { object().setActive(enable); }
    // The lowest level, 0, has one star.
    void SetStars(int level) { for (int i = 0; i < int(Stars_.size()); ++i) Stars_[std::size_t(i)]->setActive(i <= level); }
    void SetText(const std::string& levelText) { Level_->text = levelText; }

private:
    Array<Ref<Object>> Stars_;
    Ref<Label> Level_;
    DESCRIBED(VARORACardUpgrade);
};

class VARORACardLevelling : public Component {
public:
    // Upgrades a random adverb of the active hero.
    void LevelUpAny() {
        auto runs = GamePlay::VARORARunManager::Get();
        auto saves = PickACardPlayerSaveDataManager::Get();
        auto* deck = runs && saves ? saves->ActiveData.GetHeroDeck(runs->ActiveHeroDeckId) : nullptr;
        if (!deck || !runs->ActiveRuntimeHeroDeck) return;
        auto words = runs->ActiveRuntimeHeroDeck->GetCardList(PickCardType());
        auto& word = *words.at(std::size_t(GetRandomChance()) * words.size() / 100);
        CardLevelUp(runs->ActiveHeroDeckId, word.CardType(), word.CardId());
        saves->Save();
        Widget_->SetStars(deck->AdverbLevels[word.CardId()]);
        Widget_->SetText(word.CardName());
        Widget_->Show(true);
    }
    static int GetRandomChance() { return host().chance.between(0, 100); }     // returns a random number from 0 to 99
    static Model::NASCardType PickCardType() { return Model::NASCardType::AdverbMultiplier; }
    static void CardLevelUp(const std::string& heroDeckId, NASCardType type, const std::string& cardId) {
        auto saves = PickACardPlayerSaveDataManager::Get();
        auto* deck = saves ? saves->ActiveData.GetHeroDeck(heroDeckId) : nullptr;
        if (!deck) return;
        if (type == NASCardType::Action) deck->IncrementActionCardLevel(cardId);
        if (type == NASCardType::AdverbMultiplier) deck->IncrementAdverbCardLevel(cardId);
        if (type == NASCardType::HeroFinisher) deck->IncrementHeroFinisherLevel(cardId);
    }

private:
    Ref<VARORACardUpgrade> Widget_;            // shows which card was upgraded
    DESCRIBED(VARORACardLevelling);
};

class VARORAHandOfCardTester : public Component {
public:
    // Turns all cards face up, one after the other.
    void Test1() {
        for (auto& hand : World::current().findAll<VARORAHandOfCard>()) {
            hand->SetCardsTurned(false);
            hand->SetCardsTurnedAnimated(true, {});
        }
    }
    DESCRIBED(VARORAHandOfCardTester);
};

DESCRIBE(VARORACardUpgrade, MEMBER(Stars_), MEMBER(Level_))
DESCRIBE(VARORACardLevelling, MEMBER(Widget_), OPERATION(LevelUpAny))
DESCRIBE(VARORAHandOfCardTester, OPERATION(Test1))

}
