#include "game/VelmoTheater/Assembly/PACPanelSequence.h"

namespace Tarnwick::MissionSystem {

bool PACPanel::HaveValidData(std::string& error) const {
    error = NASPickACard::Model::isBlank(TypeOfPanel) ? "PanelId is null or empty"
        : Characters.empty()                          ? "Characters list is null or empty"
                                                      : "";
    return error.empty();
}

}
