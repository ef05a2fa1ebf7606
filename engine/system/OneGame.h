// Allows only one running game per data folder, because two would overwrite each other's saves. A second game asks the first one to come to
// the front:
//
//   OneGame game(folder);
//   if (!game.isFirst() && game.callFirst()) return;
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
    bool wasCalled() const;                    // for the first game: true if another one asked it to come to the front since the last check
    // Asks the first game to come to the front. Returns false if it doesn't answer within 3 seconds, or if it ends meanwhile, for example
    // because the player has just closed it. Then this game is the first one.
    bool callFirst();

private:
    bool becomeFirst();
    int mFile = -1;                            // handle of the lock file, which is empty unless another copy of the game calls this one
    bool mIsFirst = true;
};

}
