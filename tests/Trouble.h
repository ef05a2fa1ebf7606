// What can go wrong outside the game, for as long as one of these lives.
#pragma once
#include <csignal>
#include <sys/resource.h>

class Limit {
public:
    Limit(__rlimit_resource what, rlim_t amount) : mWhat(what) {
        getrlimit(mWhat, &mBefore);
        rlimit now{amount, mBefore.rlim_max};
        setrlimit(mWhat, &now);
    }
    ~Limit() { setrlimit(mWhat, &mBefore); }
    Limit(const Limit&) = delete;
private:
    __rlimit_resource mWhat;
    rlimit mBefore{};
};

struct TooManyOpenFiles : Limit { TooManyOpenFiles() : Limit(RLIMIT_NOFILE, 3) {} };

struct FullDisk : Limit {                      // files get no longer than this
    explicit FullDisk(rlim_t bytes = 1024) : Limit(RLIMIT_FSIZE, bytes) { std::signal(SIGXFSZ, SIG_IGN); }
};
