#include "game/ui/FreshText.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Label.h"
#include "game/kernel/ListExtensions.h"
#include <sstream>

DESCRIBE(FreshText, MEMBER(Lines))

void FreshText::Enabled() {
    std::vector<std::string> all;
    std::istringstream lines(Lines);
    for (std::string line; std::getline(lines, line, '|');) all.emplace_back(engine::trimmed(line));
    if (auto label = object().get<Label>(); label && !all.empty()) label->text = FreshItem(all);
}
