#include "engine/resources/Records.h"
#include "engine/core/Settings.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include <map>

namespace engine {
namespace {

struct SharedRecords {
    explicit SharedRecords(World&) {}
    std::map<std::pair<const Type*, std::string>, std::shared_ptr<const void>> all;
};

}

std::shared_ptr<const void> sharedRecord(const Type& type, std::string_view path) {
    if (path.empty()) return nullptr;
    auto& all = World::current().part<SharedRecords>().all;
    auto [at, isNew] = all.try_emplace({&type, std::string(path)});
    if (!isNew) return at->second;

    std::string text, file;
    if (!readResource(path, ".xml", text, &file)) {
        logError("there is no " + type.name + " " + std::string(path));
        return nullptr;
    }
    std::shared_ptr<void> record(type.make(), type.destroy);
    if (guarded("resource", [&] { readByHand(type, record.get(), text, file); })) at->second = record;
    return at->second;
}

}
