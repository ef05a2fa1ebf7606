#include "engine/core/RecordXml.h"
#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include <benchmark/benchmark.h>
#include <fstream>
#include <sstream>

using namespace Tarnwick::NASPickACard::Controller;

namespace {

template<class... Tables> void readAll() {
    auto read = []<class T>(T*) {
        auto path = "/resources/" + DesignerDataFileBase<T>::GetPath() + ".xml";
        std::ifstream file(SOURCE_FOLDER + path);
        if (!file) file.open(BUILD_FOLDER + path);             // the build has generated this table
        std::ostringstream text;
        text << file.rdbuf();
        auto table = engine::fromXml<T>(text.str());
        benchmark::DoNotOptimize(&table);
    };
    (read(static_cast<Tables*>(nullptr)), ...);
}

// Reads all tables of the card game, as the game does at each start.
void readTables(benchmark::State& state) {
    for (auto _ : state)
        readAll<ActionCardCollection, AdjectiveCardsCollection, AdverbMultiplierCollection, BreakCardCollection, HeroFinisherCardCollection,
            NASCustomReactionBundleCollection, TargetCardCollection, WildMultiplierCardCollection, HeroDecksCollection,
            NASPickACardEventCollection, NASPickACardRunCollection, CardLevelingDataCollection, VARORAPanelCollection,
            VARORAHeroEffectCardCollection, NarrativeCardsCollection, MastermindCardCollection, PlayerProgressionCollection,
            NarrativeDialogCollection, NASPickACardStoryCollection, PACCollectableCollection, HeroDialogQuipCollection,
            LoadingScreenTipCollection>();
}
BENCHMARK(readTables)->Unit(benchmark::kMillisecond);

}
