#include "game/nas/ui/WordKindColour.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/nas/data/LearningManager.h"

namespace Tarnwick::NAS {

DESCRIBE(WordKindColour, MEMBER(Kind), MEMBER(Whiteness))

void WordKindColour::SetKind(SynonymType type) {
    Kind = type == SynonymType::Verb ? WordKind::Verb : WordKind::Adverb;
    Enabled();
}

void WordKindColour::SetKindAndDrawing(SynonymType type) {
    object().get<Image>()->drawing = Drawing::load("UI/Words/" + std::string(nameOf(type)));
    SetKind(type);
}

void WordKindColour::Enabled() {
    auto learning = LearningManager::Get();
    if (!learning) return;
    auto& group = learning->ColourBlindHandler().GetNASSentenceColourGroup();
    const Colour colours[] = {group.Verb, group.Noun, group.Adverb, group.Adjective};
    object().get<Graphic>()->colour = mix(colours[int(Kind)], Colour{1, 1, 1, 1}, Whiteness);
}

}
