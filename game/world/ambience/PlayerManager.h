// Shows and hides the hero together with the hero's camera. PlayerSpawnPointGroup chooses where the hero starts in a street.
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

// The points of a street where the hero can start. When the street is loaded, one of the points is chosen at random.
class PlayerSpawnPointGroup : public Component {
public:
    List<Ref<Object>> SpawnPoints_;
    Vector3 PickedPoint() const { return mPickedPoint; }

private:
    void Created() override;
    Vector3 mPickedPoint;
    DESCRIBED(PlayerSpawnPointGroup);
};
