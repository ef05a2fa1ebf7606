#include "game/ui/LeadsToMode.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "game/kernel/GameContextManager.h"

DESCRIBE(LeadsToMode, REQUIRED(Mode), MEMBER(Page), OPERATION(OpenMode))

void LeadsToMode::Created() {
    auto modes = GameContextManager::Get();
    if (!modes || !modes->GetGameContext(Mode)) return object().setActive(false);
    auto button = object().get<Button>();
    if (button && !button->OnClick.hasListeners()) button->OnClick.add(this, &LeadsToMode::OpenMode);
}

void LeadsToMode::OpenMode() {
    auto modes = GameContextManager::Get();
    std::vector<std::string> arguments{Page};
    if (auto mode = modes->GetGameContext(Mode); mode && !Page.empty()) mode->ChooseForShortcut(arguments);
    modes->ChangeContext(Mode);
}
