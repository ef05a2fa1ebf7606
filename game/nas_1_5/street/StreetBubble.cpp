#include "game/nas_1_5/street/StreetBubble.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Tween.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "game/kernel/HiddenCopy.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include <algorithm>

using Tarnwick::NAS_1_5::NASStateController;
using Tarnwick::NAS_1_5::NASStates;
using Tarnwick::NAS_1_5::VelmoNASEnvironmentScreen;

DESCRIBE(StreetBubble, MEMBER(Height))

void StreetBubble::Say(Object& speaker, const std::string& words, float height) {
    auto screen = VelmoNASEnvironmentScreen::Current();
    auto design = screen ? loadTemplate("Prefabs/UI/World/StreetBubble") : nullptr;
    if (!design) return;
    for (auto& other : screen->object().findAllBelow<StreetBubble>(Find::All)) {
        other->mIsNewest = false;
        if (other->mSpeaker == &speaker) other->object().destroy();
    }
    auto bubble = copyHidden(design, screen->Bubbles_);
    auto self = bubble->get<StreetBubble>();
    self->mSpeaker = &speaker;
    self->Height = height;
    self->mSecondsLeft = std::clamp(1.6f + float(words.size()) * 0.07f, 2.4f, 6.f);
    bubble->findBelow<Label>(Find::All)->text = words;
    bubble->setActive(true);
    tween(bubble, 0.3f, 1.f, {.seconds = 0.25f, .ease = Ease::OutBack}, [bubble](float size) {
        bubble->transform.setScale({size, size, 1});
    });
}

void StreetBubble::LateStep(float seconds) {
    mSecondsLeft -= seconds;
    auto event = NASStateController::Get();
    bool waitsForPlayer = mIsNewest && event && event->GetActiveStateId() == NASStates::Interactable;
    if ((mSecondsLeft <= 0 && !waitsForPlayer) || !mSpeaker || !mSpeaker->isActive()) return object().destroy();
    auto screenPosition = screen().toScreen(*mSpeaker, mSpeaker->transform.worldPosition() + Vector3(0, Height, 0));
    if (!screenPosition) return;
    auto thing = mSpeaker->get<RoomThing>();
    auto box = thing ? thing->Box() : Rectangle{*screenPosition, {}};
    Vector2 head{box.centre().x, box.max().y};
    if (thing && thing->NameLabel) {                // the bubble must not hide the speaker's name
        constexpr float tail = 64;
        auto& name = thing->NameLabel->transform();
        head.y = std::max(head.y, name.worldPosition().y + name.size().y / 2);
        screenPosition->y = std::max(screenPosition->y, head.y + tail);
    }
    constexpr float margin = 30;
    auto half = transform().size().x / 2 + margin;
    float x = std::clamp(screenPosition->x, half, screen().size().x - half);
    // The bubble stays below the back button in the upper left corner, and below the event's goal, which moves when words appear. The
    // bubble is drawn 14 units smaller than its object.
    const Vector2 backButton{160, 170};
    float left = x - half + margin, right = x + half - margin, top = Screen::height - (left < backButton.x ? backButton.y : margin);
    if (auto goal = VelmoNASEnvironmentScreen::Current()->object().find("SideBar/Quest")) {
        auto area = goal->transform.rectangle();
        auto low = goal->transform.toWorld(Vector3(area.min)), high = goal->transform.toWorld(Vector3(area.max()));
        if (left < high.x - 14 && right > low.x + 14) top = std::min(top, low.y);
    }
    transform().setWorldPosition({x, std::min(screenPosition->y, top - transform().size().y), 0});
    // If the bubble is at the usual height, its tail is made long enough to reach the speaker's head. A speaker can be as small as a snail.
    if (!thing || Height > DefaultHeight) return;
    auto middle = transform().rectangle().centre();
    auto tail = WritersToolBubbleTail::Between({0, -middle.y}, transform().toLocal(Vector3(head)).xy() - middle);
    object().get<TheaterPanelSpeechBubble>()->SetTailPositionAndRotation(&tail);
}
