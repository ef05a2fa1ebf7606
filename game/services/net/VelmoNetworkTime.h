// Gets the time from a public time server, in case the device's clock is wrong. This can take some seconds, so do it in another thread:
//
//   inOwnThread([server] { return VelmoNetworkTime::GetTime(server); }, ActionOf<const std::optional<Clock::Date>&>(this, &Client::Sign));
#pragma once
#include "engine/core/Host.h"
#include <optional>
#include <span>
#include <string>

struct VelmoNetworkTime {
    using Date = engine::Clock::Date;
    static std::optional<Date> GetTime(const std::string& server);             // "host" or "host:port"; nothing if there is no valid reply
    static std::optional<Date> Read(std::span<const unsigned char> reply);     // decodes the server's reply
};
