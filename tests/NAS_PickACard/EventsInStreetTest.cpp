// Tests encounters in the street: every event of the table can be set up there, and a whole run can be walked and played.
#include "engine/screen/Camera.h"
#include "engine/screen/Screen.h"
#include "engine/space/Cutout.h"
#include "game/NAS_PickACard/View/World/VARORACollectibleManager.h"
#include "game/NAS_PickACard/View/World/VARORAEvent.h"
#include "game/NAS_PickACard/View/World/VARORAEventTarget.h"
#include "game/NAS_PickACard/View/World/VARORAPlayerManager.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/world/ambience/CharacterDamageEffectController.h"
#include "game/world/camera/CameraShot.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/NAS_PickACard/PlayedRuns.h"

namespace Tarnwick::NASPickACard::GamePlay {

using PlayerController::VelmoPlayerController;

struct EventsInStreet : PlayedRuns {
    std::vector<std::string> Complaints() {
        std::vector<std::string> all = game.errors();
        // Errors about the missing VelmoUIManager are expected, because this test has no UI views.
        std::erase_if(all, [](auto& line) { return line.find("VelmoUIManager") != std::string::npos; });
        for (auto& line : game.log) if (line.find("no drawing") != std::string::npos) all.push_back(line);
        return all;
    }
    Ref<VelmoPlayerController> StartRun(
        const std::string& id, const std::string& street = "01_GeneralRun", RunType type = RunType::General) {
        auto run = Controller::PickACardDesignerDataManager::Get()->RunCollection.GetRun(type, id);
        GlobalData::Get()->ActiveRun = run;
        runs.SetUpRun(run->GetRunType(), id, QuenorHeroID::tovira, "deck_tovira");
        game.load(street);
        game.load("11_PlaySetMain");
        return VelmoPlayerController::Get();
    }
    bool WaitFor(VARORAManagerStates state, double seconds) {
        for (double t = 0; t < seconds && !Is(state); t += 1 / 60.) game.frames(1);
        return Is(state);
    }
};

TEST_F(EventsInStreet, EveryEventShowsTheTargetsOfItsRecord) {
    auto street = game.add("<object name='Street'/>");
    for (auto& [id, design] : Controller::PickACardDesignerDataManager::Get()->EventCollection.NASEvents) {
        auto event = PacEventUtils::GetEventPrefab(id);
        ASSERT_TRUE(event) << id;
        street->setActive(false);
        auto placed = instantiate(event, street);
        placed->findBelow<IEventInStreet>(Find::All)->SetEventId(id);
        street->setActive(true);
        auto targets = placed->findAllBelow<VARORAEventTarget>();
        ASSERT_EQ(targets.size(), design->TargetIds.size()) << id;
        float previousX = -2;                  // targets stand to the right of the hero, side by side, and within the picture
        for (std::size_t i = 0; i < targets.size(); ++i) {
            EXPECT_EQ(targets[i]->TargetId_, design->TargetIds[i].TargetId);
            EXPECT_EQ(targets[i]->TargetIndex(), int(i));
            float x = targets[i]->transform().worldPosition().x;
            EXPECT_GT(x, previousX + 0.5f) << id;
            EXPECT_LT(x, 4.5f) << id;
            previousX = x;
        }
        placed->destroyNow();
    }
    EXPECT_THAT(Complaints(), testing::IsEmpty());
}

TEST_F(EventsInStreet, RunCanBePlayedFromTheFirstToTheLastEncounter) {
    table->celebrates = true;
    auto hero = StartRun("Run_IntroRun1");
    auto events = game.findAll<VARORAEvent>();
    ASSERT_EQ(events.size(), 3u);
    game.run(0.2);
    for (std::size_t i = 0; i < events.size(); ++i) {
        auto place = events[i]->transform().worldPosition();
        hero->SetTarget(place + Vector3(6, 0, 0), {});         // a place behind the event: the event must stop the hero
        ASSERT_TRUE(WaitFor(VARORAManagerStates::UpdateEvent, 30)) << i;
        EXPECT_LT((hero->GetPosition() - events[i]->DefaultStandPoint_->transform.worldPosition()).length(), 0.3f);
        EXPECT_FALSE(hero->IsControlsEnabled());
        EXPECT_EQ(runs.ComicPlace, i == 1 ? "Crossroads" : "Street") << "comics must show the place of the event";
        game.run(2);
        auto shots = game.findAll<CameraShot>();
        ASSERT_EQ(shots.size(), 1u);                           // the camera shots of the other events are disabled
        game.run(3);
        auto eye = screen().mainCamera();
        auto view = eye->toClip();
        game.frames(1);
        EXPECT_THAT(eye->toClip().m, testing::ElementsAreArray(view.m))
            << "the camera must not move, otherwise the whole picture is drawn in each frame";
        for (int frames = 0; frames < 20000 && !Is(VARORAManagerStates::Inactive); ++frames) {
            if (Is(VARORAManagerStates::EventFailed)) { table->retry(); game.run(1); }
            if (Is(VARORAManagerStates::UpdateEvent)) { ChooseCards(); table->onPlay(); }
            if (Is(VARORAManagerStates::EventSuccess)) {
                EXPECT_TRUE(game.findAll<CameraShot>().empty()) << "the camera must move back while the popup covers the street";
                table->success();
            }
            game.frames(1);
        }
        ASSERT_TRUE(Is(VARORAManagerStates::Inactive)) << i;
        EXPECT_TRUE(game.findAll<CameraShot>().empty());       // the street's usual camera is active again
        EXPECT_EQ(hero->IsControlsEnabled(), i + 1 < events.size()); // after the last event, a popup is open, and the hero can't move
    }
    EXPECT_EQ(runs.EventsFinished, 3);
    EXPECT_THAT(Complaints(), testing::IsEmpty());
}

struct CollectableListener : Component, ICollectableFound {
    std::vector<std::string> shown;
    void ShowFoundCollectable(const std::string& id) override { shown.push_back(id); }
    DESCRIBED(CollectableListener);
};
DESCRIBE(CollectableListener)

TEST_F(EventsInStreet, ComicPieceIsPickedUpOnceAndSaved) {
    auto found = game.add("<object><CollectableListener/></object>")->get<CollectableListener>();
    auto& progress = PickACardPlayerSaveDataManager::Get()->ActiveData.PlayerCollectableController;
    progress.RunsWithoutCollectable = 4;       // after four runs without a comic piece, the next run certainly has some
    runs.DesignerData_.CollectableSpawnChance = 0;
    auto hero = StartRun("Run_IntroRun1");
    game.run(0.1);
    auto pieces = game.findAll<VARORACollectible>();
    ASSERT_FALSE(pieces.empty());
    EXPECT_EQ(progress.RunsWithoutCollectable, 0);
    hero->Teleport(pieces[0]->transform().worldPosition());
    game.run(0.2);
    ASSERT_EQ(found->shown.size(), 1u);
    EXPECT_EQ(game.findAll<VARORACollectible>().size(), pieces.size() - 1);
    PickACardPlayerSaveDataManager::Get()->LoadSaveData();
    EXPECT_EQ(progress.GetCollectableInfo(found->shown[0])->CollectedPieces, 1);
}

// Most runs end at the third encounter, so players would never reach calls for help or comic pieces behind it.
TEST_F(EventsInStreet, CallsForHelpAndComicPiecesComeBeforeTheLastEncounter) {
    std::set<std::string> streets;
    for (auto& run : Controller::PickACardDesignerDataManager::Get()->RunCollection.GetAllRuns()) {
        std::string street = run->TilesetTemplateId;
        if (run->EventIds.size() != 3 || !streets.insert(street).second) continue;
        runs.SetUpRun(run->GetRunType(), run->RunUniqueId, QuenorHeroID::tovira, "deck_tovira");
        game.load(street);
        auto xOf = [](const Component& component) { return component.transform().worldPosition().x; };
        float previousX = scenes().find("SpawnPoints")->child(0).transform.worldPosition().x;
        int number = 0;
        for (auto& event : game.findAll<VARORAEvent>()) {
            ++number;
            EXPECT_TRUE(std::ranges::any_of(game.findAll<NASPreEventTrigger>(), [&](auto& call) {
                return call->EventNumber_ == number && xOf(*call) > previousX && xOf(*call) < xOf(*event);
            })) << street << ": there is no place for a call before encounter " << number;
            previousX = xOf(*event);
        }
        for (auto& piece : VARORACollectibleManager::Get()->object().findAllBelow<VARORACollectible>(Find::All))
            EXPECT_LT(xOf(*piece), previousX) << street;
        scenes().unload(street);
        game.run(0.1);
    }
    EXPECT_GE(streets.size(), 10u);
}

TEST_F(EventsInStreet, NoComicPieceLiesBehindTheLastEncounter) {
    runs.DesignerData_.CollectableSpawnChance = 100;
    StartRun("Emergency_Ducks", "20_RooftopRun", RunType::Emergency);          // this run ends at its first encounter
    game.run(0.1);
    auto pieces = game.findAll<VARORACollectible>();
    EXPECT_FALSE(pieces.empty());
    float end = game.scenes.find("EventPlace1")->transform.worldPosition().x;
    for (auto& piece : pieces) EXPECT_LT(piece->transform().worldPosition().x, end);
}

struct AsideListener : Component, INarrativePopUpView {
    std::vector<std::string> heard;
    void Show(const NarrativeDialogData& dialog, const NarratorOptions& options) override {
        if (options.isAside) heard.push_back(dialog.UniqueId);
        options.onHide();
    }
    DESCRIBED(AsideListener);
};
DESCRIBE(AsideListener)

TEST_F(EventsInStreet, EachCallForHelpIsHeardOnlyOnce) {
    auto listener = game.add("<object><AsideListener/></object>")->get<AsideListener>();
    auto& events = Controller::PickACardDesignerDataManager::Get()->EventCollection.NASEvents;
    auto balloon = std::make_shared<NASPickACardEvent>(*events["Event_Balloon"]);
    balloon->PreIntroDialogs.push_back(NarrativeDialogData("Another", "pim", "Pim", {"It went that way."}));
    events["Event_Balloon"] = balloon;
    auto hero = StartRun("Run_IntroRun1");
    for (int times : {1, 2})
        for (auto& before : game.findAll<NASPreEventTrigger>()) {
            hero->Teleport(before->transform().worldPosition());
            game.run(0.1);
            EXPECT_TRUE(Is(VARORAManagerStates::Inactive)) << times;
        }
    EXPECT_THAT(listener->heard, testing::ElementsAre("Event_Balloon_Before", "Another"));
}

TEST_F(EventsInStreet, HeroAndFriendSwapPlacesWhenTheFriendPlays) {
    StartRun("Run_IntroRun1");
    auto hero = game.findAll<VARORAPlayerManager>().at(0);
    auto waiting = instantiate(loadTemplate("Prefabs/Street/Person"));
    waiting->add<VARORAEventSecondaryHero>()->HeroId_ = QuenorHeroID::belvane;
    auto figure = waiting->findBelow<Puppet>();
    figure->figure = "belvane";
    for (auto [who, waits] : {std::pair{QuenorHeroID::tovira, "belvane"}, {QuenorHeroID::belvane, "tovira"},
             {QuenorHeroID::belvane, "tovira"}, {QuenorHeroID::tovira, "belvane"}}) { // Belvane is chosen twice: this must change nothing
        hero->ShowHero(who);
        EXPECT_EQ(figure->figure, waits);
    }
}

TEST_F(EventsInStreet, TargetLooksDifferentWhenItIsHurtDazzledOrDefeated) {
    auto target = instantiate(loadTemplate("Prefabs/Street/EventTarget"))->get<VARORAEventTarget>();
    auto find = [&](const char* path) { return target->object().find(path); };
    game.frames(1);
    auto ink = find("Body/Figure")->get<Puppet>()->ink;
    EXPECT_TRUE(target->EnableDamageEffect(true));
    game.run(0.3);
    EXPECT_NE(find("Body/Figure")->get<Puppet>()->ink, ink);
    EXPECT_TRUE(find("Body/Damage/Word")->isActive());
    EXPECT_TRUE(target->EnableDamageEffect(false));
    game.run(0.3);
    EXPECT_EQ(find("Body/Figure")->get<Puppet>()->ink, ink);
    target->SetTargetDazzeled(true);
    EXPECT_TRUE(find("Dazzled")->isActive());
    target->SetTargetDefeted();
    EXPECT_FALSE(find("Body")->isActive());
    target->ResetTarget();
    EXPECT_TRUE(find("Body")->isActive());
    EXPECT_FALSE(find("Dazzled")->isActive());
}

}
