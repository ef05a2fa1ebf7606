// A story's outline, dealt from the makers' tables: who plays it and which comic is chosen on the left, what could happen next in the
// middle, and what has happened on the right. It shows what the tables are good for, and writes nothing.
#pragma once
#include "game/tools/mission_editor/EditorTables.h"
#include "game/tools/mission_editor/MissionManager.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Label; }
class EditorTiles;

class OutlineScreen : public UIOverlayScreenBase {
public:
    void Show() override;

private:
    void Started() override;
    void ChooseHero(const std::string& id);
    void ChooseComic(const std::string& id);
    void Begin();
    void Refresh();
    void ShowChoices();
    void Press(int choice);
    void MeetSomebody();                       // who could be in this act

    Ref<Tarnwick::MissionSystem::MissionManager> Outline_;
    Ref<EditorTiles> Heroes_, Comics_, Cast_;
    Ref<Object> Choices_, Choice_, Points_, NoComic_;
    Ref<Label> Act_, Count_, Told_;
    std::string mHero, mComic, mTold;
    std::vector<EditorOption> mCast;
    double mPressed = -1;                      // when the last choice was made
    DESCRIBED(OutlineScreen);
};
