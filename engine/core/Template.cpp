#include "engine/core/Template.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Scenes.h"
#include "engine/core/Settings.h"
#include "engine/core/Similar.h"
#include "engine/core/XmlFault.h"
#include <algorithm>
#include <optional>
#include <pugixml.hpp>
#include <stdexcept>

namespace engine {
namespace {

struct Cached {
    std::unique_ptr<Object> root;
    bool isComplete = false;                     // false while the template is being read
};
std::unordered_map<std::string, Cached>& templates() {
    static std::unordered_map<std::string, Cached> all;
    return all;
}
TemplateSource templateSource;

// Anchors and pivot for each value of the attribute `at`.
struct AnchorPreset { std::string_view name; Vector2 min, max, pivot; };
constexpr float low = 0, mid = 0.5f, high = 1;
const AnchorPreset anchorPresets[] = {
    {"centre", {mid, mid}, {mid, mid}, {mid, mid}},
    {"top", {mid, high}, {mid, high}, {mid, high}},
    {"bottom", {mid, low}, {mid, low}, {mid, low}},
    {"left", {low, mid}, {low, mid}, {low, mid}},
    {"right", {high, mid}, {high, mid}, {high, mid}},
    {"top-left", {low, high}, {low, high}, {low, high}},
    {"top-right", {high, high}, {high, high}, {high, high}},
    {"bottom-left", {low, low}, {low, low}, {low, low}},
    {"bottom-right", {high, low}, {high, low}, {high, low}},
    {"fill", {low, low}, {high, high}, {mid, mid}},
    {"fill-top", {low, high}, {high, high}, {mid, high}},
    {"fill-bottom", {low, low}, {high, low}, {mid, low}},
    {"fill-left", {low, low}, {low, high}, {low, mid}},
    {"fill-right", {high, low}, {high, high}, {high, mid}},
};

// Reads one file: first all objects and components, then the settings, which can refer to any of them. If the XML is valid and has the
// right root element, anything that can't be read is skipped and logged with file and line. So a single mistake doesn't make a whole screen
// useless.
class FileReader {
public:
    FileReader(std::string text, std::string fileName) : mText(std::move(text)), mFileName(std::move(fileName)) {
        auto result = mDocument.load_buffer(mText.data(), mText.size(), pugi::parse_default, pugi::encoding_utf8);
        if (result) return;
        auto fault = faultIn(mText, result);
        fail(fault.offset, fault.what);
    }

    pugi::xml_node root() const { return mDocument.document_element(); }

    std::unique_ptr<Object> object(pugi::xml_node element) {
        std::unique_ptr<Object> object;
        std::optional<DepthGuard> depth;
        locateErrors(element, [&] {
            depth.emplace();
            std::string_view kind = element.name();
            if (kind == "object") object = std::make_unique<Object>();
            else if (kind == "template") object = copyOfTemplate(element);
            else throw std::runtime_error("there is <" + std::string(kind) + "> instead of <object> or <template>");
        });
        fill(*object, element);
        return object;
    }

    // True for <template optional="true"> if there is no such template. Released games don't contain the makers' templates.
    static bool isLeftOut(pugi::xml_node element) {
        return element.name() == std::string_view("template") && element.attribute("optional").as_bool()
            && !loadTemplate(element.attribute("from").value());
    }

    void settings(const std::vector<Object*>& roots) {
        for (auto& s : mSettings) {
            SettingsReader reader{s.object, roots};
            reader.onMistake = [&](const std::string& what) { logErrors([&] { fail(reader.offset, what); }); };
            reader.read(*s.component, s.element);
        }
    }

    [[noreturn]] void fail(std::ptrdiff_t offset, const std::string& what) const {
        throwAtLine(mFileName, mText, offset, what);
    }

    template<class F> static void logErrors(F&& read) {
        try {
            read();
        } catch (std::exception& e) {
            logError(e.what());
        }
    }

private:
    template<class F> void locateErrors(pugi::xml_node element, F&& read) const {
        try {
            read();
        } catch (std::exception& e) {
            if (std::string_view(e.what()).starts_with(mFileName + ":")) throw;
            fail(element.offset_debug(), e.what());
        }
    }

