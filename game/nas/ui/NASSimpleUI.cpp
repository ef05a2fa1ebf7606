#include "game/nas/ui/NASSimpleUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/Rig.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/room/NASCameraControl.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/ui/CharactersThatCanPopUp.h"
#include "game/nas/ui/NASDragAndDropManager.h"
#include "game/nas/ui/NASObjectiveUI.h"
#include "game/nas/ui/NASSentenceUI.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/BtnBackWidgets.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/world/view/StartEventWidget.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(NASSimpleUI, REQUIRED(NASSentenceUI_), REQUIRED(ObjectiveUI_), REQUIRED(ObjectiveText_), REQUIRED(TurnsText_),
    REQUIRED(VerbButton_), REQUIRED(AdverbButton_), REQUIRED(HeroButton_), REQUIRED(NASDragAndDropManager_),
    REQUIRED(View_), REQUIRED(StartTheaterBackground_), REQUIRED(Character_), REQUIRED(Remark_), REQUIRED(SideBar_),
    REQUIRED(OnboardingHand_), REQUIRED(FinalPanelScreen_), MEMBER(NormalCounterColourSet_), MEMBER(WarningCounterColourSet_),
    MEMBER(EmergencyCounterColourSet_), OPERATION(OnClickClear))

namespace {

constexpr float designedBubbleHeight = 206;    // height of the speech bubble for which the rooms are designed

template<class T> Ref<T> widget(const Component& hud, EnumName id) {
    auto view = hud.object().get<UIOverlayViewBase>();
    return view ? view->WidgetsCollection().GetWidget<T>(id) : nullptr;
}

// The hero's pose and face beside the sentence.
struct OnScreenCharacter { const char *pose = "Idle", *face = "Happy"; };
OnScreenCharacter GetCharacter(EventClass kind) {
    static const std::map<EventClass, OnScreenCharacter> looks{{EventClass::Investigation, {"Think", "Thinking"}},
        {EventClass::Confrontation, {"ArmsCrossed", "Determined"}}, {EventClass::Scientific, {"Use", "SayingOh"}},
        {EventClass::Rescue, {"Proud", "Happy"}}};
    return looks.at(kind);
}

// On narrow screens, makes the ribbon with the objective shorter, to leave space for the words on the right.
void fitRibbon(Object& ribbon, bool isBesideWords) {
    constexpr float maxWidth = 700, calendarWidth = 340, wordsWidth = 568;
    float width = screen().size().x, right = (width + maxWidth) / 2;
    if (isBesideWords) right = std::min(right, width - wordsWidth);
    float size = std::min(maxWidth, right - calendarWidth);
    ribbon.transform.setSize({size, ribbon.transform.size().y});
    ribbon.transform.setPosition(Vector2{right - (size + width) / 2, ribbon.transform.position().y});
}

}

// ---- the screen as a whole

void NASSimpleUI::Started() {
    Onboarding::OnboardingManager::AnimateOnboardingHand.add(this, &NASSimpleUI::StartAnimatingHand);
    NASSentenceUI_->NeverShowClearButton(isTutorial());        // in the tutorial, players finish each sentence
    ShowHero();
    HideStartTheaterScreen();
}

void NASSimpleUI::ShowHero() {
    auto heroes = HeroSettingsManager::Get();
    auto character = Character_->get<Puppet>();
    // The hero's rig or, while the player plays as the alter ego, the rig of the alter ego.
    character->figure = characterOfRig(heroes->GetHeroTheatreID());
    auto controller = NASController::Get();
    auto event = controller ? controller->ActiveEvent() : nullptr;
    auto [pose, face] = event ? GetCharacter(event->EventType) : OnScreenCharacter();
    character->setPose(pose);
    character->setFace(face);
    if (auto look = heroes->GetActiveHeroSettings()) NASSentenceUI_->SetColours(look->UIColour, look->DarkUIColour);
}

void NASSimpleUI::ExplainOwnWord(const std::string& word, const std::string& verb) {
    auto key = word + "_Explained";
    if (preferences().number(key) == 1) return;
    preferences().set(key, 1);
    Remark_->text = "My own word! It means: " + lowerCase(verb) + ".";
    Remark_->object().parent()->setActive(true);
}

Ref<ISentenceLine> NASSimpleUI::SentenceLine() { return NASSentenceUI_.as<ISentenceLine>(); }
bool NASSimpleUI::IsShown() const { return View_->isActive(); }

