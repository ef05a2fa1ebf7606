#include "tests/Child.h"
#include "engine/core/Host.h"
#include "engine/core/Letters.h"
#include "engine/screen/Button.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/space/NavigationMesh.h"
#include "game/ui/UIPopupCollection.h"
#include "game/Launch.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/NAS_PickACard/View/Screen/VARORAHandOfCard.h"
#include "game/kernel/GameContextManager.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASObject.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/ui/NASWordButtons.h"
#include "game/nas/ui/SynonymStack.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/Arrow.h"
#include "game/world/view/StartEventWidget.h"
#include "tests/Pace.h"
#include "tests/SkilledHands.h"
#include <array>

using namespace engine;
using namespace Tarnwick::NASPickACard::GamePlay;
using Tarnwick::NASPickACard::View::VARORACard;

namespace {

// Returns the object's weight in the random choice of what to touch. 0: never touched.
int weightOf(const Object& object, bool givesUp) {
    const std::pair<const char*, int> known[] = {{"PlayButton", 2}, {"ContineButton", 6}, {"RetryButton", 6},
        {"MapButton", givesUp ? 3 : 0}, {"BtnBackWidgets", givesUp ? 1 : 0}, {"Leave", givesUp ? 1 : 0}, {"BackToWriting", 0}};
    for (auto* o = &object; o; o = o->parent().get()) for (auto& [name, weight] : known) if (o->name == name) return weight;
    return 1;
}

bool isBelow(const Object* o, const Object* above) {
    for (; o; o = o->parent().get()) if (o == above) return true;
    return false;
}

std::optional<Vector2> middleOf(const Object& object) {
    return screen().toScreen(object, object.transform.toWorld(Vector3(object.transform.rectangle().centre())));
}

// Returns the object's centre on the screen, or nullopt if it is covered or outside the screen.
std::optional<Vector2> reach(const Object& object) {
    auto middle = middleOf(object);
    if (middle && !Rectangle{{0, 0}, screen().size()}.contains(*middle)) return std::nullopt;
    auto met = middle ? screen().at(*middle) : std::vector<Ref<Graphic>>();
    return !met.empty() && isBelow(&met.front()->object(), &object) ? middle : std::nullopt;
}

// Returns how strong the action is with all suitable adverb cards in `hand`, divided by the strength that the target requires.
// From 1 on, the sentence succeeds.
float relativeStrength(const RunTimeActionCard& action, const RuntimeCardBase& target, const CardList& hand) {
    auto pool = 0.f;
    for (auto& card : RuntimeCardBase::GetColordCardThatMachingGivenColorList(hand, action.ColorList()))
        if (card->CardType() == NASCardType::AdverbMultiplier)
            pool += card->GetTargetAttributeValue(CardAttributeType::DamageMultipication);
    bool isClever = action.BehaviourType() == ActionCardBehaviourType::Intelectual;
    auto needed = target.GetTargetAttributeValue(isClever ? CardAttributeType::Resolve : CardAttributeType::Health);
    return action.GetActionCardPower() * std::max(pool, 1.f) / std::max(needed, 1.f);
}

}

std::vector<Vector2> Child::touchPoints() const {
    std::vector<Vector2> all;
    for (auto& one : mWorld.findAll<ClickHandler>()) {
        auto* component = dynamic_cast<Component*>(one.get());
        auto* button = dynamic_cast<Button*>(component);
        if (!component || (button && !button->isUsable())) continue;
        auto& object = component->object();
        if (auto middle = reach(object)) all.insert(all.end(), std::size_t(weightOf(object, givesUp)), *middle);
    }
    return all;
}

void Child::run(double seconds) { passTime(mWorld, seconds, 1.f / float(frameRate)); }

// Like all children's fingers, this one slips a little while it is down.
void Child::press(Vector2 at, double seconds) {
    constexpr float slip = 24;                 // largest distance along each axis, in units
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = at});
    run(seconds / 2);
    at += Vector2{random(-slip, slip), random(-slip, slip)};
    input().take({.kind = InputEvent::Move, .pointer = 1, .position = at});
    run(seconds / 2);
    input().take({.kind = InputEvent::Release, .pointer = 1, .position = at});
    run(0.15);
}

