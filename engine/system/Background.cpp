#include "engine/system/Background.h"
#include "engine/core/World.h"
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

struct Background::Worker {
    struct Piece { std::function<void()> work, whenDone; };
    std::mutex mutex;
    std::condition_variable news;
    std::deque<Piece> waiting, done;
    bool isOver = false, isWorking = false;
    std::thread thread;

    void run() {
        std::unique_lock lock(mutex);
        for (;;) {
            news.wait(lock, [this] { return isOver || !waiting.empty(); });
            if (waiting.empty()) return;
            auto piece = std::move(waiting.front());
            waiting.pop_front();
            isWorking = true;
            lock.unlock();
            guarded("in the background", piece.work);
            piece.work = {};
            lock.lock();
            done.push_back(std::move(piece));
            isWorking = false;
            news.notify_all();
        }
    }

    void finish() {
        std::unique_lock lock(mutex);
        news.wait(lock, [this] { return waiting.empty() && !isWorking; });
        lock.unlock();
        handOut();
    }

    void handOut() {
        std::deque<Piece> ready;
        {
            std::lock_guard lock(mutex);
            ready.swap(done);
        }
        for (auto& piece : ready) guarded("after work in the background", piece.whenDone);
    }
};

Background& background() { return World::current().part<Background>(); }

Background::Background(World& world) : mWorker(std::make_shared<Worker>()) {
    world.at(Phase::Input, [alive = std::weak_ptr(mWorker)](float) { if (auto worker = alive.lock()) worker->handOut(); });
}

Background::~Background() {
    if (!mWorker->thread.joinable()) return;
    {
        std::lock_guard lock(mWorker->mutex);
        mWorker->isOver = true;
    }
    mWorker->news.notify_all();
    mWorker->thread.join();
}

void Background::add(std::function<void()> work, std::function<void()> whenDone) {
    auto& w = *mWorker;
    if (!w.thread.joinable()) w.thread = std::thread([&w] { w.run(); });
    {
        std::lock_guard lock(w.mutex);
        w.waiting.push_back({std::move(work), std::move(whenDone)});
    }
    w.news.notify_all();
}

void Background::finish() { mWorker->finish(); }

void Background::addApart(std::function<void()> work, std::function<void()> whenDone) {
    std::thread([worker = mWorker, piece = Worker::Piece{std::move(work), std::move(whenDone)}]() mutable {
        guarded("apart from the game", piece.work);
        piece.work = {};
        std::lock_guard lock(worker->mutex);
        worker->done.push_back(std::move(piece));
    }).detach();
}

}
