#include "engine/screen/Material.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/core/Lookup.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Batches.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/PictureShaders.h"
#include "engine/screen/ShadersAhead.h"
#include <pugixml.hpp>
#include <sstream>

namespace engine {
namespace {

std::string lastPart(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }

// Reads one to four numbers, and returns how many there are. Returns 0 if the text contains anything else.
int readNumbers(const std::string& text, Colour& parts) {
    std::istringstream words(text);
    int count = 0;
    while (count < 4 && words >> (&parts.r)[count]) ++count;
    words.clear();
    std::string rest;
    return words >> rest ? 0 : count;
}

struct Effect {
    std::unique_ptr<gpu::Shader> shader;       // the effect's shader; null if it can't be built
    std::map<std::string, int> uniformSizes;   // number of components of each uniform that any material has set so far
};

std::unique_ptr<gpu::Shader> build(const std::string& path) {
    std::string text;
    if (!readResource(path, ".glsl", text)) throw std::runtime_error("there is no such .glsl file");
    return std::make_unique<gpu::Shader>(pictureVertexShader(), pictureFragmentShader({.testsAlpha = true}, text));
}

const gpu::ShadersAhead shadersOfMaterials([](gpu::ShadersAhead::List& list) { addEffects(list, "Effects"); });

// Builds an effect when it is first used. Errors are logged only once.
Effect& effectAt(const std::string& path) {
    static gpu::PerWindow<std::map<std::string, Effect>> instance;
    auto [at, isNew] = instance().try_emplace(path);
    if (isNew) guarded("the effect " + path, [&] { at->second.shader = build(path); });
    return at->second;
}

void setUniform(const gpu::Shader& shader, const char* name, const Colour& p, int count) {
    switch (count) {
    case 1: shader.set(name, p.r); break;
    case 2: shader.set(name, Vector2{p.r, p.g}); break;
    case 3: shader.set(name, Vector3{p.r, p.g, p.b}); break;
    default: shader.set(name, p);
    }
}

}

void gpu::addEffects(ShadersAhead::List& list, std::string_view folder) {
    const std::vector<ShaderUse> uses{{.powerOfTwo = ShaderUse::Both}, {}, {.levels = 1}};
    for (auto& path : resourcesBelow(folder, ".glsl")) list.push_back({[path] { return build(path); }, pictureVertexAttributes(), uses});
}

std::unique_ptr<Material> Material::load(std::string_view path) {
    std::string text, file;
    auto material = std::make_unique<Material>();
    material->name = lastPart(path);
    if (!readResource(path, ".xml", text, &file)) {
        material->drawing = Drawing::load(path);
        return material->drawing ? std::move(material) : nullptr;
    }
    return guarded("the material " + std::string(path), [&] { material->read(text, file); }) ? std::move(material) : nullptr;
}

void Material::read(const std::string& text, const std::string& file) {
    pugi::xml_document document;
    auto result = document.load_buffer(text.data(), text.size());
    auto element = document.document_element();
    if (!result) throw std::runtime_error(file + ": " + result.description());
    if (std::string_view(element.name()) != "Material") throw std::runtime_error(file + ": the outermost element must be <Material>");
    for (auto a : element.attributes()) {
        std::string name = a.name(), value = a.value();
        Colour parts{0, 0, 0, 0};
        if (name == "effect") effect = value;
        else if (name == "drawing") drawing = Drawing::load(value);
        else if (int count = readNumbers(value, parts)) setValue(name, parts, count);
        else if (type_of<Colour>().parse(&parts, value)) setValue(name, parts, 4);
        else if (auto other = Drawing::load(value)) set(name, other);
        else throw std::runtime_error(file + ": " + name + "=\"" + value + "\" is neither a number nor a colour nor a drawing");
    }
}

Colour Material::colour(std::string_view name) const { return valueOr(mValues, name, Value{{0, 0, 0, 0}, 0}).parts; }
std::shared_ptr<const Drawing> Material::drawingOf(std::string_view name) const { return valueOr(mDrawings, name); }

void Material::setValue(std::string_view name, const Colour& parts, int count) {
    mValues.insert_or_assign(std::string(name), Value{parts, count});
}
void Material::set(std::string_view name, std::shared_ptr<const Drawing> drawing) {
    mDrawings.insert_or_assign(std::string(name), std::move(drawing));
}

const gpu::Shader* Material::shader() const {
    if (effect.empty()) return nullptr;
    auto& [shader, uniformSizes] = effectAt(effect);
    if (!shader) return nullptr;
    shader->use();
    shader->set("seconds", float(host().clock.now()));
    for (auto& [name, count] : uniformSizes) if (!mValues.contains(name)) setUniform(*shader, name.c_str(), {0, 0, 0, 0}, count);
    for (auto& [name, value] : mValues) {
        setUniform(*shader, name.c_str(), value.parts, value.count);
        uniformSizes[name] = value.count;
    }
    int unit = 1;
    for (auto& [name, drawing] : mDrawings) {
        if (!drawing) continue;
        drawing->texture().use(unit);
        shader->set(name.c_str(), unit++);
    }
    return shader.get();
}

std::size_t Material::hash() const {
    if (effect.empty()) return 1;
    auto& shader = effectAt(effect).shader;
    if (shader && shader->uses("seconds")) return 0;
    std::size_t hash = hashWith(1, std::span<const char>(effect));
    for (auto& [name, value] : mValues) hash = hashWith(hashWith(hash, std::span<const char>(name)), value.parts);
    for (auto& [name, drawing] : mDrawings)
        if (drawing) hash = hashWith(hashWith(hash, std::span<const char>(name)), drawing->texture().version());
    return hash;
}

const Type& describe(Tag<Material>) {
    static const Type type = record<Material>("Material", {}, [](void* to, std::string_view path) {
        if (auto loaded = Material::load(path)) *static_cast<Material*>(to) = std::move(*loaded);
        else logError("there is no material " + std::string(path));
        return true;
    });
    return type;
}

}
