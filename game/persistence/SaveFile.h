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
// Load and Save never throw exceptions, and after Load, the record is always valid. If the file is damaged, it is renamed, and its last
// good copy is loaded. If the file exists but can't be read, it is never overwritten: Save writes to NAME.meanwhile instead. Later, Save
// may find that the file can be read again, or that it was replaced by another one. Then Save doesn't write the record, but loads the file
// into it. What the record contained before is kept in NAME.played.
#pragma once
#include "engine/core/Log.h"
#include "engine/system/KeptFile.h"
#include "game/persistence/SaveTrouble.h"
#include "game/persistence/Serialization.h"

template<class T, class Folder = Serialization> class SaveFile {
public:
    // A function that is called each time the record gets new content. If `isFresh` is true, these are default values; otherwise, they were
    // loaded.
    using Prepare = std::function<void(bool isFresh)>;

    SaveFile(T& record, std::string path, std::string creator = {})
        : mRecord(record), mPath(std::move(path)), mCreator(std::move(creator)) {}

    // Returns false if there was nothing to load. The record then has its default values.
    bool Load(Prepare prepare = {}) {
        mPrepare = std::move(prepare);
        mFile.reset();
        mDefaultText.clear();
        mIsLoaded = false;
        bool isKnown = Read();
        if (!isKnown) mRecord = T();
        if (!isKnown && mPrepare) mPrepare(true);
        if (!isKnown) mDefaultText = AsText();
        mIsLoaded = true;
        return isKnown;
    }

    // Returns false if the record can't be saved, and logs the reason. The next call of Save tries again.
    bool Save() {
        if (!IsUpToDate() && Read()) return true;
        bool isSaved = mFile && engine::guarded("saving " + mPath, [this] {
            SerializationBase::Write(*mFile, engine::type_of<T>(), &mRecord, mCreator, mWriteCache);
        });
        if (!isSaved || mFile->usesMeanwhileFile()) ReportSaveTrouble(isSaved ? SaveTrouble::SavedElsewhere : SaveTrouble::NotSaved);
        return isSaved;
    }
    bool IsUpToDate() { return mFile && mFile->isUpToDate(); }

private:
    bool Read() {
        bool isPlaced = mFile || engine::guarded("looking for " + mPath, [this] { mFile.emplace(Folder::AddFullPath(mPath)); });
        T stored;
        if (!isPlaced || !SerializationBase::Read(*mFile, engine::type_of<T>(), [&] { return &(stored = T()); })) return false;
        if (mIsLoaded && AsText() != mDefaultText)
            engine::guarded(
                "keeping " + mPath, [&] { SerializationBase::WritePlayedFile(*mFile, engine::type_of<T>(), &mRecord, &stored, mCreator); });
        if (mFile->hasPlayedFile()) ReportSaveTrouble(SaveTrouble::OldFileIsBack);
        mRecord = std::move(stored);
        if (mPrepare) mPrepare(false);
        return true;
    }
    std::string AsText() const { return engine::toXml(mRecord); }

    T& mRecord;
    std::string mPath, mCreator;
    Prepare mPrepare;
    std::optional<engine::KeptFile> mFile;
    SerializationBase::WriteCache mWriteCache;
    // The record as XML, as it was when it had its default values. Comparing with this shows whether the record has changed.
    std::string mDefaultText;
    bool mIsLoaded = false;
};
