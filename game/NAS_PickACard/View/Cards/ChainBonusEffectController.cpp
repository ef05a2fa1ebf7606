#include "game/NAS_PickACard/View/Cards/ChainBonusEffectController.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include <algorithm>

namespace Tarnwick::NASPickACard::View {

DESCRIBE(ChainEffectProperties, MEMBER(Synonym), MEMBER(Alliteration), MEMBER(ChainBonusText), MEMBER(ChainBonusTexture))
DESCRIBE(ChainBonusEffectController, MEMBER(ChainTextParent_), MEMBER(Effect_), MEMBER(ChainEffectProperties_))

const ChainEffectProperties& ChainBonusEffectController::ActiveEffects() const {
    auto fits = [this](auto& effects) { return (effects.Synonym || !mIsSynonym) && (effects.Alliteration || !mIsAlliteration); };
    auto found = std::ranges::find_if(ChainEffectProperties_, fits);
    return found != ChainEffectProperties_.end() ? *found : ChainEffectProperties_.at(0);
}

void ChainBonusEffectController::ChangeChainType(AdverbChainType type, bool isInChain) {
    (type == AdverbChainType::Synonym ? mIsSynonym : mIsAlliteration) = isInChain;
    if (!mIsSynonym && !mIsAlliteration) return DisableAllChainBonuses();
    Effect_->drawing = ActiveEffects().ChainBonusTexture;
    Effect_->object().setActive(true);
}

void ChainBonusEffectController::SetUpChainBonusEffect(bool isNewCard, AdverbChainType type) {
    ChangeChainType(type, true);
    if (!isNewCard) return;
    for (auto& text : ActiveEffects().ChainBonusText) if (!std::ranges::count(ChainBonusesText, text)) ChainBonusesText.push_back(text);
    if (!mBannerRoutine) mBannerRoutine = start(DisplayChainText());
}

// Removes the card's effect for this type of chain, and the banner texts that belong to it.
void ChainBonusEffectController::DisableAChainBonus(AdverbChainType type) {
    if (!(type == AdverbChainType::Synonym ? mIsSynonym : mIsAlliteration)) return;
    ChangeChainType(type, false);
    auto& remainingTexts = ActiveEffects().ChainBonusText;
    std::erase_if(ChainBonusesText, [&](auto& text) {
        bool isRemaining = std::ranges::count(remainingTexts, text);
        if (!isRemaining) text->setActive(false);
        return !isRemaining;
    });
}

void ChainBonusEffectController::DisableAllChainBonuses() {
    stopRoutines();
    mIsSynonym = mIsAlliteration = false;
    for (auto& text : ChainBonusesText) text->setActive(false);
    ChainBonusesText.clear();
    ChainTextParent_->setActive(false);
    Effect_->object().setActive(false);
}

Routine ChainBonusEffectController::DisplayChainText() {
    while (!ChainBonusesText.empty()) {
        co_await seconds(0.3);
        if (ChainBonusesText.empty()) break;
        auto text = ChainBonusesText.front();
        ChainTextParent_->setActive(true);
        text->setActive(true);
        co_await seconds(1.2);
        if (ChainBonusesText.size() == 1) co_await seconds(2);         // with no other text to come, there is time to read this one aloud
        text->setActive(false);
        std::erase(ChainBonusesText, text);
    }
    ChainTextParent_->setActive(false);
}

}
