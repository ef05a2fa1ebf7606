#include "game/services/net/InternetMonitor.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "game/kernel/ApplicationSpecific.h"
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

DESCRIBE(InternetMonitor)

namespace {

// "host:port". Waits as long as the system does, so it has a thread of its own.
bool Connects(const std::string& address) {
    auto colon = address.rfind(':');
    if (colon == address.npos) return false;
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(address.substr(0, colon).c_str(), address.substr(colon + 1).c_str(), &wanted, &found)) return false;
    bool isThere = false;
    for (auto* one = found; one && !isThere; one = one->ai_next) {
        int handle = socket(one->ai_family, one->ai_socktype | SOCK_CLOEXEC, one->ai_protocol);
        if (handle < 0) continue;
        isThere = connect(handle, one->ai_addr, one->ai_addrlen) == 0;
        close(handle);
    }
    freeaddrinfo(found);
    return isThere;
}

}

bool InternetMonitor::isInternetPossiblyReachable() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all)) return false;
    bool isThere = false;
    for (auto* one = all; one; one = one->ifa_next) {
        bool hasAddress = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        isThere |= hasAddress && (one->ifa_flags & IFF_UP) && !(one->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(all);
    return isThere;
}

void InternetMonitor::Conclude(eInternetStatus status) {
    if (InternetStatus == status) return;
    InternetStatus = status;
    if (status == eInternetStatus::INTERNET_UP) InternetIsUp(); else InternetIsDown();
}

void InternetMonitor::Step(float) {
    double now = clock().now();
    if (!mPing && now - mPingResponseTime >= mPingInterval) {
        auto& address = ApplicationSpecific::Get().PING_ADDRESS;
        bool isLocal = address.starts_with("127.0.0.1:");
        if (address.empty() || (!isLocal && !isInternetPossiblyReachable())) return Conclude(eInternetStatus::INTERNET_DOWN);
        mPing = std::make_shared<Ping>();
        mPingStartTime = now;
        std::thread([ping = mPing, address] { if (Connects(address)) ping->isComplete = true; }).detach();
    }
    if (!mPing) return;
    if (mPing->isComplete) Conclude(eInternetStatus::INTERNET_UP);
    else if (now - mPingStartTime < mWaitingTime) return;
    else Conclude(eInternetStatus::INTERNET_DOWN);
    mPing = nullptr;
    mPingResponseTime = now;
}
