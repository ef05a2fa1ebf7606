#include "game/MissionsEngine/tables/MissionTable.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/RepeatedKeys.h"
#include "engine/core/TableXml.h"
#include "engine/resources/Resources.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(MissionTableBase, MEMBER(TestData), MEMBER(DebugLoadData), MEMBER(AssignRandomTags), MEMBER(RefreshSaveData))

void MissionTableBase::Load() {
    auto* rows = const_cast<void*>(Data());
    std::string text, file;
    mType->makeNonNull(rows);
    mType->clear(rows);
    mIsSaved = mIsReadable = true;
    mMistake.clear();
    try {
        if (readResource(Path(), ".xml", text, &file)) engine::fromXml(*mType, rows, text, engine::Written::ByHand);
        else if (hasResource(Path(), ".xml")) throw std::runtime_error("it can't be opened. Does it belong to another user?");
    } catch (engine::RepeatedKeys& e) {
        mMistake = FileName() + ", " + e.what() + ". The row is left out, and the next change of this table removes it from the file";
        engine::logWarning(mMistake);
    } catch (std::exception& e) {
        mIsReadable = false;
        mType->clear(rows);
        mMistake = FileName() + " can't be read: " + e.what();
        engine::logError(mMistake);
    }
}

void MissionTableBase::Write(const void* rows) const {
    mIsSaved = false;
    if (!mIsReadable) return engine::logError(Path() + " isn't saved, because the old file can't be read. Repair it, and load it again.");
    std::string old;
    readResource(Path(), ".xml", old);
    mIsSaved = engine::guarded("saving " + Path(), [&] { writeResource(Path(), ".xml", engine::tableXml(*mType, rows, old)); });
    if (mIsSaved) mMistake.clear();
}

void MissionTableBase::Step(float) {
    auto isRequested = [](bool& command) { return std::exchange(command, false); };
    if (isRequested(TestData)) FillWithTestRows(), Save();
    if (isRequested(DebugLoadData)) Initialize();
    if (isRequested(AssignRandomTags)) AddRandomTags(), Save();
    if (isRequested(RefreshSaveData)) Load(), Save();
}

}
