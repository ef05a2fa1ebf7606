#include "engine/system/Network.h"
#include "engine/core/World.h"
#include <atomic>
#include <condition_variable>
#include <curl/curl.h>
#include <deque>
#include <mutex>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

extern char** environ;

namespace engine {

struct Network::Request::State {
    WebRequest request;
    ActionOf<const Reply&> whenDone;
    Reply reply;
    std::atomic<bool> isCancelled = false, isDone = false;
};

namespace {

constexpr int threads = 3;

bool isWeb(const std::string& address) { return address.starts_with("https://") || address.starts_with("http://"); }

std::string encoded(CURL* curl, const std::map<std::string, std::string>& form) {
    std::string text;
    auto escape = [curl](const std::string& s) {
        std::unique_ptr<char, void (*)(void*)> escaped(curl_easy_escape(curl, s.data(), int(s.size())), curl_free);
        return std::string(escaped.get());
    };
    for (auto& [name, value] : form) text += (text.empty() ? "" : "&") + escape(name) + "=" + escape(value);
    return text;
}

}

// A few threads take what waits; the frame hands out what is done.
struct Network::Worker {
    using State = std::shared_ptr<Request::State>;

    std::mutex mutex;
    std::condition_variable news;
    std::deque<State> waiting, done;
    bool isOver = false;
    std::vector<std::thread> all;

    void start() { for (int i = 0; i < threads; ++i) all.emplace_back([this] { work(); }); }

    void work() {
        for (;;) {
            State state;
            {
                std::unique_lock lock(mutex);
                news.wait(lock, [this] { return isOver || !waiting.empty(); });
                if (isOver) return;
                state = waiting.front();
                waiting.pop_front();
            }
            fetch(*state);
            std::lock_guard lock(mutex);
            done.push_back(std::move(state));
        }
    }

    struct Transfer { Worker& worker; Request::State& state; bool isTooLong = false; };

    static std::size_t take(char* bytes, std::size_t, std::size_t count, void* to) {
        auto& transfer = *static_cast<Transfer*>(to);
        auto& body = transfer.state.reply.body;
        transfer.isTooLong = body.size() + count > transfer.state.request.bytesAtMost;
        if (transfer.isTooLong) return 0;
        body.append(bytes, count);
        return count;
    }
    static int goesOn(void* to, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
        auto& transfer = *static_cast<Transfer*>(to);
        std::lock_guard lock(transfer.worker.mutex);
        return transfer.worker.isOver || transfer.state.isCancelled;
    }

    void fetch(Request::State& state) {
        auto& request = state.request;
        auto& reply = state.reply;
        if (!isWeb(request.address)) {
            reply.error = "'" + request.address + "' is no web address";
            return;
        }
        std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
        Transfer transfer{*this, state};
        auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
        set(CURLOPT_URL, request.address.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_TIMEOUT_MS, long(request.secondsAtMost * 1000));
        set(CURLOPT_WRITEFUNCTION, &take);
        set(CURLOPT_WRITEDATA, &transfer);
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &goesOn);
        set(CURLOPT_XFERINFODATA, &transfer);

        std::string body = request.form.empty() ? request.body : encoded(curl.get(), request.form);
        if (request.method != "GET" || !body.empty()) {
            set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body.size()));
            set(CURLOPT_COPYPOSTFIELDS, body.data());
            if (request.method != "GET") set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        }
        curl_slist* lines = nullptr;
        for (auto& [name, value] : request.headers) lines = curl_slist_append(lines, (name + ": " + value).c_str());
        std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers(lines, curl_slist_free_all);
        set(CURLOPT_HTTPHEADER, lines);

        auto result = curl_easy_perform(curl.get());
        long status = 0;
        curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
        reply.status = int(status);
        if (transfer.isTooLong) reply.error = "the reply is longer than " + std::to_string(request.bytesAtMost) + " bytes";
        else if (result != CURLE_OK) reply.error = curl_easy_strerror(result);
        else if (status >= 400) reply.error = "the server answered " + std::to_string(status);
    }

    void handOut() {
        std::deque<State> ready;
        {
            std::lock_guard lock(mutex);
            ready.swap(done);
        }
        for (auto& state : ready) {
            state->isDone = true;
            if (!state->isCancelled) guarded("reply of " + state->request.address, [&] { state->whenDone(state->reply); });
        }
    }
};

Network& network() { return World::current().part<Network>(); }

Network::Network(World& world) : mWorker(std::make_shared<Worker>()) {
    static const bool isReady = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    if (!isReady) throw std::runtime_error("there is no network here");
    world.at(Phase::Input, [alive = std::weak_ptr(mWorker)](float) { if (auto worker = alive.lock()) worker->handOut(); });
}

Network::~Network() {
    {
        std::lock_guard lock(mWorker->mutex);
        mWorker->isOver = true;
    }
    mWorker->news.notify_all();
    for (auto& thread : mWorker->all) thread.join();
}

Network::Request Network::send(WebRequest request, ActionOf<const Reply&> whenDone) {
    Request handle;
    handle.mState = std::make_shared<Request::State>();
    handle.mState->request = std::move(request);
    handle.mState->whenDone = std::move(whenDone);
    if (mWorker->all.empty()) mWorker->start();
    {
        std::lock_guard lock(mWorker->mutex);
        mWorker->waiting.push_back(handle.mState);
    }
    mWorker->news.notify_one();
    return handle;
}

bool Network::Request::isBusy() const { return mState && !mState->isDone && !mState->isCancelled; }
void Network::Request::cancel() { if (mState) mState->isCancelled = true; }

// Without a shell, so that no address can be a command.
bool openAddress(const std::string& address) {
    if (!isWeb(address)) return false;
    std::string program = "xdg-open", text = address;
    char* words[] = {program.data(), text.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, words, environ) != 0) return false;
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return true;
}

}
