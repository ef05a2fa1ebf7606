// Which camera shows the world. The first scene's own camera does, until a street or a room brings another one.
#pragma once
#include "engine/screen/Camera.h"
#include "game/kernel/VelmoSingleton.h"

class VelmoCamera : public Component {         // beside a Camera, which belongs to the picture as long as it is active
public:
    bool IsUI_ = false, IsPlayerCamera_ = false;               // these draw last, in the order in which they came
    bool IsUICamera() const { return IsUI_; }
    bool IsPlayerCamera() const { return IsPlayerCamera_; }
    Ref<Camera> RenderingCamera() const { return object().get<Camera>(); }

private:
    void Enabled() override;
    void Disabled() override;
    DESCRIBED(VelmoCamera);
};

class CameraManager : public VelmoSingleton<CameraManager> {
public:
    Ref<Camera> Camera_;                       // rests while another one shows the world
    void RegisterCamera(Ref<VelmoCamera>);
    void UnregisterCamera(Ref<VelmoCamera>);
    const std::vector<Ref<VelmoCamera>>& Stack() const { return mStack; }      // in the order in which they draw
    void SetLight(bool isOn);                  // the street's sun

private:
    void Created() override;
    void Arrange();
    std::vector<Ref<VelmoCamera>> mStack;
    Ref<Object> mLight;
    DESCRIBED(CameraManager);
};
