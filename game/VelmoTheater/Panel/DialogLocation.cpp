#include "game/VelmoTheater/Panel/DialogLocation.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "game/content/ResourceContainer.h"

DESCRIBE(DialogLocation, MEMBER(SetId_), MEMBER(UniqueDialogId_), MEMBER(speaker), MEMBER(alignment))

void DialogLocation::Construct(const std::string& text, QuenorSpeechBubbleType style, const WritersToolBubbleTail* tail) {
    auto original = ResourceContainer::GetSpeechBubble(style);
    auto bubble = original ? instantiate(original, &object())->findBelow<TheaterPanelSpeechBubble>(Find::All) : nullptr;
    if (!bubble) return;
    bubble->alignment = alignment;
    bubble->SetTailPositionAndRotation(tail);
    bubble->SetText(text);
}

void DialogLocation::SetDialogBoxActive(bool isShown) {
    if (isShown)
        for (auto& bubble : object().findAllBelow<TheaterPanelSpeechBubble>(Find::All)) bubble->speaker = FindSpeaker();
    object().setActive(isShown);
}

// Returns the slot with the name `speaker`. If this is "Target", and the panel also has a second character or thing, a character speaks
// rather than a thing, and the second thing rather than the first: in "give the cake to Gus", Gus answers.
Ref<Object> DialogLocation::FindSpeaker() const {
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    auto slots = panel ? panel->RootOfPanelCharacterSlots() : nullptr;
    auto find = [&](const std::string& name) {
        auto slot = slots && !name.empty() ? slots->find(name) : nullptr;
        return slot && slot->isSwitchedOn() ? slot : nullptr;
    };
    auto first = find(speaker), second = speaker == "Target" ? find("Second") : nullptr;
    return second && !(first && FigureIn(*first)) ? second : first;
}
