// Describes how a picture is drawn with an effect. The effect has named parameters, which can be changed while the game runs.
//
// A material is an XML file with a single element, such as resources/Effects/Burning.xml:
//
//   <Material effect="Effects/Dissolve" _Amount="0" _EdgeColor="sun"/>
//
// Its effect is a GLSL file that computes the colour of each pixel; resources/Effects/Dissolve.glsl explains how. The path of a drawing can
// be used as a material, too: it shows that drawing, without an effect.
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
    // Loads a material by its resource path. Null if there is neither a material nor a drawing with this path, or if the file is damaged.
    // Each call returns a new copy.
    static std::unique_ptr<Material> load(std::string_view path);

    std::string name;                          // the last part of the material's path, such as "Burning"
    std::string effect;
    std::shared_ptr<const Drawing> drawing;    // shown instead of the drawing of the element

    // These functions return a parameter of the effect. If the parameter isn't set, they return 0, transparent black, or null.
    float number(std::string_view name) const { return colour(name).r; }
    Colour colour(std::string_view name) const;
    std::shared_ptr<const Drawing> drawingOf(std::string_view name) const;
    void set(std::string_view name, float value) { setValue(name, {value, 0, 0, 0}, 1); }
    void set(std::string_view name, Vector2 v) { setValue(name, {v.x, v.y, 0, 0}, 2); }
    void set(std::string_view name, const Colour& c) { setValue(name, c, 4); }
    void set(std::string_view name, std::shared_ptr<const Drawing>);

    // Activates the effect's shader with these parameters, and returns it. Null if there is no effect, or if its shader can't be built.
    const gpu::Shader* shader() const;
    // Returns a hash of the effect and its parameters, without `drawing`; 0 if the effect changes over time.
    std::size_t hash() const;

private:
    struct Value { Colour parts; int count; };
    void setValue(std::string_view name, const Colour& parts, int count);
    void read(const std::string& text, const std::string& file);
    std::map<std::string, Value, std::less<>> mValues;
    std::map<std::string, std::shared_ptr<const Drawing>, std::less<>> mDrawings;
    DESCRIBED(Material);
};

}
