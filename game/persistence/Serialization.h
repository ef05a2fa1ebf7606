// The game's files: one record a file, as XML.
//
//   Serialization            the save folder, whose name holds the version of its layout
//   SerializationPersistent  what outlives a change of that layout
//   SerializationResources   packaged tables, read only
//
// A release build encrypts its files and hashes the folders' names; a development build writes plain XML under a header. They
// never read each other's. The key keeps curious children out, nobody else: whoever reads a save treats it as forgeable.
// Writing replaces a file whole, or throws and leaves the old one. A manager that keeps progress does so through a SaveFile.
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

    // The creator and the comment only stand in a development build's header.
    static void WriteFileWithFullPathToXML(const engine::Type&, const void* record, const std::filesystem::path&,
        std::string_view creator = {}, std::string_view comment = {});
    static void ReadFileWithFullPathFromXML(const engine::Type&, void* record, const std::filesystem::path&);      // throws

    // For SaveFile. False when nothing new was read. `fresh` gives a new record for each text that is tried, damaged ones as well.
    static bool Read(engine::KeptFile&, const engine::Type&, const std::function<void*()>& fresh);
    // What was written last: most of it is the same the next time, and costs little then.
    struct Draft { engine::RewrittenXml text; std::string encrypted; };
    static void Write(engine::KeptFile&, const engine::Type&, const void* record, std::string_view creator, Draft&);
    // `other` was read and takes the place of the record. Nothing is kept of one that says the same.
    static void KeepPlayed(engine::KeptFile&, const engine::Type&, const void* record, const void* other, std::string_view creator);
};

// What both save folders offer. A path is seen from the folder; an absolute one is used as it is.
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
    // false: it was there
    static bool CreateDirectory(std::string_view path) { return std::filesystem::create_directories(Folder::AddFullPath(path)); }
};

class Serialization : public SerializationIn<Serialization> {
public:
    static constexpr int NON_PERSISTANT_VERSION_NUMBER = 96;

    static std::string EncryptedFileName(std::string_view folderName);
    // The first use in a run of the game deletes the save folders of older versions. A folder that can't be made is reported, and
    // whatever is asked of it then fails.
    static std::filesystem::path AddFullPath(std::string_view path);
    static std::string GetFullPath(std::string_view path) { return AddFullPath(path).string(); }

    static void WriteAllBytes(std::string_view path, std::string_view bytes);            // never encrypted
    static std::string ReadAllBytes(std::string_view path);
    static std::vector<std::string> GetFilesInDirectory(std::string_view path, std::string_view extension = {});      // full names, sorted
    static std::vector<std::string> GetDirectories(std::string_view path);
    static void DeleteFile(std::string_view path);
    static void DeleteDirectory(std::string_view path);
    static void DeleteContentsOfDirectory(std::string_view path);          // its files; folders in it stay
    static void DeleteDirectories(std::string_view path);                  // the folders in it

    // None when the text can't be read.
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
    // None when the resource is missing or damaged; a damaged one is reported.
    template<class T> static std::optional<T> ReadFileFromXML(std::string_view path) {
        T record;
        if (!Read(engine::type_of<T>(), &record, path)) return {};
        return record;
    }
private:
    static bool Read(const engine::Type&, void* record, std::string_view path);
};
