#include "engine/system/Background.h"
#include "engine/core/World.h"
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

struct Background::Worker {
    struct Job { std::function<void()> work, whenDone; };
    std::mutex mutex;
    std::condition_variable condition;
    std::deque<Job> waiting, done;
    bool isEnding = false, isWorking = false;
    std::thread thread;

    void run() {
        std::unique_lock lock(mutex);
        for (;;) {
            condition.wait(lock, [this] { return isEnding || !waiting.empty(); });
            if (waiting.empty()) return;
            auto job = std::move(waiting.front());
            waiting.pop_front();
            isWorking = true;
            lock.unlock();
            guarded("in the background", job.work);
            job.work = {};
            lock.lock();
            done.push_back(std::move(job));
            isWorking = false;
            condition.notify_all();
        }
    }

    void finish() {
        std::unique_lock lock(mutex);
        condition.wait(lock, [this] { return waiting.empty() && !isWorking; });
        lock.unlock();
        runCallbacks();
    }

    void runCallbacks() {
        std::deque<Job> ready;
        {
            std::lock_guard lock(mutex);
            ready.swap(done);
        }
        for (auto& job : ready) guarded("after work in the background", job.whenDone);
    }
};

Background& background() { return World::current().part<Background>(); }

Background::Background(World& world) : mWorker(std::make_shared<Worker>()) {
    world.at(Phase::Input, [alive = std::weak_ptr(mWorker)](float) { if (auto worker = alive.lock()) worker->runCallbacks(); });
}

Background::~Background() {
    if (!mWorker->thread.joinable()) return;
    {
        std::lock_guard lock(mWorker->mutex);
        mWorker->isEnding = true;
    }
    mWorker->condition.notify_all();
    mWorker->thread.join();
}

void Background::add(std::function<void()> work, std::function<void()> whenDone) {
    auto& w = *mWorker;
    if (!w.thread.joinable()) w.thread = std::thread([&w] { w.run(); });
    {
        std::lock_guard lock(w.mutex);
        w.waiting.push_back({std::move(work), std::move(whenDone)});
    }
    w.condition.notify_all();
}

void Background::finish() { mWorker->finish(); }

void Background::addInOwnThread(std::function<void()> work, std::function<void()> whenDone) {
    std::thread([worker = mWorker, job = Worker::Job{std::move(work), std::move(whenDone)}]() mutable {
        guarded("in a thread of its own", job.work);
        job.work = {};
        std::lock_guard lock(worker->mutex);
        worker->done.push_back(std::move(job));
    }).detach();
}

}