void NASSimpleUI::ShowView() {
    View_->setActive(true);
    if (auto back = widget<BtnBackWidgets>(*this, Widgets::BtnBackWidgets)) isTutorial() ? back->Hide() : back->Show();
    NASSentenceUI_->ResetSentences();
    if (auto camera = NASCameraControl::Get()) camera->RaisedBy = NASSentenceUI_->Panel().BubbleHeight - designedBubbleHeight;
    ShowHero();
}

void NASSimpleUI::HideView() {
    if (auto back = widget<BtnBackWidgets>(*this, Widgets::BtnBackWidgets)) back->Hide();
    mHint = nullptr;
    View_->setActive(false);
    // Without the speech bubble, the room can use the space at the lower edge of the screen, so the picture moves down.
    if (auto camera = NASCameraControl::Get()) camera->RaisedBy = -designedBubbleHeight;
}

void NASSimpleUI::SetObjectiveText(const std::string& text) { ObjectiveText_->text = "<b>Objective:</b>\n" + text; }

void NASSimpleUI::SetTurns(int turns, int maxTurns) {
    auto& colours = turns <= maxTurns / 5 ? EmergencyCounterColourSet_
        : turns > maxTurns / 2            ? NormalCounterColourSet_
                                          : WarningCounterColourSet_;
    colours.ApplyTo(*TurnsText_);
    TurnsText_->text = std::to_string(turns);
    FinalPanelScreen_->SetTurns(turns, maxTurns, colours);
}

void NASSimpleUI::HideTurnsCounter() { FinalPanelScreen_->HideTurnCounter(); }

// ---- the words that the player can choose

void NASSimpleUI::ShowDragHint(Ref<NASWordButton> word, const std::string& id) {
    auto controller = NASController::Get();
    if (mHint || !word->GetDraggable()->isAvailable) return;
    auto clear = NASSentenceUI_->ClearButton();
    if (controller && clear && controller->ShouldClearSentence()) return ShowHint({.tap = clear});
    if (controller && !id.empty() && !controller->IsGoodHint(id)) return;
    mHintWord = word;
    StartAnimatingHand();
}

void NASSimpleUI::StartAnimatingHand() {
    if (mHintWord) ShowHint({.drag = mHintWord->GetDraggable()->tile, .to = &mHintWord->GetDraggable()->slots.at(0)->object()});
}

void NASSimpleUI::ShowHint(HintSettings hint) {
    hint.after = isTutorial() ? 0.5f : 6;
    mHint = OnboardingHand_->Show(hint);
}

void NASSimpleUI::SpawnObjectMarker(
    Ref<Object> place, Vector3, const std::string& id, const std::string& name, bool isTarget, bool isAvailable) {
    auto thing = place->findAbove<RoomThing>();
    if (!thing) return logError("The name '" + name + "' can't be shown, because its object is no RoomThing and isn't below one.");
    auto gap = isTarget ? NASWordType::Noun_Subject : NASWordType::Noun_Object;
    auto button = NASDragAndDropManager_->SetObjectButtonTarget(gap, thing, name, place);
    button->SetUpAsObject(id, isAvailable);
    button->OnPlaced.add(this, [isTarget](std::string thing, std::string) {
        auto controller = NASController::Get();
        if (controller) isTarget ? controller->InteractWithTargetObject(thing) : controller->InteractWithObject(thing);
    });
    ShowDragHint(button, id);
}

Ref<NASActionButton> NASSimpleUI::AddButton(const NASActionButton::Offer& offer, Ref<Object> original) {
    bool isAdverb = original == AdverbButton_;
    auto button = NASDragAndDropManager_->SetActionButtonTarget(isAdverb ? NASWordType::Adverb : NASWordType::Verb, offer, original);
    if (!button) return nullptr;
    button->OnPlaced.add(this, [isAdverb](std::string id, std::string word) {
        auto controller = NASController::Get();
        if (controller) isAdverb ? controller->InteractWithAdverb(id, word) : controller->InteractWithAction(id, word);
    });
    ShowDragHint(button, isAdverb ? "" : offer.id);
    return button;
}

