#include "game/MissionsEngine/WritersToolScene.h"
#include "engine/core/Describe.h"
#include <algorithm>

DESCRIBE(WritersToolBubbleTail, MEMBER(Position), MEMBER(Rotation), MEMBER(Length), MEMBER(HasMoved))
DESCRIBE(WritersToolSpeechBubble, MEMBER(ColumnID), MEMBER(RowID), MEMBER(BubbleText), MEMBER(BubbleType), MEMBER(Tail), MEMBER(overriderTexts))
DESCRIBE(WritersToolProp, MEMBER(GenericObjectID), MEMBER(UniqueObjectID), MEMBER(ObjectState))
DESCRIBE(WritersToolScenePanel, MEMBER(TheatrePanelID), MEMBER(SpeechBubbles), MEMBER(Characters), MEMBER(FacialExp), MEMBER(Props), MEMBER(Background), MEMBER(Picture))
DESCRIBE(WritersToolScene, MEMBER(ScenePanels), MEMBER(SceneType))

std::string WritersToolProp::CalculatedObjectID() const {
    auto& id = UniqueObjectID.empty() ? GenericObjectID.str() : UniqueObjectID.str();
    bool isDefault = ObjectState.empty() || ObjectState.str().find("Default") != std::string::npos;
    return id.empty() || isDefault ? id : id + "_" + ObjectState.str();
}

WritersToolSpeechBubble* WritersToolScenePanel::GetSpeechBubbleAtPosition(int column, int row) {
    auto found = std::ranges::find_if(SpeechBubbles, [=](auto& b) { return b.ColumnID == column && b.RowID == row; });
    return found == SpeechBubbles.end() ? nullptr : &*found;
}
