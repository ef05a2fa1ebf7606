// Decides which camera shows the world: the camera of the first scene, unless a loaded street or room has its own camera.
#pragma once
#include "engine/screen/Camera.h"
#include "game/kernel/VelmoSingleton.h"

class VelmoCamera : public Component {         // belongs on a camera's object; registers the camera with CameraManager while it is active
public:
    // Cameras with one of these flags draw after all others, in the order in which they were registered.
    bool IsUI_ = false, IsPlayerCamera_ = false;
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
    Ref<Camera> Camera_;                       // the first scene's camera; disabled while another camera shows the world
    void RegisterCamera(Ref<VelmoCamera>);
    void UnregisterCamera(Ref<VelmoCamera>);
    const std::vector<Ref<VelmoCamera>>& Stack() const { return mStack; }      // all registered cameras, in the order in which they draw
    void SetLight(bool isOn);                  // switches the street's sun on or off

private:
    void Created() override;
    void UpdateDrawingOrder();
    std::vector<Ref<VelmoCamera>> mStack;
    Ref<Object> mLight;
    DESCRIBED(CameraManager);
};
