#include "game/frontend/story/FrontEndStartStoryScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "engine/screen/ScrollList.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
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
using Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager;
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

// Returns the picture that the hero's settings name, or null: then the hero's figure is shown.
static HeroSettings::Sprite BioPicture(const Text& heroId, bool hasJoined) {
    auto settings = HeroSettingsManager::Get()->GetHeroSettingsByID(heroId.str());
    return !settings ? nullptr : hasJoined ? settings->CharacterBioActive() : settings->CharacterBioInactive();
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
    bool isNewGame = saves->IsNewGame();
    ContinueButton->setActive(!isNewGame);
    auto place = isNewGame ? "" : saves->ActiveProfile().LastLocationPlayed.str();
    ContinueText->get<Label>()->text = isNewGame ? "Meanwhile... choose a hero, and play!" : place.empty() ? "Meanwhile..." : place;
    ContinueHero->figure = nextPart ? nextPart->hero : std::string(nameOf(PickACardPlayerSaveDataManager::Get()->HeroForNewStory()));
    ContinueHero->Show();
    ShowHeroes();
    ReportEvent("FrontEnd_MainMenu");
}

// On the door to the heroes: shows the hero whose biography the player has read last, and behind this hero all others. Heroes who can
// still join are grey. Heroes without cards never join the card game, so they aren't grey.
void FrontEndStartStoryScreen::ShowHeroes() {
    auto inFront = UserSaveDataManager::Get()->ActiveProfile().ActiveBioReadHeroID;
    if (inFront.empty()) inFront = ActiveHeroImageRef->figure;
    ActiveHeroImageRef->thing = BioPicture(inFront, true);
    ActiveHeroImageRef->figure = ActiveHeroImageRef->thing ? "" : inFront.str();
    ActiveHeroImageRef->Show();

    auto& decks = PickACardDesignerDataManager::Get()->HeroDecksCollection;
    auto others = QuenorWritersToolActorLibrary::GetHeroes();
    std::erase_if(others, [&](auto& hero) { return hero->UniqueID == inFront; });
    fill(InactiveHeroImageRef, SmallHero, others, [&](Object& frame, auto& hero) {
        auto id = ToEnum<QuenorHeroID>(hero->UniqueID.str());
        bool isMissing = decks.ContainHeroDecks(id) && !FrontEndMapDataManager::IsHeroUnlocked(id);
        auto face = frame.find("Face");
        auto picture = BioPicture(hero->UniqueID, !isMissing);
        if (!picture) return ShowHeroIcon(face, id, isMissing);
        auto image = face->add<engine::Image>();
        image->drawing = picture;
        if (isMissing) image->colour = Colour::of("#9a8fc0");
    });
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