// Taps the next card: an action (if possible, one that can succeed), then its targets, then more cards while the sentence is too weak.
// Taps Play if the sentence is strong enough, or if no more cards fit.
bool Child::playCard() {
    auto encounter = VARORAEventManager::Get();
    if (!encounter || !encounter->Event() || encounter->CurrentState() != VARORAManagerStates::UpdateEvent) return false;
    CardList hand;
    std::vector<std::pair<InPlay<RuntimeCardBase>, Vector2>> free;             // cards that can be chosen now, and their positions
    for (auto& card : mWorld.findAll<VARORACard>()) {
        if (!card->Handler || !card->Handler->AcceptsTaps() || !card->CardRunTimeData) continue;
        hand.push_back(card->CardRunTimeData);
        if (!card->GetCardTurnState() || !card->IsInteractable() || card->IsSelected()) continue;
        if (auto at = reach(card->object())) free.emplace_back(card->CardRunTimeData, *at);
    }
    auto isTarget = [](auto& card) { return card->CardType() == NASCardType::Target; };
    auto best = [&](const RunTimeActionCard& action) {                         // the target for which the action is strongest
        std::pair<float, std::optional<Vector2>> found{0, std::nullopt};
        for (auto& [card, at] : free)
            if (isTarget(card))
                found = std::max(found, {relativeStrength(action, *card, hand), at}, [](auto& a, auto& b) { return a.first < b.first; });
        return found;
    };
    auto& sentence = encounter->Event()->ActiveRoundData->ActiveChain();
    std::optional<Vector2> next;
    if (!sentence.SelectedAcionCard) {
        std::vector<Vector2> good;
        float most = 0;
        for (auto& [card, at] : free) {
            auto* action = dynamic_cast<RunTimeActionCard*>(card.get());
            if (!action || std::ranges::count_if(hand, isTarget) < action->NumberOfTargetsRequire()) continue;
            float strength = std::min(best(*action).first, 1.f);               // all actions that are strong enough are equally good
            if (strength > most) good.clear();
            most = std::max(most, strength);
            if (strength == most) good.push_back(at);
        }
        if (!good.empty()) next = good[std::size_t(random(0, int(good.size())))];
    } else if (!sentence.IsValidChain()) {
        next = best(*sentence.SelectedAcionCard).second;
    } else {
        if (!sentence.IsActionSuccess())
            for (auto& [card, at] : free) if (card->CardType() != NASCardType::Target && card->CardType() != NASCardType::Action) next = at;
        if (!next) if (auto play = mPlayer.find("PlayButton")) next = reach(*play);
    }
    if (next) press(*next, 0.08);
    return next.has_value();
}

bool Child::matchWords() {
    auto match = WordMiniGameManager::Get();
    if (!match || !match->IsRunning()) return false;
    bool isBrought = false;
    for (auto& word : mWorld.findAll<DraggableWord>()) {
        auto place = word->RightPlace();
        auto at = place ? screen().toScreen(place->object(), place->transform().worldPosition()) : std::nullopt;
        if (!at || !reach(word->object())) continue;
        mPlayer.drag(word->object().name, std::to_string(at->x) + "," + std::to_string(at->y));
        run(0.8);
        isBrought = true;
    }
    return isBrought;                          // false if something covers all words
}

