#include "engine/system/Network.h"
#include "engine/core/World.h"
#include <algorithm>
#include <atomic>
#include <cstring>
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
    int redirects = 0;                         // number of redirects that were followed
};

namespace {

constexpr std::size_t maxTransfers = 6;
constexpr int maxRedirects = 5;

bool isWeb(const std::string& address) { return address.starts_with("https://") || address.starts_with("http://"); }
// Returns the protocol and the host, such as "https://example.org".
std::string hostOf(const std::string& address) { return address.substr(0, address.find('/', address.find("//") + 2)); }

// Changes a request so that it follows a redirect. Returns false if the redirect isn't allowed. It may not lead from https to http. It also
// may not send data to another host, because the data may contain a parent's email address. Another host doesn't get the headers either,
// because they may identify the player.
bool followRedirect(WebRequest& request, const std::string& next, long status) {
    bool staysSafe = !request.address.starts_with("https") || next.starts_with("https");
    bool isOtherHost = hostOf(next) != hostOf(request.address);
    bool isSentAgain = status == 307 || status == 308, hasData = !request.body.empty() || !request.form.empty();
    if (!isWeb(next) || !staysSafe || (isOtherHost && isSentAgain && hasData)) return false;
    if (isOtherHost) request.headers.clear();
    if (!isSentAgain) {
        request.method = "GET";
        request.body.clear();
        request.form.clear();
    }
    request.address = next;
    return true;
}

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

// One thread does all transfers. In each frame, the main thread calls the callbacks of those that are done.
struct Network::Worker {
    using State = std::shared_ptr<Request::State>;
    using Curl = std::unique_ptr<CURL, void (*)(CURL*)>;
    struct Transfer {
        State state;
        Curl curl{curl_easy_init(), curl_easy_cleanup};
        std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers{nullptr, curl_slist_free_all};
        bool isTooLong = false;
    };

    std::mutex mutex;
    std::deque<State> waiting, done;
    bool isEnding = false;
    std::thread thread;
    std::unique_ptr<CURLM, CURLMcode (*)(CURLM*)> multi{curl_multi_init(), curl_multi_cleanup};
    std::map<CURL*, Transfer> transfers;       // only used by the worker's thread

    void run() {
        while (beginRequests()) {
            int running = 0;
            curl_multi_perform(multi.get(), &running);
            for (int left; auto* message = curl_multi_info_read(multi.get(), &left);)
                if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
            std::erase_if(transfers, [this](auto& t) {
                bool isCancelled = t.second.state->isCancelled;
                if (isCancelled) curl_multi_remove_handle(multi.get(), t.first);
                return isCancelled;
            });
            curl_multi_poll(multi.get(), nullptr, 0, 1000, nullptr); // waits for data or curl_multi_wakeup(), at most a second
        }
        for (auto& [curl, transfer] : transfers) curl_multi_remove_handle(multi.get(), curl);
        transfers.clear();
    }

    bool beginRequests() {
        std::lock_guard lock(mutex);
        while (!waiting.empty() && transfers.size() < maxTransfers) {
            begin(std::move(waiting.front()));
            waiting.pop_front();
        }
        return !isEnding;
    }

    static std::size_t receive(char* bytes, std::size_t, std::size_t count, void* to) {
        auto& transfer = *static_cast<Transfer*>(to);
        auto& body = transfer.state->reply.body;
        transfer.isTooLong = body.size() + count > transfer.state->request.bytesAtMost;
        if (transfer.isTooLong) return 0;
        body.append(bytes, count);
        return count;
    }

