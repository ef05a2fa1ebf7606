// A file that the player would miss: progress, settings. It is read first, and then written again and again. Whatever happens to it,
// nothing is lost and play goes on:
//
//   it was read, and is damaged    it is set aside, and the last good copy counts, which each write leaves beside it as NAME.last
//   it can't be reached            it is left alone, and never written over; the last good copy counts until it is back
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

namespace engine {

class KeptFile {
public:
    explicit KeptFile(std::filesystem::path path) : mPath(std::move(path)) {}
    const std::filesystem::path& path() const { return mPath; }

    // Throws when the text is damaged, and has changed nothing then.
    using Understand = std::function<void(std::string& text)>;

    // True when something was understood that wasn't known before. Nothing is thrown; troubles are logged.
    bool read(const Understand&);

    // What lies there was read or written by us. Until then, whoever wants to write reads again first: a folder may have come back,
    // and what it holds counts.
    bool isOurs() const { return mState == State::Ours; }
    void write(std::string_view bytes);                        // throws when it can't be, or when what lies there wasn't read

    // The file's last good copy, for those who read it on their own.
    static std::filesystem::path lastCopy(const std::filesystem::path& file) { return file.string() + ".last"; }

private:
    enum class State { Unread, Nothing, Ours };                // what lies there
    bool readNewest(const Understand&);
    bool readLastCopy(const Understand&);

    std::filesystem::path mPath;
    State mState = State::Unread;
    bool mIsLastCopyUsed = false;
    std::string mTrouble;                                      // why it is unread
};

}
