#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Tween.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/GameSFX.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/ui/NASDragAndDropManager.h"
#include "game/nas/ui/NASGrammarManager.h"
#include "game/nas/ui/NASSentenceUI.h"
#include "game/nas/ui/ObjectMarkers.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASMarkerSystem.h"
#include "game/nas_1_5/street/StreetBubble.h"
#include "game/ui/UIViewBase.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(VelmoNASEnvironmentScreen, BASE(UIOverlayScreenBase), REQUIRED(Bubbles_), REQUIRED(NASSentenceUI_), REQUIRED(ObjectMarkers_),
    REQUIRED(VerbButton_), REQUIRED(AdverbButton_), REQUIRED(NASDragAndDropManager_), REQUIRED(Hearts_), REQUIRED(FlyingHeart_),
    REQUIRED(Quest_), REQUIRED(SideBar_), REQUIRED(Hand_), REQUIRED(PassFailTracksPopUp_), OPERATION(Cancel), OPERATION(OnClickPass),
    OPERATION(OnClickFail))

using NAS::NASWordType;
using NAS::SynonymType;

namespace {

Ref<UIOverlayViewBase> view() { return VelmoUIManager::ActiveOverlayView(); }

}

// ---- the screen as a whole

Ref<VelmoNASEnvironmentScreen> VelmoNASEnvironmentScreen::Current() {
    auto open = view();
    return open ? open->object().findBelow<VelmoNASEnvironmentScreen>(Find::All) : nullptr;
}

EnumName VelmoNASEnvironmentScreen::GetScreenId() const { return TraversalViewScreens::NASEnvironment; }

void VelmoNASEnvironmentScreen::Open() {
    view()->ShowScreen(TraversalViewScreens::NASEnvironment);
    if (auto look = HeroSettingsManager::Get()->GetActiveHeroSettings())
        Current()->NASSentenceUI_->SetColours(look->UIColour, look->DarkUIColour);
}

void VelmoNASEnvironmentScreen::Close() {
    auto self = Current();
    if (!self) return;
    self->Clear();
    self->mUseCounts.clear();
    self->OpenSideBar(false);
    for (auto& bubble : self->object().findAllBelow<StreetBubble>(Find::All)) bubble->object().destroy();
    if (view()->GetActiveScreen() == self) view()->ShowScreen(TraversalViewScreens::TraversalDefault);
}

void VelmoNASEnvironmentScreen::Back() {
    auto game = NASManager::Get();
    if (!game->IsPlaying() || LiveEvent().GetActiveInteraction().InstanceId.empty()) return game->WalkOut();
    PlayFX(GameSFX::SFX::NAS150_SFX_WordCardDeselect);
    Cancel();
}

void VelmoNASEnvironmentScreen::Cancel() { NASManager::Get()->OnCancelInteraction(); }

void VelmoNASEnvironmentScreen::Clear() {
    NASDragAndDropManager_->Reset();
    if (auto markers = NASMarkerSystem::Get()) markers->HideMarkers();
    if (NASManager::Get()->IsPlaying()) LiveEvent().DisableHighlights();
    mHint = nullptr;
    PassFailTracksPopUp_->setActive(false);
}

void VelmoNASEnvironmentScreen::OpenSideBar(bool isOpen) {
    SideBar_->setBool("Open", isOpen);
    if (auto event = NASManager::Get()->Event()) event->MakeRoomForWords(isOpen);
}

void VelmoNASEnvironmentScreen::ShowDragHint(Ref<NAS::NASWordButton> word, const std::string& id, bool isGood) {
    int times = mUseCounts[id];
    word->OnPlaced.add(this, [this, id](std::string, std::string) { ++mUseCounts[id]; });
    if (!isGood || (mHint && times >= mHintUseCount)) return;
    mHint = Hand_->Show({.drag = word->GetDraggable()->tile, .to = &word->GetDraggable()->slots.at(0)->object(), .after = 6});
    mHintUseCount = times;
}

void VelmoNASEnvironmentScreen::ShowHP(int hearts, int maxHearts) {
    for (std::size_t i = 0; i < Hearts_->childCount(); ++i) {
        auto& heart = Hearts_->child(i);
        heart.setActive(int(i) < maxHearts);
        heart.get<Image>()->colour.a = int(i) < hearts ? 1 : 0.25f;
    }
}