    void begin(State state) {
        Transfer newTransfer{std::move(state)};
        CURL* curl = newTransfer.curl.get();
        auto& transfer = transfers.emplace(curl, std::move(newTransfer)).first->second;
        auto& request = transfer.state->request;
        auto set = [curl](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
        set(CURLOPT_URL, request.address.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L);           // lets the game end without waiting until a host name is looked up
        set(CURLOPT_TIMEOUT_MS, long(request.secondsAtMost * 1000));
        set(CURLOPT_WRITEFUNCTION, &receive);
        set(CURLOPT_WRITEDATA, &transfer);

        // With a body, libcurl sends a POST request. Other methods have to be named.
        std::string body = request.form.empty() ? request.body : encoded(curl, request.form);
        if (request.method != "GET" || !body.empty()) {
            set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body.size()));
            set(CURLOPT_COPYPOSTFIELDS, body.data());
        }
        if (request.method != "GET" && request.method != "POST") set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        for (auto& [name, value] : request.headers)
            transfer.headers.reset(curl_slist_append(transfer.headers.release(), (name + ": " + value).c_str()));
        set(CURLOPT_HTTPHEADER, transfer.headers.get());
        curl_multi_add_handle(multi.get(), curl);
    }

    void end(CURL* curl, CURLcode result) {
        auto& transfer = transfers.at(curl);
        auto& reply = transfer.state->reply;
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        reply.status = int(status);
        char* next = nullptr;
        if (result == CURLE_OK) curl_easy_getinfo(curl, CURLINFO_REDIRECT_URL, &next);
        if (next && transfer.state->redirects++ < maxRedirects && followRedirect(transfer.state->request, next, status)) {
            auto state = std::move(transfer.state);
            state->reply = {};
            curl_multi_remove_handle(multi.get(), curl);
            transfers.erase(curl);
            return begin(std::move(state));
        }
        if (transfer.isTooLong) reply.error = "the reply is longer than " + std::to_string(transfer.state->request.bytesAtMost) + " bytes";
        else if (result != CURLE_OK) reply.error = curl_easy_strerror(result);
        else if (status < 200 || status >= 300) reply.error = "the server answered " + std::to_string(status);
        curl_multi_remove_handle(multi.get(), curl);
        finish(std::move(transfer.state));
        transfers.erase(curl);
    }

    void finish(State state) {
        std::lock_guard lock(mutex);
        done.push_back(std::move(state));
    }

    void runCallbacks() {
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
    if (!isReady) throw std::runtime_error("libcurl can't be initialised");
    world.at(Phase::Input, [alive = std::weak_ptr(mWorker)](float) { if (auto worker = alive.lock()) worker->runCallbacks(); });
}

Network::~Network() {
    if (!mWorker->thread.joinable()) return;
    {
        std::lock_guard lock(mWorker->mutex);
        mWorker->isEnding = true;
    }
    curl_multi_wakeup(mWorker->multi.get());
    mWorker->thread.join();
}

Network::Request Network::send(WebRequest request, ActionOf<const Reply&> whenDone) {
    Request handle;
    auto state = handle.mState = std::make_shared<Request::State>();
    state->request = std::move(request);
    state->whenDone = std::move(whenDone);
    auto& w = *mWorker;
    if (!isWeb(state->request.address)) {
        state->reply.error = "'" + state->request.address + "' is no web address";
        w.finish(state);
        return handle;
    }
    if (!w.thread.joinable()) w.thread = std::thread([&w] { w.run(); });
    {
        std::lock_guard lock(w.mutex);
        w.waiting.push_back(state);
    }
    curl_multi_wakeup(w.multi.get());
    return handle;
}

bool Network::Request::isBusy() const { return mState && !mState->isDone && !mState->isCancelled; }
void Network::Request::cancel() { if (mState) mState->isCancelled = true; }

// Starts xdg-open without a shell, so that an address can't contain commands. But xdg-open may itself be a script. So addresses with
// spaces, quotes or other characters that are invalid in addresses are refused.
bool openAddress(const std::string& address) {
    if (!isWeb(address) && !address.starts_with("mailto:")) return false;
    if (std::ranges::any_of(address, [](unsigned char c) { return c <= ' ' || c >= 0x7f || std::strchr("\"<>\\^`{|}", c); })) return false;
    std::string program = "xdg-open", text = address;
    char* words[] = {program.data(), text.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, words, environ) != 0) return false;
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return true;
}

}
