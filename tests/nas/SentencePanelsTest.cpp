// Every sentence that the rooms allow must have comic panels that fit it.
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterActiveCommicPanelDialogHandler.h"
#include "game/VelmoTheater/Rig.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/controller/EventRoom.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/mode/NASPanelBuilder.h"
#include "game/ui/Fidget.h"
#include "engine/core/Letters.h"
#include "tests/VelmoTheater/ContactPrint.h"
#include "tests/VelmoTheater/PanelFaults.h"
#include "engine/resources/Resources.h"
#include "tests/TestGame.h"
#include <cstdlib>

namespace Tarnwick::NAS {
namespace {

using Store = NASObjectDataHandler;

struct SentencePanels : testing::Test {
    TestScreen world;
    std::vector<ActionPanelVariables> sentences;       // three panels for each sentence: the attempt, its success and its failure
    SentencePanels() {
        useResources(world);
        Store::LoadActions();
        Store::LoadGenericObjects();
        Store::LoadUniqueObjects();
        Store::LoadSynonyms();
        for (auto& object : Store::GetGenericObjects())
            for (auto& action : object->States.front().StateActions) Add(*object, *Store::GetActionByID(action.Action));
    }

    void Add(const GenericObject& object, const Tarnwick::NAS::Action& verb) {
        ActionPanelVariables panel;
        panel.Action = panel.ActionSynonym = verb.ID;
        panel.Characters = {"tovira_Theatre_Rig"};
        if (object.IsCharacter) {
            panel.Characters.push_back(EventRoom::RigIn(object.ID, object.States.front().StateID));
        } else {
            panel.UsedObjects = {object.ID};
            panel.ObjectStates = {object.States.front().StateID};
        }
        ActionPanelDialogue line;
        line.RandomDialogueStrings = {"I'll thoughtfully " + lowerCase(verb.Synonyms.back().SynonymID) + " the trombone."};
        panel.Dialogue = {line};
        sentences.push_back(panel);
        panel.Success = true;
        sentences.push_back(panel);
        panel.Success = false;
        panel.Fail = true;
        sentences.push_back(panel);
    }
};

TEST_F(SentencePanels, ExistWithAllPicturesForEverySentence) {
    for (auto& sentence : sentences) {
        auto panel = NASPanelBuilder::BuildPanel(sentence);
        auto what = sentence.Action + (sentence.UsedObjects.empty() ? " " + sentence.Characters[1] : " " + sentence.UsedObjects[0]);
        EXPECT_NE(panel.TypeOfPanel, NASPanelBuilder::BLANK_PANEL_ID) << what;
        for (auto& rig : panel.Characters)
            EXPECT_TRUE(hasResource("VelmoTheater/Characters/" + rig.str(), ".xml")) << what << ": " << rig.str();
        for (auto& prop : panel.Props) EXPECT_TRUE(hasResource("VelmoTheater/Props/" + prop.str(), ".xml")) << what << ": " << prop.str();
    }
}

TEST_F(SentencePanels, HeroActionsWithoutAComicOfTheirOwnUseTheDefaultOne) {
    auto sentence = sentences.front();
    auto usual = NASPanelBuilder::BuildPanel(sentence).TypeOfPanel;
    sentence.Hero = "tovira";
    EXPECT_EQ(NASPanelBuilder::BuildPanel(sentence).TypeOfPanel, usual);
}

// Checks a random sample, with different heroes and in both reading fonts. TARNWICK_PANELS=all checks every sentence.
TEST_F(SentencePanels, ShowTheSpeakerAndTheThingUncoveredAndWithinThePicture) {
    std::string wanted = std::getenv("TARNWICK_PANELS") ? std::getenv("TARNWICK_PANELS") : "";
    if (wanted != "all") {
        Chance chance(7);
        chance.shuffle(sentences);
        sentences.resize(250);
    }
    int picture = 0;
    for (auto& sentence : sentences) {
        auto hero = nameOf(QuenorHeroID(++picture % int(QuenorHeroID::vantor)));
        setReadingFont(picture % 2 ? "OpenDyslexic" : "Andika");
        sentence.Characters[0] = rigOf(std::string(hero));
        // Without spoken lines, which would hide the things' own speech bubbles.
        if (sentence.Success || sentence.Fail) sentence.Dialogue = {};
        auto panel = NASPanelBuilder::BuildPanel(sentence);
        auto stage = showAtRest(world, panel, unsigned(picture));
        for (auto& fidget : stage->object().findAllBelow<Fidget>()) fidget->hops = 0; // a hopping figure may leave the picture for a moment
        world.frames(1);
        for (auto& fault : faultsOf(*stage))
            ADD_FAILURE() << panel.TypeOfPanel.str() << ", " << picture << ", " << hero << ", " << sentence.Action.str() << ": " << fault;
        stage->object().destroyNow();
    }
}

// The hero sings to Pim, who is small: the song must not hide his face.
TEST_F(SentencePanels, ThingDoesNotHideTheFaceOfThePersonWhoGetsIt) {
    struct Case { const char *verb, *thing, *state; };
    for (auto [verb, thing, state] : {Case{"Sing", "SONG", "HandInHandle"}, {"Invite", "PIGEON", "Default"}, {"Pour", "PAINT", "Default"},
             {"Pull", "RIBBON", "SnailRace"}, {"Guide", "SNOW_GUEST", "Default"}})
        for (std::string result : {"", "Success", "Fail"})
            for (int view = 1; view <= 3; ++view) {
                ActionPanelVariables sentence;
                sentence.Action = sentence.ActionSynonym = verb;
                sentence.Characters = {"kestro_Theatre_Rig", "pim_Theatre_Rig"};
                sentence.UsedObjects = {thing};
                sentence.ObjectStates = {state};
                sentence.Success = result == "Success";
                sentence.Fail = result == "Fail";
                auto built = NASPanelBuilder::BuildPanel(sentence);
                auto panel = showAtRest(world, built, unsigned(view));
                EXPECT_THAT(faultsOf(*panel), testing::IsEmpty()) << verb << " " << thing << " " << result << ", view " << view;
                panel->object().destroyNow();
            }
}

// Saves pictures that contain many small panels each: sentences-1.png and so on. The panels are a random selection; with
// TARNWICK_PANELS=fail, a selection of failures; with TARNWICK_PANELS=all, all panels.
TEST_F(SentencePanels, ContactPrintsWithManySmallPicturesAreSavedWithoutErrors) {
    const std::string wanted = std::getenv("TARNWICK_PANELS") ? std::getenv("TARNWICK_PANELS") : "";
    const bool isAll = wanted == "all";
    if (wanted == "fail") std::erase_if(sentences, [](auto& sentence) { return !sentence.Fail; });
    Chance chance(5);
    if (!isAll) chance.shuffle(sentences);
    if (!isAll) sentences.resize(ContactPrint::perSheet);
    ContactPrint prints(world, "sentences");
    for (std::size_t i = 0; i < sentences.size(); ++i) {
        auto stage = TheaterActiveComicPanel::Load(NASPanelBuilder::BuildPanel(sentences[i]), nullptr, false, unsigned(i) + 1);
        stage->ShowPanel(true);
        stage->GetDialogHandler().ShowAllDialogue();
        world.frames(90);
        prints.Add(*stage);
        stage->object().destroyNow();
    }
    EXPECT_THAT(world.errors(), testing::IsEmpty());
}

}
}
