// Tells whether the time that grown-ups have set is up, and what they were asked on this device.
#pragma once
#include "engine/core/Host.h"
#include "game/kernel/VelmoSingleton.h"
#include <optional>
#include <string>

class ParentsCornerManager : public VelmoSingleton<ParentsCornerManager> {
public:
    // Preferences; 1 is yes
    static constexpr auto PHOTO_PERMISSIONS = "PhotoPermissions", REQUESTED_PERMISSION = "RequestedPermissions";

    static std::optional<engine::Clock::Date> EndOfGameTime(); // none: there is no limit
    bool IsGameTimeUp() const;                 // stays true until a grown-up chooses a time again
    bool HasPhotoPermissions() const { return true; }
    bool GetPhotoPermissions() const { return GetPlayerPrefBool(PHOTO_PERMISSIONS); }
    bool GetRequestedPermissions() const { return GetPlayerPrefBool(REQUESTED_PERMISSION); }
    void SetRequestedPermissions();
    bool GetPlayerPrefBool(const std::string& key) const;
    DESCRIBED(ParentsCornerManager);
};
