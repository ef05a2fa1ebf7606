// Tips that loading pages show.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"

namespace Tarnwick::NASPickACard::Model {

struct LoadingScreenTip : IDataValidation {
    Text Header, Body;

    LoadingScreenTip() = default;
    LoadingScreenTip(Text header, Text body) : Header(std::move(header)), Body(std::move(body)) {}
    bool IsValidData(std::string& error) const override { return require(error, !Header.empty() && !Body.empty(), "empty data"); }
    DESCRIBED(LoadingScreenTip);
};

struct LoadingScreenTipCollection : IDataValidation {
    static constexpr auto FILE_NAME = "LoadingScreenTipCollection";

    List<LoadingScreenTip> DataCollection;

    LoadingScreenTip GetRandomTip() const;
    bool IsValidData(std::string& error) const override;
    DESCRIBED(LoadingScreenTipCollection);
};

}
