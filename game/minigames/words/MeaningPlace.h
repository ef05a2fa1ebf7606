// A core word, acted out, and the place for a word that means the same (resources/Prefabs/UI/WordGame/Place.xml).
#pragma once
#include "game/minigames/CoreWords.h"

namespace engine { class Drawing; class DropSlot; class Label; }
class CardPicture;

class MeaningPlace : public Component {
public:
    void Show(const CoreWord&);
    Ref<DropSlot> Slot() const { return Slot_; }

private:
    Ref<Label> CoreWord_;
    Ref<CardPicture> Picture_;
    Ref<DropSlot> Slot_;
    std::shared_ptr<const Drawing> VerbHole_, AdverbHole_;     // has the shape of the word that belongs there
    DESCRIBED(MeaningPlace);
};
