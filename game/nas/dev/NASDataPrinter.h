// For designers: writes text files with the objects that rooms can contain, and their tags.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

class NASDataPrinter : public Component {
public:
    void PrintGenericObjects() const;          // writes GenericObjectData.txt; both functions throw if they can't write their file
    void PrintUniqueObjects() const;           // writes UniqueObjectData.txt

private:
    std::string FilePath_;                     // in spite of its name, the folder for the files; empty: the folder with the player's saves
    DESCRIBED(NASDataPrinter);
};

}
