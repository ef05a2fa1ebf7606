// A file that players would miss, such as their progress or settings. It is read once, and then written repeatedly.
//
//   KeptFile file(path);
//   bool isFound = file.read([&](std::string& text) { record = fromXml<Record>(text); });
//   ...
//   file.write(toXml(record));
//
// If the file is damaged, it is renamed to NAME.damaged, and its copy is used (see replaceKeptFile). If the file can't be read for another
// reason, for example because it belongs to another user, it is never overwritten.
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

    // Calls `parse` with the text of the file, or of its copy. `parse` throws if the text is damaged. Returns false if no text could be
    // parsed. Logs all errors except a missing file.
    bool read(const std::function<void(std::string& text)>& parse);
    // Throws if the file can't be written, and if there is a file or a copy that read() couldn't read.
    void write(std::string_view bytes);

private:
    std::filesystem::path mPath;
    bool mIsKnown = false;                     // true: the file contains what this object has read or written, so it may be replaced
    bool mIsUnreadable = false;                // true: the file or its copy exists, but couldn't be read
};

}
