#include "game/world/view/RadarManager.h"
#include "engine/core/Describe.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Image.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/kernel/Manager.h"
#include "game/ui/Fidget.h"
#include "game/ui/UITween2DGroup.h"
#include "game/world/view/EventFaces.h"
#include <algorithm>

DESCRIBE(RadarManager, MEMBER(PlayerIcon_), MEMBER(ReflectPlayerLookDirection_), MEMBER(Player_), MEMBER(InformationHolder_),
    MEMBER(PingHolder_), MEMBER(TileHolder_), MEMBER(PlayerIconParent_), MEMBER(RadarScale_), MEMBER(PingClamp_), MEMBER(RadarTileScale_),
    MEMBER(PingTemplate_), MEMBER(TileTemplate_), MEMBER(UITweenGroup_), OPERATION(ShowRadar), OPERATION(HideRadar))
DESCRIBE(RadarPing, MEMBER(mEventClass), MEMBER(mEventType))
DESCRIBE(GenericRadarPing, MEMBER(Sprite_))
DESCRIBE(RadarTile, MEMBER(RadarTileImage), MEMBER(RotationOffSet))

void RadarManager::Started() {
    for (auto& design : {PingTemplate_, TileTemplate_}) if (design) design->setActive(false);
    if (auto canvas = object().findAbove<Canvas>()) canvas->order = isTutorial() ? 3 : 1;
    OnStarted();
}

void RadarManager::ShowRadar() {
    if (UITweenGroup_) UITweenGroup_->ResetToBegining();
    if (InformationHolder_) InformationHolder_->setActive(true);
    if (UITweenGroup_) UITweenGroup_->PlayForward();
    mIsVisible = true;
    ClearRadar();                              // removes the old pieces of map, because OnStarted() requests all of them again
    OnStarted();
}

void RadarManager::HideRadar() {
    ClearRadar();
    if (InformationHolder_) InformationHolder_->setActive(false);
    mIsVisible = false;
}

void RadarManager::ClearRadar() {
    for (auto& tile : mTiles) if (tile.icon) tile.icon->destroy();
    mTiles.clear();
}

void RadarManager::SetPlayerIcon(Ref<Object> design) {
    if (!design || !PlayerIconParent_) return;
    auto icon = instantiate(design, PlayerIconParent_);
    icon->transform.setScale({1, 1, 1});
    icon->transform.setPosition(Vector3{});
}

Ref<Object> RadarManager::ReceiveRadarPing(Ref<Object> world, Sprite sprite, bool hasAnimation, Ref<Object> face) {
    if (!PingTemplate_) return nullptr;
    auto icon = instantiate(PingTemplate_, PingHolder_);
    if (auto animation = icon->findBelow<Fidget>(Find::All); animation && !hasAnimation) animation->destroyNow();
    icon->transform.setSize({45, 45});
    icon->setActive(true);
    if (auto image = icon->findBelow<Image>(Find::All); image && sprite) image->drawing = sprite, image->keepsShape = true;
    if (auto picture = face ? icon->find("Picture") : nullptr) {
        constexpr float part = 0.8f;           // fraction of the icon that the face fills; the rest is the icon's frame
        ShowFace(face, picture, part * icon->transform.size().x);
    }
    mPings.push_back({world, icon, hasAnimation});
    for (auto& ping : mPings) if (ping.isAbove && ping.icon) ping.icon->setSiblingIndex(PingHolder_->childCount() - 1);
    return icon;
}

void RadarManager::ReceiveRadarTile(Ref<Object> world, Sprite sprite, float rotation) {
    if (!TileTemplate_) return;
    auto icon = instantiate(TileTemplate_, TileHolder_);
    if (auto image = icon->get<Image>()) image->drawing = sprite;
    icon->transform.setRotation(Quaternion::euler({0, 0, rotation}));
    icon->setActive(true);
    mTiles.push_back({world, icon});
}

void RadarManager::RemoveRadarPing(Ref<Object> world) {
    auto found = std::ranges::find(mPings, world, &Icon::world);
    if (found == mPings.end()) return;
    if (found->icon) found->icon->destroy();
    mPings.erase(found);
}

