#include "game/VelmoTheater/Panel/DialogLocation.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "game/content/ResourceContainer.h"

DESCRIBE(DialogLocation, MEMBER(SetId_), MEMBER(UniqueDialogId_), MEMBER(speaker), MEMBER(alignment), MEMBER(maxShiftDown), MEMBER(gap))

void DialogLocation::Construct(const std::string& text, QuenorSpeechBubbleType style, const WritersToolBubbleTail* tail) {
    auto original = ResourceContainer::GetSpeechBubble(style);
    auto bubble = original ? instantiate(original, &object())->findBelow<TheaterPanelSpeechBubble>(Find::All) : nullptr;
    if (!bubble) return;
    bubble->alignment = alignment;
    bubble->maxShiftDown = maxShiftDown;
    bubble->gap = gap;
    bubble->SetTailPositionAndRotation(tail);
    bubble->SetText(text);
}

void DialogLocation::SetDialogBoxActive(bool isShown) {
    if (isShown)
        for (auto& bubble : object().findAllBelow<TheaterPanelSpeechBubble>(Find::All)) bubble->speaker = FindSpeaker();
    object().setActive(isShown);
}

void DialogLocation::FitSpeaker() const {
    bool hasBubble = bool(object().findBelow<TheaterPanelSpeechBubble>(Find::All));
    auto slot = hasBubble ? FindSpeaker() : nullptr;
    auto thing = slot ? slot->get<TheaterComicPropSlot>() : nullptr;
    auto size = transform().size();
    if (thing) thing->KeepFaceBelow({transform().position().xy() - size * 0.5f, size}, object().parent()->transform);
}

// Returns the slot with the name `speaker`. If a character and a thing are in slots with this name, the character speaks. In a panel with
// two things, the first one (slot "Target") is usually brought to the second one (slot "Second"), and the second one answers. So if
// `speaker` is "Target", the second thing speaks.
Ref<Object> DialogLocation::FindSpeaker() const {
    auto panel = object().findAbove<TheaterActiveComicPanel>();
    if (!panel || speaker.empty()) return nullptr;
    auto people = panel->RootOfPanelCharacterSlots(), things = panel->RootOfPanelPropsSlots();
    auto hasCharacter = [](const Ref<Object>& slot) {
        auto characters = slot ? slot->get<TheaterComicCharacterSlot>() : nullptr;
        return characters && characters->AssignedCharacter();
    };
    // In a deed, the target can be a thing for a second character, who speaks then: "Give the cake to Gus."
    auto second = people && speaker == "Target" && !hasCharacter(people->find(speaker)) ? people->find("Second") : nullptr;
    if (hasCharacter(second)) return second;
    for (auto& [root, name] :
        {std::pair(people, speaker), std::pair(things, speaker == "Target" ? std::string("Second") : speaker), std::pair(things, speaker)})
        if (auto slot = root ? root->find(name) : nullptr; slot && slot->isSwitchedOn()) return slot;
    return nullptr;
}
