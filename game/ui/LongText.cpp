#include "game/ui/LongText.h"
#include "engine/core/Describe.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Label.h"

DESCRIBE(LongText, MEMBER(file))

void LongText::Created() {
    auto label = object().get<Label>();
    if (!readResource(file, ".txt", label->text)) logError("There is no text " + file + ".txt.");
}
