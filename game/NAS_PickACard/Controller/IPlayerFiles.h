// Where the player's progress is kept, by file name. Whoever owns the save folders provides it.
#pragma once
#include "engine/core/Type.h"

namespace Quenor_2_0::PlayerData::Controller {

struct IPlayerFiles {
    virtual ~IPlayerFiles() = default;
    // False: there is no such file, or none that could be read; that one was set aside and reported.
    virtual bool Read(const std::string& name, const engine::Type&, void* record) = 0;
    virtual void Write(const std::string& name, const engine::Type&, const void* record) = 0;
};

}
