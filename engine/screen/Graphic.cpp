#include "engine/screen/Graphic.h"
#include "engine/core/Describe.h"
#include "engine/core/Transform.h"

namespace engine {

bool Graphic::isAt(Vector2 point) const { return transform().rectangle().contains(point); }
Vector2 Graphic::naturalSize(float) const { return transform().rectangle().size; }

DESCRIBE(Graphic, MEMBER(colour), MEMBER(isTouchable), MEMBER(facesCamera), MEMBER(shinesAtNight))
DESCRIBE(CanvasGroup, MEMBER(alpha), MEMBER(isInteractable), MEMBER(blocksTouches))
DESCRIBE(Mask, MEMBER(showsItself))

}
