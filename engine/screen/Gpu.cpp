#include "engine/screen/Gpu.h"
#include "engine/screen/ShadersAhead.h"
#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <dlfcn.h>
#include <epoxy/gl.h>
#include <malloc.h>
#include <optional>
#include <pthread.h>
#include <stdexcept>
#include <utility>

// Works around a fault in Mesa's software driver (versions 22 to 25). When its threads have drawn something, it may free their fence while
// the last thread still has to unlock the fence's mutex. That thread then writes into memory that something else uses by now, and the game
// crashes. Most fences belong to the driver alone, so the game can't keep them for longer. But the driver destroys the mutex before it frees
// the fence. It calls this function instead of the one in the C library, because functions of the program have precedence.
extern "C" [[gnu::visibility("default")]] int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
    static const auto destroy = reinterpret_cast<decltype(&pthread_mutex_destroy)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
    constexpr int maxSeconds = 5;              // after this time, the mutex was probably left locked by mistake
    timespec end{};
    clock_gettime(CLOCK_MONOTONIC, &end);
    end.tv_sec += maxSeconds;
    if (!pthread_mutex_clocklock(mutex, CLOCK_MONOTONIC, &end)) pthread_mutex_unlock(mutex);
    return destroy(mutex);
}

namespace engine::gpu {
namespace {

int sessions = 0;
bool isOpen = false, isSoftwareRenderer = false;
thread_local unsigned usedShader = 0, usedSampler = 0;      // each thread has its own, because it has its own graphics context
thread_local int drawCalls = 0;                // number of draw calls since the last flushDrawCalls()
thread_local GLsync fences[2] = {};            // one after each of the last two batches of draw calls, see flushDrawCalls()
thread_local int framesSinceChange = -1;       // frames since a shader was built or a texture deleted; -1: no memory to return
thread_local State usedState;

struct PixelKind { GLenum internalFormat, format, type; };
PixelKind kindOf(Format f) {
    switch (f) {
    case Format::Grey: return {GL_R8, GL_RED, GL_UNSIGNED_BYTE};
    case Format::Depth: return {GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT};
    default: return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
    }
}

void throwUnless(bool isFine, const char* what) { if (!isFine) throw std::runtime_error(what); }

// Makes the software driver start drawing. The driver collects draw calls in a list, which takes 30 KB for each call. After drawing, the
// list keeps this memory and its textures until the driver uses it again. So the lists are kept short, and only a few are in use at the
// same time.
void flushDrawCalls() {
    if (!isSoftwareRenderer || !std::exchange(drawCalls, 0)) return;
    if (fences[0]) {
        glClientWaitSync(fences[0], GL_SYNC_FLUSH_COMMANDS_BIT, 1'000'000'000);
        glDeleteSync(fences[0]);
    }
    fences[0] = std::exchange(fences[1], glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
}

unsigned compile(GLenum stage, const std::string& text) {
    static const std::string header = "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2DShadow;\n";
    // In software rendering, textures are read with high precision. A lower precision would save nothing, and their colours would be
    // converted twice.
    std::string whole = header + (isSoftwareRenderer ? "precision highp sampler2D;\n" : "") + "#line 1\n" + text;
    const char* lines = whole.c_str();
    unsigned id = glCreateShader(stage);
    glShaderSource(id, 1, &lines, nullptr);
    glCompileShader(id);
    int isFine = 0;
    glGetShaderiv(id, GL_COMPILE_STATUS, &isFine);
    if (isFine) return id;
    char message[2000] = "";
    glGetShaderInfoLog(id, sizeof message, nullptr, message);
    glDeleteShader(id);
    throw std::runtime_error(std::string("a shader can't be built: ") + message);
}

}

void begin() {
    isOpen = true;
    ++sessions;
    std::string name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    isSoftwareRenderer = name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos || name.find("Software") != name.npos;
    // With this setting, tests draw as with a graphics chip, also on computers without one.
    if (std::getenv("TARNWICK_CHIP")) isSoftwareRenderer = false;
    setInitialState();
    if (!isSoftwareRenderer) return;
    // The driver needs a few megabytes for each frame. By default, this memory is returned to the system after the frame, and has to be
    // requested and cleared again for the next one, which takes a third of the time for a comic panel.
    constexpr int keptBytes = 64 << 20, largestBlock = 32 << 20;
    mallopt(M_TRIM_THRESHOLD, keptBytes);
    mallopt(M_MMAP_THRESHOLD, largestBlock);
}

void setInitialState() {
    usedShader = usedSampler = 0;
    fences[0] = fences[1] = {};
    usedState = {};
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_FALSE);
    glEnable(GL_SCISSOR_TEST);
}

void end() {
    ShadersAhead::end();
    isOpen = false;
}
void frameDone() {
    constexpr int trimAfterFrames = 200;
    if (framesSinceChange < 0 || ++framesSinceChange < trimAfterFrames) return;
    framesSinceChange = -1;
    glReleaseShaderCompiler();
    malloc_trim(0);
}
void wait() { glFinish(); }
int session() { return isOpen ? sessions : 0; }
bool isReady() { return isOpen; }
bool isSoftware() { return isSoftwareRenderer; }

static long nextVersion() {
    static std::atomic<long> versions = 0;
    return ++versions;
}

static std::optional<Quality> chosenQuality;
Quality quality() { return chosenQuality.value_or(isSoftwareRenderer ? Quality::Low : Quality::High); }
void setQuality(Quality quality) { chosenQuality = quality; }
int samples() { return 1 << int(quality()); }

// ---- textures

Texture::Texture(int width, int height, Format format, int levels)
    : mWidth(width), mHeight(height), mLevels(levels), mFormat(format), mVersion(nextVersion()) {
    throwUnless(isOpen, "a texture needs a window");
    int maxSize = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &maxSize);
    throwUnless(width > 0 && height > 0 && width <= maxSize && height <= maxSize, "a texture is too large for the graphics chip");
    glGenTextures(1, &mId);
    glBindTexture(GL_TEXTURE_2D, mId);
    glTexStorage2D(GL_TEXTURE_2D, levels, kindOf(format).internalFormat, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
        levels > 1 ? (isSoftwareRenderer ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR) : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    if (format == Format::Depth) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
}

Texture::~Texture() {
    if (!isWindowOpen()) return;
    glDeleteTextures(1, &mId);
    // Starts counting frames. If they are already being counted, the count goes on: if it restarted each time, it might never end.
    framesSinceChange = std::max(framesSinceChange, 0);
}

void Texture::write(int x, int y, int width, int height, const void* pixels, int level, bool wasDrawn) {
    if (wasDrawn) mVersion = nextVersion();
    auto kind = kindOf(mFormat);
    glBindTexture(GL_TEXTURE_2D, mId);
    glTexSubImage2D(GL_TEXTURE_2D, level, x, y, width, height, kind.format, kind.type, pixels);
}

void Texture::write(const Pixels& pixels) {
    write(0, 0, mWidth, mHeight, pixels.bytes.data());
    Pixels smaller;
    for (int level = 1; level < mLevels; ++level) {
        smaller = halved(level == 1 ? pixels : smaller);
        write(0, 0, smaller.width, smaller.height, smaller.bytes.data(), level);
    }
}

void Texture::repeat() {
    glBindTexture(GL_TEXTURE_2D, mId);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);
}

namespace {
struct LevelSamplers {
    LevelSamplers() {
        glGenSamplers(int(std::size(ids)), ids);
        for (int level = 0; auto id : ids) {
            glSamplerParameteri(id, GL_TEXTURE_MIN_FILTER, level ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
            for (auto bound : {GL_TEXTURE_MIN_LOD, GL_TEXTURE_MAX_LOD}) glSamplerParameterf(id, bound, float(level));
            for (auto axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glSamplerParameteri(id, axis, GL_CLAMP_TO_EDGE);
            ++level;
        }
    }
    unsigned ids[4];
};
}

void Texture::use(int unit, int level) const {
    static thread_local PerWindow<LevelSamplers> samplers;
    glActiveTexture(GL_TEXTURE0 + unsigned(unit));
    glBindTexture(GL_TEXTURE_2D, mId);
    glActiveTexture(GL_TEXTURE0);
    unsigned sampler = level == autoLevel ? 0 : samplers().ids[std::min(level, 3)];
    if (unit == 0 && std::exchange(usedSampler, sampler) != sampler) glBindSampler(0, sampler);
}

// ---- shaders

std::string constant(const char* name, bool value) { return std::string("const bool ") + name + (value ? " = true;\n" : " = false;\n"); }

Shader::Shader(const std::string& vertex, const std::string& fragment) {
    throwUnless(isOpen, "a shader needs a window");
    framesSinceChange = 0;
    unsigned parts[] = {compile(GL_VERTEX_SHADER, vertex), compile(GL_FRAGMENT_SHADER, fragment)};
    mId = glCreateProgram();
    for (auto part : parts) glAttachShader(mId, part);
    glLinkProgram(mId);
    for (auto part : parts) glDeleteShader(part);
    int isFine = 0;
    glGetProgramiv(mId, GL_LINK_STATUS, &isFine);
    if (isFine) return;
    char message[2000] = "";
    glGetProgramInfoLog(mId, sizeof message, nullptr, message);
    glDeleteProgram(mId);
    throw std::runtime_error(std::string("a shader can't be linked: ") + message);
}

Shader::~Shader() {
    if (!isWindowOpen()) return;
    if (usedShader == mId) usedShader = 0;
    glDeleteProgram(mId);
}

void Shader::use() const {
    if (usedShader == mId) return;
    usedShader = mId;
    glUseProgram(mId);
}

int Shader::location(const char* name) const {
    for (auto& [known, location] : mLocations) if (known == name) return location;
    return mLocations.emplace_back(name, glGetUniformLocation(mId, name)).second;
}

void Shader::set(const char* name, int v) const { glUniform1i(location(name), v); }
void Shader::set(const char* name, float v) const { glUniform1f(location(name), v); }
void Shader::set(const char* name, Vector2 v) const { glUniform2f(location(name), v.x, v.y); }
void Shader::set(const char* name, Vector3 v) const { glUniform3f(location(name), v.x, v.y, v.z); }
void Shader::set(const char* name, const Colour& c) const { glUniform4f(location(name), c.r, c.g, c.b, c.a); }
void Shader::set(const char* name, const Matrix& m) const { glUniformMatrix4fv(location(name), 1, GL_FALSE, m.m); }
void Shader::set(const char* name, std::span<const float> v) const { glUniform1fv(location(name), GLsizei(v.size()), v.data()); }
void Shader::set(const char* name, std::span<const Colour> v) const {
    glUniform4fv(location(name), GLsizei(v.size()), v.empty() ? nullptr : &v[0].r);
}
void Shader::set(const char* name, std::span<const Matrix> v) const {
    glUniformMatrix4fv(location(name), GLsizei(v.size()), GL_FALSE, v.empty() ? nullptr : v[0].m);
}

// ---- triangles

TriangleBuffer::TriangleBuffer(std::vector<VertexAttribute> attributes) {
    throwUnless(isOpen, "a triangle buffer needs a window");
    glGenVertexArrays(1, &mArray);
    glGenBuffers(1, &mVertices);
    glGenBuffers(1, &mIndices);
    glBindVertexArray(mArray);
    glBindBuffer(GL_ARRAY_BUFFER, mVertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mIndices);
    auto size = [](const VertexAttribute& p) { return p.kind == VertexAttribute::Floats ? p.count * 4 : p.count; };
    int whole = 0, at = 0;
    for (auto& p : attributes) whole += size(p);
    for (unsigned i = 0; i < attributes.size(); ++i) {
        bool isFloat = attributes[i].kind == VertexAttribute::Floats;
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(
            i, attributes[i].count, isFloat ? GL_FLOAT : GL_UNSIGNED_BYTE, !isFloat, whole, reinterpret_cast<void*>(std::intptr_t(at)));
        at += size(attributes[i]);
    }
    glBindVertexArray(0);
}

TriangleBuffer::~TriangleBuffer() {
    if (!isWindowOpen()) return;
    unsigned buffers[] = {mVertices, mIndices};
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &mArray);
}

void TriangleBuffer::fill(const void* vertices, std::size_t bytes, std::span<const std::uint32_t> indices) {
    glBindVertexArray(mArray);
    // Uses a new buffer each time, so that the graphics chip can still draw from the previous one. A chip can use old buffers again if all
    // have the same size. Software rendering can't, and fills each new buffer with zeros, so there the buffers are as small as possible.
    auto write = [](GLenum kind, std::size_t& capacity, const void* data, std::size_t bytes) {
        capacity = isSoftwareRenderer ? bytes : std::max(capacity, bytes);
        glBufferData(kind, GLsizeiptr(capacity), nullptr, GL_STREAM_DRAW);
        if (bytes) glBufferSubData(kind, 0, GLsizeiptr(bytes), data);
    };
    glBindBuffer(GL_ARRAY_BUFFER, mVertices);
    write(GL_ARRAY_BUFFER, mVertexCapacity, vertices, bytes);
    write(GL_ELEMENT_ARRAY_BUFFER, mIndexCapacity, indices.data(), indices.size_bytes());
    mCount = indices.size();
    glBindVertexArray(0);
}

void TriangleBuffer::draw(std::size_t first, std::size_t count) const {
    if (!count) return;
    glBindVertexArray(mArray);
    glDrawElements(GL_TRIANGLES, GLsizei(count), GL_UNSIGNED_INT, reinterpret_cast<void*>(first * sizeof(std::uint32_t)));
    glBindVertexArray(0);
    constexpr int maxDrawCalls = 200;
    if (++drawCalls >= maxDrawCalls) flushDrawCalls();
}

// ---- surfaces

namespace {
unsigned renderBuffer(GLenum kind, int samples, int width, int height) {
    unsigned id = 0;
    glGenRenderbuffers(1, &id);
    glBindRenderbuffer(GL_RENDERBUFFER, id);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, kind, width, height);
    return id;
}
}

Surface::Surface(int width, int height, Format format, int samples, bool hasDepth)
    : mTexture(std::make_shared<Texture>(width, height, format)) {
    int maxSamples = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &maxSamples);
    samples = std::min(samples, maxSamples);
    glGenFramebuffers(1, &mTextureFramebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, mTextureFramebuffer);
    bool isColour = format != Format::Depth;
    glFramebufferTexture2D(GL_FRAMEBUFFER, isColour ? GL_COLOR_ATTACHMENT0 : GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, mTexture->id(), 0);
    mDrawFramebuffer = mTextureFramebuffer;
    if (!isColour) return;
    if (samples > 1) {
        glGenFramebuffers(1, &mDrawFramebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, mDrawFramebuffer);
        mColour = renderBuffer(kindOf(format).internalFormat, samples, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, mColour);
    }
    if (!hasDepth) return;
    mDepth = renderBuffer(GL_DEPTH24_STENCIL8, samples > 1 ? samples : 0, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, mDepth);
}

