// The cameras that a room has besides its main camera, by name. They show something beside the middle of the room for a while; the picture
// moves smoothly there and back.
//
//   <object name="Views"><NASCameraController/>
//     <object name="Meanwhile_1" position="-3 2 -4" rotation="10 0 0"><NASCamera/></object></object>
//   NASCameraController::Get()->SetCamera("Meanwhile_1");
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NAS {

class NASCamera : public Component { DESCRIBED(NASCamera); };

class NASCameraController : public VelmoSingleton<NASCameraController> {
public:
    static constexpr auto MainCamera = "Main";                 // the room as a whole, as NASCameraControl sees it

    void SetCamera(const std::string& id);
    void SetMeanwhileCamera(int number) { SetCamera("Meanwhile_" + std::to_string(number)); }
    Ref<Object> GetMainCamera() const { return mActiveCamera; } // in spite of its name, the active camera; null: the main camera is active

private:
    Ref<Object> mActiveCamera;
    DESCRIBED(NASCameraController);
};

}
