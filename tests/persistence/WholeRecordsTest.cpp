// Checks that tables, save files and stories keep all their data, even members that the game itself doesn't use. Each record below is
// filled completely, written, read as strictly as handwritten files, and written again. A new record needs one row: its name, and the
// members in its file, in their order. If the row of a record in save files is missing, a test fails and shows it.
#include "engine/core/RecordXml.h"
#include "engine/system/Files.h"
#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>
#include <memory>
#include <pugixml.hpp>
#include <set>

namespace engine {
namespace {

struct RecordRow { const char *record, *members, *base = ""; };                // the members of `base` come first
constexpr RecordRow records[] = {
    // ---- cards
    {"NASCardBase", "CardID CardName FlavorText AvailableToEndUsers CardAttributes IsUserUpdatable"},
    {"ActionCard", "CardColors ActionCardType ActionCardBehaviour NumberOfTargetsRequire UpgradeCard", "NASCardBase"},
    {"AdjectiveCard", "", "NASCardBase"},
    {"AdverbMultiplierCard", "CardColors ChainInfo", "NASCardBase"},
    {"NASBreakCard", "", "NASCardBase"},
    {"HeroFinisherCard", "HeroId ChainCost FinisherLevel HeroFinisherPanelId AvailableActionCardList", "NASCardBase"},
    {"HeroEffectCard", "", "NASCardBase"},
    {"MastermindCard", "MastermindId MastermindTargetId DrawRate01 StatusEFfectsInfo", "NASCardBase"},
    {"NarrativeCard", "MastermindId DrawRate01 MaxCountDown MinCountDown Reactions", "NASCardBase"},
    {"TargetCard", "AdjectiveId TypeOfNPC DefaultReactions DamageSecondaryAdjectiveThrehold01 ActionAjectives", "NASCardBase"},
    {"WildMultiplierCard", "", "NASCardBase"},
    {"ActionUpgrade", "CelingValue ActionString"},
    {"IntelectualActionAdverb", "ActionType AjectivePool"},
    {"PhysicalActionAdverb", "HealthThreholdForSecondary", "IntelectualActionAdverb"},
    {"DazzledStatusEffect", "RoundsToWearOff EffectingTargetIds"},
    {"CardLevel", "Level AttributeValue UpdatePointRequired"},
    {"CardDropRate", "ActionCardDropRate AdverbCardDropRate HeroFinisherDropRate"},
    {"RunCardDropRate", "RunCardDropRateData"},
    {"CardLevelingDataCollection", "DataCollection LevelUpDataCollection RunCardDropRateDataCollection"},
    // ---- reactions
    {"ReactionPanel", "DefaultPanel TargetSpecificReactions"},
    {"ReactionPlayPanel", "PanelInfo"},
    {"ReactionPlayerTakeDamage", "DamageAmount"},
    {"ReactionUnlockWildCard", "WildCardId"},
    {"ReactionUnlockHeroCard", "HeroCardId"},
    {"ReactionTargetDefets", "IsTargetDefets"},
    {"ReactionUnlockMastermindCard", "MastermindCardId"},
    {"ReactionSignalEventTrigger", "EventTriggerIndex"},
    {"NASReactionSetCustom", "Reactions OverrideAdjective"},
    {"NASReactionBundle", "ReactionBundleId ActionReaultSpecificReactionSets"},
    // ---- decks, words and unlocks
    {"HeroDeck", "UniqueDeckId DisplayName UniqueHeroId AdverbCards FinisherCards ActionCards HeroLoadingScreenFacts "
                 "HeroActionAdjectivesData HeroFinisherSpawnRatio01 IsOnBoardingVarient HeroQuips HeroDeckAdverbStartingLevel "
                 "HeroDeckActionStartingLevel VictoryText"},
    {"HeroDeckAdjective", "CelingValue AdjectiveId"},
    {"VARORAPanel", "UniqueId Dialogs"},
    {"VARORAPanelDialog", "SlotInfo SetId RowId DialogText speechBubble"},
    {"PanelSlotTarget", "TargetSlotIndex"},
    {"NarrativeDialogData", "UniqueId SpeakerId SpeakerName Sentences"},
    {"DialogTextQuip", "UniqueId DefaultText"},
    {"LoadingScreenTip", "Header Body"},
    {"PACCollectable", "UniqueId IssueNumber OriginalPrintDate Title Rare PrimaryId Description"},
    {"PlayerProgressionCollection", "HeroUnlockOrder HeroUnlockingData"},
    {"HeroUnlockProgression", "unlockOrder pointRequired unlockingMethod"},
    // ---- runs, stories and events
    {"GenericRun", "RunUniqueId RunDescription TilesetTemplateId CollectableType NumberOfCollectibles OnBoardingRun EventIds "
                   "IntroSequence OutroSequence LocationId Region UniqueToAStory UniqueStoryId mastermindId Position NumberOfEvents "
                   "IsThemeRun Progression EligableHeroes"},
    {"EmergencyRun", "", "GenericRun"},
    {"MastermindRun", "NarativeCardId NarativeCardAmount", "GenericRun"},
    {"StoryRun", "NextStoryRun", "GenericRun"},
    {"NASPickACardRunCollection", "GenericRunCollection EmergencyRunCollection MastermindRunCollection StoryRunCollection"},
    {"NASPickACardStory", "StoryId StoryDescription Mastermind IsOnBoardingStory GeneralRunsID EmergencyRunID MastermindRunID "
                          "SpawnLocation"},
    {"NASPickACardEvent", "EventId ResourcePrefabPath EventName EventNarrative ActionCardAvailability TargetIds EventObjective "
                          "EventObjectives_V2 TimeUsedInRuns EventTriggers PreIntroDialogs IntroDialogs IntroSequence OutroSequence "
                          "PlayHeroFinisherPanels"},
    {"EventTarget", "TargetId IsReactionSetOverridden OverridenReactionSetId IsTargetAdjectiveOverridden OverridenAdjectiveId"},
    {"EventTriggerActionSwitchHeroAndLoadDeck", "HeroId DeckId"},
    {"DefeatTargetObjectiveTask", "TargetIndex"},
    {"ActionAginstTargetObjectiveTask", "ActionType TargetIndexes"},
    {"EventObjectiveTaskUsePrimaryTarget", "ActionCardType ActionCardTypes EventTargetsIndex"},
    // ---- save data of the card game
    {"PickACardPlayerSaveData", "HeroPoints StoryProgressionStep MastermindFinished RunsWithoutCollectable CurrentStory NextStory "
                                "CurrentMasterMind CurrentSelectHero PlayerCollectableController DictionaryProgressData "
                                "GeneralRunFinished PlayerHeroDecks HeroUnlockedStatus HerobarNeedAutoScroll TotalPlayTime "
                                "DeckToUpgrade HeroNewlyUnlocked"},
    {"PickACardStoryData", "CurrentStoryRun NextStoryRun CompletedStoryRun BrevokRunPlayed CadrelRunPlayed SarnelPlaye VantorPlayed "
                           "VantorStoryFinished"},
    {"PlayerCollectableCollectionData", "RunsWithoutCollectable CollectableProgress FirstCollectable"},
    {"PlayerCollectableSaveData", "UniqueID CollectedPieces IsNew NumberOfPieces Rare HeroID"},
    {"PlayerDictionaryProgressData", "ActionCardsSeen AdverbCardsSeen NounCardsSeen AdjectiveCardsSeen"},
    {"PlayerHeroDeck", "UniqueId HeroId AdverbLevels ActionLevels ActionEXP AdverbEXP HeroFinisherCardsLevels HeroFinisherAvailability "
                       "SelectedHeroFinisherCard"},
    // ---- words of sentences, and dialogues
    {"Action", "ID Name TargetType Weighting Preposition AttributeRelationshipTags IsDialogue IsCombatAction "
               "PoseTriggerID PoseNumber Category IsDisabled Synonyms Adverbs Near"},
    {"Adverb", "AdverbID Category Synonyms IsDisabled Near"},
    {"AdverbCategory", "CategoryID BlendShape CategoryIcon MinigameSettings"},
    {"Synonym", "SynonymID SplittedWord Value Type IsBaseSynonym IsActive HasPanel Fits"},
    {"SentenceGroup", "SynonymType Sentences SentencesWithObject"},
    {"NASSentenceData", "StartingPhrase BlankSpace SentenceGroups"},
    {"GrammarLevelBar", "GrammarLevels"},
    {"GrammarLevel", "SynonymType Threshold"},
    {"ActionPanelDialogue", "Row Column Type RandomDialogueStrings"},
    {"DefaultDialogueData", "ActionID RandomDialogueStrings SuccessDialogueStrings FailDialogueStrings VainDialogueStrings"},
    {"DialogueData", "DialogueID ActionID Label Row Column QuestionType ResponseType ActionSentences NeutralResponses PositiveSentences "
                     "NegativeSentences"},
    // ---- objects in rooms
    {"ObjectTag", "ID Name"},
    {"ObjectStates", "States"},
    {"UniqueObject", "ID Name Tags Locations"},
    {"Behaviours", "Action Tag ChanceOfSuccess NewState NewStateFail Target Object"},
    {"StateAction", "Action MinigameLevel UseCategoryLevel Level Category"},
    // ---- words and objects in the street
    {"Action", "Id Name Description TargetingType HasCustomBehaviour IsOneShot SkipTracks AffectsHeroHealth Class TrackType "
               "SentenceStructure DistransitiveArtPrepPair AnimationTriggerId AnimationTriggerTime ResolveVerbBy"},
    {"Adjective", "Id Name Description TrackLineBlueprints SoundsEffectType"},
    {"AdjectiveDeck", "Id Name MissAdverbs PassAdverbs PerfectAdverbs"},
    {"AdverbDeck", "Id Name CharacterId DeckClass AdverbIds"},
    {"NASHeroData", "Id Name AdverbIds"},
    {"NASReaction", "IfActiveState IfItem Input Behaviour Value"},
    {"Trait", "Id Name ActionIds AdjectiveIds BehaviourOutput AreaOfEffectTrigger SkillLevel TrackSegments BlockedByStates "
              "BlockedByEnvironmentStates Reactions"},
    {"State", "Id Name Type IsBlockingState"},
    {"Interactable", "Id Name InteractiableAdjectiveDecks Description Type Size AudioId IsNamed IsContainer TraitIds"},
    {"InteractiableAdjectiveDeck", "InteractiableId AdjectiveId AdverbsMiss AdverbsPass AdverbsPerfect"},
    {"TrackSegment", "Id Name Type Template"},
    {"Article", "Id Name Description"},
    {"SubjectAndModelVerb", "Id Name Description"},
    {"PrepositionAndArticle", "Id Name Description"},
    {"QuestCompleteEvent", "InteractableInstance QuestRule StateId"},
    // ---- the city and its stories
    {"TrackLineBlueprint", "Segments"},
    {"MapTheme", "Name ResourceFolder MapWidth MapHeight Scale TileSize ElevationHeight NumberOfTileVariations "
                 "NumberOfStructureVariations Chance3DoorsOnCriticalPiece ChanceNonCriticalLeftDoor ChanceNonCriticalRightDoor "
                 "ChanceNonCriticalTopDoor ChanceNonCriticalBottomDoor ChanceOfLargeDoor ChanceOfElevatedPiece ChanceOfOpenPiece "
                 "NumberOfRooms MinSizeOfRooms MaxSizeOfRooms Hour UseFog IsWinter DirectionalLightColor AmbientLightColor FogColor "
                 "SkyColor DirectionalLightIntensity CameraColor Skybox"},
    {"MapLocation", "LocationID OverrideID LocationName SceneName MarkerGroup HasDayMap HasNightMap HasWinterMap MusicOverrideDay "
                    "MusicOverrideNight MusicOverrideWinter"},
    {"MapData", "RegionID RegionName MapLocations"},
    {"ScheduleData", "ID EventIDs StartHour StartDay StartMonth StartYear EndHour EndDay EndMonth EndYear"},
    {"IssueSubStoryEvent", "SubStoryEvent UnlockThreshold"},
    {"IssueAlterEgoEvent", "HeroID AlterEgoEvent"},
    {"IssueCharacterStoryEvent", "HeroID IntroEvent OutroEvent"},
    {"SeriesIssue", "UniqueID SeriesTitle IssueSynopsis IssueNumber Availability IsInternal MapTime MapRegionID MapLocationID "
                    "MapLocationIDs ThemedEvents GeneralEvents StoryTriggerThreshhold StoryEvent StoryIntroEvent StoryEvents "
                    "StoryPoints NumThemedEvents NumGeneralEvents StoryUnlockBehaviour SelectedHenchmen SubStoryEvents AlterEgoEvents "
                    "AlterEgoEventStoryPoint LocationTime CharacterStorys PedestrianMoodData GuestStarData IssueHeros IsFreeRoam "
                    "IsNewNas HasOnboardingEvents OnBoardingEvents ObjectVisibility"},
    {"HeroSequenceOverride", "HeroID Sequences Scenes"},
    {"Series", "UniqueID Title Synopsis IssueID Hero Heroes SelectedLocation SelectedMastermind MastermindGroup SelectedMasterminds "
               "SelectedVillain SelectedVillains SelectedHenchmen SelectedAlly MacGuffin Availability IsInternal IsFreeRoam IsNewNas "
               "SelectedHenchmenList Actors EventIssues Scenes Issues AlterEgoEvents HeroSequenceOverrides"},
    {"HeroStat", "Category Level"},
    {"HeroAction", "Name Action UseUnlockThreshold UnlockThreshold"},
    {"ActorsPerHero", "heroID henchmen villain mastermind ally"},
    {"UserIssueProfile", "IsActCompleted IsActSaved ComicProgress ComicID StoryPoint PlayerPosition ActiveUniqueEvents "
                         "ActiveGeneralEvents UnlockedTheatre AlterEgoEventSpawned AlterEgoEvenCompleted StoryBeatSpawned "
                         "IsPlayingAlterEgo IsPlayingStoryBeat TokenCollected WordsWon TimePlayed GeneralEventsPlayed "
                         "TotalEventsPlayed SubStoryEventsSpawned QuestEvent QuestObjects"},
    {"UserSeriesProfile", "HeroID SeriesID LastActCompleted ActiveAct PlayerPosition Acts IsIssueFinished"},
    {"UserIssueProfiles", "profiles"},
    {"CollectableComicBookCover", "ID Name Description Rarity IssueNumber OriginalPrintDate Title VariantName FeaturedHeroes"},
    {"CollectableGroup", "ID Name Collectables GroupType HeroID SpawnDays"},
    {"CollectablesSaveData", "UniqueID CurrentProgress CollectedPieces IsNew"},
    {"CollectablesSaveDataHolder", "LastSpawnDay LastSpawnMonth LastSpawnYear ActiveCollectables Collection"},
    // ---- the player's comics
    {"Comic", "SeriesTitle IssueTitle SeriesID IssueNumber UniqueID HeroID Sequence Opened"},
    {"ComicPanelSequence", "ComicPanels"},
    {"ComicPanel", "StartingWeather TimeOfDay TypeOfPanel AudioClip ComicPanelDialogs ComicPanelDialogCollection "
                   "EnterTransition ExitTransition OverriddenBackgroundId Background Decal ActorAnimationPoseEvents "
                   "Characters Props FacialExpressions UseReadyToCloseTrigger"},
    {"ComicPanelTransition", "CameraTransition TransitionDirection"},
    {"ComicPanelDialog", "SetId RowId Text Type Tail"},
    {"ComicPanelDialogBase", "DialogUniqueId"},
    {"ParticalEffectPanelDialog", "ParticalEffectResoucePath", "ComicPanelDialogBase"},
    {"ConversationSubtitlePanelDialog", "Speaker ConversationText SpeakerCharacterModel", "ComicPanelDialogBase"},
    {"SpeechBubblePanelDialog", "Text TypeOfSpeechPanel", "ComicPanelDialogBase"},
    {"WritersToolBubbleTail", "Position Rotation Length HasMoved"},
    {"BlendShapeSetting", "CharacterBlendShape Value"},
    // ---- other save data
    {"SaveData", "Slot"},
    {"PlayerProfile", "FirstTimePlay IsSeenSandBoxPopup HasSelectedCharacter CurrentSelectedHeroID UnlockedHeroID "
                      "ControlScheme ScoresPerWordGroup UsagePerWord HeroActionProgress LastIssuePlayed LastActPlayed "
                      "LastHeroPlayed LastLocationPlayed NumberOfCompletedAlterEgoEvents UnlockedIssues PlayedIssues "
                      "ActiveEvents EventsPlayedPerIssue EventResolutions StoryPoints PlayerPosition CollectedBonuses "
                      "UnollectedBonuses MacGuffin FirstEventCompleted CurrentIssueComicProgress CollectedTokens "
                      "UnlockedSynonyms MarkedNewSynonyms PlayerLearningLevel FirstTokenCollected OnBoardingState "
                      "OnboardingWordUnlockState ActiveBioReadHeroID hasUserCompletedNASTutorial FreeSynonyms"},
    {"PlayedIssueData", "Issue ActsPlayed MacGuffin"},
    {"HeroActionProgressTracker", "HeroID Action CurrentProgress UnlockedPopUpShown"},
    {"ScheduleDataJson", "data"},
    {"AchievementSaveDataHolder", "Achievements"},
    {"AchievementSaveData", "UniqueID ID CurrentProgress PopupHasBeenShown IsNew"},
    {"OnBoadingUserSaveData", "OnBoadingProgress"},
    {"NewsUserSaveDataModel", "SeenNewsIds"},
    {"ParentsCornerSettings", "EmailAddress PINNumbers PinLocked AllowNotifications GameLength LastSessionAt"},
    {"VelmoQualitySaveData", "QualityLevel DoneInitialBenchMark"},
};

std::string membersOf(const RecordRow& row) {
    auto base = std::ranges::find(records, std::string_view(row.base), &RecordRow::record);
    std::string first = base == std::end(records) ? "" : membersOf(*base) + " ";
    return *row.members ? first + row.members : first.substr(0, first.size() - 1);
}

// Two records are called Action: one for rooms and one for the street. Their first members are different.
bool isIn(const Type& type, const RecordRow& row) {
    std::string first = row.members;
    first = first.substr(0, first.find(' '));
    bool beginsAlike = *row.base || first.empty() || type.rows.empty() || type.rows[0].role != Row::Member || first == type.rows[0].name;
    return type.name == row.record && beginsAlike;
}

// Returns a type without derived types: this one, or else one that is derived from it, directly or indirectly.
const Type& firstDerivedType(const Type& type) {
    for (auto& row : type.rows) if (row.role == Row::Derived) return firstDerivedType(row.type());
    return type;
}

// Gives each member a value that differs from its default. Stops at a certain depth, because some records can contain themselves.
void fill(const Type& type, void* value, int depth = 0) {
    if (type.makeNonNull) type.makeNonNull(value);
    switch (type.kind) {
    case Type::Bool: *static_cast<bool*>(value) ^= true; break;
    case Type::Int: case Type::Long: case Type::Float: case Type::Double: readScalar(type, value, "7"); break;
    case Type::String: readScalar(type, value, "a word"); break;
    case Type::Enum: readScalar(type, value, std::string(type.names.back().name).c_str()); break;
    case Type::Record:
        for (auto& row : type.rows) {
            if (row.role == Row::Base) fill(row.type(), row.function(value, nullptr), depth);
            if (row.role == Row::Member) fill(row.type(), static_cast<char*>(value) + row.offset, depth + 1);
        }
        break;
    case Type::List: if (depth < 9) fill(type.item(), type.add(value, nullptr), depth + 1); break;
    case Type::Map: {
        auto* key = type.key().make();
        fill(type.key(), key);
        if (auto* item = type.add(value, key)) fill(type.item(), item, depth + 1);
        type.key().destroy(key);
        break;
    }
    case Type::Maybe: {
        auto& actual = firstDerivedType(type.item());
        auto* object = actual.make();
        fill(actual, object, depth + 1);
        type.fill(value, toBase(actual, object, type.item()));
        break;
    }
    case Type::Reference: case Type::Event: break;
    }
}

TEST(WholeRecords, AllMembersAreWrittenAndReadBackUnchanged) {
    for (auto& row : records) {
        auto found = std::ranges::find_if(allTypes(), [&](auto* type) { return isIn(*type, row); });
        if (found == allTypes().end()) {
            ADD_FAILURE() << "there is no DESCRIBE for " << row.record;
            continue;
        }
        auto& type = **found;
        if (!type.make) continue;                              // an abstract base class
        auto make = [&] { return std::unique_ptr<void, void (*)(void*)>(type.make(), type.destroy); };
        auto record = make(), again = make();
        fill(type, record.get());
        auto text = toXml(type, record.get());

        pugi::xml_document file;
        file.load_string(text.c_str());
        std::string members;
        for (auto member : file.document_element()) members += (members.empty() ? "" : " ") + std::string(member.name());
        EXPECT_EQ(members, membersOf(row)) << row.record;

        auto read = text;
        EXPECT_NO_THROW(fromXml(type, again.get(), read, Written::ByHand)) << row.record << "\n" << text;
        EXPECT_EQ(toXml(type, again.get()), text) << row.record;
    }
}

// Returns the names of the records that the game reads from save files. The sources mention them as SaveFile<NAME>, or as the argument of
// ReadFileFromXML.
std::set<std::string> namesOfSavedRecords() {
    std::set<std::string> names;
    for (auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/game")) {
        if (!entry.is_regular_file()) continue;
        auto source = readFile(entry.path());
        for (std::string_view use : {"SaveFile<", "Serialization::ReadFileFromXML<", "SerializationPersistent::ReadFileFromXML<"})
            for (auto at = source.find(use); at != source.npos; at = source.find(use, at + 1)) {
                auto start = at + use.size();
                auto name = source.substr(start, source.find_first_of(",>", start) - start);
                names.insert(name.substr(name.rfind(':') + 1));            // without namespaces
            }
    }
    return names;
}

// Adds this type to `found` if it is a record, and all records that it can contain.
void addRecords(const Type& type, std::set<const Type*>& found) {
    if (type.kind == Type::Record && !found.insert(&type).second) return;
    for (auto& row : type.rows) if (row.role != Row::Operation) addRecords(row.type(), found);
    if (type.key) addRecords(type.key(), found);
    if (type.item) addRecords(type.item(), found);
}

std::string rowFor(const Type& type) {
    std::string members, base;
    for (auto& row : type.rows) {
        if (row.role == Row::Member) members += (members.empty() ? "" : " ") + std::string(row.name);
        if (row.role == Row::Base) base = ", \"" + row.type().name + "\"";
    }
    return "{\"" + type.name + "\", \"" + members + "\"" + base + "},";
}

TEST(WholeRecords, ListContainsAllRecordsOfSaveFiles) {
    std::set<const Type*> saved;
    for (auto& name : namesOfSavedRecords()) {
        auto root = std::ranges::find_if(allTypes(), [&](auto* type) { return type->name == name; });
        if (root == allTypes().end()) ADD_FAILURE() << "there is no DESCRIBE for " << name;
        else addRecords(**root, saved);
    }
    EXPECT_FALSE(saved.empty());
    for (auto* type : saved) {
        bool isListed = std::ranges::any_of(records, [&](auto& row) { return isIn(*type, row); });
        bool hasMembers = std::ranges::any_of(type->rows, [](auto& row) { return row.role == Row::Member; });
        bool isEmptyBase = !type->make && !hasMembers, isWrittenAsText = type->parse;          // neither kind needs a row
        EXPECT_TRUE(isListed || isEmptyBase || isWrittenAsText) << "Add this row to `records`:\n    " << rowFor(*type);
    }
}

}
}
