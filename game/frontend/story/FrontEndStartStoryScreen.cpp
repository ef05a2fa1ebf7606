#include "game/frontend/story/FrontEndStartStoryScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "engine/screen/ScrollList.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/frontend/hub/OpenOtherModes.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"
#include "game/ui/DualStatesRectTransform.h"
#include "game/ui/VelmoUITweenBase.h"
#include <algorithm>
#include <cmath>

DESCRIBE(FrontEndLandingScrollViewItemBase, REQUIRED(InfoGroup), REQUIRED(LayoutElement_), REQUIRED(TitlePositionHandler),
    OPERATION(OnUserSelectScrollViewItem))
DESCRIBE(FrontEndStartStoryScreen, BASE(HubScreen), MEMBER(RevealSpeed), MEMBER(RevealHeight), MEMBER(PreferdHight), REQUIRED(ScrollRect_),
    REQUIRED(ContinueButton), REQUIRED(ContinueText), REQUIRED(ContinueHero), REQUIRED(ActiveHeroImageRef), REQUIRED(InactiveHeroImageRef),
    REQUIRED(SmallHero), OPERATION(OnUserSelectContinue), OPERATION(OnTapTutorial), OPERATION(OnClickButtonNews), OPERATION(OnClickHeroes),
    OPERATION(OnClickMyComics))

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using enum ScrollViewItemStatus;

static float Eased(float from, float to, float speed, float seconds) { return to + (from - to) * std::exp(-speed * seconds); }

// ---- a door of the menu

FrontEndStartStoryScreen& FrontEndLandingScrollViewItemBase::Screen() const { return *object().findAbove<FrontEndStartStoryScreen>(); }

void FrontEndLandingScrollViewItemBase::OnUserSelectScrollViewItem() {
    if (mCurrentState == Opened) HidePanel();
    if (mCurrentState == Closed) Screen().OnClickScrollViewItem(*this);
}

void FrontEndLandingScrollViewItemBase::MoveTo(bool isOpen, ScrollViewItemStatus newState) {
    mTargetHeight = isOpen ? Screen().RevealHeight : Screen().PreferdHight;
    mTargetInfoAlpha = isOpen;
    TitlePositionHandler->SetValue(isOpen ? DualStatesRectTransform::State02 : DualStatesRectTransform::State01);
    InfoGroup->isInteractable = InfoGroup->blocksTouches = isOpen;
    mCurrentState = newState;
}

void FrontEndLandingScrollViewItemBase::ShowPanel() { if (mCurrentState != Opened) MoveTo(true, Opening); }
void FrontEndLandingScrollViewItemBase::HidePanel() { if (mCurrentState != Closed) MoveTo(false, Closing); }

void FrontEndLandingScrollViewItemBase::ResetPanelAndClose() {
    MoveTo(false, Closed);
    LayoutElement_->height = mTargetHeight;
    InfoGroup->alpha = 0;
}

void FrontEndLandingScrollViewItemBase::PlayOnEnterTweens(float delay) {
    for (auto& tween : object().findAllBelow<IVelmoUITweenBase>()) {
        tween->SetDelay(delay);
        tween->AnimateForwardWithInspectorValues();
    }
}

Ref<Object> FrontEndLandingScrollViewItemBase::HintTarget() const {
    auto buttons = mCurrentState == Opened ? InfoGroup->object().findAllBelow<Button>() : object().findAllBelow<Button>();
    return mCurrentState == Opened ? &buttons.back()->object() : &buttons.front()->object();
}

void FrontEndLandingScrollViewItemBase::Step(float seconds) {
    if (mCurrentState == Closed || mCurrentState == Opened) return;
    float speed = Screen().RevealSpeed;
    LayoutElement_->height = Eased(LayoutElement_->height, mTargetHeight, speed, seconds);
    InfoGroup->alpha = Eased(InfoGroup->alpha, mTargetInfoAlpha, speed, seconds);
    if (std::abs(LayoutElement_->height - mTargetHeight) > 0.5f) return;
    LayoutElement_->height = mTargetHeight;
    InfoGroup->alpha = mTargetInfoAlpha;
    mCurrentState = mCurrentState == Opening ? Opened : Closed;
}

// ---- the page with all doors

void FrontEndStartStoryScreen::Created() { ScrollRect_->OnDragStarted.add(this, [this] { mScrollMoving = false; }); }

std::vector<Ref<FrontEndLandingScrollViewItemBase>> FrontEndStartStoryScreen::Items() const {
    return ScrollRect_->object().findAllBelow<FrontEndLandingScrollViewItemBase>();
}

