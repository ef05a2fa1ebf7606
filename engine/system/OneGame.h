// One game a data folder, because two would write over each other's saves. Whoever starts second asks the first one to come forward:
//
//   OneGame game(folder);
//   if (!game.isFirst()) return game.callFirst();
//
// A folder that can't be locked doesn't keep anybody from playing. The lock goes with the process, however that ends.
#pragma once
#include <filesystem>

namespace engine {

class OneGame {
public:
    explicit OneGame(const std::filesystem::path& folder);
    ~OneGame();
    OneGame(const OneGame&) = delete;

    bool isFirst() const { return mIsFirst; }
    bool wasCalled() const;                    // since it was asked last; for the first one
    bool callFirst() const;                    // waits for a moment; false when it doesn't answer

private:
    int mFile = -1;                            // empty unless somebody calls
    bool mIsFirst = true;
};

}
