// Components for the tiles of a generated city: MapTile belongs on the root of each tile, MapObject on the places for props.
#pragma once
#include "game/world/mapgen/PlaySetMap.h"

namespace Tarnwick::MapGenerator {

ENUM(POIType, Prop, EventMarker)

class MapObject : public Component {
public:
    POIType Type_{};
    Vector2 Range_;                            // the place gets a prop with a number from x to y - 1; if y is 0, prop 1 or 2

    Vector2 PropRange() const { return int(Range_.y) ? Range_ : Vector2{1, 3}; }
    DESCRIBED(MapObject);
};

class MapTile : public Component {
public:
    Ref<Object> StartPoint_, Cliffs_;          // StartPoint_: start position of the hero; Cliffs_: cliffs below a raised tile
    List<Ref<MapObject>> PropLocations_;

    void SetUpTile(const MapPiece&);
    void DisableCliffs() { if (Cliffs_) Cliffs_->setActive(false); }
    bool IsEntrance() const { return mIsEntrance; }
    bool IsExit() const { return mIsExit; }
    Vector3 GetStartLocation() const { return StartPoint_ ? StartPoint_->transform.worldPosition() : transform().worldPosition(); }
    Vector3 GetStartForwardRotation() const { return transform().worldRotation() * Vector3(0, 0, 1); }

    void SpawnProps(int amount, const std::string& folder);    // adds up to `amount` props, while there are free places

private:
    std::vector<Ref<MapObject>> mUnusedPropLocations;
    bool mIsEntrance = false, mIsExit = false;
    DESCRIBED(MapTile);
};

}
