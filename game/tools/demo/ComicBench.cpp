// A page for building a comic from actions. Each action consists of a hero, a verb and a thing. The page lists the chosen actions as text,
// and plays them as a comic.
// ./play development ComicBench
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Dropdown.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/VelmoTheater/Rig.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/tools/demo/ComicBookBuilder.h"

class ComicBench : public Component {
public:
    // Adds a panel with the chosen hero, verb and thing.
    void Add() {
        auto hero = Hero->chosen()->text, verb = Verb->chosen()->text, thing = Thing->chosen()->text;
        auto builder = ComicBookBuilder::Get();
        builder->AddActionToTheatre({thing}, {rigOf(lowerCase(hero))}, verb);
        Hint->setActive(false);
        for (auto& words : std::vector<std::string>{hero + ":", lowerCase(verb), "the", lowerCase(thing), "."}) builder->PrintText(words);
    }

    // Starts a comic with all panels, and empties the list.
    void Play() {
        if (!TheaterManager::Get() || Hint->isSwitchedOn()) return;
        Page->setActive(false);
        TheaterManager::Get()->OnFinishEvents.remove(this, &ComicBench::OnFinish);
        TheaterManager::Get()->OnFinishEvents.add(this, &ComicBench::OnFinish);
        ComicBookBuilder::Get()->StartTheatre();
        ComicBookBuilder::Get()->Clear();
        Hint->setActive(true);
    }

private:
    void Created() override {
        for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes()) Hero->addOption(hero->Name.str());
        for (auto& verb : Tarnwick::NAS::NASObjectDataHandler::LoadActions()) Verb->addOption(verb->ID.str());
        for (auto* thing : {"Cake", "Balloon", "Trombone", "Umbrella", "Trolley", "Kettle"}) Thing->addOption(thing);
    }
    void Started() override {
        for (auto& list : {Hero, Verb, Thing}) list->choose(0);
        World::current().scenes.load(VelmoSceneManager::VelmoTheatre);
    }
    void OnFinish() { Page->setActive(true); }
    Ref<Dropdown> Hero, Verb, Thing;
    Ref<Object> Page;                          // hidden while a comic plays
    Ref<Object> Hint;                          // visible while there are no panels
    DESCRIBED(ComicBench);
};

DESCRIBE(ComicBench, REQUIRED(Hero), REQUIRED(Verb), REQUIRED(Thing), REQUIRED(Page), REQUIRED(Hint), OPERATION(Add), OPERATION(Play))
