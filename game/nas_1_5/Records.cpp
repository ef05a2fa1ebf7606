#include "game/nas_1_5/Records.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(Action, MEMBER(Id), MEMBER(Name), MEMBER(Description), MEMBER(TargetingType), MEMBER(HasCustomBehaviour), MEMBER(IsOneShot),
    MEMBER(SkipTracks), MEMBER(AffectsHeroHealth), MEMBER(Class), MEMBER(TrackType), MEMBER(SentenceStructure),
    MEMBER(DistransitiveArtPrepPair), MEMBER(AnimationTriggerId), MEMBER(AnimationTriggerTime), MEMBER(ResolveVerbBy))
DESCRIBE(TrackLineBlueprint, MEMBER(Segments))
DESCRIBE(Adjective, MEMBER(Id), MEMBER(Name), MEMBER(Description), MEMBER(TrackLineBlueprints), MEMBER(SoundsEffectType))
DESCRIBE(AdjectiveDeck, MEMBER(Id), MEMBER(Name), MEMBER(MissAdverbs), MEMBER(PassAdverbs), MEMBER(PerfectAdverbs))
DESCRIBE(NASHeroData, MEMBER(Id), MEMBER(Name), MEMBER(AdverbIds))
DESCRIBE(AdverbDeck, MEMBER(Id), MEMBER(Name), MEMBER(CharacterId), MEMBER(DeckClass), MEMBER(AdverbIds))
DESCRIBE(NASReaction, MEMBER(IfActiveState), MEMBER(IfItem), MEMBER(Input), MEMBER(Behaviour), MEMBER(Value))
DESCRIBE(Trait, MEMBER(Id), MEMBER(Name), MEMBER(ActionIds), MEMBER(AdjectiveIds), MEMBER(BehaviourOutput), MEMBER(AreaOfEffectTrigger),
    MEMBER(SkillLevel), MEMBER(TrackSegments), MEMBER(BlockedByStates), MEMBER(BlockedByEnvironmentStates), MEMBER(Reactions))
DESCRIBE(TrackSegment, MEMBER(Id), MEMBER(Name), MEMBER(Type), MEMBER(Template))
DESCRIBE(Article, MEMBER(Id), MEMBER(Name), MEMBER(Description))
DESCRIBE(SubjectAndModelVerb, MEMBER(Id), MEMBER(Name), MEMBER(Description))
DESCRIBE(PrepositionAndArticle, MEMBER(Id), MEMBER(Name), MEMBER(Description))
DESCRIBE(QuestCompleteEvent, MEMBER(InteractableInstance), MEMBER(QuestRule), MEMBER(StateId))
DESCRIBE(State, MEMBER(Id), MEMBER(Name), MEMBER(Type), MEMBER(IsBlockingState))
DESCRIBE(InteractiableAdjectiveDeck, MEMBER(InteractiableId), MEMBER(AdjectiveId), MEMBER(AdverbsMiss), MEMBER(AdverbsPass),
    MEMBER(AdverbsPerfect))
DESCRIBE(Interactable, MEMBER(Id), MEMBER(Name), MEMBER(InteractiableAdjectiveDecks), MEMBER(Description), MEMBER(Type), MEMBER(Size),
    MEMBER(AudioId), MEMBER(IsNamed), MEMBER(IsContainer), MEMBER(TraitIds))

const InteractiableAdjectiveDeck* Interactable::GetAdjectiveDeck(const Text& adjectiveId) const {
    auto found = std::ranges::find(InteractiableAdjectiveDecks, adjectiveId, &InteractiableAdjectiveDeck::AdjectiveId);
    return found == InteractiableAdjectiveDecks.end() ? nullptr : &*found;
}

TrackDegreeOfSuccess InteractiableAdjectiveDeck::DegreeOf(std::string_view adverb) const {
    auto holds = [=](const List<Text>& words) { return std::ranges::any_of(words, [=](auto& word) { return word == adverb; }); };
    return holds(AdverbsPerfect) ? TrackDegreeOfSuccess::Perfect_Success
        : holds(AdverbsMiss)     ? TrackDegreeOfSuccess::Fail
                                 : TrackDegreeOfSuccess::Mid_Success;
}

}
