// Does slow work, such as reading and decoding files, in the background. Later, the result is passed to a callback on the main thread.
//
//   inBackground([file] { return readPng(readFile(file)); }, ActionOf<const Pixels&>(this, &Page::Show));
//
// The work must only use data that was copied into it, nothing else of the game. If it throws, the error is logged, and the callback gets
// an empty result.
#pragma once
#include "engine/core/Event.h"
#include <functional>
#include <memory>
#include <type_traits>

namespace engine {

class World;

// Does the jobs that are passed to add() one after the other, in the same order. A world that is destroyed waits until all of them are
// done, but no longer calls their callbacks.
class Background {
public:
    explicit Background(World&);
    ~Background();
    void add(std::function<void()> work, std::function<void()> whenDone);
    void addInOwnThread(std::function<void()> work, std::function<void()> whenDone);
    void finish();                             // waits for the jobs that were passed to add(), and calls their callbacks
private:
    struct Worker;
    std::shared_ptr<Worker> mWorker;
};
Background& background();                      // the current world's instance

template<class W> void inBackground(W work, ActionOf<const std::invoke_result_t<W>&> whenDone) {
    auto result = std::make_shared<std::invoke_result_t<W>>();
    background().add([result, work = std::move(work)] { *result = work(); }, [result, whenDone] { whenDone(*result); });
}

// Like inBackground, but for work that waits for another computer, such as a web service. Other jobs, and the end of the game, don't wait
// for it.
template<class W> void inOwnThread(W work, ActionOf<const std::invoke_result_t<W>&> whenDone) {
    auto result = std::make_shared<std::invoke_result_t<W>>();
    background().addInOwnThread([result, work = std::move(work)] { *result = work(); }, [result, whenDone] { whenDone(*result); });
}

}
