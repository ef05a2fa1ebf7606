// Series and issues as the game ships them: each collection is read when it is first asked for, and kept. Who holds an older
// one after it was read again can go on using it.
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
