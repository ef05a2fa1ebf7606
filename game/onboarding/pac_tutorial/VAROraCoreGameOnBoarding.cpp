#include "game/onboarding/pac_tutorial/VAROraCoreGameOnBoarding.h"
#include "engine/core/Describe.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::GamePlay {

using enum VARORAManagerStates;
using Card = NASCardType;                      // a short name for the types of cards

DESCRIBE(VARORAOnBoardingIntroState)
DESCRIBE(VAROraCoreGameOnBoarding)

Routine Say(std::string dialogId, NarratorLocation location) {
    auto isHeard = std::make_shared<bool>(false);
    NarratorOptions options{.location = location, .hasTransparentBlocker = true, .onHide = [isHeard] { *isHeard = true; }};
    Narrate(dialogId, options);
    auto isOver = [isHeard] { return *isHeard; };
    co_await until(isOver);
}

// The dialog stays until the player has done what it asks for. It doesn't stop the player, so the first touch on the card counts.
static void AskFor(const char* dialogId) { Narrate(dialogId, {.isAside = true, .lastLineStays = true}); }

Routine VARORAOnBoardingIntroState::Introduce() {
    ReportEvent("FTUE_event");
    co_await Say("VARORA_Event_01");
    screen().HandOfCards().SetCardsTurnedAnimated(true, {});
    co_await Say("VARORA_Event_02");
    changeTo(UpdateEvent);
}

void VAROraCoreGameOnBoarding::SetUp(IVARORAStateHolder& manager) {
    mManager = Ref<IVARORAStateHolder>(&manager);
    stopRoutines();
    start(Play());
}

// ---- the script of the tutorial

Routine VAROraCoreGameOnBoarding::Play() {
    static constexpr Line throwing[] = {{"VARORA_Event_03", Card::Action, "action_throw"},
        {"VARORA_Event_04", Card::Target, "Target_Flarrock"}};
    static constexpr Line attacking[] = {{"VARORA_Event_08", Card::Action, "action_attack"},
        {"VARORA_Event_09", Card::Target, "Target_Mordrake"}, {"VARORA_Event_10", Card::AdverbMultiplier, "adverb_amazingly"},
        {"VARORA_Event_11", Card::HeroFinisher, "HeroFinisher_TethraKick"}};

    co_await WaitForRound();
    for (auto& line : throwing) co_await AskForCard(line);
    co_await AskUserToFocusOnThresholdBar();
    Line bravely{"VARORA_Event_05", Card::AdverbMultiplier, "adverb_bravely"};
    co_await AskForCard(bravely);
    co_await AskForPlay("VARORA_Event_06", "FTUE_guided1");

    auto isNext = [this] { return event() && (IsState(StartNewRound) || IsState(UpdateEvent)); };
    co_await until(isNext);
    bool isQuarrixsTurn = event()->ActiveHeroId == QuenorHeroID::quarrix;
    if (isQuarrixsTurn) co_await Say("VARORA_Event_07");
    co_await OpenHand();
    if (!isQuarrixsTurn) {                     // the player's first sentence differs from the script's, so the script ends here
        EndScript();
        co_return;
    }
    for (auto& line : attacking) co_await AskForCard(line);
    co_await AskForPlay("VARORA_Event_12", "FTUE_guided2");
    EndScript();
}

Routine VAROraCoreGameOnBoarding::WaitForRound() {
    auto isRound = [this] { return event() && IsState(UpdateEvent); };
    co_await until(isRound);
}

// Turns the player's cards over. No card can be chosen yet.
Routine VAROraCoreGameOnBoarding::OpenHand() {
    co_await WaitForRound();
    DisableCards();
    auto isOpen = std::make_shared<bool>(false);
    Action done{this, [isOpen] { *isOpen = true; }};
    screen().HandOfCards().SetCardsTurnedAnimated(true, done);
    auto isTurned = [isOpen] { return *isOpen; };
    co_await until(isTurned);
}

Routine VAROraCoreGameOnBoarding::AskForCard(Line line) {
    if (!event()) co_return;
    auto cards = chain().ActiveHand.GetListOfCards(line.type);
    auto found = std::ranges::find(cards, line.card, [](auto& card) { return card->CardId().str(); });
    if (found == cards.end()) co_return;
    auto card = *found;
    DisableCards();
    AskFor(line.dialog);
    auto& hand = screen().HandOfCards();
    hand.SetCardInteractable(true, card);
    hand.SetOnBoardingArrowActive(true, card);
    auto isChosen = [this, card] { return !event() || IsChosen(*card); };
    co_await until(isChosen);
    EndNarratorAside();
    hand.SetOnBoardingArrowActive(false, card);
    DisableCards();
}

Routine VAROraCoreGameOnBoarding::AskUserToFocusOnThresholdBar() {
    screen().ThresholdMeter().SetActiveOnBoardingArrows(true);
    co_await Say("VARORA_Event_ThresholdBar");
    screen().ThresholdMeter().SetActiveOnBoardingArrows(false);
}

Routine VAROraCoreGameOnBoarding::AskForPlay(const char* dialog, const char* report) {
    if (!event()) co_return;
    // If a card of the script is missing, the player has to find another sentence.
    if (!event()->ActiveRoundData->IsPlayButtonInteractable()) {
        EndScript();
        co_return;
    }
    AskFor(dialog);
    auto& play = screen().PlayButtonHandler();
    play.SetInteractable(true);
    play.SetEnableArrow(true);
    auto isPlayed = [this] { return !event() || !IsState(UpdateEvent); };
    co_await until(isPlayed);
    EndNarratorAside();
    ReportEvent(report);
}

// ---- the player's hand of cards

bool VAROraCoreGameOnBoarding::IsChosen(const RuntimeCardBase& card) const {
    auto isAmong = [&](auto& cards) { return std::ranges::any_of(cards, [&](auto& each) { return each.get() == &card; }); };
    auto& now = chain();
    return now.SelectedAcionCard.get() == &card || isAmong(now.SelectedTargetCards) || isAmong(now.SelectedAdverbCards)
        || isAmong(now.SelectedHeroFinishers);
}

void VAROraCoreGameOnBoarding::DisableCards() const {
    screen().HandOfCards().SetListOfCardsInteractableByType(false,
        {Card::Action, Card::Target, Card::AdverbMultiplier, Card::HeroFinisher, Card::WildMultiplierCard, Card::Mastermind,
            Card::Narrative});
}

void VAROraCoreGameOnBoarding::EndScript() {
    if (!event()) return;
    event()->IsOnBoardingEvent = false;
    if (IsState(UpdateEvent)) screen().HandOfCards().SetListOfCardsInteractableByType(true, {Card::Action, Card::Target});
    stopRoutines();
}

}
