#include "game/minigames/words/MeaningPlace.h"
#include "engine/core/Describe.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/minigames/MeaningPicture.h"

DESCRIBE(MeaningPlace, REQUIRED(CoreWord_), REQUIRED(Picture_), REQUIRED(Slot_), REQUIRED(VerbHole_), REQUIRED(AdverbHole_))

void MeaningPlace::Show(const CoreWord& word) {
    CoreWord_->text = LowerFirstLetter(word.ID);
    ShowMeaning(*Picture_, word, 34);
    Slot_->object().get<Image>()->drawing = word.Type == Tarnwick::NAS::SynonymType::Verb ? VerbHole_ : AdverbHole_;
}
