#include "game/nas_1_5/Records.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(Action, MEMBER(Id), MEMBER(TargetingType), MEMBER(AffectsHeroHealth))
DESCRIBE(Adjective, MEMBER(Id), MEMBER(Description))
DESCRIBE(AdjectiveDeck, MEMBER(Id), MEMBER(MissAdverbs), MEMBER(PassAdverbs), MEMBER(PerfectAdverbs))
DESCRIBE(NASReaction, MEMBER(IfActiveState), MEMBER(Input), MEMBER(Behaviour), MEMBER(Value))
DESCRIBE(Trait, MEMBER(Id), MEMBER(ActionIds), MEMBER(AdjectiveIds), MEMBER(BlockedByStates), MEMBER(BehaviourOutput), MEMBER(Reactions))
DESCRIBE(Interactable, MEMBER(Id), MEMBER(Name), MEMBER(IsNamed), MEMBER(TraitIds))

TrackDegreeOfSuccess AdjectiveDeck::DegreeOf(std::string_view adverb) const {
    auto holds = [=](const List<Text>& words) { return std::ranges::any_of(words, [=](auto& word) { return word == adverb; }); };
    return holds(PerfectAdverbs) ? TrackDegreeOfSuccess::Perfect_Success : holds(MissAdverbs) ? TrackDegreeOfSuccess::Fail : TrackDegreeOfSuccess::Mid_Success;
}

}
