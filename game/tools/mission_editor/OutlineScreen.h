// Shows a random outline of a story, which MissionManager makes from the tables of characters, places and events. So the authors of these
// tables can try them out. The heroes are on the left, comics and events to choose from in the middle, the chosen events on the right.
// Changes no files.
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
    void ChooseCast();                         // chooses the people in this act, partly at random

    Ref<Tarnwick::MissionSystem::MissionManager> Outline_;
    Ref<EditorTiles> Heroes_, Comics_, Cast_;
    Ref<Object> Choices_, Choice_, Points_, NoComic_;
    Ref<Label> Act_, Count_, OutlineText_;
    std::string mHero, mComic, mOutlineText;
    std::vector<EditorOption> mCast;
    double mLastPress = -1;                    // time of the last press on a choice, in real seconds
    DESCRIBED(OutlineScreen);
};
