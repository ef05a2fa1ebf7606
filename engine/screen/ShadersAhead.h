// Shaders that are made ready before they are needed. Where the processor draws, each way to use one has code of its own, which takes an
// old laptop up to a fifth of a second to make, and is kept from then on. So on the first day a thread of its own makes it, while the
// logo, the film and the loading page are seen.
//
// Whoever owns shaders tells in the same file how they are used, and how soon:
//
//   static const gpu::Ahead fires([](gpu::Ahead::List& list) {
//       list.push_back({[] { return std::make_unique<FireShader>(); }, {{2}}, {{.into = gpu::Way::Picture}}});
//   });
#pragma once
#include "engine/screen/Gpu.h"
#include <functional>

namespace engine::gpu {

struct Way {
    enum Into : std::uint8_t { Screen, Picture, Shadows } into = Screen;       // with depth, without, and depth alone
    State state{};
    enum Bounds : std::uint8_t { None, Within, Adds, Removes } bounds = None;  // shapes
    // Of its texture: a power of two is neither, both or the width
    enum Sides : std::uint8_t { Odd, Even, Wide } sides = Odd;
    int level = Texture::fitting;              // as for Texture::use
    int levels = 2;
};

class Ahead {
public:
    struct Uses {
        std::function<std::shared_ptr<Shader>()> make;         // on that thread
        std::vector<Part> vertex;
        std::vector<Way> ways;
        enum When : std::uint8_t { Title, Street, Later } when = Later;        // seen first
    };
    using List = std::vector<Uses>;
    explicit Ahead(void (*tell)(List&));

    static void begin();                       // does nothing where a chip draws
    static void end();                         // before the window closes
    static bool isDone();                      // all are made
    static bool finish();                      // waits for it; false when something couldn't be made
};

void beginThread();                            // what holds in a context of its own, for its thread

}