static std::string Meanwhile(std::string place) {
    if (place.empty()) return "Meanwhile...";
    // Places without "The" get "in", as in "in High Street"; all others get "at", as in "at the pond".
    if (!place.starts_with("The ")) return "Meanwhile, in " + place + "...";
    place.front() = 't';
    return "Meanwhile, at " + place + "...";
}

static void ShowHero(CardPicture& door, const Text& heroId) {
    if (heroId.empty()) return;
    door.figure = heroId;
    door.Show();
}

void FrontEndStartStoryScreen::Show() {
    HubScreen::Show();
    float delay = 0;
    for (auto& item : Items()) {
        item->ResetPanelAndClose();
        item->PlayOnEnterTweens(delay);
        delay += 0.07f;
    }
    auto saves = UserSaveDataManager::Get();
    auto nextPart = SuggestedPart();
    bool isNewGame = !saves || saves->IsNewGame();
    ContinueButton->setActive(!isNewGame);
    ContinueText->get<Label>()->text = isNewGame ? "Meanwhile... choose a hero, and play!"
                                                 : Meanwhile(saves->ActiveProfile().LastLocationPlayed.str());
    auto player = PickACardPlayerSaveDataManager::Get();
    ShowHero(*ContinueHero, nextPart ? Text(nextPart->hero) : player ? Text(nameOf(player->HeroForNewStory())) : Text());
    ShowHero(*ActiveHeroImageRef, saves ? saves->ActiveProfile().ActiveBioReadHeroID : Text());
    ShowAllHeroes(ActiveHeroImageRef->figure);
    ReportEvent("FrontEnd_MainMenu");
}

// Shows all heroes except the one in front. Heroes whom the player doesn't have yet are grey.
void FrontEndStartStoryScreen::ShowAllHeroes(const std::string& heroInFront) {
    auto others = QuenorWritersToolActorLibrary::GetHeroes();
    std::erase_if(others, [&](auto& hero) { return hero->UniqueID == heroInFront; });
    fill(InactiveHeroImageRef, SmallHero, others, [](Object& frame, auto& hero) {
        auto id = ToEnum<QuenorHeroID>(hero->UniqueID.str());
        ShowHeroIcon(frame.find("Face"), id, !FrontEndMapDataManager::IsHeroUnlocked(id));
    });
}

void FrontEndStartStoryScreen::Back() {
    for (auto& item : Items()) if (item->CurrentState() == Opened || item->CurrentState() == Opening) return item->HidePanel();
    HubScreen::Back();
}

void FrontEndStartStoryScreen::OnClickScrollViewItem(FrontEndLandingScrollViewItemBase& chosen) {
    auto items = Items();
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (&*items[i] != &chosen) {
            items[i]->HidePanel();
            continue;
        }
        items[i]->ShowPanel();
        mTargetScrollPosition = float(i) / float(std::max<std::size_t>(items.size() - 1, 1));
        mScrollMoving = ScrollRect_->canScroll();
    }
}

Ref<Object> FrontEndStartStoryScreen::HintTarget() const {
    auto items = Items();
    auto open = std::ranges::find(items, Opened, [](auto& item) { return item->CurrentState(); });
    return (open == items.end() ? items.front() : *open)->HintTarget();
}

void FrontEndStartStoryScreen::Step(float seconds) {
    HubScreen::Step(seconds);
    if (!mScrollMoving) return;
    float position = Eased(ScrollRect_->position().x, mTargetScrollPosition, 10, seconds);
    ScrollRect_->setPosition({position, 0});
    mScrollMoving = std::abs(position - mTargetScrollPosition) > 0.001f;
}

void FrontEndStartStoryScreen::OnUserSelectContinue() { UserSaveDataManager::Get()->ContinueGame(); }
void FrontEndStartStoryScreen::OnTapTutorial() { StartTutorial(); }
void FrontEndStartStoryScreen::OnClickButtonNews() { GameContextManager::Get()->ChangeContext(GameContextId::VelmoNews); }

void FrontEndStartStoryScreen::OnClickHeroes() {
    ShowPage(FrontEndUIViewScreens::CharacterHistorySelectionScreen);
    ReportScreen("Character_History", ScreenClass::Menus);
}

void FrontEndStartStoryScreen::OnClickMyComics() {
    ShowPage(FrontEndUIViewScreens::FrontEndMyComicBrowser);
    ReportScreen("My_Comics", ScreenClass::Menus);
}
