// Sends requests to web services in the background. Later, the reply is passed to a callback on the main thread.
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
    std::string address;                       // web address that starts with http or https
    std::string method = "GET";
    std::map<std::string, std::string> headers{};
    std::map<std::string, std::string> form{}; // form fields to post; if there are any, `body` is ignored
    std::string body{};
    float secondsAtMost = 20;
    std::size_t bytesAtMost = 16 << 20;        // maximum size of the reply
};

struct Reply {
    int status = 0;                            // HTTP status, such as 200; 0: no answer
    std::string body, error;                   // `error` is also set if the status isn't 200 to 299
    bool isFine() const { return error.empty(); }
};

class Network {
public:
    // A handle for a request. The request continues until it is done or cancelled, even if all its handles are destroyed.
    class Request {
    public:
        bool isBusy() const;
        void cancel();                         // stops the request; its callback won't be called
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

Network& network();                            // the current world's instance

// Opens a web address in the system's browser, or a new email for a mailto address. False for other addresses, or if xdg-open is missing.
bool openAddress(const std::string& address);

}
