#include "game/tools/cards/CardTools.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/World.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/Screen/VARORAHandOfCard.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(VARORACardUpgrade, MEMBER(Stars_), MEMBER(Level_))
DESCRIBE(VARORACardLevelling, MEMBER(Widget_), OPERATION(LevelUpAny))
DESCRIBE(VARORAHandOfCardTester, OPERATION(Test1))

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

void VARORACardUpgrade::SetStars(int level) { for (int i = 0; i < int(Stars_.size()); ++i) Stars_[std::size_t(i)]->setActive(i <= level); }
void VARORACardUpgrade::SetText(const std::string& levelText) { Level_->text = levelText; }

int VARORACardLevelling::GetRandomChance() { return host().chance.between(0, 100); }

void VARORACardLevelling::CardLevelUp(const std::string& heroDeckId, NASCardType type, const std::string& cardId) {
    auto saves = PickACardPlayerSaveDataManager::Get();
    auto* deck = saves ? saves->ActiveData.GetHeroDeck(heroDeckId) : nullptr;
    if (!deck) return;
    if (type == NASCardType::Action) deck->IncrementActionCardLevel(cardId);
    if (type == NASCardType::AdverbMultiplier) deck->IncrementAdverbCardLevel(cardId);
    if (type == NASCardType::HeroFinisher) deck->IncrementHeroFinisherLevel(cardId);
}

void VARORACardLevelling::LevelUpAny() {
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

void VARORAHandOfCardTester::Test1() {
    for (auto& hand : World::current().findAll<VARORAHandOfCard>()) {
        hand->SetCardsTurned(false);
        hand->SetCardsTurnedAnimated(true, {});
    }
}

}
