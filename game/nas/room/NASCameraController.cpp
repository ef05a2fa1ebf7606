#include "game/nas/room/NASCameraController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

namespace Tarnwick::NAS {

DESCRIBE(NASCamera)
DESCRIBE(NASCameraController, OPERATION_WITH(SetCamera, std::string), OPERATION_WITH(SetMeanwhileCamera, int))

void NASCameraController::SetCamera(const std::string& id) {
    logInfo("SET CAM ID: " + id);
    mActiveCamera = nullptr;
    for (auto& camera : object().findAllBelow<NASCamera>(Find::All))
        if (camera->object().name == id) mActiveCamera = Ref<Object>(&camera->object());
    if (!mActiveCamera && id != MainCamera) logError("The room has no NASCamera with the name " + id);
}

}
