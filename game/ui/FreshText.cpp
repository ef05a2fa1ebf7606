#include "game/ui/FreshText.h"
#include "engine/core/Describe.h"
#include "engine/core/Parts.h"
#include "engine/screen/Label.h"
#include "game/kernel/ListExtensions.h"

DESCRIBE(FreshText, MEMBER(Lines))

std::string FreshText::OneOf(const std::string& lines) { return FreshItem(split(lines, '|')); }

void FreshText::Enabled() {
    if (auto label = object().get<Label>(); label && !Lines.empty()) label->text = OneOf(Lines);
}
