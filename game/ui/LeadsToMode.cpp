#include "game/ui/LeadsToMode.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "game/kernel/GameContextManager.h"

DESCRIBE(LeadsToMode, REQUIRED(Mode))

void LeadsToMode::Created() {
    auto modes = GameContextManager::Get();
    if (!modes || !modes->GetGameContext(Mode)) return object().setActive(false);
    auto button = object().get<Button>();
    if (button && !button->OnClick.hasListeners()) button->OnClick.add(this, [this] { GameContextManager::Get()->ChangeContext(Mode); });
}
