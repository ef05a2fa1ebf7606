#include "engine/core/Log.h"
#include "engine/sound/Clip.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/EventDialogue.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "tests/TestGame.h"
#include <set>

namespace Tarnwick::NAS {
namespace {

using Store = NASObjectDataHandler;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::Not;

TEST(Words, EachWordHasOneCoreWordAndEachAdverbSuitsAVerb) {
    TestGame game("05_GlobalManagers");
    EXPECT_GE(Store::GetActions().size(), 60u);
    std::set<std::string> listed;
    auto check = [&](auto& words, auto id, SynonymType type) {
        for (auto& word : words) {
            EXPECT_EQ(word->Synonyms.front().SynonymID, (*word).*id);              // the core word, which is the easiest one, comes first
            EXPECT_TRUE(Store::GetAdverbCategoryByID(word->Category));
            for (auto& each : word->Synonyms) {
                EXPECT_TRUE(listed.insert(each.SynonymID).second) << each.SynonymID.str() << " has two core words";
                auto synonym = Store::GetSynonymByID(each.SynonymID);
                ASSERT_TRUE(synonym) << each.SynonymID.str();
                EXPECT_EQ(synonym->Type, type);
                std::string whole;
                for (auto& part : synonym->GetParticles()) whole += part;
                EXPECT_EQ(whole, synonym->SynonymID);
            }
        }
    };
    check(Store::GetActions(), &Tarnwick::NAS::Action::ID, SynonymType::Verb);
    check(Store::GetAdverbs(), &Adverb::AdverbID, SynonymType::Adverb);
    EXPECT_EQ(listed.size(), Store::GetSynonyms().size());
    for (auto& verb : Store::GetActions()) for (auto& adverb : verb->Adverbs) EXPECT_TRUE(Store::GetAdverbByID(adverb)) << adverb.str();
    for (auto& adverb : Store::GetAdverbs()) {
        auto takesIt = [&](auto& verb) { return std::ranges::count(verb->Adverbs, adverb->AdverbID) > 0; };
        EXPECT_TRUE(std::ranges::any_of(Store::GetActions(), takesIt))
            << "No verb can be used with " << adverb->AdverbID.str() << ", but players pay a coin for its synonyms";
    }
    auto& things = Store::LoadGenericObjects();
    for (auto& verb : Store::GetActions()) {
        auto takesIt = [&](auto& thing) {
            return std::ranges::any_of(thing->States, [&](auto& state) { return state.ActionExists(verb->ID); });
        };
        EXPECT_TRUE(verb->IsDialogue || std::ranges::any_of(things, takesIt))
            << "No thing in a room has " << verb->ID.str() << " in its 'by' or 'also', so the word game can't show this verb";
    }
}

// In the parents' corner, adults choose other colours for a colour-blind child.
TEST(Words, ColoursOfVerbsAndAdverbsSuitTheChild) {
    TestGame game("05_GlobalManagers");
    auto colours = [] {
        auto& group = LearningManager::Get()->ColourBlindHandler().GetNASSentenceColourGroup();
        return std::pair(group.Verb, group.Adverb);
    };
    auto usual = colours();
    for (auto type : {ColourBlindType::Deuteranopia, ColourBlindType::Tritanopia, ColourBlindType::Achromatopsia}) {
        preferences().set(ColourBlindSetting, int(type));
        EXPECT_FALSE(colours() == usual) << nameOf(type);
    }
}

// Sound files are called "NAS SFX/SFX_MEND" or, for a hero and a result, "SFX_QUARRIX_MEND_SUCCESS". They are heard in the panel of a
// sentence, or in the next one, which shows the result.
TEST(Words, EachVerbHasASoundAndEachSoundIsUsed) {
    TestGame game("03_Audio", "05_GlobalManagers");
    game.run(0.1f);
    std::set<std::string> named;
    for (auto& verb : Store::GetActions()) {
        auto name = [&](const std::string& hero, bool success, bool fail) {
            return GameAudio()->GetNASSFXPath(verb->ID.str(), "", hero, success, fail);
        };
        EXPECT_TRUE(Clip::load(name("", false, false).back())) << "resources/NAS SFX/Verbs.txt has no sound for " << verb->ID.str();
        auto add = [&](const std::string& hero, bool success, bool fail) {
            for (auto& path : name(hero, success, fail)) named.insert(path);
        };
        for (bool success : {false, true}) add("", success, !success);
        add("", false, false);
        for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes())
            for (auto& own : hero->HeroActions)
                if (own.Action == verb->ID) add(hero->UniqueID.str(), verb->TargetType == TargetType::Self, false);
    }
    for (auto& file : std::filesystem::directory_iterator(BUILD_FOLDER "/resources/NAS SFX"))
        EXPECT_TRUE(named.contains("NAS SFX/" + file.path().stem().string())) << file.path().stem() << " is never used";
}

struct Vocabulary : ::testing::Test {
    TestGame game{"05_GlobalManagers"};
    Ref<LearningManager> learning = LearningManager::Get();
    PlayerProfile& Profile() { return UserSaveDataManager::Get()->ActiveProfile(); }
};

TEST_F(Vocabulary, UnlockedWordIsSavedAtOnceAndOffered) {
    EXPECT_THAT(learning->GetUnlockedSynonymsForWord("Grab", SynonymType::Verb), ElementsAre("Grab", "Catch"));
    EXPECT_TRUE(learning->GetUnlockedSynonymsForWord("Grab", SynonymType::Verb).empty());  // the call above has already returned both words
    auto category = Store::GetAdverbCatagoryIDs().back();
    EXPECT_THAT(learning->GetLockedSynonymsInCategories({category}), Contains("Seize"));

    learning->UnlockSynonym("Seize", "Grab");
    learning->UnlockSynonym("Seize", "Grab");
    UserSaveDataManager::Get()->Initialize();                  // loads the saved file, as the game does when it starts
    EXPECT_THAT(Profile().UnlockedSynonyms, ElementsAre("Seize"));
    EXPECT_TRUE(learning->IsSynonymNew("Seize"));
    EXPECT_THAT(learning->GetLockedSynonymsInCategories({category}), Not(Contains("Seize")));
    learning->ResetActiveSynonyms();
    EXPECT_THAT(learning->GetUnlockedSynonymsForWord("Grab", SynonymType::Verb), ElementsAre("Grab", "Catch", "Seize"));
    learning->ChooseSynonym("Seize");
    EXPECT_FALSE(learning->IsSynonymNew("Seize"));
}

TEST_F(Vocabulary, PlayerKeepsAFreeWordThatIsSoldToNewPlayers) {
    auto locked = [&] { return learning->GetLockedSynonymsInCategories({Store::GetAdverbCatagoryIDs().back()}); };
    game.frames(1);
    EXPECT_THAT(Profile().FreeSynonyms, Contains("Catch"));
    EXPECT_THAT(locked(), Contains("Nab"));
    Profile().FreeSynonyms.push_back("Nab");                   // as if an earlier version had saved it
    EXPECT_THAT(locked(), Not(Contains("Nab")));
    EXPECT_THAT(learning->GetUnlockedSynonymsForWord("Grab", SynonymType::Verb), ElementsAre("Grab", "Catch", "Nab"));
}

// Example: "Undo the parcel" is right, but "Undo the book" is wrong English.
TEST_F(Vocabulary, WordIsOfferedOnlyForThingsThatItSuits) {
    auto offeredFor = [&](std::string_view thing) {
        learning->ResetActiveSynonyms();
        return learning->GetUnlockedSynonymsForWord("Open", SynonymType::Verb, thing);
    };
    EXPECT_THAT(offeredFor("parcel"), ElementsAre("Open", "Undo"));
    EXPECT_THAT(offeredFor("book"), ElementsAre("Open"));
}

TEST_F(Vocabulary, AWordIsLearnedByFourRightAnswersAfterAMistake) {
    learning->LearningWordIncorrect("Grab");
    for (int right : {1, 2, 3, 4, 4}) {
        learning->LearningWordCorrect("Grab");
        EXPECT_EQ(preferences().number("Grab_Learned"), right);
    }
    learning->LearningWordCorrect("Catch");
    learning->LearningWordIncorrect("Catch");
    EXPECT_EQ(preferences().number("Catch_Known"), 1);
    EXPECT_FALSE(preferences().has("Catch_Learned"));
}

TEST_F(Vocabulary, HeroActionIsUnlockedByProgress) {
    game.write("WritersTool/ActorLibrary.xml", R"(<ActorLibrary xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance"><Actors><item>
        <key><QuenorWritersToolTag>Hero</QuenorWritersToolTag></key><value><ArrayOfActor><Actor xsi:type="Hero"><UniqueID>zim</UniqueID><Name>Zim</Name><HeroActions>
        <HeroAction><Name>Zip</Name><Action>Jump</Action></HeroAction>
        <HeroAction><Name>Zap</Name><Action>Throw</Action><UseUnlockThreshold>true</UseUnlockThreshold><UnlockThreshold>5</UnlockThreshold></HeroAction>
        </HeroActions></Actor></ArrayOfActor></value></item></Actors></ActorLibrary>)");
    EXPECT_TRUE(learning->HasUnlockedHeroAction("zim", "Jump"));
    EXPECT_FALSE(learning->HasUnlockedHeroAction("zim", "Throw"));
    for (int sum : {3, 6, 6}) {                                // after the action is unlocked, the progress stops
        learning->UpdateHeroActionProgress("zim", 3);
        EXPECT_EQ(learning->GetHeroActionUnlockProgress("zim"), sum);
        EXPECT_EQ(learning->HasUnlockedHeroAction("zim", "Throw"), sum >= 5);
    }
    EXPECT_EQ(learning->GetHeroActionUnlockThreshold("zim"), 5);
    EXPECT_EQ(learning->GetHeroActionUnlockThreshold("nobody"), 0);
}

// The words after a thing's name must suit singular and plural: "The judges was polite" is wrong.
TEST(Words, AnswersSuitSingularAndPluralNames) {
    TestGame game;
    auto isForOneOnly = [](const std::string& said, std::size_t name) {        // true for "was" and "squeaks", but not for "dress"
        auto end = said.find_first_of(" .!?", name + 2);
        auto next = said.substr(name + 2, end - name - 2);
        return next.ends_with("s") && !next.ends_with("ss");
    };
    int count = 0;
    for (auto& verb : NASObjectDataHandler::LoadDefaultActionDialogue())
        for (auto* lines : {&verb->SuccessDialogueStrings, &verb->FailDialogueStrings, &verb->VainDialogueStrings})
            for (auto& line : *lines) for (auto& said : line.RandomDialogueStrings) {
                    for (auto name = said.str().find("} "); name != std::string::npos; name = said.str().find("} ", name + 1))
                        EXPECT_FALSE(isForOneOnly(said.str(), name))
                            << said.str() << "\nThe name can be plural. Write \"smiled\", not \"smiles\", in DefaultDialogue/Lines.xml";
                    ++count;
            }
    EXPECT_GT(count, 400);
}

TEST(SentenceStore, RandomThingsAreChosenByTheirTags) {
    TestGame game;
    game.write("SerialisedData/UniqueObjects/Rooms.xml", R"(<Things><UniqueObject ID="bun" Tags="soft, food"/><UniqueObject ID="bed" Tags="soft"/><UniqueObject ID="pie" Tags="food"/></Things>)");
    Store::LoadUniqueObjects();
    EXPECT_EQ(Store::GetRandomUniqueObject({"soft"}, {"bun"})->ID, "bed");
    EXPECT_EQ(Store::GetRandomUniqueObject({"soft"}, {"bun", "bed"})->ID, "bed");      // both soft things are excluded, but one must remain
    EXPECT_EQ(Store::GetRandomUniqueObject({"soft", "food"}, {"bun"})->ID, "bun");
    EXPECT_FALSE(Store::GetRandomUniqueObject({"loud"}, {}));
    EXPECT_EQ(Store::GetUniqueObjectsWithTags({}).size(), 3u);
}

}
}
