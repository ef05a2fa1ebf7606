#include "engine/resources/Records.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/resources/Loaded.h"
#include "engine/resources/Resources.h"

namespace engine {

std::shared_ptr<const void> sharedRecord(const Type& type, std::string_view path) {
    return loadedOnce(*type.id, path, [&]() -> std::shared_ptr<const void> {
        std::string text, file;
        if (!readResource(path, ".xml", text, &file)) {
            logError("there is no " + type.name + " " + std::string(path));
            return nullptr;
        }
        std::shared_ptr<void> record(type.make(), type.destroy);
        return guarded("resource", [&] { readShortForm(type, record.get(), text, file); }) ? record : nullptr;
    });
}

void eachRecordIn(std::string_view folder, const Type& type, const std::function<void(std::shared_ptr<const void>)>& store) {
    for (auto& path : resourcesIn(folder, ".xml")) {
        std::string text, file;
        if (!readResource(path, ".xml", text, &file)) continue;
        std::shared_ptr<void> record;
        auto next = [&] {
            record = {type.make(), type.destroy};
            return record.get();
        };
        guarded("resource", [&] { readAllInShortForm(type, text, file, next, [&] { store(record); }); });
    }
}

}
