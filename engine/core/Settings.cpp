#include "engine/core/Settings.h"
#include "engine/core/Describe.h"
#include "engine/core/Lookup.h"
#include "engine/core/Parts.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Template.h"
#include "engine/core/XmlFault.h"
#include <algorithm>
#include <functional>
#include <pugixml.hpp>
#include <stdexcept>

namespace engine {
namespace {

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error(what); }

// Finds a member or operation of a class or its base classes. If it belongs to a base class, casts `object` to that class. `Name` in a file
// also stands for `Name_` in the code.
const Row* findRow(const Type& t, void*& object, Row::Role role, std::string_view name) {
    for (auto& r : t.rows) {
        if (r.role != role) continue;
        std::string_view n = r.name;
        if (n == name || (n.size() == name.size() + 1 && n.ends_with('_') && n.starts_with(name))) return &r;
    }
    for (auto& r : t.rows) {
        if (r.role != Row::Base) continue;
        void* part = object ? r.function(object, nullptr) : nullptr;
        if (auto* found = findRow(r.type(), part, role, name)) {
            object = part;
            return found;
        }
    }
    return nullptr;
}

bool isCalled(const Type& t, std::string_view name) { return t.name == name; }
bool isKindOf(const Type& t, std::string_view name) {
    return isCalled(t, name) || std::ranges::any_of(t.rows, [&](auto& r) { return r.role == Row::Base && isKindOf(r.type(), name); });
}

const Type& typeOf(const Component& c) {
    if (auto* t = findType(typeid(c))) return *t;
    fail(className(typeid(c)) + " has no DESCRIBE, so it can't have settings or be copied");
}

}

// Prepares a list for the items in a file. These are added to a List, so it must be empty. If it had a default in the code, or items from a
// template, the new items would get other indices than their writer expects.
static void beginList(const Type& t, void* list) {
    if (t.clear) t.clear(list);
    else if (t.count(list) > 0) fail("this list already has items, from its default in the code or from a template. Remove them there");
}

const Row* findMember(const Type& t, void*& object, std::string_view name) { return findRow(t, object, Row::Member, name); }

// ---- reading settings from files

void SettingsReader::read(Component& c, pugi::xml_node element) const {
    offset = element.offset_debug();
    auto& type = typeOf(c);
    void* self = dynamic_cast<void*>(&c);
    auto set = [&](const char* name, pugi::xml_node child, const char* text) {
        try {
            member(type, self, name, child, text);
        } catch (std::exception& e) {
            if (!onMistake) throw;
            onMistake(e.what());
        }
    };
    for (auto a : element.attributes()) {
        if (std::string_view(a.name()) == "enabled") c.setEnabled(a.as_bool());
        else set(a.name(), {}, a.value());
    }
    for (auto child : element.children()) if (child.type() == pugi::node_element) set(child.name(), child, nullptr);
}

void SettingsReader::member(const Type& type, void* owner, const std::string& name, pugi::xml_node element, const char* text) const {
    auto* row = findRow(type, owner, Row::Member, name);
    if (!row) fail(type.name + " has no setting '" + name + "'");
    void* at = static_cast<char*>(owner) + row->offset;
    try {
        if (text) value(row->type(), at, std::string_view(text)); else value(row->type(), at, element);
    } catch (std::exception& e) {
        fail(type.name + "." + name + ": " + e.what());
    }
}

void SettingsReader::value(const Type& t, void* v, std::string_view text) const {
    if (t.makeNonNull) t.makeNonNull(v);
    if (t.parse && t.parse(v, text)) return;
    switch (t.kind) {
    case Type::Reference: return reference(t, v, trimmed(text));
    case Type::Event: return listeners(*t.listeners(v), text);
    case Type::Maybe: {
        void* held = t.get(v);
        if (!held) held = t.fill(v, t.item().make ? t.item().make() : nullptr);
        return value(t.item(), held, text);
    }
    case Type::List:
        beginList(t, v);
        for (auto& part : split(text, ',')) value(t.item(), t.add(v, nullptr), part);
        return;
    case Type::Record:
    case Type::Map: fail("'" + std::string(text) + "' is no " + t.name);
    default: readScalar(t, v, std::string(text).c_str());
    }
}

// A record's attributes and child elements are its members; a list's child elements are its items.
void SettingsReader::value(const Type& t, void* v, pugi::xml_node element) const {
    DepthGuard depth;
    offset = element.offset_debug();
    if (t.makeNonNull) t.makeNonNull(v);
    switch (t.kind) {
    case Type::Record:
        for (auto a : element.attributes()) member(t, v, a.name(), {}, a.value());
        for (auto c : element.children()) if (c.type() == pugi::node_element) member(t, v, c.name(), c, nullptr);
        return;
    case Type::List:
        beginList(t, v);
        for (auto c : element.children()) if (c.type() == pugi::node_element) value(t.item(), t.add(v, nullptr), c);
        return;
    case Type::Maybe: {
        void* held = t.get(v);
        if (!held) held = t.fill(v, t.item().make ? t.item().make() : nullptr);
        return value(t.item(), held, element);
    }
    case Type::Map: return readValue(t, v, element);
    default: return value(t, v, std::string_view(element.text().get()));
    }
}