bool Child::playSentence() {
    using namespace Tarnwick::NAS;
    auto event = NASController::Get();
    if (!event || event->CurrentState() != NASState::Running || event->IsTheaterActive() || !mPlayer.find("Noun_Object")) return false;
    // Does nothing while the narrator speaks.
    if (auto narrator = FindPopup(GlobalPopUps::NarrativePopUp); narrator && narrator->IsVisible()) return false;
    for (auto& hand : mWorld.findAll<Pointing>()) {            // a tutorial allows only the touch that its pointing hand shows
        auto only = hand->blocks && hand->target ? reach(*hand->target) : std::nullopt;
        if (only) return press(*only, 0.08), run(1), true;
    }
    auto go = [&] { return mPlayer.find("\"Let's go\"") && (mPlayer.tap("\"Let's go\""), run(0.5), true); };
    auto ways = event->SentencesToGoal();
    if (ways.empty()) return false;
    run(0.6);                                  // for a moment after a touch or a comic, the game may ignore a touch at the same place
    auto [object, verb, target] = ways[std::size_t(random(0, int(ways.size())))];
    auto adverbs = NASObjectDataHandler::GetActionByID(verb)->Adverbs;
    auto adverb = adverbs.at(std::size_t(random(0, int(adverbs.size())))).str();
    auto nameOf = [&](const std::string& key) {
        return NASObjectDataHandler::GetUniqueObjectByID(event->GetRoomObject(key)->object().get<RoomThing>()->id)->Name.str();
    };
    auto take = [&](const std::string& word, const char* gap) {
        mPlayer.drag('"' + word + '"', gap);
        run(1.6);
    };
    // Finishes an earlier sentence. Plays it if it is complete. If it has a verb already, or if `word` can't be chosen, clears the sentence
    // or, in the tutorial, chooses any other word. Returns false if `word` can be chosen.
    auto finishEarlierSentence = [&](const std::string& word) {
        if (go()) return true;
        if (!event->HasAdverb() && mPlayer.find('"' + word + '"')) return false;
        if (mPlayer.find("ClearButton")) return mPlayer.tap("ClearButton"), run(0.5), true;
        for (auto& other : mWorld.findAll<NASWordButton>())
            if (auto at = other->GetDraggable()->isAvailable ? reach(*other->GetDraggable()->tile) : std::nullopt)
                return press(*at, 0.08), run(1.6), true;
        return false;
    };
    if (finishEarlierSentence(nameOf(object))) return true;
    take(nameOf(object), "Noun_Object");
    auto heroes = HeroSettingsManager::Get();
    auto own = heroes ? lowerCase(heroes->GetHeroActionName(verb)) : "";       // some heroes have a different word for this verb
    auto word = mPlayer.find('"' + lowerCase(verb) + '"') || own.empty() ? lowerCase(verb) : own;
    if (finishEarlierSentence(word)) return true;
    take(word, "Verb");
    take(lowerCase(adverb), "Adverb");
    if (!target.empty()) take(nameOf(target), "Noun_Subject");
    if (!go()) run(0.5);                       // the button "Let's go" is missing, because this turn needs another sentence
    return true;
}

bool Child::playStreetEvent() {
    using namespace Tarnwick;
    auto game = NAS_1_5::NASManager::Get();
    // No sentence is needed during a comic.
    if (!game || !game->LiveDataHandler() || TheaterSession::Get()->IsPlaying()) return false;
    if (SkilledHands(mWorld).play()) return true;
    if (NAS_1_5::NASDialogueHandler::Get()->IsTalking()) {     // a touch anywhere continues the dialogue
        press(screen().size() * 0.5f, 0.08);
        run(1);
        return true;
    }
    bool isAdverb = NAS_1_5::NASStateController::Get()->GetActiveStateId() == NAS_1_5::NASStates::Adverb;
    std::vector<Vector2> good;
    for (auto& word : mWorld.findAll<NAS::NASWordButton>()) {
        auto stack = word->object().get<SynonymStack>();
        auto coreWord = stack ? stack->Words.front() : "";
        if (!coreWord.empty()) coreWord[0] = char(std::toupper(coreWord[0]));
        if (isAdverb && game->LiveDataHandler()->DegreeOf(coreWord) == NAS_1_5::TrackDegreeOfSuccess::Fail) continue;
        if (auto at = reach(word->GetDraggable()->tile ? *word->GetDraggable()->tile : word->object())) good.push_back(*at);
    }
    if (!good.empty()) press(good[std::size_t(random(0, int(good.size())))], 0.08);
    run(0.8);
    return true;
}

