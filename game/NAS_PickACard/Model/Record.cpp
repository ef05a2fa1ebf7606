#include "game/NAS_PickACard/Model/Record.h"

namespace Tarnwick::NASPickACard::Model {

bool isBlank(std::string_view text) { return text.find_first_not_of(" \t\r\n") == text.npos; }

}
