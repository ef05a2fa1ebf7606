// The graphics chip: textures, shaders, shapes and pictures to draw into. Colours are multiplied by their alpha everywhere.
//
// All of it needs a window (engine/screen/Window.h), on the main thread. What is left when the window closes is harmless.
#pragma once
#include "engine/screen/Pixels.h"
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine::gpu {

void begin();                              // a window calls these when it has opened, and before it closes
void end();
int session();                             // the open window's number; 0 when there is none
bool isReady();                            // there is a window, with or without a display
// And after each frame, so that memory goes back to the system when shaders are built and textures gone
void frameDone();
void wait();                               // until all is drawn, for those who measure
bool isSoftware();                         // no graphics chip: the processor draws, so be sparing

enum class Quality { Low, Medium, High };  // how fine edges and shadows are
Quality quality();                         // High with a chip and Low without, until somebody knows better
void setQuality(Quality);
int samples();                             // a pixel, that this leaves time for: whoever has it draws smooth edges

// What belongs to one window.
class Held {
protected:
    bool isLeft() const { return mSession == session(); }
private:
    int mSession = session();
};

// Something that is made once for each window, when it is first needed.
template<class T> class Kept {
public:
    T& operator()() { return (*this)([] { return std::make_unique<T>(); }); }
    template<class F> T& operator()(F&& make) {
        if (mSession != session()) { mWhat = make(); mSession = session(); }
        return *mWhat;
    }
    const T& made() const { return *mWhat; }
private:
    std::unique_ptr<T> mWhat;
    int mSession = 0;
};

enum class Format { Colour, Grey, Depth }; // 4 bytes a pixel, 1 byte, or a distance that shadows are compared with

// Rows run from the top, as in image files: (0, 0) in a shader is the upper left corner. (Of a Surface it is the lower left.)
class Texture : Held {
public:
    // With levels, it is kept in smaller sizes too, so that it stays smooth when it is drawn small.
    Texture(int width, int height, Format = Format::Colour, int levels = 1);
    ~Texture();
    Texture(const Texture&) = delete;

    int width() const { return mWidth; }
    int height() const { return mHeight; }
    void write(int x, int y, int width, int height, const void* pixels, int level = 0, bool wasSeen = true);
    void write(const Pixels&);             // all of it, in all levels
    void repeat();                         // goes on beyond its edges

    // For the sampler of this number: of its levels this one, or for each pixel the one that fits, which takes the processor longer.
    static constexpr int fitting = -1;
    void use(int place, int level = fitting) const;
    // Another one when pixels change that may have been seen; no two textures ever have the same
    long version() const { return mVersion; }
    unsigned id() const { return mId; }

private:
    friend class Surface;
    unsigned mId = 0;
    int mWidth, mHeight, mLevels;
    Format mFormat;
    long mVersion;
};

// GLSL ES 3.00 without its first lines. A vertex's parts are `layout(location = N) in ...`, in the order of the Shape's.
class Shader : Held {
public:
    Shader(const std::string& vertex, const std::string& fragment);       // a mistake in it throws
    ~Shader();
    Shader(const Shader&) = delete;

    void use() const;
    // Values for its uniforms; it must be in use. An unknown name does nothing.
    void set(const char* name, int) const;
    void set(const char* name, float) const;
    void set(const char* name, Vector2) const;
    void set(const char* name, Vector3) const;
    void set(const char* name, const Colour&) const;
    void set(const char* name, const Matrix&) const;
    void set(const char* name, std::span<const float>) const;             // float name[]
    void set(const char* name, std::span<const Colour>) const;            // vec4 name[]
    void set(const char* name, std::span<const Matrix>) const;            // mat4 name[]
    bool uses(const char* name) const { return place(name) >= 0; }

private:
    int place(const char* name) const;
    unsigned mId = 0;
    mutable std::vector<std::pair<std::string, int>> mPlaces;
};

std::string constant(const char* name, bool value);           // a shader's first line; what it switches off costs nothing

// One part of a vertex: so many floats, or so many bytes that count as 0 to 1.
struct Part {
    int count;
    enum Kind : std::uint8_t { Floats, Bytes } kind = Floats;
};

// Triangles: vertices, and three numbers of them for each.
class Shape : Held {
public:
    explicit Shape(std::vector<Part> parts);
    ~Shape();
    Shape(const Shape&) = delete;

    template<class V> void fill(std::span<const V> vertices, std::span<const std::uint32_t> indices) {
        fill(vertices.data(), vertices.size_bytes(), indices);
    }
    void fill(const void* vertices, std::size_t bytes, std::span<const std::uint32_t> indices);
    void draw(std::size_t first, std::size_t count) const;                // of the indices
    void draw() const { draw(0, mCount); }

private:
    unsigned mArray = 0, mVertices = 0, mIndices = 0;
    std::size_t mCount = 0, mVertexRoom = 0, mIndexRoom = 0;
};

// A picture to draw into, with depth, and smooth edges where the chip has time for them.
class Surface : Held {
public:
    Surface(int width, int height, Format = Format::Colour, int samples = 4, bool hasDepth = true);
    ~Surface();
    Surface(const Surface&) = delete;

    int width() const { return mTexture->width(); }
    int height() const { return mTexture->height(); }
    void finish();                                             // what was drawn is in the texture from now on
    // So far above its lower edge, and as wide; after finish, and as drawOnlyIn holds
    void copyToWindow(int up = 0);
    // As large, with its depth if both have one; neither of them smoothed. Drawing goes on here,
    void copyFrom(const Surface&);
                                                               // and drawOnlyIn holds
    // Alone, when nothing more is drawn into it: that takes a tenth of the memory
    void keepPicture();
    bool isSmoothed() const { return mDrawn != mFinished; }
    const std::shared_ptr<Texture>& texture() const { return mTexture; }
    std::vector<std::uint8_t> pixels();                        // 4 bytes each, from the top
    long drawnAt() const { return mDrawnAt; }                  // another number each time that somebody begins to draw into one

private:
    friend void drawInto(Surface*);
    long mDrawnAt = 0;
    std::shared_ptr<Texture> mTexture;
    unsigned mDrawn = 0, mFinished = 0, mColour = 0, mDepth = 0;         // mDrawn is mFinished when it needs no smoothing
};

// ---- what holds for the next drawing

void drawInto(Surface*);                                        // none: the window
void viewport(int x, int y, int width, int height);            // in pixels, from the lower left; drawing ends at its edges
void fitInto(int x, int y, int width, int height);             // what is drawn; its edges stay where they are
void drawOnlyIn(const Rectangle& part);                        // of the viewport, from (-1, -1) to (1, 1); until the next one of both
void clear(const Colour&);                                     // the viewport, and its depth
void clearDepth();

struct State {
    bool blends = true;                    // over what is there; otherwise in place of it
    bool testsDepth = false;               // hidden by what is nearer
    bool writesDepth = false;              // hides what is farther
    bool hidesBacks = false;               // triangles seen from behind are left out
    bool smoothsByAlpha = false;           // alpha tells how much of a pixel is covered, in any order; the picture's own stays
    bool operator==(const State&) const = default;
};
void use(const State&);

// Drawing can be kept within shapes that were drawn before, one within another.
void keepWithin(int shapes);                                   // what is drawn shows only within so many; 0: everywhere
enum class Outline { None, Add, Remove };
void drawOutlines(Outline);                                    // what is drawn now is not seen, but is one more shape, or one less

}
