// Work that takes time, such as reading and decoding, beside the game. What it gives is handed over in a frame, on the main
// thread.
//
//   inBackground([file] { return readPng(readFile(file)); }, ActionOf<const Pixels&>(this, &Page::Show));
//
// The work may touch nothing of the game but what it was given. When it fails, that is logged, and it gives an empty result.
#pragma once
#include "engine/core/Event.h"
#include <functional>
#include <memory>
#include <type_traits>

namespace engine {

class World;

// One piece of work after the other, in the order asked. All of it is done before the world ends.
class Background {
public:
    explicit Background(World&);
    ~Background();
    void add(std::function<void()> work, std::function<void()> whenDone);
    void addApart(std::function<void()> work, std::function<void()> whenDone);
    void finish();                             // waits for all of it but what is apart, and hands it over: for who takes a picture
private:
    struct Worker;
    std::shared_ptr<Worker> mWorker;
};
Background& background();                      // of the running world

template<class W> void inBackground(W work, ActionOf<const std::invoke_result_t<W>&> whenDone) {
    auto result = std::make_shared<std::invoke_result_t<W>>();
    background().add([result, work = std::move(work)] { *result = work(); }, [result, whenDone] { whenDone(*result); });
}

// For work that waits for another machine: it holds up nobody, and the game's end doesn't wait for it.
template<class W> void apart(W work, ActionOf<const std::invoke_result_t<W>&> whenDone) {
    auto result = std::make_shared<std::invoke_result_t<W>>();
    background().addApart([result, work = std::move(work)] { *result = work(); }, [result, whenDone] { whenDone(*result); });
}

}
