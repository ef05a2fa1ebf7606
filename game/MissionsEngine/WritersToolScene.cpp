#include "game/MissionsEngine/WritersToolScene.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include <algorithm>

DESCRIBE(
    WritersToolSpeechBubble, MEMBER(ColumnID), MEMBER(RowID), MEMBER(BubbleText), MEMBER(BubbleType), MEMBER(Tail), MEMBER(overriderTexts))
DESCRIBE(WritersToolProp, MEMBER(GenericObjectID), MEMBER(UniqueObjectID), MEMBER(ObjectState))
DESCRIBE(WritersToolScenePanel, MEMBER(TheatrePanelID), MEMBER(SpeechBubbles), MEMBER(Characters), MEMBER(FacialExp), MEMBER(Props),
    MEMBER(Background), MEMBER(Decal))
DESCRIBE(WritersToolScene, MEMBER(ScenePanels), MEMBER(SceneType))

std::string WritersToolProp::CalculatedObjectID() const {
    auto& id = UniqueObjectID.empty() ? GenericObjectID.str() : UniqueObjectID.str();
    bool isDefault = ObjectState.empty() || ObjectState.str().find("Default") != std::string::npos;
    return id.empty() || isDefault ? id : id + "_" + ObjectState.str();
}

std::string WritersToolScenePanel::Kind() const { return TheatrePanelID.str().substr(0, TheatrePanelID.str().find('~')); }

std::string WritersToolScenePanel::Camera() const {
    auto camera = TheatrePanelID.str().find('~');
    return camera == std::string::npos ? "" : TheatrePanelID.str().substr(camera + 1);
}

void WritersToolScenePanel::SetKind(const std::string& kind, const std::string& camera) {
    TheatrePanelID = camera.empty() ? kind : kind + "~" + camera;
}

WritersToolSpeechBubble* WritersToolScenePanel::GetSpeechBubbleAtPosition(int column, int row) {
    auto found = std::ranges::find_if(SpeechBubbles, [=](auto& b) { return b.ColumnID == column && b.RowID == row; });
    return found == SpeechBubbles.end() ? nullptr : &*found;
}
