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

std::vector<void (*)(ShadersAhead::List&)>& registrations() {
    static std::vector<void (*)(ShadersAhead::List&)> all;
    return all;
}

// A graphics context without a window, for the background thread. It doesn't close the display, because the window may use the same one.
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

// Draws a triangle without any area, so that the driver compiles the shader.
void compileByDrawing(const Shader& shader, const std::vector<VertexAttribute>& attributes, const ShaderUse& usage) {
    constexpr int power = 16, noPower = 12;
    Surface into(power, power, usage.into == ShaderUse::Shadows ? Format::Depth : Format::Colour, 1, usage.into == ShaderUse::Screen);
    Texture picture(usage.powerOfTwo == ShaderUse::Neither ? noPower : power, usage.powerOfTwo == ShaderUse::Both ? power : noPower,
        Format::Colour, usage.levels),
        shadows(noPower, noPower, Format::Depth);
    TriangleBuffer triangle(attributes);
    const std::uint32_t corners[] = {0, 0, 0};
    const std::vector<std::uint8_t> nowhere(64);
    triangle.fill(std::span(nowhere), corners);
    drawInto(&into);
    viewport(0, 0, power, power);
    shader.use();
    shader.set("shadows", 1);
    shadows.use(1);
    picture.use(0, usage.level);
    drawOutlines(Outline::None);
    use({});                                   // resets the colour mask first, which drawOutlines() and use() both change
    use(usage.state);
    clipToShapes(usage.clipping == ShaderUse::Within || usage.clipping == ShaderUse::Removes);
    if (usage.clipping == ShaderUse::Adds || usage.clipping == ShaderUse::Removes)
        drawOutlines(usage.clipping == ShaderUse::Adds ? Outline::Add : Outline::Remove);
    triangle.draw();
    wait();
}

std::atomic<bool> isStopped, isFinished;
struct Worker : std::thread {
    using std::thread::operator=;
    ~Worker() { ShadersAhead::end(); }         // a game may end without closing its window
} worker;

void work(const ShadersAhead::List& list) {
    constexpr int niceness = 5;                // not the lowest priority, because the game may have to wait for locks of this thread
    setpriority(PRIO_PROCESS, 0, niceness);    // 0 stands for this thread; other threads keep their priority
    Context context;
    if (!context.isReady()) return;
    setInitialState();
    for (auto& entry : list) {
        if (isStopped) return;
        auto shader = entry.make();
        for (auto& usage : entry.uses) if (!isStopped) compileByDrawing(*shader, entry.attributes, usage);
    }
    isFinished = true;
}

}

ShadersAhead::ShadersAhead(void (*addEntries)(List&)) { registrations().push_back(addEntries); }

void ShadersAhead::begin() {
    if (!isReady() || !isSoftware() || worker.joinable()) return;
    List list;
    for (auto* addEntries : registrations()) addEntries(list);
    std::ranges::stable_sort(list, {}, &Entry::when);
    isStopped = isFinished = false;
    worker = std::thread([list = std::move(list)] { guarded("preparing shaders", [&] { work(list); }); });
}

void ShadersAhead::end() {
    isStopped = true;
    if (worker.joinable()) worker.join();
}

bool ShadersAhead::isDone() { return isFinished; }

bool ShadersAhead::finish() {
    if (worker.joinable()) worker.join();
    return isFinished;
}

}
