#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include <benchmark/benchmark.h>
#include <pugixml.hpp>

namespace {

using namespace engine;

struct Resting : Component { int number = 0; DESCRIBED(Resting); };
DESCRIBE(Resting, MEMBER(number))

// Measures a frame of a world with 3,000 objects, whose 10,000 components have nothing to do.
void idleFrame(benchmark::State& state) {
    World world{Host()};
    std::string objects = "<object>";
    for (int i = 0; i < 3000; ++i)
        objects += i % 3 ? "<object><Resting/><Resting/><Resting/></object>" : "<object><Resting/><Resting/><Resting/><Resting/></object>";
    world.adopt(readTemplate(objects + "</object>", "benchmark"));
    for (auto _ : state) world.step(1.f / 60);
}
BENCHMARK(idleFrame)->Unit(benchmark::kMillisecond);

// Instantiates a loaded template of 100 objects.
void instantiateTemplate(benchmark::State& state) {
    World world{Host()};
    std::string objects = "<object>";
    for (int i = 1; i < 100; ++i)
        objects += "<object name='Part" + std::to_string(i) + "' position='" + std::to_string(i)
            + " 5' size='20 20'><Resting number='7'/></object>";
    auto known = readTemplate(objects + "</object>", "benchmark");
    for (auto _ : state) {
        auto made = instantiate(known.get());
        state.PauseTiming();
        made->destroyNow();
        state.ResumeTiming();
    }
}
BENCHMARK(instantiateTemplate)->Unit(benchmark::kMicrosecond);

struct Word { Text Name, Meaning; int Power = 0; float Chance = 0; bool IsRare = false; List<Text> Colours; DESCRIBED(Word); };
DESCRIBE(Word, MEMBER(Name), MEMBER(Meaning), MEMBER(Power), MEMBER(Chance), MEMBER(IsRare), MEMBER(Colours))
struct Words { Map<std::string, Word> All; DESCRIBED(Words); };
DESCRIBE(Words, MEMBER(All))

std::string tableOfOneMegabyte() {
    Words words;
    for (int i = 0; i < 2100; ++i) {
        Word word;
        word.Name = "word" + std::to_string(i);
        word.Meaning = "What a hero does before breakfast, number " + std::to_string(i);
        word.Power = i % 9;
        word.Chance = float(i % 100) / 100;
        word.Colours = {"Red", "Yellow", "Pink"};
        words.All[word.Name.str()] = word;
    }
    return toXml(words);
}

// readTable reads a table into records. For comparison, parseTable only parses the XML of the same table.
void readTable(benchmark::State& state) {
    auto table = tableOfOneMegabyte();
    for (auto _ : state) benchmark::DoNotOptimize(fromXml<Words>(table));
    state.SetBytesProcessed(state.iterations() * std::int64_t(table.size()));
}
void parseTable(benchmark::State& state) {
    auto table = tableOfOneMegabyte();
    for (auto _ : state) {
        pugi::xml_document document;
        benchmark::DoNotOptimize(document.load_buffer(table.data(), table.size()));
    }
    state.SetBytesProcessed(state.iterations() * std::int64_t(table.size()));
}
BENCHMARK(readTable)->Unit(benchmark::kMillisecond);
BENCHMARK(parseTable)->Unit(benchmark::kMillisecond);

}
