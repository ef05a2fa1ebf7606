// Prepares shaders before they are needed. In software rendering, each combination of a shader and its settings is compiled separately,
// which takes up to 0.2 seconds on an old laptop. The results are cached permanently, so this only takes time when a new version of the
// game is started for the first time. A background thread does it while the logo, the film and the loading page are shown.
//
// Each file with shaders, except those that only developers see, also lists how the shaders are used, and how soon:
//
//   static const gpu::ShadersAhead fires([](gpu::ShadersAhead::List& list) {
//       list.push_back({[] { return std::make_unique<FireShader>(); }, {{2}}, {{.into = gpu::ShaderUse::Picture}}});
//   });
#pragma once
#include "engine/screen/Gpu.h"
#include <functional>
#include <string_view>

namespace engine::gpu {

struct ShaderUse {
    // What the shader draws into. Screen: colour and depth; Picture: only colour; Shadows: only depth.
    enum Into : std::uint8_t { Screen, Picture, Shadows } into = Screen;
    State state{};
    // Within: draws inside a clipping shape. Adds and Removes: draws the outline of a clipping shape, see drawOutlines().
    enum Clipping : std::uint8_t { None, Within, Adds, Removes } clipping = None;
    // Which sides of the shader's texture are a power of two.
    enum PowerOfTwo : std::uint8_t { Neither, Both, Width } powerOfTwo = Neither;
    int level = Texture::autoLevel;            // mipmap level that is drawn, see Texture::use()
    int levels = 2;                            // number of mipmap levels that the texture has
};

class ShadersAhead {
public:
    struct Entry {
        std::function<std::shared_ptr<Shader>()> make;         // creates the shader; called on the background thread
        std::vector<VertexAttribute> attributes;
        std::vector<ShaderUse> uses;
        enum When : std::uint8_t { Title, Street, Later } when = Later;        // when the shader is first needed
    };
    using List = std::vector<Entry>;
    explicit ShadersAhead(void (*addEntries)(List&));

    static void begin();                       // starts the background thread; does nothing if there is a graphics chip
    static void end();                         // stops the thread; must be called before the window closes
    static bool isDone();                      // true if begin() has prepared all shaders; always false with a graphics chip
    static bool finish();                      // waits for the thread; false if a shader failed, or if there was no thread
};

// Adds all effects (see Material.h) in this resource folder and its subfolders.
void addEffects(ShadersAhead::List&, std::string_view folder);

}
