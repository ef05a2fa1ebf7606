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

// True if a connection to "host:port" can be opened. This may take as long as the system's timeout, so it runs in a separate thread.
bool Connects(const std::string& address) {
    auto colon = address.rfind(':');
    if (colon == address.npos) return false;
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(address.substr(0, colon).c_str(), address.substr(colon + 1).c_str(), &wanted, &found)) return false;
    bool isThere = false;
    for (auto* entry = found; entry && !isThere; entry = entry->ai_next) {
        int handle = socket(entry->ai_family, entry->ai_socktype | SOCK_CLOEXEC, entry->ai_protocol);
        if (handle < 0) continue;
        isThere = connect(handle, entry->ai_addr, entry->ai_addrlen) == 0;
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
    for (auto* entry = all; entry; entry = entry->ifa_next) {
        bool hasAddress = entry->ifa_addr && (entry->ifa_addr->sa_family == AF_INET || entry->ifa_addr->sa_family == AF_INET6);
        isThere |= hasAddress && (entry->ifa_flags & IFF_UP) && !(entry->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(all);
    return isThere;
}

void InternetMonitor::SetStatus(eInternetStatus status) {
    if (InternetStatus == status) return;
    InternetStatus = status;
    if (status == eInternetStatus::INTERNET_UP) InternetIsUp(); else InternetIsDown();
}

void InternetMonitor::Step(float) {
    double now = clock().now();
    if (!mPing && now - mPingResponseTime >= mPingInterval) {
        auto& address = ApplicationSpecific::Get().PING_ADDRESS;
        bool isLocal = address.starts_with("127.0.0.1:");
        if (address.empty() || (!isLocal && !isInternetPossiblyReachable())) return SetStatus(eInternetStatus::INTERNET_DOWN);
        mPing = std::make_shared<Ping>();
        mPingStartTime = now;
        std::thread([ping = mPing, address] { if (Connects(address)) ping->isComplete = true; }).detach();
    }
    if (!mPing) return;
    if (mPing->isComplete) SetStatus(eInternetStatus::INTERNET_UP);
    else if (now - mPingStartTime < mWaitingTime) return;
    else SetStatus(eInternetStatus::INTERNET_DOWN);
    mPing = nullptr;
    mPingResponseTime = now;
}