Object* SettingsReader::nearest(const std::function<bool(Object&)>& fits) const {
    std::function<Object*(Object&)> below = [&](Object& o) -> Object* {
        if (fits(o)) return &o;
        for (std::size_t i = 0; i < o.childCount(); ++i) if (auto* found = below(o.child(i))) return found;
        return nullptr;
    };
    for (auto* o = object; o; o = o->parent().get()) if (auto* found = below(*o)) return found;
    for (auto* root : roots) if (auto* found = below(*root)) return found;
    return nullptr;
}

Object* SettingsReader::nearest(std::string_view path) const {
    if (path == ".") return object;
    auto slash = std::min(path.find('/'), path.size());
    auto rest = path.substr(std::min(slash + 1, path.size()));
    Object* found = nullptr;
    nearest([&](Object& o) {
        if (o.name != path.substr(0, slash)) return false;
        found = rest.empty() ? &o : o.find(rest).get();
        return found != nullptr;
    });
    return found;
}

void SettingsReader::reference(const Type& t, void* v, std::string_view name) const {
    if (name.empty()) { t.setTarget(v, nullptr); return; }
    Object* found = name.starts_with('@') ? loadTemplate(name.substr(1)).get() : nearest(name);
    if (!found) fail((name.starts_with('@') ? "there is no template " : "there is no object ") + std::string(name));
    if (t.setTarget(v, found)) return;
    for (auto& c : found->components()) if (t.setTarget(v, c.get())) return;
    fail(std::string(name) + " has no component of the type that this setting needs");
}

// Reads listeners, such as "MapScreen.OnClickHerosButton(true); Sounds.Click". They replace the listeners that the template has defined.
void SettingsReader::listeners(Listeners& event, std::string_view text) const {
    for (auto& inherited : event.boundListeners()) inherited->owner = nullptr;
    std::string mistakes;
    for (auto& call : split(text, ';')) {
        try {
            listener(event, call);
        } catch (std::exception& e) {
            mistakes += (mistakes.empty() ? "" : "; ") + std::string(e.what());
        }
    }
    if (!mistakes.empty()) fail(mistakes);
}

void SettingsReader::listener(Listeners& event, std::string_view call) const {
    std::string_view constant;
    auto bracket = call.find('(');
    if (bracket != call.npos) {
        if (!call.ends_with(')')) fail("')' is missing in " + std::string(call));
        constant = trimmed(call.substr(bracket + 1, call.size() - bracket - 2));
        call = trimmed(call.substr(0, bracket));
    }
    auto dot = call.rfind('.');
    if (dot == call.npos) fail("'" + std::string(call) + "' is no operation such as Menu.Hide");
    auto target = call.substr(0, dot), name = call.substr(dot + 1);

    auto bound = std::make_shared<Listeners::Bound>();
    auto bind = [&](Component& c) {
        auto& type = typeOf(c);
        void* self = dynamic_cast<void*>(&c);
        auto* row = findRow(type, self, Row::Operation, name);
        if (!row) return false;
        bound->owner = &c;
        bound->operation = row;
        bound->self = self;
        return true;
    };
    // `target` is first looked up as the name of an object, then as the class of a component, and then as a base class of a component. The
    // nearest match is used.
    bool isBound = false;
    if (auto* o = nearest(target)) for (auto& c : o->components()) if (!isBound) isBound = bind(*c);
    for (auto* matches : {isCalled, isKindOf})
        if (!isBound) nearest([&](Object& o) {
            for (auto& c : o.components()) if (!isBound && matches(typeOf(*c), target)) isBound = bind(*c);
            return isBound;
        });
    if (!isBound) fail("there is no operation " + std::string(call));

    if (!constant.empty()) {
        if (!bound->operation->type) fail(std::string(call) + " takes no value");
        auto& argument = bound->operation->type();
        bound->argument = std::shared_ptr<void>(argument.make(), argument.destroy);
        value(argument, bound->argument.get(), constant);
    }
    event.bind(std::move(bound));
}

// ---- finding required settings that are missing

namespace {

bool isEmpty(const Type& t, void* v) {
    if (t.isNone && t.isNone(v)) return true;
    if (t.kind == Type::Reference) return !t.target(v);
    if (t.kind == Type::String && *t.id == typeid(std::string)) return static_cast<std::string*>(v)->empty();
    return t.count && t.count(v) == 0;
}

void addMissing(const Type& t, void* object, std::vector<std::string>& to) {
    for (auto& r : t.rows) {
        if (r.role == Row::Base) addMissing(r.type(), r.function(object, nullptr), to);
        if (!r.isRequired || !isEmpty(r.type(), static_cast<char*>(object) + r.offset)) continue;
        std::string name = r.name;
        if (name.ends_with('_')) name.pop_back();
        to.push_back(name);
    }
}

}

