#include "game/MissionsEngine/tables/MissionTable.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/TableXml.h"
#include "engine/resources/Resources.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(MissionTableBase, MEMBER(TestData), MEMBER(DebugLoadData), MEMBER(AssignRandomTags), MEMBER(RefreshSaveData))

void MissionTableBase::Load() {
    auto* rows = const_cast<void*>(Data());
    std::string text, file;
    mType->makeNonNull(rows);
    mType->clear(rows);
    mIsReadable = readResource(Path(), ".xml", text, &file)
        ? engine::guarded(file, [&] { engine::fromXml(*mType, rows, text, engine::Written::ByHand); })
        : !hasResource(Path(), ".xml");        // false if the file exists, but can't be opened: it may belong to another user
    if (!mIsReadable) mType->clear(rows);
    mIsSaved = true;
}

void MissionTableBase::Write(const void* rows) const {
    mIsSaved = false;
    if (!mIsReadable) return engine::logError(Path() + " isn't saved, because the old file can't be read. Repair it, and load it again.");
    std::string old;
    readResource(Path(), ".xml", old);
    mIsSaved = engine::guarded("saving " + Path(), [&] { writeResource(Path(), ".xml", engine::tableXml(*mType, rows, old)); });
}

void MissionTableBase::Step(float) {
    auto isRequested = [](bool& command) { return std::exchange(command, false); };
    if (isRequested(TestData)) FillWithTestRows(), Save();
    if (isRequested(DebugLoadData)) Initialize();
    if (isRequested(AssignRandomTags)) AddRandomTags(), Save();
    if (isRequested(RefreshSaveData)) Load(), Save();
}

}
