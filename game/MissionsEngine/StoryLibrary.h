// Caches the series and issues of the game. Each collection is read at the first request. If a collection is read again, shared pointers
// to its old records stay valid.
#pragma once
#include "engine/core/World.h"
#include "game/persistence/Serialization.h"
#include <memory>

template<class Collection> struct StoryLibrary {
    std::shared_ptr<const Collection> records;

    explicit StoryLibrary(engine::World&) { read(); }
    void read() {
        auto collection = SerializationResources::ReadFileFromXML<Collection>(Collection::DATA_PATH);
        records = std::make_shared<const Collection>(std::move(collection).value_or(Collection{}));
    }
};

template<class Collection> StoryLibrary<Collection>& storyLibrary() { return engine::World::current().part<StoryLibrary<Collection>>(); }
