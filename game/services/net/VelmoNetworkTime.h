// The time as a public time server knows it, whatever the device's clock says. Asking takes up to three seconds, so do it apart:
//
//   apart([server] { return VelmoNetworkTime::GetTime(server); }, ActionOf<const std::optional<Clock::Date>&>(this, &Letter::Stamp));
#pragma once
#include "engine/core/Host.h"
#include <optional>
#include <span>
#include <string>

struct VelmoNetworkTime {
    using Date = engine::Clock::Date;
    static std::optional<Date> GetTime(const std::string& server);             // "host" or "host:port"; none: nobody gave a sensible answer
    static std::optional<Date> Read(std::span<const unsigned char> reply);     // as the server sends it
};
