// Reads and writes files. Files are replaced as a whole, so that a full disk or a killed game never leaves half a file.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// Creates a folder and those above it, but not the data folder: while that is missing, for example because somebody has pulled out a USB
// stick, this function throws. privateDataFolder() creates it when the game starts, before there is a host.
void makeFolder(const std::filesystem::path&);

// Writes NAME.new, flushes it to the disk, and renames it to NAME. Throws if that fails, and leaves the old file as it was. Creates missing
// folders with makeFolder().
void replaceFile(const std::filesystem::path&, std::string_view bytes);

// Replaces a file that players would miss, without waiting for the disk. The new file can be read immediately, and survives if the game is
// killed. A moment later, it is on the disk, and there is a copy of it called NAME.last. So a power cut leaves at least one of them whole.
// Only for use on the main thread. KeptFile also reads the copy.
void replaceKeptFile(const std::filesystem::path&, std::string_view bytes);
inline std::filesystem::path lastCopy(const std::filesystem::path& file) { return file.string() + ".last"; }

// Throws a std::system_error if the file is missing or can't be read; its code tells which.
std::string readFile(const std::filesystem::path&);

// True if a name from data or from the keyboard is a plain file name: no path, no "..", no control characters.
bool isPlainFileName(std::string_view);

}
