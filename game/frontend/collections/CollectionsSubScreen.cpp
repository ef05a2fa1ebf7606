#include "game/frontend/collections/CollectionsSubScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/NAS_PickACard/View/Collectables/VARORACollectableController.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/VelmoUtils.h"
#include "game/world/collectables/CollectableDataManager.h"
#include <algorithm>

using Data = CollectableDataManager;

static constexpr auto GROUP_IMAGES_FILEPATH = "Collectables/CollectableGroupImages/";
static constexpr auto COLLECTABLE_IMAGES_FILEPATH = "Collectables/ComicBookCovers/";

DESCRIBE(CollectionUIObject, REQUIRED(Picture_), REQUIRED(ComingSoonText_), REQUIRED(Number_), REQUIRED(Title_), REQUIRED(Text_),
    REQUIRED(NumberText_), REQUIRED(Rare_), REQUIRED(Pieces_), REQUIRED(PiecesText_), REQUIRED(Wrapper_), OPERATION(OnTap))
DESCRIBE(CollectionUIObjectNewBanner, BASE(UINewBannerBase))
DESCRIBE(CollectionsNewBanner, BASE(UINewBannerBase))
DESCRIBE(CollectionsSubScreen, REQUIRED(FullScreenCollectableUI_), REQUIRED(CollectableEnlargedImage_), REQUIRED(ComicNameText_),
    REQUIRED(ComicTitleText_), REQUIRED(ComicVariantText_), REQUIRED(CollectableDescription_), REQUIRED(CollectableTemplate_),
    REQUIRED(CollectableParent_), OPERATION(OnClickExitFullScreenButton))

// ---- a card, which shows a group, a cover or a placeholder

void CollectionUIObject::SetUp(const std::string& id, const Text& heroId, const std::string& caption, const std::string& pictures) {
    ID = id;
    if (auto hero = QuenorWritersToolActorLibrary::GetActor(heroId.str())) Title_->text = hero->Name;
    if (auto look = HeroSettingsManager::Get()->GetHeroSettingsByID(heroId.str())) object().get<engine::Image>()->colour = look->UIColour;
    Text_->text = caption;
    if (hasResource(pictures + id, ".xml")) instantiate(loadTemplate(pictures + id), Picture_);
    object().get<CollectionUIObjectNewBanner>()->ShowBannerIfNew();
}

void CollectionUIObject::ShowGroup(const CollectableGroup& group) {
    for (auto& part : {Number_, Pieces_, Ref<Object>(&Wrapper_->object())}) part->setActive(false);
    SetUp(group.ID, group.HeroID, group.Name, GROUP_IMAGES_FILEPATH);
}

void CollectionUIObject::ShowCover(const CollectableComicBookCover& cover, const CollectableGroup& group) {
    IsShowingHeroSpecificCollectable = true;
    auto found = Data::GetCollectableCollectedPieces(cover.ID);
    // The first piece is 0 here, and 1 on the wrapper. The wrapper has one piece more: its last two together are the last one here.
    for (int piece : found) Wrapper_->Remove(piece + 1);
    if (std::ranges::count(found, Data::TOTAL_COMIC_SECTIONS - 1)) Wrapper_->Remove(Data::TOTAL_COMIC_SECTIONS + 1);
    Wrapper_->object().setActive(int(found.size()) < Data::TOTAL_COMIC_SECTIONS);
    PiecesText_->text = std::to_string(found.size()) + "/" + std::to_string(Data::TOTAL_COMIC_SECTIONS);
    Rare_->setActive(cover.Rarity == Rarity::Rare);
    NumberText_->text = std::to_string(cover.IssueNumber);
    SetUp(cover.ID, group.HeroID, cover.Name, COLLECTABLE_IMAGES_FILEPATH);
}

void CollectionUIObject::ShowPlaceholder() {
    IsShowingHeroSpecificCollectable = true;
    ComingSoonText_->setActive(true);
    for (auto& part : {Number_, Pieces_, Ref<Object>(&Wrapper_->object())}) part->setActive(false);
}

void CollectionUIObject::OnTap() { object().findAbove<CollectionsSubScreen>()->OnTap(*this); }

bool CollectionUIObject::IsNew() const {
    if (IsShowingHeroSpecificCollectable) return Data::GetCollectableIsNew(ID);
    return std::ranges::any_of(Data::GetAllCollectableGroups(), [this](auto& group) {
        return group->ID == ID && std::ranges::any_of(group->Collectables, [](auto& cover) { return Data::GetCollectableIsNew(cover); });
    });
}

bool CollectionUIObjectNewBanner::HasNew() const { return object().get<CollectionUIObject>()->IsNew(); }
bool CollectionsNewBanner::HasNew() const { return Data::HasNewCollectables(); }

// ---- the page with all cards

