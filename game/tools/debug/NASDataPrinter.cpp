#include "game/tools/debug/NASDataPrinter.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include <fstream>

namespace Tarnwick::NAS {

DESCRIBE(NASDataPrinter, MEMBER(FilePath_), OPERATION(PrintGenericObjects), OPERATION(PrintUniqueObjects))

namespace {

void print(const std::string& folder, const char* name, const std::string& text) {
    auto file = (folder.empty() ? host().dataFolder : std::filesystem::path(folder)) / name;
    std::ofstream out(file);
    out << text;
    if (!out.flush()) throw std::runtime_error("can't write " + file.string());
    logInfo("Printed " + file.string());
}

std::string listed(const List<Text>& tags) {
    std::string text;
    for (auto& tag : tags) text += tag + ", ";
    return text;
}

}

void NASDataPrinter::PrintGenericObjects() const {
    std::string text = "Generic Objects\n";
    for (auto& object : NASObjectDataHandler::LoadGenericObjects()) {
        text += object->ID + " : ";
        for (auto& state : object->States) text += state.StateID + "[" + listed(state.ObjectTags) + "] -- ";
        text += "\n";
    }
    print(FilePath_, "GenericObjectData.txt", text);
}

void NASDataPrinter::PrintUniqueObjects() const {
    std::string text = "Unique Objects\n";
    for (auto& object : NASObjectDataHandler::LoadUniqueObjects()) text += object->ID + " : " + listed(object->Tags) + "\n";
    print(FilePath_, "UniqueObjectData.txt", text);
}

}