void VelmoNASEnvironmentScreen::FlyHeart(int number, float seconds) {
    auto hero = PlayerController::VelmoPlayerController::Get();
    auto from = hero ? screen().toScreen(hero->object(), hero->GetPosition() + Vector3(0, 2.2f, 0)) : std::nullopt;
    if (!from || number < 1 || number > int(Hearts_->childCount())) return;
    Ref<Object> heart = FlyingHeart_, goal = &Hearts_->child(std::size_t(number - 1));
    constexpr float largest = 2.2f, waiting = 0.3f;            // waiting: part of the time in which the heart grows above the hero
    heart->setActive(true);
    tween(heart, 0.f, 1.f, {.seconds = seconds}, [=, start = Vector3(*from)](float part) {
        float grown = std::min(1.f, part / waiting), flown = std::max(0.f, part - waiting) / (1 - waiting);
        flown *= flown * (3 - 2 * flown);
        float size = grown * mix(largest, 1.f, flown);
        heart->transform.setScale({size, size, 1});
        if (goal) heart->transform.setWorldPosition(mix(start, goal->transform.worldPosition(), flown));
        if (part == 1) heart->setActive(false);
    });
}

void VelmoNASEnvironmentScreen::ShowQuest(const std::string& description) { Quest_->text = description; }

// In development, two buttons can decide the skill game. Players have to play it.
void VelmoNASEnvironmentScreen::ShowTracks() { PassFailTracksPopUp_->setActive(host().isDevelopment()); }

void VelmoNASEnvironmentScreen::OnClickPass() { NASManager::Get()->OnCompleteTracks(TrackDegreeOfSuccess::Perfect_Success); }
void VelmoNASEnvironmentScreen::OnClickFail() { NASManager::Get()->OnCompleteTracks(TrackDegreeOfSuccess::Fail); }

// ---- names of the things in the event

void VelmoNASEnvironmentScreen::LateStep(float) {
    auto hero = PlayerController::VelmoPlayerController::Get();
    if (!hero) return;
    // Names may cover the hero's legs. Otherwise, a long name would hide what is on its other side, such as the soup that must be warmed.
    constexpr float legs = 0.7f;
    const Vector3 size{0.8f, 1.8f - legs, 0};
    auto corner = hero->GetPosition() + Vector3(-size.x / 2, legs, 0);
    auto low = screen().toScreen(hero->object(), corner), high = screen().toScreen(hero->object(), corner + size);
    if (low && high) ObjectMarkers_->Character = {*low, *high - *low};
}

void VelmoNASEnvironmentScreen::ShowInteractableMarkers(Things things) {
    std::erase_if(things, [](auto& thing) { return thing->ActionIds().empty(); });
    NASSentenceUI_->ResetSentences();
    SetUpMarkers(things, NASWordType::Noun_Object);
}

void VelmoNASEnvironmentScreen::ShowTargetingMarkers(const Things& things) {
    NASSentenceUI_->ShowTargetingBlock(true);
    auto verb = NAS::NASObjectDataHandler::GetActionByID(LiveEvent().GetActiveInteraction().ActionId);
    if (verb) NASSentenceUI_->Panel().SetPrepositionBlock(NAS::NASGrammarManager::GetPreviewPreposition(verb->Preposition) + " the");
    PlayFX(GameSFX::SFX::NAS150_SFX_Deal2);
    SetUpMarkers(things, NASWordType::Noun_Subject);
}

void VelmoNASEnvironmentScreen::SetUpMarkers(const Things& things, NASWordType gap) {
    Clear();
    OpenSideBar(false);
    NASSentenceUI_->SetCurrentFocus(gap);
    auto markers = NASMarkerSystem::Get();
    bool isTarget = gap == NASWordType::Noun_Subject;
    for (auto& thing : things) {
        isTarget ? markers->EnableTargetMarker(thing->InstanceId()) : markers->EnableMarker(thing->InstanceId());
        auto word = NASDragAndDropManager_->SetObjectButtonTarget(gap, &thing->Thing(), thing->Name());
        word->SetUpAsObject(thing->InstanceId(), true);
        word->OnPlaced.add(this, [isTarget](std::string id, std::string) {
            auto game = NASManager::Get();
            isTarget ? game->OnTargetSelected(id) : game->OnInteractableSelected(id);
        });
        ShowDragHint(word, thing->InstanceId() + (isTarget ? " as target" : ""));
    }
}

// Lets the chosen thing and its target glow.
void VelmoNASEnvironmentScreen::HighlightChosen() {
    auto markers = NASMarkerSystem::Get();
    LiveEvent().EnableInteractableHighlight(LiveEvent().GetActiveInteraction().InstanceId, markers->InteractableGradient_);
    LiveEvent().EnableInteractableHighlight(LiveEvent().GetActiveInteraction().TargetInstanceId, markers->TargetingGradient_);
}

