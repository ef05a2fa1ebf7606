// For designers: writes text files with the objects that rooms can contain, and their tags.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

class NASDataPrinter : public Component {
public:
    // Both functions throw an exception if their file can't be written.
    void PrintGenericObjects() const;          // writes GenericObjectData.txt
    void PrintUniqueObjects() const;           // writes UniqueObjectData.txt

private:
    std::string FilePath_;                     // in spite of its name, the folder for the files; empty: the folder with the player's saves
    DESCRIBED(NASDataPrinter);
};

}
