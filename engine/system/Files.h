// Files that survive a crash, a full disk and a damaged byte.
#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

// Writes beside the old file, flushes, and takes its place: the old one is whole until the new one is. A failure throws, and
// leaves the old file as it was, or keeps it as NAME.last. Missing folders are made.
enum class Old { Goes, IsKept };
void replaceFile(const std::filesystem::path&, std::string_view bytes, Old = Old::Goes);

// The first half of it: written beside the old file, and flushed. What this gives puts it in its place, or under another name in that
// folder, and needs no more room. So several files are replaced together, or none is; each is gone again unless it was put somewhere.
std::function<void(const std::filesystem::path& name)> prepareFile(const std::filesystem::path&, std::string_view bytes);

// The same without the wait for the disk, keeping the old one. All who read find the new file at once, also after the game was killed;
// it outlives a power cut when what this gives was called, from any thread. It must be, before the file is replaced again.
std::function<void()> replaceUnflushed(const std::filesystem::path&, std::string_view bytes);

// With all above it. What root makes in somebody's folder is theirs, folders as well as files: who plays once with sudo locks nobody out.
void makeFolder(const std::filesystem::path&);

// The last good copy, where the old file was kept.
inline std::filesystem::path lastCopy(const std::filesystem::path& file) { return file.string() + ".last"; }

// What killed games left half written, an hour ago or longer, in a folder and below what is ours there.
bool isUnfinished(const std::filesystem::path&);
void removeUnfinished(const std::filesystem::path& folder, const std::function<bool(const std::string& name)>& isOurs);

// Throws a std::system_error, which tells whether there is none or it can't be read.
std::string readFile(const std::filesystem::path&);

// NAME and an ending that nothing there has yet: ".damaged", ".damaged2", ...
std::filesystem::path freeName(const std::filesystem::path&, const std::string& ending);

// Moves a file that was read and can't be understood aside, as NAME.damaged (or .damaged2, ...), and reports it with the reason.
// False when it had to stay.
bool setAside(const std::filesystem::path&, std::string_view reason);

// A name that comes from data or from a keyboard is one plain file name, or it is refused: no path, no "..", nothing invisible.
bool isPlainFileName(std::string_view);

}
