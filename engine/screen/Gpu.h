// Access to the graphics chip: textures, shaders, triangles and surfaces. All pixels have premultiplied alpha.
//
// Textures, shaders and the like need an open window (engine/screen/Window.h). Everything must be used on the main thread. Only
// ShadersAhead uses another thread, with its own graphics context. Objects that outlive the window do no harm.
#pragma once
#include "engine/screen/Pixels.h"
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine::gpu {

void begin();                              // the window calls begin() after it has opened, and end() before it closes
void end();
void setInitialState();                    // resets the graphics context that the current thread uses
int session();                             // number of the open window, which is different for each one; 0: no window is open
bool isReady();                            // true if a window is open, with or without a display
// Call it after each frame. Some time after shaders were built or textures deleted, it returns unused memory to the system.
void frameDone();
void wait();                               // waits until everything is drawn
bool isSoftware();                         // true if there is no graphics chip: software rendering on the processor, which is slow

enum class Quality { Low, Medium, High };  // quality of edges, shadows and moving figures
Quality quality();                         // default: High with a graphics chip, Low without
void setQuality(Quality);
int samples();                             // samples per pixel for anti-aliasing at this quality: 1 to 4

// Base class of objects that belong to one window.
class WindowResource {
protected:
    bool isWindowOpen() const { return mSession == session(); }
private:
    int mSession = session();
};

// An object that is created once for each window, when it is first needed.
template<class T> class PerWindow {
public:
    T& operator()() { return (*this)([] { return std::make_unique<T>(); }); }
    template<class F> T& operator()(F&& make) {
        if (mSession != session()) { mObject = make(); mSession = session(); }
        return *mObject;
    }
    const T& existing() const { return *mObject; }
private:
    std::unique_ptr<T> mObject;
    int mSession = 0;
};

enum class Format { Colour, Grey, Depth }; // Colour: RGBA, 4 bytes per pixel; Grey: 1 byte per pixel; Depth: for shadow maps

// A picture in graphics memory. Its rows run from top to bottom, as in image files. So (0, 0) is the upper left corner in a shader. In the
// texture of a Surface, however, (0, 0) is the lower left corner.
class Texture : WindowResource {
public:
    // `levels` is the number of mipmap levels. They keep the texture smooth when it is drawn smaller.
    Texture(int width, int height, Format = Format::Colour, int levels = 1);
    ~Texture();
    Texture(const Texture&) = delete;

    int width() const { return mWidth; }
    int height() const { return mHeight; }
    // Replaces a part of the texture. `wasDrawn`: the old pixels may already have been drawn, so version() has to change.
    void write(int x, int y, int width, int height, const void* pixels, int level = 0, bool wasDrawn = true);
    void write(const Pixels&);             // replaces the whole texture, in all levels
    void repeat();                         // makes the texture repeat beyond its edges, if it is used with `autoLevel`

    // Binds the texture to a texture unit. `level` is a mipmap level, or `autoLevel` to choose one for each pixel, which is slower in
    // software rendering. Units other than 0 always use `autoLevel`.
    static constexpr int autoLevel = -1;
    void use(int unit, int level = autoLevel) const;
    // A number that changes when the texture gets new pixels in a place that may already have been drawn. No two textures ever have the
    // same version.
    long version() const { return mVersion; }
    unsigned id() const { return mId; }

private:
    friend class Surface;
    unsigned mId = 0;
    int mWidth, mHeight, mLevels;
    Format mFormat;
    long mVersion;
};

// A shader program. Its sources are written in GLSL ES 3.00, without #version and precision. Attributes are declared as
// `layout(location = N) in ...`, in the order in which the TriangleBuffer lists them.
class Shader : WindowResource {
public:
    Shader(const std::string& vertex, const std::string& fragment);       // throws if the shader can't be built
    ~Shader();
    Shader(const Shader&) = delete;

    void use() const;
    // Set the shader's uniforms. The shader must be in use. Unknown names are ignored.
    void set(const char* name, int) const;
    void set(const char* name, float) const;
    void set(const char* name, Vector2) const;
    void set(const char* name, Vector3) const;
    void set(const char* name, const Colour&) const;
    void set(const char* name, const Matrix&) const;
    void set(const char* name, std::span<const float>) const;             // for `uniform float name[]`
    void set(const char* name, std::span<const Colour>) const;            // for `uniform vec4 name[]`
    void set(const char* name, std::span<const Matrix>) const;            // for `uniform mat4 name[]`
    bool uses(const char* name) const { return location(name) >= 0; }

private:
    int location(const char* name) const;
    unsigned mId = 0;
    mutable std::vector<std::pair<std::string, int>> mLocations;
};

// Returns a line for the start of a shader that declares a bool constant. Shader code that the constant switches off takes no time.
std::string constant(const char* name, bool value);

// An attribute of a vertex: `count` floats, or `count` bytes that stand for 0 to 1.
struct VertexAttribute {
    int count;
    enum Kind : std::uint8_t { Floats, Bytes } kind = Floats;
};

// Triangles in graphics memory: vertices, and three indices for each triangle.
class TriangleBuffer : WindowResource {
public:
    explicit TriangleBuffer(std::vector<VertexAttribute> attributes);
    ~TriangleBuffer();
    TriangleBuffer(const TriangleBuffer&) = delete;

    template<class V> void fill(std::span<const V> vertices, std::span<const std::uint32_t> indices) {
        fill(vertices.data(), vertices.size_bytes(), indices);
    }
    void fill(const void* vertices, std::size_t bytes, std::span<const std::uint32_t> indices);
    void draw(std::size_t first, std::size_t count) const;                // draws a range of the indices: `count` of them, from `first` on
    void draw() const { draw(0, mCount); }

private:
    unsigned mArray = 0, mVertices = 0, mIndices = 0;
    std::size_t mCount = 0, mVertexCapacity = 0, mIndexCapacity = 0;
};

// A picture to draw into. It can have a depth buffer, and smooth edges if `samples` is above 1.
class Surface : WindowResource {
public:
    Surface(int width, int height, Format = Format::Colour, int samples = 4, bool hasDepth = true);
    ~Surface();
    Surface(const Surface&) = delete;

    int width() const { return mTexture->width(); }
    int height() const { return mTexture->height(); }
    void finish();                                             // updates texture() with what was drawn
    // Copies the picture to the window, `up` pixels above the lower edge of the window. Call finish() first. Copies only the part that
    // drawOnlyIn() allows.
    void copyToWindow(int up = 0);
    // Copies another surface of the same size, with its depth if both have one. This doesn't work with smoothed surfaces. Copies only the
    // part that drawOnlyIn() allows. Afterwards, drawing continues in this surface.
    void copyFrom(const Surface&);
    // Keeps the texture, but frees the memory that only drawing needs. Call it when nothing more will be drawn.
    void keepPicture();
    bool isSmoothed() const { return mDrawFramebuffer != mTextureFramebuffer; }
    const std::shared_ptr<Texture>& texture() const { return mTexture; }
    std::vector<std::uint8_t> pixels();                        // RGBA, 4 bytes per pixel, top row first
    long drawingId() const { return mDrawingId; }              // changes when drawing into the surface starts; unique among all surfaces

private:
    friend void drawInto(Surface*);
    long mDrawingId = 0;
    std::shared_ptr<Texture> mTexture;
    unsigned mDrawFramebuffer = 0, mTextureFramebuffer = 0;    // both are the same if the surface isn't smoothed
    unsigned mColour = 0, mDepth = 0;
};

// ---- settings for what is drawn next

void drawInto(Surface*);                                        // selects the surface to draw into; null: the window
void viewport(int x, int y, int width, int height);            // in pixels, from the lower left corner; what is drawn outside is clipped
void fitInto(int x, int y, int width, int height);             // scales and moves what is drawn, to fit this rectangle; clips as before
// Clips drawing to `part` of the viewport. In these coordinates, the whole viewport reaches from (-1, -1) to (1, 1). Valid until the next
// call of drawOnlyIn() or viewport().
void drawOnlyIn(const Rectangle& part);
void clear(const Colour&);                                     // fills the viewport where drawing isn't clipped; also clears the depth
void clearDepth();

struct State {
    bool blends = true;                    // true: blends with what is already there; false: replaces it
    bool testsDepth = false;               // true: what is drawn is hidden by nearer things
    bool writesDepth = false;              // true: what is drawn hides things that are farther away
    bool hidesBacks = false;               // true: triangles seen from behind are left out
    // Treats alpha as the part of a pixel that is covered, so that edges are smooth in any drawing order. The alpha of the picture doesn't
    // change.
    bool smoothsByAlpha = false;
    bool operator==(const State&) const = default;
};
void use(const State&);

// What is drawn can be clipped to shapes, which are drawn first. Shapes can be nested.
void clipToShapes(int shapes);                                 // draws only where this number of shapes overlap; 0: everywhere
enum class Outline { None, Add, Remove };
void drawOutlines(Outline);                                    // Add, Remove: what is drawn next is invisible, and adds or removes a shape

}
