#include "game/services/net/VelmoNetworkTime.h"
#include "engine/core/Log.h"
#include <array>
#include <cstring>
#include <memory>
#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace std::chrono;

std::optional<VelmoNetworkTime::Date> VelmoNetworkTime::Read(std::span<const unsigned char> reply) {
    constexpr std::size_t size = 48, sentAt = 40;
    if (reply.size() < size) return {};
    auto number = [&](std::size_t at) {
        return std::uint64_t(reply[at]) << 24 | std::uint64_t(reply[at + 1]) << 16 | std::uint64_t(reply[at + 2]) << 8 | reply[at + 3];
    };
    auto whole = number(sentAt), part = number(sentAt + 4);
    if (!whole) return {};
    constexpr auto since = sys_days(1900y / January / 1);
    return since + milliseconds(whole * 1000 + (part * 1000 >> 32));
}

std::optional<VelmoNetworkTime::Date> VelmoNetworkTime::GetTime(const std::string& server) {
    auto colon = server.rfind(':');
    auto port = colon == server.npos ? "123" : server.substr(colon + 1);
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_socktype = SOCK_DGRAM;
    if (int error = getaddrinfo(server.substr(0, colon).c_str(), port.c_str(), &wanted, &found)) {
        engine::logError("The time server " + server + ": " + gai_strerror(error));
        return {};
    }
    std::unique_ptr<addrinfo, void (*)(addrinfo*)> first(found, freeaddrinfo);
    int handle = socket(first->ai_family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    timeval patience{.tv_sec = 3, .tv_usec = 0};
    std::array<unsigned char, 48> letter{0x1B};            // version 3, from a client
    ssize_t got = -1;
    if (handle >= 0 && !setsockopt(handle, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience)
        && !connect(handle, first->ai_addr, first->ai_addrlen) && send(handle, letter.data(), letter.size(), 0) == ssize_t(letter.size()))
        got = recv(handle, letter.data(), letter.size(), 0);
    if (got < 0) engine::logError("The time server " + server + ": " + std::strerror(errno));
    if (handle >= 0) close(handle);
    return Read(std::span(letter).first(std::size_t(std::max<ssize_t>(got, 0))));
}