void VelmoNASEnvironmentScreen::SetNoun(const NASInteractableObject& thing, bool isTarget, bool showsAdjective) {
    auto data = thing.Data();
    auto verb = isTarget ? NAS::NASObjectDataHandler::GetActionByID(LiveEvent().GetActiveInteraction().ActionId) : nullptr;
    auto adjective = showsAdjective ? LiveEvent().ActiveAdjective : nullptr;
    // A person's name has no article ("Gus"), except behind an adjective ("the worried Gus").
    auto article = data && data->IsNamed && !adjective ? "" : "the";
    auto gap = isTarget ? NASWordType::Noun_Subject : NASWordType::Noun_Object;
    PlayFX(isTarget ? GameSFX::SFX::NAS150_SFX_Card_Into_Track : GameSFX::SFX::NAS150_SFX_WordCardSelect);
    NASSentenceUI_->SetWord(adjective ? adjective->Id.str() + " " + thing.Name() : thing.Name(), gap);
    if (verb)
        NASSentenceUI_->Panel().SetPrepositionBlock(
            NAS::NASGrammarManager::GetPreposition(verb->Preposition, data && data->IsContainer) + (*article ? " the" : ""));
    if (!isTarget) NASSentenceUI_->Panel().SetDeterminerBlock(article);
    if (!showsAdjective) NASSentenceUI_->StartNewSentence();
}

// ---- the words that the player can choose

void VelmoNASEnvironmentScreen::Offer(const std::string& coreWord, SynonymType type) {
    auto learning = NAS::LearningManager::Get();
    bool isVerb = type == SynonymType::Verb;
    auto chosen = isVerb ? LiveEvent().ActiveInteractable() : nullptr;
    auto data = chosen ? chosen->Data() : nullptr;
    std::string thing = !data ? "" : data->Type == NASInteractableType::Interactable ? chosen->Name() : "people";
    bool suits = isVerb || LiveEvent().DegreeOf(coreWord) != TrackDegreeOfSuccess::Fail;
    for (auto& word : learning->GetUnlockedSynonymsForWord(coreWord, type, thing)) {
        NAS::NASActionButton::Offer offer{.interaction = word,
            .id = coreWord,
            .synonymId = word,
            .type = isVerb ? NAS::NASButtonType::VerbSynonym : NAS::NASButtonType::AdverbSynonym,
            .isNew = learning->IsSynonymNew(word)};
        auto button = NASDragAndDropManager_->SetActionButtonTarget(
            isVerb ? NASWordType::Verb : NASWordType::Adverb, offer, isVerb ? VerbButton_ : AdverbButton_);
        if (!button) continue;
        button->OnPlaced.add(this, [this, isVerb](std::string id, std::string synonym) {
            NAS::LearningManager::Get()->ChooseSynonym(synonym);
            NASSentenceUI_->SetWord(synonym, isVerb ? NASWordType::Verb : NASWordType::Adverb);
            isVerb ? NASManager::Get()->OnActionSelected(id) : NASManager::Get()->OnAdverbSelected(id);
        });
        ShowDragHint(button, coreWord, suits);
    }
}

void VelmoNASEnvironmentScreen::ShowActions(const std::vector<std::string>& verbs) { OfferAll(verbs, SynonymType::Verb); }
void VelmoNASEnvironmentScreen::ShowAdverbs(const std::vector<std::string>& adverbs) { OfferAll(adverbs, SynonymType::Adverb); }

void VelmoNASEnvironmentScreen::OfferAll(const std::vector<std::string>& coreWords, SynonymType type) {
    Clear();
    HighlightChosen();
    NASSentenceUI_->SetCurrentFocus(type == SynonymType::Verb ? NASWordType::Verb : NASWordType::Adverb);
    NAS::LearningManager::Get()->ResetActiveSynonyms();
    for (auto& word : coreWords) Offer(word, type);
    PlayFX(type == SynonymType::Verb ? GameSFX::SFX::NAS150_SFX_Deck_Appear : GameSFX::SFX::NAS150_SFX_Deal3);
    OpenSideBar(true);
}

std::string VelmoNASEnvironmentScreen::Sentence() const { return NASSentenceUI_->Sentence(); }

void VelmoNASEnvironmentScreen::HideActions() {
    PlayFX(GameSFX::SFX::NAS150_SFX_Card_Slide);
    Clear();
    OpenSideBar(false);
    NASSentenceUI_->SetCurrentFocus(NASWordType::None);
    NASSentenceUI_->HideClearButton();
}

}
