#include "game/nas/ui/WordColour.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/nas/data/LearningManager.h"

namespace Tarnwick::NAS {

DESCRIBE(WordColour, MEMBER(Kind), MEMBER(Paler))

void WordColour::SetKind(SynonymType type) {
    Kind = type == SynonymType::Verb ? KindOfWord::Verb : KindOfWord::Adverb;
    Enabled();
}

void WordColour::Show(SynonymType type) {
    object().get<Image>()->drawing = Drawing::load("UI/Words/" + std::string(nameOf(type)));
    SetKind(type);
}

void WordColour::Enabled() {
    auto learning = LearningManager::Get();
    if (!learning) return;
    auto& group = learning->ColourBlindHandler().GetNASSentenceColourGroup();
    const Colour colours[] = {group.Verb, group.Noun, group.Adverb, group.Adjective};
    object().get<Graphic>()->colour = mix(colours[int(Kind)], Colour{1, 1, 1, 1}, Paler);
}

}
