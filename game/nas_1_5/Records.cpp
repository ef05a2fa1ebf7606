#include "game/nas_1_5/Records.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(Action, MEMBER(Id), MEMBER(TargetingType), MEMBER(Class), MEMBER(AnimationTriggerId), MEMBER(IsOneShot), MEMBER(AffectsHeroHealth))
DESCRIBE(Adjective, MEMBER(Id), MEMBER(Description), MEMBER(Deck), MEMBER(SoundsEffectType))
DESCRIBE(AdjectiveDeck, MEMBER(Id), MEMBER(MissAdverbs), MEMBER(PassAdverbs), MEMBER(PerfectAdverbs))
DESCRIBE(NASHeroData, MEMBER(Id), MEMBER(AdverbIds))
DESCRIBE(AdverbDeck, MEMBER(Id), MEMBER(DeckClass), MEMBER(AdverbIds))
DESCRIBE(NASReaction, MEMBER(IfItem), MEMBER(Input), MEMBER(Behaviour), MEMBER(Value))
DESCRIBE(Trait, MEMBER(Id), MEMBER(ActionIds), MEMBER(BlockedByStates), MEMBER(BlockedByEnvironmentStates), MEMBER(BehaviourOutput),
    MEMBER(AreaOfEffectTrigger), MEMBER(SkillLevel), MEMBER(Reactions))
DESCRIBE(QuestCompleteEvent, MEMBER(InteractableInstance), MEMBER(QuestRule), MEMBER(StateId))
DESCRIBE(State, MEMBER(Id), MEMBER(Type))
DESCRIBE(Interactable, MEMBER(Id), MEMBER(Name), MEMBER(IsNamed), MEMBER(IsContainer), MEMBER(TraitIds))

TrackDegreeOfSuccess AdjectiveDeck::DegreeOf(std::string_view adverb) const {
    auto holds = [=](const List<Text>& words) { return std::ranges::any_of(words, [=](auto& word) { return word == adverb; }); };
    return holds(PerfectAdverbs) ? TrackDegreeOfSuccess::Perfect_Success
        : holds(MissAdverbs)     ? TrackDegreeOfSuccess::Fail
                                 : TrackDegreeOfSuccess::Mid_Success;
}

}
