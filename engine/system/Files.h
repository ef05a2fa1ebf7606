// Reads and writes files safely: they survive a crash, a full disk and damaged data.
#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

// Writes a new file beside the old one, flushes it, and renames it, so that there always is a complete file. Throws if that fails, and
// leaves the old file as it was. With Backup::Keep, the old file also stays as NAME.last after a success. Creates missing folders.
enum class Backup { None, Keep };
void replaceFile(const std::filesystem::path&, std::string_view bytes, Backup = Backup::None);

// Does the first half of replaceFile: writes a temporary file and flushes it. The function that it returns renames the file, to its final
// name or another one in the same folder, and needs no more disk space. So several files can be replaced together, or none. If the
// function is destroyed without having been called, it deletes the temporary file.
std::function<void(const std::filesystem::path& name)> prepareFile(const std::filesystem::path&, std::string_view bytes);

// Replaces a file without waiting for the disk, and keeps the old one. The new file can be read immediately, and survives if the game is
// killed. It survives a power cut only after the returned function was called, which any thread can do. Call that function before the file
// is replaced again.
std::function<void()> replaceUnflushed(const std::filesystem::path&, std::string_view bytes);

// Creates a folder and its parent folders. If root creates files or folders in another user's folder, they belong to that user. Otherwise
// the user could no longer save after starting the game once with sudo.
void makeFolder(const std::filesystem::path&);

// Returns the name of a file's last good copy, which exists if the old file was kept.
inline std::filesystem::path lastCopy(const std::filesystem::path& file) { return file.string() + ".last"; }

// A killed game may leave temporary files. removeTemporaryFiles deletes those that are older than an hour. Directly in the folder, it skips
// files and subfolders whose names `isOurs` doesn't accept.
bool isTemporaryFile(const std::filesystem::path&);
void removeTemporaryFiles(const std::filesystem::path& folder, const std::function<bool(const std::string& name)>& isOurs);

// Throws a std::system_error if the file is missing or can't be read; its code tells which.
std::string readFile(const std::filesystem::path&);

// Returns a name that isn't used yet, made of the path and the ending: NAME.damaged, NAME.damaged2, ...
std::filesystem::path freeName(const std::filesystem::path&, const std::string& ending);

// Renames a file with damaged content to NAME.damaged (or .damaged2, ...), and logs the reason. False if it can't be renamed.
bool setAside(const std::filesystem::path&, std::string_view reason);

// True if a name from data or from the keyboard is a plain file name: no path, no "..", no control characters.
bool isPlainFileName(std::string_view);

}
