#include "game/MissionsEngine/StateAction.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NAS {

DESCRIBE(StateAction, MEMBER(Action), MEMBER(MinigameLevel), MEMBER(UseCategoryLevel), MEMBER(Level), MEMBER(Category))

}