    std::unique_ptr<Object> copyOfTemplate(pugi::xml_node element) const {
        std::string path = element.attribute("from").value();
        if (path.empty()) throw std::runtime_error("a template needs from=\"...\"");
        auto found = templates().find(path);
        if (found != templates().end() && !found->second.isComplete)
            throw std::runtime_error("the template " + path + " contains itself");
        auto original = loadTemplate(path);
        if (original) return copyObject(*original);
        logErrors([&] { fail(element.offset_debug(), "there is no template " + path + ". Only the contents of this element are loaded"); });
        return std::make_unique<Object>();
    }

    // Reads an element's attributes, components and children. If the object is a copy of a template, the element can change the components
    // and children that it already has.
    void fill(Object& object, pugi::xml_node element) {
        for (auto a : element.attributes()) logErrors([&] { locateErrors(element, [&] { attribute(object, a.name(), a.value()); }); });
        // Numbers of components and children that come from the template
        std::size_t inheritedCount = object.components().size(), inheritedChildren = object.childCount();
        std::vector<Component*> used;
        for (auto child : element.children()) {
            if (child.type() != pugi::node_element) continue;
            std::string_view kind = child.name();
            if (isLeftOut(child)) continue;
            if (kind == "object" || kind == "template") {
                Ref<Object> existing = kind == "object" ? object.find(child.attribute("name").value()) : nullptr;
                if (existing && isFromTemplate(*existing)) {
                    fill(*existing, child);
                    continue;
                }
                if (kind == "object" && !existing) warnIfMistyped(object, inheritedChildren, child);
                logErrors([&] { append(object, this->object(child)); });
                continue;
            }
            logErrors([&] { locateErrors(child, [&] {
                auto* type = findComponentType(kind);
                if (!type) throw std::runtime_error("there is no component " + std::string(kind));
                Component* component = nullptr;
                for (std::size_t i = 0; i < inheritedCount && !component; ++i) {
                    auto* own = object.components()[i].get();
                    if (typeid(*own) == *type->id && std::find(used.begin(), used.end(), own) == used.end()) component = own;
                }
                if (!component) {
                    if (!type->make) throw std::runtime_error(std::string(kind) + " is abstract");
                    component = &object.add(std::unique_ptr<Component>(type->component(type->make())));
                }
                used.push_back(component);
                mSettings.push_back({&object, component, child});
            }); });
        }
    }

    // Warns about an object that is added to a template, but should probably change one of the template's own objects, because it has a
    // similar name. Numbered objects, such as Star2 beside Star1, are no mistakes if they have a place of their own.
    void warnIfMistyped(const Object& parent, std::size_t inheritedChildren, pugi::xml_node added) const {
        std::string name = added.attribute("name").value();
        auto withoutDigits = [](std::string text) {
            std::erase_if(text, [](char c) { return c >= '0' && c <= '9'; });
            return text;
        };
        bool hasPlace = added.attribute("at") || added.attribute("position") || added.attribute("size");
        for (std::size_t i = 0; i < inheritedChildren && !name.empty(); ++i) {
            auto& own = parent.child(i);
            if (!isSimilar(name, own.name)) continue;
            if (hasPlace && withoutDigits(name) == withoutDigits(own.name)) continue;
            try {
                fail(added.offset_debug(), "the template has no object '" + name + "'. Is it " + own.name + "?");
            } catch (std::exception& e) {
                logWarning(e.what());
            }
            return;
        }
    }

    bool isFromTemplate(const Object& o) const { return std::find(mAdded.begin(), mAdded.end(), &o) == mAdded.end(); }

    void append(Object& parent, std::unique_ptr<Object> child) {
        mAdded.push_back(child.get());
        parent.attach(std::move(child));
    }

