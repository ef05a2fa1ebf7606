#include "engine/system/OneGame.h"
#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <thread>
#include <tuple>
#include <unistd.h>

namespace engine {

static bool isEmpty(int file) {
    struct stat state{};
    return fstat(file, &state) || state.st_size == 0;
}

OneGame::OneGame(const std::filesystem::path& folder)
    : mFile(open((folder / "Open").c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600)) {
    if (mFile < 0) return;
    struct stat parent{};
    // If root creates the file, it must belong to the folder's owner, who couldn't lock it otherwise.
    if (!geteuid() && !stat(folder.c_str(), &parent)) std::ignore = fchown(mFile, parent.st_uid, parent.st_gid);
    becomeFirst();
}

OneGame::~OneGame() { if (mFile >= 0) close(mFile); }

bool OneGame::wasCalled() const { return mFile >= 0 && !isEmpty(mFile) && !ftruncate(mFile, 0); }

bool OneGame::becomeFirst() {
    mIsFirst = !flock(mFile, LOCK_EX | LOCK_NB) || errno != EWOULDBLOCK;
    if (mIsFirst) wasCalled();                 // discards a call that an earlier game didn't answer
    return mIsFirst;
}

bool OneGame::callFirst() {
    using namespace std::chrono_literals;
    if (pwrite(mFile, "!", 1, 0) != 1) return false;
    for (int tries = 0; tries < 30; ++tries) {
        if (isEmpty(mFile)) return true;
        if (becomeFirst()) return false;
        std::this_thread::sleep_for(100ms);
    }
    return false;
}

}