bool Child::followHand() {
    constexpr double handDelay = 8.5;          // seconds; some views show their pointing hand only after 8 s
    auto shows = [](auto& hand) {
        return hand->gesture != Gesture::Nothing && hand->gesture != Gesture::Look && hand->target && reach(*hand->target);
    };
    auto hands = mWorld.findAll<Pointing>();
    if (std::ranges::none_of(hands, shows)) return false;
    run(handDelay);
    auto hand = std::ranges::find_if(hands, [&](auto& each) { return each && shows(each); });
    if (hand == hands.end()) return false;
    auto from = *reach(*(*hand)->target);
    auto to = (*hand)->gesture == Gesture::Drag && (*hand)->to ? middleOf(*(*hand)->to) : std::nullopt;
    auto point = [](Vector2 at) { return std::to_string(at.x) + "," + std::to_string(at.y); };
    if (to) mPlayer.drag(point(from), point(*to));
    else press(from, 0.08);
    run(1.5);
    return true;
}

bool Child::followCityHints() {
    if (currentMode() != "Explore" && currentMode() != "OnboardingTraversal") return false;
    if (TheaterSession::Get()->IsPlaying() || !UIPopupBase::ActivePopups().empty()) return false;
    for (auto& hand : mWorld.findAll<Pointing>()) {
        auto at = hand->gesture == Gesture::Tap && hand->target ? middleOf(*hand->target) : std::nullopt;
        if (!at || !Rectangle{{0, 0}, screen().size()}.contains(*at)) continue;
        press(*at, 0.08);
        run(3);
        return true;
    }
    for (auto& arrow : mWorld.findAll<Arrow>()) {
        Vector3 ahead = arrow->transform().worldRotation() * Vector3(0, 0, 1);
        if (steer({ahead.x, ahead.z}, 0.9)) return true;
    }
    run(1);                                    // waits for hints, which appear after a while
    return true;
}

// Chooses the nearest event, but prefers events that belong to the story.
bool Child::walkToEvent() {
    using namespace Tarnwick;
    auto missions = MissionSystem::MissionController::Get();
    auto hero = PlayerController::VelmoPlayerController::Get();
    auto knob = mPlayer.find("JoystickBase");
    if (!missions || !hero || (currentMode() != "Explore" && currentMode() != "OnboardingTraversal")) return false;
    struct Place { Vector3 at; std::string event; };
    std::vector<Place> places;
    for (auto& marker : mWorld.findAll<MissionSystem::EventMarker>())
        places.push_back({marker->transform().worldPosition(), marker->GetEventID()});
    for (auto& event : mWorld.findAll<NAS_1_5::NASEvent>()) places.push_back({event->transform().worldPosition(), event->InstanceId()});
    auto isStoryEvent = [&](const Place& place) {
        auto event = missions->EventController().GetEventData(place.event);
        return event
            && (event->IsQuestChain
                || !std::ranges::count(std::array{MissionEventType::General, MissionEventType::Themed}, event->MissionEventType));
    };
    auto way = [&](const Place& place) { return place.at - hero->GetPosition(); };
    if (std::ranges::any_of(places, isStoryEvent)) std::erase_if(places, [&](auto& place) { return !isStoryEvent(place); });
    auto next = std::ranges::min_element(places, {}, [&](auto& place) { return way(place).length(); });
    if (next == places.end()) return false;
    if (missions->ActiveEvent() && missions->EventController().ActiveEventID() == next->event)
        for (auto& start : mWorld.findAll<StartEventWidget>())
            if (auto at = reach(start->object())) return press(*at, 0.08), true;
    if (!knob) return false;
    constexpr float runningSpeed = 8;          // metres per second
    Vector3 step = way(*next);
    if (auto ground = NavigationMesh::current())               // finds a way around houses
        for (auto& corner : ground->findPath(hero->GetPosition(), next->at, -1))
            if ((corner - hero->GetPosition()).length() > 1) { step = corner - hero->GetPosition(); break; }
    Vector2 ahead{step.x, step.z};
    float distance = ahead.length();
    if (random(0, 8) == 0) ahead = {random(-1.f, 1.f), random(-1.f, 1.f)};     // sometimes a random direction, to get past obstacles
    return steer(ahead, std::clamp(distance / runningSpeed, 0.1f, 1.f));
}

