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
// finds the file again, or another one in its place, the record is what that holds, and what it was stays beside it as NAME.played.
#pragma once
#include "engine/core/Log.h"
#include "engine/system/KeptFile.h"
#include "game/persistence/SaveTrouble.h"
#include "game/persistence/Serialization.h"

template<class T, class Folder = Serialization> class SaveFile {
public:
    // Called whenever the record is another one: what was saved, or a fresh one.
    using Prepare = std::function<void(bool isFresh)>;

    SaveFile(T& record, std::string path, std::string creator = {})
        : mRecord(record), mPath(std::move(path)), mCreator(std::move(creator)) {}

    // False when the record is fresh.
    bool Load(Prepare prepare = {}) {
        mPrepare = std::move(prepare);
        mFile.reset();
        mBegin.clear();
        mIsInPlay = false;
        bool isKnown = Read();
        if (!isKnown) mRecord = T();
        if (!isKnown && mPrepare) mPrepare(true);
        if (!isKnown) mBegin = AsText();
        mIsInPlay = true;
        return isKnown;
    }

    // False, with a line in the log, when it isn't on disk; the next one tries again.
    bool Save() {
        if (!IsReached() && Read()) return true;
        bool isSaved = mFile && engine::guarded("saving " + mPath, [this] {
            SerializationBase::Write(*mFile, engine::type_of<T>(), &mRecord, mCreator, mDraft);
        });
        if (!isSaved || mFile->isBeside()) ReportSaveTrouble(isSaved ? SaveTrouble::SavedBeside : SaveTrouble::NotSaved);
        return isSaved;
    }
    bool IsReached() { return mFile && mFile->isOurs(); }

private:
    bool Read() {
        bool isPlaced = mFile || engine::guarded("looking for " + mPath, [this] { mFile.emplace(Folder::AddFullPath(mPath)); });
        T stored;
        if (!isPlaced || !SerializationBase::Read(*mFile, engine::type_of<T>(), [&] { return &(stored = T()); })) return false;
        if (mIsInPlay && AsText() != mBegin)
            engine::guarded(
                "keeping " + mPath, [&] { SerializationBase::KeepPlayed(*mFile, engine::type_of<T>(), &mRecord, &stored, mCreator); });
        if (mFile->wasPlayedWithout()) ReportSaveTrouble(SaveTrouble::OldOneIsBack);
        mRecord = std::move(stored);
        if (mPrepare) mPrepare(false);
        return true;
    }
    std::string AsText() const { return engine::toXml(mRecord); }

    T& mRecord;
    std::string mPath, mCreator;
    Prepare mPrepare;
    std::optional<engine::KeptFile> mFile;
    SerializationBase::Draft mDraft;
    std::string mBegin;                        // a fresh record, as it was before anybody played
    bool mIsInPlay = false;
};
