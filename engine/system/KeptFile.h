// A file that players would miss, such as their progress or settings. It is read first, and then written repeatedly. If something happens
// to the file, the game continues, and older versions are kept:
//
//   the file is damaged           it is renamed to NAME.damaged, and the last good copy is used: each write keeps the previous file as
//                                 NAME.last. If there is no copy, older damaged files are tried again
//   the file can't be read        it is never overwritten. The last good copy is used, and the game saves to NAME.meanwhile until the file
//                                 can be read again
//   the file can be read again    it is used, and NAME.meanwhile is renamed to NAME.played. If the file was deleted, NAME.meanwhile takes
//                                 its place
//   the file was replaced         isUpToDate() is false, so that the new file is read before anything is written. This also happens if the
//                                 folder was missing at first
//
//   KeptFile file(path);
//   bool isFound = file.read([&](std::string& text) { record = fromXml<Record>(text); });
//   ...
//   if (file.isUpToDate() || !file.read(parse)) file.write(toXml(record));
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

    // Parses a text. Throws if the text is damaged: then read() calls it again with the text of a copy, if there is one. Only the data of
    // the last call counts.
    using Parser = std::function<void(std::string& text)>;

    // Returns true if new data was read, from the file or from a copy. Doesn't throw if the file is damaged or can't be read, but logs the
    // error.
    bool read(const Parser&);

    // True if the file's content was read or written by this object, or if the file has disappeared. If it returns false, call read()
    // before write().
    bool isUpToDate();
    // Throws if the file can't be written. A file that exists but can't be read is never overwritten: its new content goes to
    // NAME.meanwhile instead.
    void write(std::string_view bytes);
    bool usesMeanwhileFile() const { return mState == State::Unread; }

    // Call this after read() has replaced the data in memory. `bytes` is the replaced data, which is saved as NAME.played. Throws if it
    // fails.
    void writePlayedFile(std::string_view bytes);
    // True if the game was played without this file before the last read(): since it was started, or in an earlier session.
    bool hasPlayedFile() const { return !mPlayedFile.empty(); }

    // The file that is written while the original can't be read.
    static std::filesystem::path meanwhileFile(const std::filesystem::path& file) { return file.string() + ".meanwhile"; }

private:
    enum class State { Unread, Missing, Known };               // Unread: not read yet, or can't be read
    struct FileStamp {                                         // identifies a version of a file without reading it
        dev_t device = 0;
        ino_t number = 0;
        off_t size = 0;
        long seconds = 0, nanoseconds = 0;
        bool operator==(const FileStamp&) const = default;
    };
    static FileStamp stampOf(const std::filesystem::path&);    // FileStamp() if the file doesn't exist or can't be reached
    bool readNewest(const Parser&);
    bool readCopies(const Parser&);
    bool replaceMissingFile();
    void remember(std::size_t contentDigest, FileStamp);

    std::filesystem::path mPath;
    State mState = State::Unread;
    FileStamp mStamp;
    std::filesystem::path mPlayedFile;                         // NAME.played, if the game was played without this file; otherwise empty
    std::unordered_set<std::size_t> mKnownDigests;             // digests of the file's contents that this object has read or written
    bool mHasNewestData = false;                               // true: the data in memory is newer than any copy on the disk
    std::string mReadError;                                    // why the file couldn't be read or parsed; empty if it was just missing
};

}
