// Allows one game per data folder, because two would overwrite each other's saves. A second game asks the first one to come to the front:
//
//   OneGame game(folder);
//   if (!game.isFirst()) return game.callFirst();
//
// If the folder can't be locked, the game starts anyway. The system releases the lock when the process ends, even after a crash.
#pragma once
#include <filesystem>

namespace engine {

class OneGame {
public:
    explicit OneGame(const std::filesystem::path& folder);
    ~OneGame();
    OneGame(const OneGame&) = delete;

    bool isFirst() const { return mIsFirst; }
    bool wasCalled() const;                    // only for the first game: true if another one has called since the last check
    bool callFirst() const;                    // waits up to 3 seconds for an answer; false if there is none

private:
    int mFile = -1;                            // the lock file, which is empty unless another game calls
    bool mIsFirst = true;
};

}
