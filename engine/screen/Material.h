// How a picture is drawn, other than plainly: with an effect, whose values have names and change in play.
//
// A material is a file of one element, as resources/Effects/Burning.xml:
//
//   <Material effect="Effects/Dissolve" _Amount="0.5" _EdgeColor="sun" _Noise="Effects/Clouds"/>
//
// Its effect is a text that says, in GLSL, what becomes of each pixel; resources/Effects/Dissolve.glsl tells how. A drawing's
// path is a material too, which shows that drawing.
#pragma once
#include "engine/core/Vector.h"
#include "engine/screen/Drawing.h"
#include <functional>
#include <map>
#include <memory>
#include <string>

namespace engine {

namespace gpu { class Shader; }

class Material {
public:
    // At a resource path; none when there is neither a material nor a drawing. Everybody gets a copy of their own.
    static std::unique_ptr<Material> load(std::string_view path);

    std::string name;                          // the last part of its path
    std::string effect;
    std::shared_ptr<const Drawing> drawing;    // shown instead of the element's own

    // One without a value reads as 0, as black, or as none.
    float number(std::string_view name) const { return colour(name).r; }
    Colour colour(std::string_view name) const;
    std::shared_ptr<const Drawing> drawingOf(std::string_view name) const;
    void set(std::string_view name, float value) { keep(name, {value, 0, 0, 0}, 1); }
    void set(std::string_view name, Vector2 v) { keep(name, {v.x, v.y, 0, 0}, 2); }
    void set(std::string_view name, const Colour& c) { keep(name, c, 4); }
    void set(std::string_view name, std::shared_ptr<const Drawing>);

    // The shader with this effect and these values, in use; none when it has no effect, or one that can't be built.
    const gpu::Shader* shader() const;
    // Another number whenever that would look different; 0 when its effect changes with the clock.
    std::size_t look() const;

private:
    struct Value { Colour parts; int count; };
    void keep(std::string_view name, const Colour& parts, int count);
    void read(const std::string& text, const std::string& file);
    std::map<std::string, Value, std::less<>> mValues;
    std::map<std::string, std::shared_ptr<const Drawing>, std::less<>> mDrawings;
    DESCRIBED(Material);
};

}
