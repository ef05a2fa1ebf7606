// Talks to web services in the background. What comes back is handed over on the main thread, in a frame.
//
//   auto request = network().send({.address = "https://..."}, ActionOf<const Reply&>(this, &News::Take));
#pragma once
#include "engine/core/Event.h"
#include <map>
#include <memory>
#include <string>

namespace engine {

class World;

struct WebRequest {
    std::string address;                       // http or https
    std::string method = "GET";
    std::map<std::string, std::string> headers{};
    std::map<std::string, std::string> form{}; // sent as a posted form, when there is one
    std::string body{};
    float secondsAtMost = 20;
    std::size_t bytesAtMost = 16 << 20;        // of the reply
};

struct Reply {
    int status = 0;                            // 200 and so on; 0: nobody answered
    std::string body, error;                   // an error also for a status of 400 and above
    bool isFine() const { return error.empty(); }
};

class Network {
public:
    // Goes on until it is done or cancelled; destroying the last handle changes nothing.
    class Request {
    public:
        bool isBusy() const;
        void cancel();                         // the callback is not called any more
    private:
        friend class Network;
        struct State;
        std::shared_ptr<State> mState;
    };

    explicit Network(World&);
    ~Network();
    Request send(WebRequest request, ActionOf<const Reply&> whenDone);

private:
    struct Worker;
    std::shared_ptr<Worker> mWorker;
};

Network& network();                            // of the running game

// Shows an address in the system's own browser, or begins a letter to it. Only http, https and mailto; false when that can't be.
bool openAddress(const std::string& address);

}
