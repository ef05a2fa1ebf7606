// Builds two sentences: the one above the hand, from the verb and the targets that the player has chosen so far, and the one that the hero
// says in the comic, with all of the player's words.
#include "game/NAS_PickACard/GamePlay/PACSentenceBuilder.h"
#include "engine/core/Letters.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/RoundData.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"

namespace Tarnwick::NASPickACard::GamePlay {

namespace {

using Builder = PACSentenceBuilder;

// Each row has the texts for one verb: without a target, with one target, and with two.
constexpr const char* wordings[][3] = {
    {Builder::AttackEmptySentence, Builder::AttackSentence, Builder::AttackSentence},
    {Builder::ThrowEmptySentence, Builder::ThrowPartialSentence, Builder::ThrowFullSentence},
    {Builder::ExamineEmptySentence, Builder::ExamineSentence, Builder::ExamineSentence},
    {Builder::TalkEmptySentence, Builder::TalkSentence, Builder::TalkSentence},
    {Builder::GiveEmptySentence, Builder::GivePartialSentence, Builder::GiveFullSentence},
    {Builder::UseEmptySentence, Builder::UseSentence, Builder::UseSentence},
};

}

std::string AdjectiveOf(const RunTimeCardNASTarget& target, ActionCardType action, bool isSeen) {
    auto id = target.GetActiveActionAdjectiveId(action);
    if (isSeen) RegisterSeenCard(NASCardType::Adjective, id);
    auto data = Controller::PickACardDesignerDataManager::Get();
    return data ? data->AdjectiveCardsCollection.GetAdjectiveName(id).str() : "";
}

std::string PACSentenceBuilder::GetSentence(const InPlay<RunTimeActionCard>& action, const TargetList& targets) {
    if (!action) return PRIMARY_PRE_TEXT;
    auto type = action->ActionCardType();
    std::size_t targetCount = std::min<std::size_t>(targets.size(), 2);
    std::string text = wordings[std::size_t(type)][targetCount];
    for (std::size_t i = 0; i < targetCount; ++i) {
        auto adjective = AdjectiveOf(*targets[i], type, true);
        bool isThrownAt = i == 1 && type == ActionCardType::Throw;             // this target gets its adjective for the verb Attack
        if (isThrownAt) adjective = AdjectiveOf(*targets[i], ActionCardType::Attack, false);
        replaceAll(text, "{" + std::to_string(2 * i) + "}", adjective);
        replaceAll(text, "{" + std::to_string(2 * i + 1) + "}", targets[i]->CardName());
    }
    return text;
}

std::string EventRoundChainDataContainer::GetSentenceBuilderText() const {
    return PACSentenceBuilder::GetSentence(SelectedAcionCard, SelectedTargetCards);
}

std::string EventRoundChainDataContainer::GetAdverbText() const {
    auto& adverbs = SelectedAdverbCards;
    std::string text;
    for (std::size_t i = 0; i < adverbs.size(); ++i)
        text += (i == 0 ? "" : i + 1 == adverbs.size() ? " and " : ", ") + adverbs[i]->CardName();
    return text;
}

// Joins the phrases that follow the target. If several in a row begin with "with", only the first one keeps this word: " on tiptoe with my
// Tethra Kick and a round of applause".
static std::string joinExtras(const std::vector<std::string>& extras) {
    constexpr std::string_view with = "with ";
    std::string text;
    bool isAfterWith = false;
    for (auto& extra : extras) {
        bool isWith = extra.starts_with(with);
        text += isWith && isAfterWith ? " and " + extra.substr(with.size()) : " " + extra;
        isAfterWith = isWith;
    }
    return text;
}

std::string EventRoundChainDataContainer::GetSpokenSentence() const {
    if (!SelectedAcionCard || SelectedTargetCards.empty()) return "";
    auto type = SelectedAcionCard->ActionCardType();
    auto describeTarget = [&](std::size_t i, ActionCardType adjectiveFor) {
        return "the " + AdjectiveOf(*SelectedTargetCards[i], adjectiveFor, false) + " " + SelectedTargetCards[i]->CardName();
    };
    auto text = "I'll " + GetAdverbText() + (SelectedAdverbCards.empty() ? "" : " ") + lowerCase(SelectedAcionCard->CardName().str())
        + (type == ActionCardType::Talk ? " to " : " ") + describeTarget(0, type);
    bool isThrow = type == ActionCardType::Throw;
    if (SelectedTargetCards.size() > 1 && (isThrow || type == ActionCardType::Give))
        text += (isThrow ? " at " : " to ") + describeTarget(1, isThrow ? ActionCardType::Attack : type);
    std::vector<std::string> extras;           // phrases such as "on tiptoe" or "with my Lost and Found"
    for (auto& card : SelectedWildCards) extras.push_back(card->CardName());
    for (auto& card : SelectedHeroFinishers) extras.push_back("with my " + card->CardName());
    for (auto& card : SelectedMastermindCards) extras.push_back("with " + card->CardName());
    for (auto& card : SelectedNarativeCards) extras.push_back("with " + card->CardName());
    return text + joinExtras(extras) + ".";
}

}
