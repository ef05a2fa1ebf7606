// The unique ID of a record: "0f8fad5b-d9cb-469f-a165-70867728950e". A default Guid consists of zeros, and means that there is no ID.
#pragma once
#include "engine/core/Type.h"
#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Guid {
public:
    Guid() = default;
    static Guid random();                                 // uses the random numbers of Host::chance
    static std::optional<Guid> of(std::string_view text); // empty if the text isn't a valid ID
    std::string str() const;                              // the ID as a text in lower case
    explicit operator bool() const { return *this != Guid(); }
    bool operator==(const Guid&) const = default;
    DESCRIBED(Guid);

private:
    friend struct std::hash<Guid>;
    std::array<std::uint64_t, 2> mHalves{};
};

}

template<> struct std::hash<engine::Guid> {
    std::size_t operator()(const engine::Guid& g) const { return g.mHalves[0] ^ g.mHalves[1]; }
};
