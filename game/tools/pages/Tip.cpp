#include "game/tools/pages/Tip.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/DrawOrder.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/StringExtensions.h"

DESCRIBE(Tip, MEMBER(Text_))

bool Tip::IsUnderMouse() const {
    auto under = screen().at(mMouse);
    return !under.empty() && isBelow(under.front()->object(), &object());
}

void Tip::Step(float) {
    constexpr float delay = 0.5f, afterPress = 1000;
    bool isUsed = input().isAnythingDown();
    if (isUsed || input().position() != mMouse) {
        mMouse = input().position();
        mRestSeconds = isUsed ? afterPress : 0;
        if (mTooltip && (isUsed || !IsUnderMouse())) Hide();
    } else if (!mTooltip && mRestSeconds <= delay) {
        mRestSeconds += host().clock.realFrameSeconds();
        if (mRestSeconds > delay && IsUnderMouse()) Show();
    }
}

void Tip::Show() {
    auto words = Text_.str();
    if (words.empty()) {
        words = lowerCase(StringExtensions::SplitCamelCase(object().name));
        words.front() = upperCase(words.front());
    }
    mTooltip = copyHidden(loadTemplate("Prefabs/Makers/Tip"));
    auto sheet = mTooltip->find("Sheet");
    auto label = sheet->findBelow<Label>(Find::All);
    label->text = words;
    Vector2 margin{24, 12}, size = label->naturalSize(500) + margin, screenSize = screen().size();
    auto corners = transform().worldCorners();
    auto low = screen().toScreen(object(), corners[0]).value_or(mMouse), high = screen().toScreen(object(), corners[2]).value_or(mMouse);
    constexpr float gap = 6;
    float below = low.y - gap - size.y / 2;
    sheet->transform.setSize(size);
    sheet->transform.setPosition(Vector2{
        std::clamp((low.x + high.x) / 2, size.x / 2 + gap, screenSize.x - size.x / 2 - gap) - screenSize.x / 2,
        (below > size.y / 2 ? below : high.y + gap + size.y / 2) - screenSize.y / 2});
    mTooltip->setActive(true);
}

void Tip::Hide() {
    if (mTooltip) mTooltip->destroy();
    mTooltip = nullptr;
}
