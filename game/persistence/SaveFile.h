// Keeps the data of a manager in a file, so that it is still there at the next start of the game. For each file, the manager has a record
// with the data, and a SaveFile:
//
//   PickACardStoryData ActiveStoryData;
//   SaveFile<PickACardStoryData> mStoryFile{ActiveStoryData, "PickACardStorySaveData.xml"};
//
//   mStoryFile.Load();                     // when the manager is created
//   ++ActiveStoryData.VantorPlayed;
//   mStoryFile.Save();
//
// Load and Save never throw exceptions. engine/system/KeptFile.h tells what happens if the file is damaged or can't be read. If the record
// can't be saved, the player is told so, and the next Save tries again. So does the end of the game.
#pragma once
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/system/KeptFile.h"
#include "game/persistence/SaveTrouble.h"
#include "game/persistence/Serialization.h"

template<class T, class Folder = Serialization> class SaveFile {
public:
    SaveFile(T& record, std::string path, std::string creator = {})
        : mRecord(record), mPath(std::move(path)), mCreator(std::move(creator)) {}
    ~SaveFile() { if (!mIsSaved) Save(); }
    SaveFile(const SaveFile&) = delete;

    // Returns false if there was nothing to load. The record then has its default values.
    bool Load() {
        auto newRecord = [this] { return &(mRecord = T()); };
        mFile.reset();
        bool isLoaded = engine::guarded("looking for " + mPath, [this] { mFile.emplace(Folder::AddFullPath(mPath)); })
            && SerializationBase::Read(*mFile, engine::type_of<T>(), newRecord);
        if (!isLoaded) newRecord();
        return isLoaded;
    }

    // Returns false if the record can't be saved, and logs the reason.
    bool Save() {
        mIsSaved = mFile && engine::guarded("saving " + mPath, [this] {
            SerializationBase::Write(*mFile, engine::type_of<T>(), &mRecord, mCreator);
        });
        if (!mIsSaved) engine::World::current().part<SaveTrouble>().hasHappened = true;
        return mIsSaved;
    }

private:
    T& mRecord;
    std::string mPath, mCreator;
    std::optional<engine::KeptFile> mFile;                 // empty before Load
    bool mIsSaved = true;                                  // false: the last Save has failed
};
