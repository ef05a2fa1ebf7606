// A core word with its picture, and the place to which the child drags a synonym of this word (resources/Prefabs/UI/WordGame/Place.xml).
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
    // Drawings of the empty place, in the shape of the tile that belongs there: the tiles of verbs and of adverbs have different shapes.
    std::shared_ptr<const Drawing> VerbHole_, AdverbHole_;
    DESCRIBED(MeaningPlace);
};
