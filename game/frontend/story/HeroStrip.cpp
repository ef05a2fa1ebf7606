#include "game/frontend/story/HeroStrip.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Tween.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/frontend/map/FrontEndHeroButtons.h"
#include "game/frontend/story/FrontEndIssueSelectScreen.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"
#include "game/kernel/VelmoUtils.h"
#include <algorithm>

DESCRIBE(FrontEndIssueSelectCharacterScrollViewItem, REQUIRED(Portrait_), MEMBER(Unfinished_), MEMBER(HeightToWidthRatio))
DESCRIBE(FrontEndIssueSelectCharacterScrollViewHandler, REQUIRED(CharacterRoot_), REQUIRED(CharacterScrollableTemplate_),
    MEMBER(CharacterCommingSoonTemplate_), MEMBER(MaximizedOffsetMaxY), MEMBER(MinimizedOffsetMaxY), MEMBER(MinimizeLength),
    MEMBER(TweenEaseType))

// ---- a hero in the row

void FrontEndIssueSelectCharacterScrollViewItem::Initialize(
    Ref<FrontEndIssueSelectCharacterScrollViewHandler> strip, const std::string& heroId) {
    mCharactorScrollViewItemHandler = strip;
    mHeroId = heroId;
    if (heroId.empty()) return;
    object().name = heroId;
    Portrait_->HeroID = ToEnum<QuenorHeroID>(heroId);
    Unfinished_->setActive(HasUnfinishedPart(heroId));
    Portrait_->Initialise(false, {this, [this](QuenorHeroID) { OnUserSelectItem(); }});
}

void FrontEndIssueSelectCharacterScrollViewItem::OnUserSelectItem() {
    if (mCharactorScrollViewItemHandler->SelectedHero() != mHeroId) mCharactorScrollViewItemHandler->OnSelectHero(mHeroId);
}

void FrontEndIssueSelectCharacterScrollViewItem::ShowSelected(bool isSelected) {
    if (!mHeroId.empty()) Portrait_->OnHeroSelect(isSelected);
}

void FrontEndIssueSelectCharacterScrollViewItem::Step(float) {
    constexpr float margin = 40, portraitHeight = 150;     // portraitHeight doesn't include the padlock below the portrait
    float height = mCharactorScrollViewItemHandler->Height() - margin;
    auto layout = object().get<LayoutElement>();
    layout->height = height;
    layout->width = height * HeightToWidthRatio;
    float scale = height / portraitHeight;
    Portrait_->transform().setScale({scale, scale, 1});
}

// ---- the row of heroes

float FrontEndIssueSelectCharacterScrollViewHandler::Height() const { return transform().rectangle().size.y; }

void FrontEndIssueSelectCharacterScrollViewHandler::ResetPanel(bool zoomed) {
    stopTweens(&object());
    mCurrentStatus = zoomed ? ScrollViewStatus::Zoomed : ScrollViewStatus::Minimized;
    OnTweenValue(zoomed ? MaximizedOffsetMaxY : MinimizedOffsetMaxY);
    LoadAllCharactors();
}

void FrontEndIssueSelectCharacterScrollViewHandler::LoadAllCharactors() {
    mSelectedHero.clear();
    mScrollViewItems.clear();
    ClearChildObjects(*CharacterRoot_);
    auto heroes = QuenorWritersToolActorLibrary::GetHeroes();
    for (auto& hero : heroes) AddItem(CharacterScrollableTemplate_, hero->UniqueID.str());
    auto screen = object().findAbove<FrontEndIssueSelectScreen>();
    int missing = CharacterCommingSoonTemplate_ ? screen->MinimumHeroCounter - int(heroes.size()) - 2 : 0;
    for (int i = 0; i < missing; ++i) AddItem(CharacterCommingSoonTemplate_, "");
}

void FrontEndIssueSelectCharacterScrollViewHandler::AddItem(Ref<Object> design, const std::string& heroId) {
    auto item = copyHidden(design, CharacterRoot_)->get<FrontEndIssueSelectCharacterScrollViewItem>();
    item->Initialize(this, heroId);
    item->object().setActive(true);
    mScrollViewItems.push_back(item);
}

void FrontEndIssueSelectCharacterScrollViewHandler::OnSelectHero(const std::string& heroId) {
    using enum ScrollViewStatus;
    if (mCurrentStatus == Minimizing || mCurrentStatus == Zooming) return;     // while the row moves, the player could hit the wrong hero
    mSelectedHero = heroId;
    if (mCurrentStatus == Zoomed) MinimisePanel();
    for (auto& item : mScrollViewItems) item->ShowSelected(item->UniqueHeroId() == heroId);
    object().findAbove<FrontEndIssueSelectScreen>()->OnSelectHero(heroId);
}

void FrontEndIssueSelectCharacterScrollViewHandler::UnSlectAnySelectedHeros() {
    mSelectedHero.clear();
    for (auto& item : mScrollViewItems) item->ShowSelected(false);
}

Ref<Object> FrontEndIssueSelectCharacterScrollViewHandler::Portrait(const std::string& heroId) const {
    auto item = std::ranges::find(mScrollViewItems, heroId, [](auto& each) { return each->UniqueHeroId(); });
    auto button = item == mScrollViewItems.end() ? nullptr : (*item)->object().findBelow<Button>();
    return button ? Ref<Object>(&button->object()) : nullptr;
}

void FrontEndIssueSelectCharacterScrollViewHandler::OnTweenValue(float top) {
    transform().setOffsetMax({transform().offsetMax().x, -top});
}

void FrontEndIssueSelectCharacterScrollViewHandler::MoveTop(float to, ScrollViewStatus newStatus) {
    stopTweens(&object());                     // interrupts a movement: the new one starts from the present height
    tween(
        &object(), -transform().offsetMax().y, to, {.seconds = MinimizeLength, .ease = TweenEaseType},
        [this](float top) { OnTweenValue(top); }, [this, newStatus] { mCurrentStatus = newStatus; });
}

void FrontEndIssueSelectCharacterScrollViewHandler::MinimisePanel() {
    mCurrentStatus = ScrollViewStatus::Minimizing;
    MoveTop(MinimizedOffsetMaxY, ScrollViewStatus::Minimized);
}

void FrontEndIssueSelectCharacterScrollViewHandler::MaximisePanel() {
    mCurrentStatus = ScrollViewStatus::Zooming;
    MoveTop(MaximizedOffsetMaxY, ScrollViewStatus::Zoomed);
}
