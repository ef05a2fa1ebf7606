// Tells whether the play time that parents have set is over, and which permissions were requested on this device.
#pragma once
#include "engine/core/Host.h"
#include "game/kernel/VelmoSingleton.h"
#include <optional>
#include <string>

class ParentsCornerManager : public VelmoSingleton<ParentsCornerManager> {
public:
    // Names of preferences; the value 1 means yes.
    static constexpr auto PHOTO_PERMISSIONS = "PhotoPermissions", REQUESTED_PERMISSION = "RequestedPermissions";

    static std::optional<engine::Clock::Date> EndOfGameTime(); // nothing if there is no limit
    bool IsGameTimeUp() const;                 // stays true until an adult chooses a time again
    bool HasPhotoPermissions() const { return true; }
    bool GetPhotoPermissions() const { return GetPlayerPrefBool(PHOTO_PERMISSIONS); }
    bool GetRequestedPermissions() const { return GetPlayerPrefBool(REQUESTED_PERMISSION); }
    void SetRequestedPermissions();
    bool GetPlayerPrefBool(const std::string& key) const;
    DESCRIBED(ParentsCornerManager);
};
