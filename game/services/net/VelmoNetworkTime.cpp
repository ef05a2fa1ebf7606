#include "game/services/net/VelmoNetworkTime.h"
#include "engine/core/Log.h"
#include <array>
#include <cstring>
#include <memory>
#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

std::optional<VelmoNetworkTime::Date> VelmoNetworkTime::Read(std::span<const unsigned char> reply) {
    using namespace std::chrono;
    constexpr std::size_t size = 48, timeOffset = 40;
    if (reply.size() < size) return {};
    auto number = [&](std::size_t at) {
        return std::uint64_t(reply[at]) << 24 | std::uint64_t(reply[at + 1]) << 16 | std::uint64_t(reply[at + 2]) << 8 | reply[at + 3];
    };
    auto wholeSeconds = number(timeOffset), fraction = number(timeOffset + 4);
    if (!wholeSeconds) return {};
    constexpr auto epoch = sys_days(1900y / January / 1);
    return epoch + milliseconds(wholeSeconds * 1000 + (fraction * 1000 >> 32));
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
    timeval timeout{.tv_sec = 3, .tv_usec = 0};
    std::array<unsigned char, 48> packet{0x1B};            // 0x1B marks a client's request in version 3 of the time protocol
    ssize_t receivedBytes = -1;
    if (handle >= 0 && !setsockopt(handle, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout)
        && !connect(handle, first->ai_addr, first->ai_addrlen) && send(handle, packet.data(), packet.size(), 0) == ssize_t(packet.size()))
        receivedBytes = recv(handle, packet.data(), packet.size(), 0);
    if (receivedBytes < 0) engine::logError("The time server " + server + ": " + std::strerror(errno));
    if (handle >= 0) close(handle);
    return Read(std::span(packet).first(std::size_t(std::max<ssize_t>(receivedBytes, 0))));
}
