// Reads and writes the files of the game. Each file contains one record as XML. There is a class for each kind of file:
//
//   Serialization            save files. They are deleted when a new version of the game changes their layout
//   SerializationPersistent  save files that new versions keep
//   SerializationResources   tables that come with the game; read only
//
// Release builds encrypt save files, and replace the names of their folders by hashes. Development builds write readable XML, with a
// header. So neither kind of build can read the save files of the other. The encryption is weak: it only keeps curious children from
// changing their save files. So code that reads these files must expect any content. When a file is written, the old one is replaced only
// if everything was written; otherwise, the function throws an exception, and the old file is kept. Managers that save the player's
// progress should use SaveFile instead.
#pragma once
#include "engine/core/RecordXml.h"
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine { class KeptFile; }

class SerializationBase {
public:
    static bool UseEncryption();

    // `creator` and `comment` are written to the header, which only exists in development builds.
    static void WriteFileWithFullPathToXML(const engine::Type&, const void* record, const std::filesystem::path&,
        std::string_view creator = {}, std::string_view comment = {});
    // Throws an exception if the file can't be read.
    static void ReadFileWithFullPathFromXML(const engine::Type&, void* record, const std::filesystem::path&);

    // Only for SaveFile. Several texts may be tried until one can be read: the file, and its copy. For each of them, `newRecord` is called,
    // and has to return an empty record. Returns false if nothing was read.
    static bool Read(engine::KeptFile&, const engine::Type&, const std::function<void*()>& newRecord);
    static void Write(engine::KeptFile&, const engine::Type&, const void* record, std::string_view creator);
};

// Functions that Serialization and SerializationPersistent have in common. `path` is absolute, or relative to the folder of the class.
template<class Folder> class SerializationIn : public SerializationBase {
public:
    template<class T>
    static void WriteFileToXML(const T& record, std::string_view path, std::string_view creator = {}, std::string_view comment = {}) {
        WriteFileWithFullPathToXML(engine::type_of<T>(), &record, Folder::AddFullPath(path), creator, comment);
    }
    template<class T> static T ReadFileFromXML(std::string_view path) {
        T record;
        ReadFileWithFullPathFromXML(engine::type_of<T>(), &record, Folder::AddFullPath(path));
        return record;
    }
    static bool FileExists(std::string_view path) { return std::filesystem::is_regular_file(Folder::AddFullPath(path)); }
    static bool DirectoryExists(std::string_view path) { return std::filesystem::is_directory(Folder::AddFullPath(path)); }
    // Creates a folder. Returns false if it exists already.
    static bool CreateDirectory(std::string_view path) { return std::filesystem::create_directories(Folder::AddFullPath(path)); }
};

class Serialization : public SerializationIn<Serialization> {
public:
    static constexpr int NON_PERSISTANT_VERSION_NUMBER = 96;

    static std::string EncryptedFileName(std::string_view folderName);
    // Returns the full path of a file in the save folder. The first call since the start of the game deletes the save folders of older
    // versions, and each call creates the current folder if it is missing. If that fails, reading and writing files in this folder fails,
    // too.
    static std::filesystem::path AddFullPath(std::string_view path);
    static std::string GetFullPath(std::string_view path) { return AddFullPath(path).string(); }

    static void WriteAllBytes(std::string_view path, std::string_view bytes); // writes the bytes without encryption, even in release builds
    static std::string ReadAllBytes(std::string_view path);
    // Returns full paths, sorted.
    static std::vector<std::string> GetFilesInDirectory(std::string_view path, std::string_view extension = {});
    static std::vector<std::string> GetDirectories(std::string_view path);
    static void DeleteFile(std::string_view path);
    static void DeleteDirectory(std::string_view path);
    static void DeleteContentsOfDirectory(std::string_view path);          // deletes the files in a folder, but not its subfolders
    static void DeleteDirectories(std::string_view path);                  // deletes the subfolders of a folder

    // Reads a record from the text. Returns nothing if the text can't be read.
    template<class T> static std::optional<T> FromString(std::string text) {
        T record;
        if (!Parse(engine::type_of<T>(), &record, text)) return {};
        return record;
    }
private:
    static bool Parse(const engine::Type&, void* record, std::string& text);
};

class SerializationPersistent : public SerializationIn<SerializationPersistent> {
public:
    static std::filesystem::path AddFullPath(std::string_view path);
};

class SerializationResources : public SerializationBase {
public:
    // Reads a record from a resource. Returns nothing if the resource is missing or damaged. If it is damaged, also logs an error.
    template<class T> static std::optional<T> ReadFileFromXML(std::string_view path) {
        T record;
        if (!Read(engine::type_of<T>(), &record, path)) return {};
        return record;
    }
private:
    static bool Read(const engine::Type&, void* record, std::string_view path);
};