void CollectionsSubScreen::Show() {
    object().setActive(true);
    if (mCollectionUI.empty()) {
        Data::LoadCollectablesFromScriptables();
        Data::LoadCollectableGroupsFromScriptables();
        PopulateCollectionUIWithGroupCards();
    }
    for (auto& card : mCollectionUI) card->object().get<CollectionUIObjectNewBanner>()->ShowBannerIfNew();
}

void CollectionsSubScreen::Hide() {
    FullScreenCollectableUI_->setActive(false);
    object().setActive(false);
}

void CollectionsSubScreen::ClearCollectionUI() {
    for (auto& card : mCollectionUI) card->object().destroyNow();
    mCollectionUI.clear();
    mIsAnimating = mHaveCardsFlipped = false;
    mAngle = 0;
}

CollectionUIObject& CollectionsSubScreen::CreateCard() {
    mCollectionUI.push_back(instantiate(CollectableTemplate_, CollectableParent_)->get<CollectionUIObject>());
    return *mCollectionUI.back();
}

void CollectionsSubScreen::PopulateCollectionUIWithGroupCards() {
    ClearCollectionUI();
    for (auto& group : Data::GetAllCollectableGroups()) CreateCard().ShowGroup(*group);
    mIsShowingHeroSpecificCards = false;
}

void CollectionsSubScreen::PopulateCollectionUIWithCollectables() {
    ClearCollectionUI();
    for (auto& group : Data::GetAllCollectableGroups()) {
        if (group->ID != mGroupSelected) continue;
        for (auto& id : group->Collectables) if (auto cover = Data::GetCollectableByID(id)) CreateCard().ShowCover(*cover, *group);
    }
    for (int i = 0; i < Placeholders; ++i) CreateCard().ShowPlaceholder();
    mIsShowingHeroSpecificCards = true;
}

void CollectionsSubScreen::OnTap(CollectionUIObject& card) {
    if (mIsAnimating) return;
    input().ignoreSecondTouch();
    if (card.IsShowingHeroSpecificCollectable) {
        if (Data::HasUnlockedCollectable(card.ID)) ShowEnlarged(card.ID);
        return;
    }
    mGroupSelected = card.ID;
    SetCardsAnimating();
    PlayFX(GameSFX::SFX::COLLECTION_CARD_REVEAL);
}

bool CollectionsSubScreen::StepBack() {
    if (!object().isActive()) return false;
    if (FullScreenCollectableUI_->isSwitchedOn()) return OnClickExitFullScreenButton(), true;
    if (!mIsShowingHeroSpecificCards) return false;
    if (mIsAnimating) return PopulateCollectionUIWithGroupCards(), true;       // shows the groups without waiting for the animation
    SetCardsAnimating();
    return true;
}

// ---- the turn: the cards turn until only their edges are visible, change their content, and turn back

void CollectionsSubScreen::Step(float seconds) {
    if (!mIsAnimating) return;
    constexpr float edgeOnAngle = 89;
    mAngle += (mHaveCardsFlipped ? -1 : 1) * CardRotationSpeed * seconds;
    if (!mHaveCardsFlipped && mAngle >= edgeOnAngle) {
        if (mIsShowingHeroSpecificCards) PopulateCollectionUIWithGroupCards();
        else PopulateCollectionUIWithCollectables();
        mIsAnimating = mHaveCardsFlipped = true;
        mAngle = edgeOnAngle;
    } else if (mHaveCardsFlipped && mAngle <= 0) {
        mIsAnimating = mHaveCardsFlipped = false;
        mAngle = 0;
    }
    for (auto& card : mCollectionUI) card->transform().setRotation(Quaternion::euler({0, -mAngle, 0}));
}

// ---- the enlarged cover

void CollectionsSubScreen::ShowEnlarged(const std::string& id) {
    auto cover = Data::GetCollectableByID(id);
    ComicNameText_->text = cover->Name;
    ComicTitleText_->text = cover->Title.str() + ", " + cover->OriginalPrintDate.str();
    ComicVariantText_->text = cover->VariantName;
    CollectableDescription_->text = cover->Description;
    ClearChildObjectsImmidiate(*CollectableEnlargedImage_);
    for (auto& group : Data::GetAllCollectableGroups())
        if (std::ranges::count(group->Collectables, cover->ID)) {
            instantiate(CollectableTemplate_, CollectableEnlargedImage_)->get<CollectionUIObject>()->ShowCover(*cover, *group);
            break;
        }
    if (Data::GetCollectableIsNew(id)) Data::SetCollectableIsNew(id, false);
    FullScreenCollectableUI_->setActive(true);
}

void CollectionsSubScreen::OnClickExitFullScreenButton() {
    FullScreenCollectableUI_->setActive(false);
    Show();
}