Surface::~Surface() {
    if (!isWindowOpen()) return;
    keepPicture();
    glDeleteFramebuffers(1, &mTextureFramebuffer);
}

void Surface::keepPicture() {
    if (mDrawFramebuffer != mTextureFramebuffer) glDeleteFramebuffers(1, &mDrawFramebuffer);
    mDrawFramebuffer = mTextureFramebuffer;
    unsigned buffers[] = {std::exchange(mColour, 0), std::exchange(mDepth, 0)};
    glDeleteRenderbuffers(2, buffers);
}

namespace {
struct Box { int left = 0, bottom = 0, width = 0, height = 0; bool operator==(const Box&) const = default; };
thread_local Box viewportBox, clipBox;                      // the viewport, and the part of it that isn't clipped
thread_local long drawingCount = 0;

// Copies a part of one framebuffer to another, where it is `up` pixels higher.
void copy(unsigned from, unsigned to, const Box& part, GLbitfield what = GL_COLOR_BUFFER_BIT, int up = 0) {
    int right = part.left + part.width, top = part.bottom + part.height;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(part.left, part.bottom, right, top, part.left, part.bottom + up, right, top + up, what, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    ++drawCalls;
}
}

void Surface::finish() {
    mTexture->mVersion = nextVersion();
    if (isSmoothed()) copy(mDrawFramebuffer, mTextureFramebuffer, {0, 0, width(), height()});
}
void Surface::copyToWindow(int up) { copy(mTextureFramebuffer, 0, clipBox, GL_COLOR_BUFFER_BIT, up); }
void Surface::copyFrom(const Surface& other) {
    mDrawingId = ++drawingCount;
    // Copies colour, depth and stencil together, because the software driver needs a shader to copy only some of them.
    copy(other.mTextureFramebuffer, mTextureFramebuffer, clipBox, GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

std::vector<std::uint8_t> Surface::pixels() {
    finish();
    std::size_t row = std::size_t(width()) * 4;
    std::vector<std::uint8_t> read(row * std::size_t(height())), upright(read.size());
    glBindFramebuffer(GL_FRAMEBUFFER, mTextureFramebuffer);
    glReadPixels(0, 0, width(), height(), GL_RGBA, GL_UNSIGNED_BYTE, read.data());
    for (std::size_t y = 0; y < std::size_t(height()); ++y)
        std::memcpy(&upright[y * row], &read[(std::size_t(height()) - 1 - y) * row], row);
    return upright;
}

// ---- settings for what is drawn next

void drawInto(Surface* surface) {
    flushDrawCalls();
    glBindFramebuffer(GL_FRAMEBUFFER, surface ? surface->mDrawFramebuffer : 0);
    if (surface) surface->mDrawingId = ++drawingCount;
}

void viewport(int x, int y, int width, int height) {
    viewportBox = clipBox = {x, y, std::max(width, 0), std::max(height, 0)};
    glViewport(viewportBox.left, viewportBox.bottom, viewportBox.width, viewportBox.height);
    glScissor(clipBox.left, clipBox.bottom, clipBox.width, clipBox.height);
}

void fitInto(int x, int y, int width, int height) { glViewport(x, y, width, height); }

void drawOnlyIn(const Rectangle& part) {
    auto pixels = [](float at, int whole) { return (std::clamp(at, -1.f, 1.f) + 1) / 2 * float(whole); };
    constexpr float rounding = 0.01f;          // tolerance: without it, an edge between two pixels could be rounded to the next pixel
    int left = int(std::floor(pixels(part.min.x, viewportBox.width) + rounding)),
        bottom = int(std::floor(pixels(part.min.y, viewportBox.height) + rounding));
    int right = int(std::ceil(pixels(part.max().x, viewportBox.width) - rounding)),
        top = int(std::ceil(pixels(part.max().y, viewportBox.height) - rounding));
    Box box{viewportBox.left + left, viewportBox.bottom + bottom, std::max(right - left, 0), std::max(top - bottom, 0)};
    if (box == clipBox) return;
    clipBox = box;
    glScissor(clipBox.left, clipBox.bottom, clipBox.width, clipBox.height);
}

void clearDepth() {
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glDepthMask(usedState.writesDepth);
}

void clear(const Colour& c) {
    glClearColor(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
    glClear(GL_COLOR_BUFFER_BIT);
    clearDepth();
}

void use(const State& state) {
    auto set = [](GLenum what, bool isOn) { if (isOn) glEnable(what); else glDisable(what); };
    if (state.blends != usedState.blends) set(GL_BLEND, state.blends);
    if (state.testsDepth != usedState.testsDepth) set(GL_DEPTH_TEST, state.testsDepth);
    if (state.writesDepth != usedState.writesDepth) glDepthMask(state.writesDepth);
    if (state.hidesBacks != usedState.hidesBacks) set(GL_CULL_FACE, state.hidesBacks);
    if (state.smoothsByAlpha != usedState.smoothsByAlpha) {
        set(GL_SAMPLE_ALPHA_TO_COVERAGE, state.smoothsByAlpha);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, !state.smoothsByAlpha);
    }
    usedState = state;
}

void clipToShapes(int shapes) {
    if (shapes) glEnable(GL_STENCIL_TEST); else glDisable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, shapes, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

void drawOutlines(Outline outline) {
    bool isSeen = outline == Outline::None;
    glColorMask(isSeen, isSeen, isSeen, isSeen);
    if (!isSeen) glEnable(GL_STENCIL_TEST);
    glStencilOp(GL_KEEP, GL_KEEP, isSeen ? GL_KEEP : outline == Outline::Add ? GL_INCR : GL_DECR);
}

}
