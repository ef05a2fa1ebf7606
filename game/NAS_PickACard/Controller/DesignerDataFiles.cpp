#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include "engine/core/RecordXml.h"
#include "engine/resources/Resources.h"

namespace Tarnwick::NASPickACard::Controller {

bool loadTable(const std::string& path, const engine::Type& type, void* table) {
    std::string text, file;
    return readResource(path, ".xml", text, &file) && guarded(file, [&] { fromXml(type, table, text); });
}

}
