#include "game/VelmoTheater/Panel/DialogLocation.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"

DESCRIBE(DialogLocation, MEMBER(SetId_), MEMBER(UniqueDialogId_), MEMBER(speaker), MEMBER(hugs), MEMBER(sinks), MEMBER(gap))

void DialogLocation::Construct(const std::string& text, QuenorSpeechBubbleType style, const WritersToolBubbleTail* tail) {
    auto original = loadTemplate("VelmoTheater/SpeechBubbles/TheaterSpeechBubble" + std::string(nameOf(style)));
    auto bubble = original ? instantiate(original, &object())->findBelow<TheaterPanelSpeechBubble>(Find::All) : nullptr;
    if (!bubble) return;
    bubble->hugs = hugs;
    bubble->sinks = sinks;
    bubble->gap = gap;
    bubble->SetTailPositionAndRotation(tail);
    bubble->SetText(text);
}

void DialogLocation::SetDialogBoxActive(bool isShown) {
    if (isShown)
        for (auto& bubble : object().findAllBelow<TheaterPanelSpeechBubble>(Find::All)) bubble->speaker = FindSpeaker();
    object().setActive(isShown);
}

// People rather than things.
Ref<Object> DialogLocation::FindSpeaker() const {
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    if (!panel || speaker.empty()) return nullptr;
    for (auto& root : {panel->RootOfPanelCharacterSlots(), panel->RootOfPanelPropsSlots()})
        if (auto slot = root ? root->find(speaker) : nullptr; slot && slot->isSwitchedOn()) return slot;
    return nullptr;
}