void NASSimpleUI::SpawnHeroActionButton(
    const std::string& name, const std::string& id, bool isAvailable, int, const std::string& category, int threshold) {
    NASActionButton::Offer offer{.interaction = name,
        .id = id,
        .type = NASButtonType::Action,
        .isAvailable = isAvailable,
        .category = category,
        .threshold = threshold};
    if (auto button = AddButton(offer, HeroButton_))
        button->OnPlaced.add(this, [this, name](std::string verb, std::string) { ExplainOwnWord(name, verb); });
}

void NASSimpleUI::SpawnSynonymButton(const std::string& interaction, const std::string& id, const std::string& synonymId, SynonymType type,
    bool isAvailable, const std::string& category, int threshold) {
    bool isVerb = type == SynonymType::Verb;
    NASActionButton::Offer offer{.interaction = interaction,
        .id = id,
        .synonymId = synonymId,
        .type = isVerb ? NASButtonType::VerbSynonym : NASButtonType::AdverbSynonym,
        .isAvailable = isAvailable,
        .isNew = LearningManager::Get()->IsSynonymNew(interaction),
        .category = category,
        .threshold = threshold};
    AddButton(offer, isVerb ? VerbButton_ : AdverbButton_);
}

void NASSimpleUI::ResetButtons() {
    NASDragAndDropManager_->Reset();
    mHint = nullptr;
    Remark_->object().parent()->setActive(false);
    NASSentenceUI_->SetCurrentFocus(NASWordType::None);
    ObjectiveUI_->HideObjectiveScreen();
}

void NASSimpleUI::ShowActionUI() {
    SideBar_->setBool("Open", true);
    fitRibbon(*ObjectiveText_->object().parent(), true);
    if (auto camera = NASCameraControl::Get()) camera->MakesRoomForWords = true;
    ObjectiveUI_->HideObjectives();
}

void NASSimpleUI::HideActionUI() {
    SideBar_->setBool("Open", false);
    fitRibbon(*ObjectiveText_->object().parent(), false);
    ObjectiveUI_->ShowObjectives();
    if (auto camera = NASCameraControl::Get()) {
        camera->MakesRoomForWords = false;
        camera->UnFocus();
    }
}

void NASSimpleUI::SetSelectedObject(Ref<Object> place) {
    if (auto thing = place->findAbove<RoomThing>()) thing->Hop();
}

// ---- the button "Let's go"

void NASSimpleUI::ShowStartTheaterScreen() {
    StartTheaterBackground_->setActive(true);
    NASSentenceUI_->HideClearButton();
    if (auto camera = manager<IEventCamera>()) camera->DisableCameraControl();
    HideActionUI();
    ResetButtons();
    if (auto go = widget<StartEventWidget>(*this, Widgets::StartEventWidget)) {
        go->SetSoloOnClickListner({this, &NASSimpleUI::OnClickStartTheater});
        go->Show();
        ShowHint({.tap = &go->object()});
    }
}

void NASSimpleUI::HideStartTheaterScreen() {
    if (auto go = widget<StartEventWidget>(*this, Widgets::StartEventWidget)) go->UIWidgetBase::Hide();
    mHint = nullptr;
    StartTheaterBackground_->setActive(false);
}

void NASSimpleUI::OnClickStartTheater() {
    auto controller = NASController::Get();
    if (!controller) return;
    controller->BeginTheater();
    HideStartTheaterScreen();
    if (controller->ActiveEvent() && controller->ActiveEvent()->EventMarker == "O_001_A") ReportEvent("Onboarding_O_001_A_Letsgo");
}

void NASSimpleUI::OnClickClear() {
    auto controller = NASController::Get();
    if (!controller) return;
    ResetButtons();
    controller->RemoveLastSentence();
    NASSentenceUI_->ResetSentences();
    HideActionUI();
    controller->ResetOptions();
}

void NASSimpleUI::OnClickBack() {
    if (ObjectiveUI_->IsListOpen()) return ObjectiveUI_->OnClickObjectiveButton();         // the first tap only closes the list
    if (auto controller = NASController::Get()) controller->QuitEvent();
}

void NASSimpleUI::ShowAvailableCharactersForAction(const std::string& category, int threshold) {
    auto popup = FindPopup<CharactersThatCanPopUp>(NASViewPopUps::AvailableForCharacters);
    if (!popup) return;
    popup->SetUpCharactersList(HeroSettingsManager::GetAvailableHeroesForAction(category, threshold));
    popup->Show();
}

}
