// The radar: a small map of the surroundings of the hero, with icons. Events have icons, and other objects can have one, too. Icons of
// distant objects stay at the radar's edge.
//
// Each object on the radar has a component that sends its icon, such as RadarPing. When the radar starts, and whenever it is shown, it asks
// these components for missing icons, and for all pieces of map.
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
    bool ReflectPlayerLookDirection_ = false;  // true: the player's icon turns with the hero
    Ref<Object> Player_, InformationHolder_, PingHolder_, TileHolder_, PlayerIconParent_;
    float RadarScale_ = 1;                     // units on the radar per metre in the city
    float PingClamp_ = 5;                      // maximum distance of icons from the radar's centre
    float RadarTileScale_ = 1;
    Ref<Object> PingTemplate_, TileTemplate_;
    Ref<UITweenGroupBase> UITweenGroup_;

    static inline Event<> OnStarted;           // raised to ask all components on the radar for their icons and pieces of map

    void ShowRadar();
    void HideRadar();                          // keeps the icons, but removes the pieces of map, which ShowRadar() requests again
    void SetPlayerIcon(Ref<Object> design);
    // Adds an icon for an object of the world, and returns the icon. `face` is the template of a face that is shown in the icon.
    Ref<Object> ReceiveRadarPing(Ref<Object> world, Sprite, bool hasAnimation, Ref<Object> face = {});
    void ReceiveRadarTile(Ref<Object> world, Sprite, float rotation);
    void RemoveRadarPing(Ref<Object> world);   // removes the icon of this object
    void ClearRadar();                         // despite the name, removes only the pieces of map, and keeps the icons
    Vector2 WorldToRadar(Vector3 point) const;

private:
    struct Icon {
        Ref<Object> world, icon;
        bool isAbove = false;                  // true for animated icons: they belong to important events, and no other icon may cover them
    };
    void Started() override;
    void LateStep(float) override;
    std::vector<Icon> mPings, mTiles;
    bool mIsVisible = false;
    DESCRIBED(RadarManager);
};

class RadarPing : public Component {           // belongs on the marker of an event
public:
    void SetEventClassAndType(EventClass eventClass, MissionEventType type) { mEventClass = eventClass, mEventType = type; }
    void RequestPing();

private:
    void Started() override { RadarManager::OnStarted.add(this, &RadarPing::OnRadarStarted); }
    void Destroyed() override;
    void OnRadarStarted();
    EventClass mEventClass{};
    MissionEventType mEventType{};
    DESCRIBED(RadarPing);
};

class GenericRadarPing : public Component {    // shows an icon on the radar for an object that isn't an event
public:
    RadarManager::Sprite Sprite_;
    void RequestPing();

private:
    void Started() override { RadarManager::OnStarted.add(this, &GenericRadarPing::OnRadarStarted); }
    void Disabled() override;
    void OnRadarStarted();
    DESCRIBED(GenericRadarPing);
};

class RadarTile : public Component {           // belongs on a street; sends the street's piece of map
public:
    RadarManager::Sprite RadarTileImage;
    float RotationOffSet = 0;                  // rotation of the piece of map on the radar, in degrees
    void ResendRadarTile() { SendTile(); }

private:
    void Started() override { RadarManager::OnStarted.add(this, &RadarTile::SendTile); }
    void SendTile();
    DESCRIBED(RadarTile);
};
