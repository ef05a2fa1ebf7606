// A file that the player would miss: progress, settings. It is read first, and then written again and again. Whatever happens to it,
// nothing is lost and play goes on:
//
//   it was read, and is damaged    it is set aside, and the last good copy counts, which each write leaves beside it as NAME.last;
//                                  without one, what was set aside earlier, if it can be read again
//   it can't be read               it is left alone, and never written over. Until it can be, the last good copy counts, and then what
//                                  is played meanwhile, which is kept beside it as NAME.meanwhile
//   another one lies there         it is read before anything is written: a folder may have come late, and what it holds counts
//   it is back                     what was played without it stays beside it, as NAME.played; if it is gone for good, that takes its place
//
//   KeptFile file(path);
//   bool isFound = file.read([&](std::string& text) { record = fromXml<Record>(text); });
//   ...
//   if (file.isOurs() || !file.read(understand)) file.write(toXml(record));
#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <sys/types.h>
#include <unordered_set>

namespace engine {

class KeptFile {
public:
    explicit KeptFile(std::filesystem::path path) : mPath(std::move(path)) {}
    const std::filesystem::path& path() const { return mPath; }

    // Throws when the text is damaged. The next one it is given counts alone.
    using Understand = std::function<void(std::string& text)>;

    // True when something was understood that wasn't known before. Nothing is thrown; troubles are logged.
    bool read(const Understand&);

    // What lies there was read or written by us, or is gone again. Until then, whoever wants to write reads first.
    bool isOurs();
    void write(std::string_view bytes);                        // throws when it can't be; beside what can't be read
    bool isBeside() const { return mState == State::Unread; }  // that is where it went

    // After a read that took the place of what was in memory: that is kept as NAME.played. Throws when it can't be.
    void keepPlayed(std::string_view bytes);
    bool wasPlayedWithout() const { return !mPlayed.empty(); } // the file that was read last, by this game or the one before

    // What is played while the file can't be read.
    static std::filesystem::path meanwhile(const std::filesystem::path& file) { return file.string() + ".meanwhile"; }

private:
    enum class State { Unread, Nothing, Ours };                // what lies there
    struct Mark {                                              // tells one file from another without reading it
        dev_t device = 0;
        ino_t number = 0;
        off_t size = 0;
        long seconds = 0, nanoseconds = 0;
        bool operator==(const Mark&) const = default;
    };
    static Mark markOf(const std::filesystem::path&);          // none when there is no file, or none that can be reached
    bool readNewest(const Understand&);
    bool readCopies(const Understand&);
    bool takeOldPlace();
    void know(std::size_t text, Mark);

    std::filesystem::path mPath;
    State mState = State::Unread;
    Mark mMark;
    std::filesystem::path mPlayed;                             // what was played without the file
    std::unordered_set<std::size_t> mKnown;                    // all that was read and written: what is in memory goes on from there
    bool mIsInPlay = false;                                    // what is in memory counts more than any copy
    std::string mTrouble;                                      // why it is unread
};

}
