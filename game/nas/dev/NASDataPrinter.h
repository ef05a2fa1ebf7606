// Writes what can stand in rooms into text files, for whoever makes more of it: a line for each thing, with its states and tags.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

class NASDataPrinter : public Component {
public:
    void PrintGenericObjects() const;          // GenericObjectData.txt; throws when it can't be written, like the next
    void PrintUniqueObjects() const;           // UniqueObjectData.txt

private:
    std::string FilePath_;                     // the folder; empty: the game's own data folder
    DESCRIBED(NASDataPrinter);
};

}
