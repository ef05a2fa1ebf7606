#include "engine/screen/ShadersAhead.h"
#include "engine/core/Log.h"
#include <algorithm>
#include <atomic>
#include <epoxy/egl.h>
#include <string_view>
#include <sys/resource.h>
#include <thread>

namespace engine::gpu {
namespace {

std::vector<void (*)(Ahead::List&)>& owners() {
    static std::vector<void (*)(Ahead::List&)> all;
    return all;
}

// For this thread alone, without a window. The display stays open: the window may have the same one.
class Context {
public:
    Context() {
        auto open = reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        mDisplay = open ? open(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr) : EGL_NO_DISPLAY;
        if (!mDisplay || !eglInitialize(mDisplay, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_ES_API)) return;
        const int wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_NONE},
                  version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
        EGLConfig config = nullptr;
        int count = 0;
        if (eglChooseConfig(mDisplay, wanted, &config, 1, &count) && count)
            mContext = eglCreateContext(mDisplay, config, EGL_NO_CONTEXT, version);
        mIsReady = mContext && eglMakeCurrent(mDisplay, EGL_NO_SURFACE, EGL_NO_SURFACE, mContext);
    }
    ~Context() {
        if (mIsReady) eglMakeCurrent(mDisplay, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        if (mContext) eglDestroyContext(mDisplay, mContext);
        eglReleaseThread();
    }
    Context(const Context&) = delete;
    bool isReady() const { return mIsReady; }

private:
    EGLDisplay mDisplay = EGL_NO_DISPLAY;
    EGLContext mContext = EGL_NO_CONTEXT;
    bool mIsReady = false;
};

// One triangle without room.
void practise(const Shader& shader, const std::vector<Part>& vertex, const Way& way) {
    constexpr int even = 16, odd = 12;
    Surface into(even, even, way.into == Way::Shadows ? Format::Depth : Format::Colour, 1, way.into == Way::Screen);
    Texture picture(way.sides == Way::Odd ? odd : even, way.sides == Way::Even ? even : odd, Format::Colour, way.levels),
        shadows(odd, odd, Format::Depth);
    Shape shape(vertex);
    const std::uint32_t corners[] = {0, 0, 0};
    const std::vector<std::uint8_t> nowhere(64);
    shape.fill(std::span(nowhere), corners);
    drawInto(&into);
    viewport(0, 0, even, even);
    shader.use();
    shader.set("shadows", 1);
    shadows.use(1);
    picture.use(0, way.level);
    drawOutlines(Outline::None);
    use({});                                   // which colours are drawn is set by both
    use(way.state);
    keepWithin(way.bounds == Way::Within || way.bounds == Way::Removes);
    if (way.bounds == Way::Adds || way.bounds == Way::Removes) drawOutlines(way.bounds == Way::Adds ? Outline::Add : Outline::Remove);
    shape.draw();
    wait();
}

std::atomic<bool> isOver, isMade;
struct Worker : std::thread {
    using std::thread::operator=;
    ~Worker() { Ahead::end(); }                // a game may end without closing its window
} worker;

void work(const Ahead::List& list) {
    constexpr int modest = 5;                  // not the least: the game would wait for what it holds
    setpriority(PRIO_PROCESS, 0, modest);      // of this thread alone
    Context context;
    if (!context.isReady()) return;
    beginThread();
    for (auto& uses : list) {
        if (isOver) return;
        auto shader = uses.make();
        for (auto& way : uses.ways) if (!isOver) practise(*shader, uses.vertex, way);
    }
    isMade = true;
}

}

Ahead::Ahead(void (*tell)(List&)) { owners().push_back(tell); }

void Ahead::begin() {
    if (!isReady() || !isSoftware() || worker.joinable()) return;
    List list;
    for (auto* tell : owners()) tell(list);
    std::ranges::stable_sort(list, {}, &Uses::when);
    isOver = isMade = false;
    worker = std::thread([list = std::move(list)] { guarded("making shaders ready", [&] { work(list); }); });
}

void Ahead::end() {
    isOver = true;
    if (worker.joinable()) worker.join();
}

bool Ahead::isDone() { return isMade; }

bool Ahead::finish() {
    if (worker.joinable()) worker.join();
    return isMade;
}

}
