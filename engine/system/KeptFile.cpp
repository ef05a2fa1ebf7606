#include "engine/system/KeptFile.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include <system_error>
#include <utility>

namespace engine {

bool KeptFile::read(const Understand& understand) { return readNewest(understand) || readLastCopy(understand); }

bool KeptFile::readNewest(const Understand& understand) {
    std::string text;
    try {
        text = readFile(mPath);
    } catch (const std::system_error& e) {
        bool isNothing = e.code() == std::errc::no_such_file_or_directory;
        mState = isNothing ? State::Nothing : State::Unread;
        if (!isNothing && mTrouble != e.what()) logError(std::string(e.what()) + ". It is left alone, and what is played isn't saved, until it can be");
        mTrouble = isNothing ? "" : e.what();
        return false;
    }
    try {
        understand(text);
        mState = State::Ours;
        return true;
    } catch (std::exception& e) {
        mTrouble = e.what();
        mState = setAside(mPath, mTrouble) ? State::Nothing : State::Unread;
        return false;
    }
}

// Once: later, what was played since counts more.
bool KeptFile::readLastCopy(const Understand& understand) {
    if (mIsLastCopyUsed || mState == State::Ours) return false;
    try {
        auto text = readFile(lastCopy(mPath));
        understand(text);
    } catch (std::exception&) {
        return false;
    }
    mIsLastCopyUsed = true;
    if (mState == State::Nothing) mState = State::Ours;
    logWarning("The last good copy of " + mPath.string() + " is used");
    return true;
}

void KeptFile::write(std::string_view bytes) {
    if (mState == State::Unread) throw std::runtime_error(mPath.string() + " isn't written over, because it couldn't be read");
    replaceFile(mPath, bytes, Old::IsKept);
    mState = State::Ours;
}

}
