#include "game/nas/ui/NASSimpleUI.h"
#include "game/nas/ui/NASSentenceUI.h"
#include "game/nas/ui/NASGrammarManager.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASCameraControl.h"
#include "game/nas/room/RoomThing.h"
#include "game/kernel/Manager.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"

namespace {

using namespace Tarnwick::NAS;

struct SentenceScreen : testing::Test {
    TestGame game{"03_Audio", "12_UI", "05_GlobalManagers"};
    SentenceScreen() {
        game.openWindow(1920, 1080);
        VelmoUIManager::Get()->OpenUIView(ViewID::NASEventView);
    }
};

TEST_F(SentenceScreen, Look) {
    game.write("Room.xml", "<object><object name='Sun'><Light hour='13' shadowReach='12'/></object><object name='Camera' position='0 2.2 -9.2' rotation='9.7 0 0'><Camera fieldOfView='30' nearest='0.5' farthest='200'/><NASCameraControl/></object></object>");
    instantiate(loadTemplate("Room"));
    auto room = instantiate(loadTemplate("Events/ShoeThief"));
    auto hud = NASSimpleUI::Get();
    hud->ShowView();
    hud->SetObjectiveText("Get Pim's shoe back!");
    hud->SetTurns(6, 6);
    for (auto& thing : room->findAllBelow<RoomThing>()) hud->SpawnObjectMarker(&thing->object(), {}, thing->id, thing->name, false, true);
    game.run(1);
    game.picture("nas-1");
    hud->ResetButtons();
    hud->SentenceLine()->SetCurrentFocus(NASWordType::Verb);
    hud->SentenceLine()->SetWord("shoe", NASWordType::Noun_Object);
    hud->SentenceLine()->StartNewSentence();
    auto words = LearningManager::Get();
    words->ResetActiveSynonyms();
    for (auto* verb : {"Throw", "Give", "Grab", "Examine"}) for (auto& w : words->GetUnlockedSynonymsForWord(verb, SynonymType::Verb)) hud->SpawnSynonymButton(w, verb, w, SynonymType::Verb, true, "", 0);
    hud->SpawnSynonymButton("", "Lift", "", SynonymType::Verb, false, "Strength", 3);
    hud->ShowActionUI();
    game.run(3);
    game.picture("nas-2");
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

}