std::vector<std::string> missingSettings(const Component& c) {
    std::vector<std::string> all;
    if (auto* type = findType(typeid(c))) addMissing(*type, const_cast<void*>(dynamic_cast<const void*>(&c)), all);
    return all;
}

// ---- reading records that have files of their own

void throwAtLine(const std::string& fileName, std::string_view text, std::ptrdiff_t offset, const std::string& what) {
    fail(fileName + ":" + lineAt(text, offset) + ": " + what);
}

template<class F> static void readDocument(const std::string& text, const std::string& fileName, const F& read) {
    pugi::xml_document document;
    auto result = document.load_buffer(text.data(), text.size(), pugi::parse_default, pugi::encoding_utf8);
    if (!result) {
        auto fault = faultIn(text, result);
        throwAtLine(fileName, text, fault.offset, fault.what);
    }
    SettingsReader reader;
    try {
        read(reader, document.document_element());
    } catch (std::exception& e) {
        throwAtLine(fileName, text, reader.offset, e.what());
    }
}

void readShortForm(const Type& type, void* record, const std::string& text, const std::string& fileName) {
    readDocument(text, fileName, [&](const SettingsReader& reader, pugi::xml_node root) {
        if (type.name != root.name()) fail("the root element is <" + std::string(root.name()) + ">, not <" + type.name + ">");
        reader.value(type, record, root);
    });
}

void readAllInShortForm(const Type& type, const std::string& text, const std::string& fileName, const std::function<void*()>& next,
    const std::function<void()>& whenRead) {
    readDocument(text, fileName, [&](const SettingsReader& reader, pugi::xml_node root) {
        auto read = [&](pugi::xml_node element) {
            reader.value(type, next(), element);
            whenRead();
        };
        if (type.name == root.name()) return read(root);
        for (auto child : root.children()) {
            if (child.type() != pugi::node_element) continue;
            reader.offset = child.offset_debug();
            if (type.name != child.name()) fail("there is <" + std::string(child.name()) + "> instead of <" + type.name + ">");
            read(child);
        }
    });
}

// ---- copying settings between components

void copySettings(const Type& t, const void* from, void* to) {
    for (auto& r : t.rows) {
        if (r.role == Row::Base) copySettings(r.type(), r.function(const_cast<void*>(from), nullptr), r.function(to, nullptr));
        if (r.role != Row::Member) continue;
        auto& type = r.type();
        auto* a = static_cast<const char*>(from) + r.offset;
        auto* b = static_cast<char*>(to) + r.offset;
        if (type.kind == Type::Event) {
            for (auto& l : type.listeners(const_cast<char*>(a))->boundListeners())
                type.listeners(b)->bind(std::make_shared<Listeners::Bound>(*l));
        } else if (type.assign) {
            type.assign(b, a);
        }
    }
}

bool holdsReferences(const Type& t) {
    static std::unordered_map<const Type*, bool> known;
    if (auto found = known.find(&t); found != known.end()) return found->second;
    known[&t] = false;                           // prevents endless recursion for types that refer to each other
    bool holds = t.kind == Type::Reference || t.kind == Type::Event;
    if (t.item && !holds) holds = holdsReferences(t.item());
    for (auto& r : t.rows) if (!holds && (r.role == Row::Member || r.role == Row::Base)) holds = holdsReferences(r.type());
    return known[&t] = holds;
}

void pointIntoCopies(const Type& t, void* v, const Copies& copies) {
    if (!holdsReferences(t)) return;
    auto copyOf = [&](const Target* target) { return valueOr(copies, target); };
    switch (t.kind) {
    case Type::Reference:
        if (auto* copy = copyOf(t.target(v))) t.setTarget(v, copy);
        return;
    case Type::Event:
        for (auto& l : t.listeners(v)->boundListeners()) {
            auto* copy = dynamic_cast<Component*>(copyOf(l->owner.get()));
            if (!copy) continue;
            void* self = dynamic_cast<void*>(copy);
            findRow(typeOf(*copy), self, Row::Operation, l->operation->name);
            l->owner = copy;
            l->self = self;
        }
        return;
    case Type::Record:
        for (auto& r : t.rows) {
            if (r.role == Row::Base) pointIntoCopies(r.type(), r.function(v, nullptr), copies);
            if (r.role == Row::Member) pointIntoCopies(r.type(), static_cast<char*>(v) + r.offset, copies);
        }
        return;
    case Type::List:
        for (std::size_t i = 0, n = t.count(v); i < n; ++i) pointIntoCopies(t.item(), t.at(v, i), copies);
        return;
    case Type::Maybe:
        if (void* held = t.get(v)) pointIntoCopies(t.item(), held, copies);
        return;
    default: return;
    }
}

}
