// What is around the hero, seen from above: an icon for each event and whatever else wants one, and little pieces of map. Far icons
// stay on the rim.
//
// Things on the radar are components of the street. Each sends its icon when the radar asks, at its start and whenever it is shown.
#pragma once
#include "engine/screen/Drawing.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventClass.h"

class UITweenGroupBase;

class RadarManager : public VelmoSingleton<RadarManager> {
public:
    using Sprite = std::shared_ptr<const Drawing>;

    Ref<Object> PlayerIcon_;
    bool ReflectPlayerLookDirection_ = false;  // it turns as the hero does
    Ref<Object> Player_, InformationHolder_, PingHolder_, TileHolder_, PlayerIconParent_;
    float RadarScale_ = 1;                     // units of the panel for one of the world
    float PingClamp_ = 5;                      // as far from the middle as icons go
    float RadarTileScale_ = 1;
    Ref<Object> PingTemplate_, TileTemplate_;
    Ref<UITweenGroupBase> UITweenGroup_;

    static inline Event<> OnStarted;           // everything sends its icon

    void ShowRadar();
    void HideRadar();                          // icons are kept, pieces of map are sent again
    void SetPlayerIcon(Ref<Object> design);
    // Its icon. The face is a template
    Ref<Object> ReceiveRadarPing(Ref<Object> world, Sprite, bool hasAnimation, Ref<Object> face = {});
    void ReceiveRadarTile(Ref<Object> world, Sprite, float rotation);
    void RemoveRadarPing(Ref<Object> world);   // one of them
    void ClearRadar();                         // of its map
    Vector2 WorldToRadar(Vector3 point) const;

private:
    struct Icon {
        Ref<Object> world, icon;
        bool isAbove = false;                  // what moves leads on, and isn't hidden by others
    };
    void Started() override;
    void LateStep(float) override;
    std::vector<Icon> mPings, mTiles;
    bool mIsVisible = false;
    DESCRIBED(RadarManager);
};

class RadarPing : public Component {           // on the marker of an event
public:
    void SetEventClassAndType(EventClass eventClass, MissionEventType type) { mEventClass = eventClass, mEventType = type; }
    void RequestPing();

private:
    void Started() override { RadarManager::OnStarted.add(this, &RadarPing::Answer); }
    void Destroyed() override;
    void Answer();
    EventClass mEventClass{};
    MissionEventType mEventType{};
    DESCRIBED(RadarPing);
};

class GenericRadarPing : public Component {    // on anything else
public:
    RadarManager::Sprite Sprite_;
    void RequestPing();

private:
    void Started() override { RadarManager::OnStarted.add(this, &GenericRadarPing::Answer); }
    void Disabled() override;
    void Answer();
    DESCRIBED(GenericRadarPing);
};

class RadarTile : public Component {           // on a piece of the map
public:
    RadarManager::Sprite RadarTileImage;
    float RotationOffSet = 0;                  // degrees
    void ResendRadarTile() { SendTile(); }

private:
    void Started() override { RadarManager::OnStarted.add(this, &RadarTile::SendTile); }
    void SendTile();
    DESCRIBED(RadarTile);
};