    static void attribute(Object& o, std::string_view name, const char* text) {
        auto& t = o.transform;
        auto read = [&]<class T>(T value) {
            if (!type_of<T>().parse(&value, text))
                throw std::runtime_error(std::string(name) + ": '" + text + "' is no " + type_of<T>().name);
            return value;
        };
        if (name == "name") o.name = text;
        else if (name == "tag") o.tag = text;
        else if (name == "active") o.setActive(std::string_view(text) != "false");
        else if (name == "from" || name == "optional") return;
        else if (name == "at") {
            auto preset = std::find_if(std::begin(anchorPresets), std::end(anchorPresets), [&](auto& s) { return s.name == text; });
            if (preset == std::end(anchorPresets)) throw std::runtime_error("'" + std::string(text) + "' is no place such as top-left");
            t.setAnchorMin(preset->min);
            t.setAnchorMax(preset->max);
            t.setPivot(preset->pivot);
        }
        else if (name == "position") t.setPosition(read(Vector3()));
        else if (name == "size") t.setSize(read(Vector2()));
        else if (name == "scale") t.setScale(read(Vector3()));
        else if (name == "rotation") t.setRotation(read(Quaternion()));
        else if (name == "pivot") t.setPivot(read(Vector2()));
        else if (name == "anchorMin") t.setAnchorMin(read(Vector2()));
        else if (name == "anchorMax") t.setAnchorMax(read(Vector2()));
        else if (name == "offsetMin") t.setOffsetMin(read(Vector2()));
        else if (name == "offsetMax") t.setOffsetMax(read(Vector2()));
        else throw std::runtime_error("objects have no attribute '" + std::string(name) + "'");
    }

    struct Setting { Object* object; Component* component; pugi::xml_node element; };

    std::string mText, mFileName;
    pugi::xml_document mDocument;
    std::vector<Setting> mSettings;
    std::vector<const Object*> mAdded;           // objects that this file adds, so they don't come from a template
};

}

std::unique_ptr<Object> readTemplate(std::string text, const std::string& fileName) {
    FileReader file(std::move(text), fileName);
    auto root = file.object(file.root());
    file.settings({root.get()});
    return root;
}

void readScene(Scene& scene, std::string text, const std::string& fileName) {
    FileReader file(std::move(text), fileName);
    if (std::string_view(file.root().name()) != "scene") file.fail(0, "the root element must be a <scene>");
    std::vector<std::unique_ptr<Object>> objects;
    std::vector<Object*> roots;
    for (auto element : file.root().children()) {
        if (element.type() != pugi::node_element || FileReader::isLeftOut(element)) continue;
        FileReader::logErrors([&] {
            objects.push_back(file.object(element));
            roots.push_back(objects.back().get());
        });
    }
    file.settings(roots);
    for (auto& object : objects) scene.add(std::move(object));
}

void setTemplateSource(TemplateSource source) { templateSource = std::move(source); }
void forgetTemplates() { templates().clear(); }

Ref<Object> loadTemplate(std::string_view path) {
    std::string key(path);
    if (auto found = templates().find(key); found != templates().end()) return found->second.root.get();
    std::string text, fileName;
    if (!templateSource || !templateSource(path, text, fileName)) return nullptr;

    bool isRead = guarded("template " + key, [&] {
        FileReader file(std::move(text), fileName);
        templates()[key] = {};                   // marks the template as being read, so that it can't contain itself
        auto root = file.object(file.root());
        auto* object = root.get();
        templates()[key].root = std::move(root); // set before the settings are read, because they may refer to this template
        file.settings({object});
        templates()[key].isComplete = true;
    });
    if (isRead) return templates()[key].root.get();
    templates().erase(key);
    return nullptr;
}

// ---- copying objects

namespace {

std::unique_ptr<Object> copyTree(const Object& original, Copies& copies) {
    auto copy = std::make_unique<Object>(original.name);
    copy->tag = original.tag;
    copy->transform.copySettings(original.transform);
    if (!original.isSwitchedOn()) copy->setActive(false);
    copies[&original] = copy.get();
    for (auto& c : original.components()) {
        auto* type = findType(typeid(*c));
        if (!type) throw std::logic_error(className(typeid(*c)) + " has no DESCRIBE, so " + original.path() + " can't be copied");
        void* made = type->make();
        auto* component = type->component(made);
        copySettings(*type, dynamic_cast<const void*>(c.get()), made);
        copy->add(std::unique_ptr<Component>(component));
        component->setEnabled(c->isEnabled());
        copies[c.get()] = component;
    }
    for (std::size_t i = 0; i < original.childCount(); ++i) copy->attach(copyTree(original.child(i), copies));
    return copy;
}

}

std::unique_ptr<Object> copyObject(const Object& original) {
    Copies copies;
    auto copy = copyTree(original, copies);
    for (auto& [from, to] : copies)
        if (auto* c = dynamic_cast<Component*>(to)) pointIntoCopies(*findType(typeid(*c)), dynamic_cast<void*>(c), copies);
    return copy;
}

}
