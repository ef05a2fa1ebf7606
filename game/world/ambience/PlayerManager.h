// Holds the hero and the camera that goes with them, for the modes that show and hide both; and where heroes come into a street.
#pragma once
#include "game/kernel/VelmoSingleton.h"

class PlayerManager : public VelmoSingleton<PlayerManager> {
public:
    Ref<Object> Player_, PlayerCamera_;
    void ShowPlayer() { Show(true); }
    void HidePlayer() { Show(false); }

private:
    void Show(bool);
    DESCRIBED(PlayerManager);
};

// In each street: one of its points is picked when the street is loaded.
class PlayerSpawnPointGroup : public Component {
public:
    List<Ref<Object>> SpawnPoints_ = EMPTY;
    Vector3 PickedPoint() const { return mPickedPoint; }

private:
    void Created() override;
    Vector3 mPickedPoint;
    DESCRIBED(PlayerSpawnPointGroup);
};
