// Keeps a manager's record in a file, from play to play. Whoever owns progress has one for each file, and nothing else to think of:
//
//   PickACardStoryData ActiveStoryData;
//   SaveFile<PickACardStoryData> mStoryFile{ActiveStoryData, "PickACardStorySaveData.xml"};
//
//   mStoryFile.Load();                     // when the manager is created
//   ++ActiveStoryData.VantorPlayed;
//   mStoryFile.Save();
//
// From Load on there is a record to play with, whatever happened to the file, and neither call throws. A damaged file is set aside,
// and its last good copy counts. One that can't be read is never written over: what is played meanwhile is kept beside it, and when Save
// finds the file again, or another one in its place, the record is what that holds.
#pragma once
#include "engine/core/Log.h"
#include "engine/system/KeptFile.h"
#include "game/persistence/Serialization.h"

template<class T, class Folder = Serialization> class SaveFile {
public:
    // Called whenever the record is another one: what was saved, or a fresh one.
    using Prepare = std::function<void(bool isFresh)>;

    SaveFile(T& record, std::string path, std::string creator = {}) : mRecord(record), mPath(std::move(path)), mCreator(std::move(creator)) {}

    // False when the record is fresh.
    bool Load(Prepare prepare = {}) {
        mPrepare = std::move(prepare);
        mFile.reset();
        if (Read()) return true;
        mRecord = T();
        if (mPrepare) mPrepare(true);
        return false;
    }

    // False, with a line in the log, when it isn't on disk; the next one tries again.
    bool Save() {
        if (!IsReached() && Read()) return true;
        return mFile && engine::guarded("saving " + mPath, [this] { SerializationBase::Write(*mFile, engine::type_of<T>(), &mRecord, mCreator, mDraft); });
    }
    bool IsReached() { return mFile && mFile->isOurs(); }

private:
    bool Read() {
        bool isPlaced = mFile || engine::guarded("looking for " + mPath, [this] { mFile.emplace(Folder::AddFullPath(mPath)); });
        T stored;
        if (!isPlaced || !SerializationBase::Read(*mFile, engine::type_of<T>(), [&] { return &(stored = T()); })) return false;
        mRecord = std::move(stored);
        if (mPrepare) mPrepare(false);
        return true;
    }

    T& mRecord;
    std::string mPath, mCreator;
    Prepare mPrepare;
    std::optional<engine::KeptFile> mFile;
    SerializationBase::Draft mDraft;
};