bool Child::steer(Vector2 ahead, double seconds) {
    constexpr float dragDistance = 100;        // screen units; how far the joystick is dragged
    auto knob = mPlayer.find("JoystickBase");
    auto middle = knob ? reach(*knob) : std::nullopt;
    if (!middle) return false;
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = *middle});
    run(0.05);
    auto to = *middle + ahead * (dragDistance / std::max(ahead.length(), 0.01f));
    input().take({.kind = InputEvent::Move, .pointer = 1, .position = to});
    run(seconds);
    input().take({.kind = InputEvent::Release, .pointer = 1, .position = to});
    run(0.15);
    return true;
}

bool Child::loseGame() {
    auto match = WordMiniGameManager::Get();
    auto games = MinigamesManager::Get();
    auto game = games ? games->GetMinigame() : nullptr;
    bool isPlayed = (match && match->IsRunning() && match->CanBeLost) || (game && game->IsRunning() && game->CanBeLost);
    if (isPlayed) run(1);
    return isPlayed;
}

void Child::act() {
    if (losesAll && loseGame()) return;
    if (choosesWell && (playCard() || mHands.play() || matchWords() || playSentence() || playStreetEvent() || walkToEvent())) return;
    // Players with a coin but without a word can't leave the shop at first: the pointing hand shows how to win a word.
    if (currentMode() == "WordGame" && followHand()) return;
    auto street = Tarnwick::NAS_1_5::NASManager::Get();
    bool isInStreetEvent = street && street->LiveDataHandler();
    if (followsHand && (mHands.play() || followHand() || matchWords() || (!isInStreetEvent && followCityHints()))) return;
    auto all = touchPoints();
    auto size = screen().size();
    if (all.empty()) return press(size * Vector2{0.88f, random(0.26f, 0.32f)}, random(0.5, 1.5));
    auto any = [&] { return all[std::size_t(random(0, int(all.size())))]; };
    auto send = [](InputEvent::Kind kind, Vector2 at) { input().take({.kind = kind, .pointer = 2, .position = at}); };
    int whim = random(0, 20);
    if (whim == 0) {                           // changes its mind: slides away from the button, and lifts the finger elsewhere
        send(InputEvent::Press, any());
        run(0.1);
        send(InputEvent::Move, size * 0.5f);
        send(InputEvent::Release, size * 0.5f);
        run(0.1);
    } else if (whim == 1) {                    // touches with both thumbs
        send(InputEvent::Press, any());
        run(0.05);
        press(any(), 0.1);
        send(InputEvent::Release, any());
    } else if (whim == 2) {                    // touches the next button too early, while the first one still reacts
        press(any(), 0.05);
        press(any(), 0.05);
    } else press(any(), 0.2);
}

void Child::touchAnything() {
    auto size = screen().size();
    Vector2 at = size * Vector2{random(0.f, 1.f), random(0.f, 1.f)};
    press(at, random(0, 3) == 0 ? random(0.1, 2.0) : random(0.0, 0.1));
}

bool Child::playUntil(const std::string& what, double seconds) {
    double start = host().clock.now();
    auto isThere = [&] {
        auto modes = GameContextManager::Get();
        bool isMode = modes && modes->GetGameContext(EnumName(what));
        return isMode ? currentMode() == what && !modes->IsMiddleOfContextChange() : bool(mPlayer.find(what));
    };
    while (!isThere()) {
        if (host().clock.now() - start > seconds) return false;
        act();
    }
    return true;
}