Vector2 RadarManager::WorldToRadar(Vector3 point) const {
    Vector3 offset = point - (Player_ ? Player_->transform.worldPosition() : Vector3());
    return Vector2{offset.x, offset.z} * RadarScale_;
}

void RadarManager::LateStep(float) {
    if (!mIsVisible) return;
    auto isGone = [](const Icon& each) {       // true if the icon's object was destroyed, for example with its street
        if (!each.world && each.icon) each.icon->destroy();
        return !each.world || !each.icon;
    };
    if (ReflectPlayerLookDirection_ && PlayerIcon_ && Player_)
        PlayerIcon_->transform.setRotation(Quaternion::euler({0, 0, -Player_->transform.worldRotation().eulerAngles().y}));
    std::erase_if(mPings, isGone);
    std::erase_if(mTiles, isGone);
    for (auto& ping : mPings) {
        Vector2 place = WorldToRadar(ping.world->transform.worldPosition());
        if (place.length() > PingClamp_) place = place * (PingClamp_ / place.length());
        ping.icon->transform.setPosition(place);
    }
    for (auto& tile : mTiles) {
        tile.icon->transform.setPosition(WorldToRadar(tile.world->transform.worldPosition()));
        tile.icon->transform.setScale(Vector3(1, 1, 1) * (RadarTileScale_ * RadarScale_));
    }
}

// ---- components that send icons

// Shows the first icon of this list that exists: the story's own icon, the picture that the event has in the street, the hero's own icon
// for this kind of event, the default icon. The first two are used only for the last event of an act.
void RadarPing::RequestPing() {
    auto radar = RadarManager::Get();
    if (!radar) return;
    bool isSpecial = mEventType == MissionEventType::AlterEgo || mEventType == MissionEventType::StoryBeat;
    auto kind = SignName(mEventClass, mEventType);
    auto story = mEventType == MissionEventType::StoryBeat ? manager<IMissions>() : nullptr;
    auto series = story ? story->ActiveSeries() : nullptr;
    RadarManager::Sprite own;
    if (series)
        for (auto* path : {"Sprite/Radar/Radar_UI_", "Scenery/Markers/Story_"})
            if (!own) own = Drawing::load(path + series->GetResourceId().str());
    auto heroes = HeroSettingsManager::Get();
    if (!own && heroes) own = Drawing::load("Sprite/Radar/" + heroes->GetActiveHeroID() + "/Radar_UI_" + kind);
    radar->RemoveRadarPing(&object());         // removes an older icon: new markers send one before the radar asks for it
    radar->ReceiveRadarPing(
        &object(), own ? own : Drawing::load("UI/Radar/" + kind), isSpecial, own ? nullptr : SpecialEventFace(mEventType));
}

void RadarPing::OnRadarStarted() {
    RadarManager::OnStarted.remove(this, &RadarPing::OnRadarStarted);
    RequestPing();
}

void RadarPing::Destroyed() { if (auto radar = RadarManager::Get()) radar->RemoveRadarPing(&object()); }

// Puts the icon behind the icons of events, so that it never covers them.
void GenericRadarPing::RequestPing() {
    auto radar = RadarManager::Get();
    if (!radar) return;
    radar->RemoveRadarPing(&object());
    if (auto icon = radar->ReceiveRadarPing(&object(), Sprite_, false)) icon->setSiblingIndex(0);
}

void GenericRadarPing::OnRadarStarted() {
    RadarManager::OnStarted.remove(this, &GenericRadarPing::OnRadarStarted);
    RequestPing();
}

void GenericRadarPing::Disabled() {
    RadarManager::OnStarted.remove(this, &GenericRadarPing::OnRadarStarted);
    if (auto radar = RadarManager::Get()) radar->RemoveRadarPing(&object());
}

void RadarTile::SendTile() { if (auto radar = RadarManager::Get()) radar->ReceiveRadarTile(&object(), RadarTileImage, RotationOffSet); }
