#include "engine/core/RecordXml.h"
#include "engine/core/Letters.h"
#include "engine/core/Log.h"
#include "engine/core/RepeatedKeys.h"
#include "engine/core/XmlFault.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <memory>
#include <pugixml.hpp>
#include <stdexcept>
#include <vector>

namespace engine {

namespace {

constexpr auto XSI = " xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\"";
constexpr auto XSD = " xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\"";
// Maximum depth of nested elements. Normal files stay far below it. Without this limit, a damaged file, or a record that contains itself,
// would overflow the stack.
constexpr int MAX_DEPTH = 250;

std::string arrayOf(const Type& item) {
    auto n = item.name.empty() && item.item ? item.kind == Type::List ? arrayOf(item.item()) : item.item().name : item.name;
    if (!n.empty()) n[0] = upperCase(n[0]);
    return "ArrayOf" + n;
}
const Type& pointee(const Type& t) { return t.kind == Type::Maybe ? pointee(t.item()) : t; }
std::string elementName(const Type& t) { auto& b = pointee(t); return b.kind == Type::List ? arrayOf(pointee(b.item())) : b.name; }

// ---- writing records as XML

struct Writer {
    std::string out;
    std::string_view indent;
    int depth = 0;
    bool isXsiKnown = false, isXsdKnown = false;       // namespaces that are already declared by an outer element

    void line() { out += '\n'; for (int i = 0; i < depth; ++i) out += indent; }
    void escaped(std::string_view s) {
        for (;;) {
            auto n = std::find_if(s.begin(), s.end(), [](unsigned char c) {
                return c == '&' || c == '<' || c == '>' || (c < ' ' && c != '\t' && c != '\n');
            }) - s.begin();
            out += s.substr(0, n);
            if (std::size_t(n) == s.size()) return;
            // Of the characters below the space, XML only allows tab, \n and \r. The others are left out, so that all programs can read the
            // file.
            out += s[n] == '&' ? "&amp;" : s[n] == '<' ? "&lt;" : s[n] == '>' ? "&gt;" : s[n] == '\r' ? "&#xD;" : "";
            s.remove_prefix(n + 1);
        }
    }
    template<class N> void number(N n) { char b[40]; auto r = std::to_chars(b, b + sizeof b, n); out.append(b, r.ptr); }
    template<class N> void real(N n) {
        if (std::isfinite(n)) number(n);
        else out += std::isnan(n) ? "NaN" : n > 0 ? "INF" : "-INF";
    }

    void members(const Type& t, const void* v) {
        for (auto& r : t.rows) if (r.role == Row::Base) members(r.type(), r.function(const_cast<void*>(v), nullptr));
        for (auto& r : t.rows) if (r.role == Row::Member) element(r.name, r.type(), static_cast<const char*>(v) + r.offset);
    }
    void body(const Type& t, const void* v) {
        switch (t.kind) {
        case Type::Bool: out += *static_cast<const bool*>(v) ? "true" : "false"; break;
        case Type::Int: number(*static_cast<const int*>(v)); break;
        case Type::Long: number(*static_cast<const std::int64_t*>(v)); break;
        case Type::Float: real(*static_cast<const float*>(v)); break;
        case Type::Double: real(*static_cast<const double*>(v)); break;
        case Type::String: escaped(*static_cast<const std::string*>(v)); break;
        case Type::Enum: {
            auto name = enumName(t, *static_cast<const int*>(v));
            if (name.empty()) throw std::logic_error(t.name + " has no value " + std::to_string(*static_cast<const int*>(v)));
            out += name;
            break; }
        case Type::Record: if (t.text) out += t.text(v); else members(t, v); break;
        case Type::List: {
            auto& item = t.item(); auto name = elementName(item);
            for (std::size_t i = 0, n = t.count(v); i < n; ++i) element(name, item, t.at(const_cast<void*>(v), i), true);
            break; }
        case Type::Map: {
            struct With {
                Writer& w;
                const Type& key;
                const Type& item;
                std::string kn, vn;
            } with{*this, t.key(), t.item(), elementName(t.key()), elementName(t.item())};
            t.forEach(const_cast<void*>(v), [](void* p, const void* k, void* item) {
                auto& [w, key, type, kn, vn] = *static_cast<With*>(p);
                w.line(); w.out += "<item>"; ++w.depth;
                w.part("key", kn, key, k); w.part("value", vn, type, item);
                --w.depth; w.line(); w.out += "</item>";
            }, &with);
            break; }
        case Type::Reference: case Type::Event: case Type::Maybe: break;
        }
    }
    void part(std::string_view outer, std::string_view name, const Type& t, const void* v) {
        line(); out += '<'; out += outer; out += '>'; ++depth;
        element(name, t, v, true, true);
        --depth; line(); out += "</"; out += outer; out += '>';
    }
    void declare(const char* space, bool& isKnown) {
        if (!isKnown) out += space;
        isKnown = true;
    }
    // With `isDocument`, the element declares the namespaces xsi and xsd, unless an outer element has done so. The keys and values of maps
    // are written like this. It isn't necessary, but the format of save files must stay the same.
    void element(std::string_view name, const Type& declared, const void* v, bool nil = false, bool isDocument = false) {
        if (depth > MAX_DEPTH) throw std::logic_error(declared.name + " is nested too deeply, or contains itself");
        const Type* t = &declared;
        std::string_view kind;
        while (t->kind == Type::Maybe) {
            v = t->get(const_cast<void*>(v));
            if (!v && !nil) return;
            t = &t->item();
            if (!v) break;
        }
        if (v && t->isNone && t->isNone(v)) { if (!nil) return; v = nullptr; }
        if (v && t->dynamicType) {
            auto* a = actualType(*t, v);
            if (!a) throw std::logic_error(t->name + " doesn't list the derived type " + t->dynamicType(v).name());
            if (a != t) { v = t->mostDerived(v); kind = a->name; t = a; }
        }
        if (depth) line();
        out += '<'; out += name;
        bool wasXsiKnown = isXsiKnown, wasXsdKnown = isXsdKnown;
        if (isDocument || !kind.empty() || !v) declare(XSI, isXsiKnown);
        if (isDocument) declare(XSD, isXsdKnown);
        if (!kind.empty()) { out += " xsi:type=\""; out += kind; out += '"'; }
        out += v ? ">" : " xsi:nil=\"true\" />";
        auto start = out.size();
        if (v) { ++depth; body(*t, v); --depth; }
        isXsiKnown = wasXsiKnown;
        isXsdKnown = wasXsdKnown;
        if (!v) return;
        if (out.size() == start) { out.back() = ' '; out += "/>"; return; }
        if (t->kind >= Type::Record && !t->text) line();
        out += "</"; out += name; out += '>';
    }
};

// ---- reading records from XML
[[noreturn]] void throwBadText(const Type& t, std::string_view text) {
    throw std::runtime_error("'" + std::string(text) + "' is no " + t.name);
}

template<class N> void number(const Type& t, void* v, std::string_view s) {
    if (s.size() > 1 && s[0] == '+' && s[1] != '-') s.remove_prefix(1);
    N n{};
    auto r = std::from_chars(s.data(), s.data() + s.size(), n);
    if (r.ec != std::errc{} || r.ptr != s.data() + s.size()) throwBadText(t, s);
    *static_cast<N*>(v) = n;
}
const char* attribute(pugi::xml_node n, std::string_view local) {
    for (auto a = n.first_attribute(); a; a = a.next_attribute()) {
        std::string_view name = a.name();
        if (auto c = name.find(':'); c != name.npos && name.substr(c + 1) == local) return a.value();
    }
    return nullptr;
}
bool isNil(pugi::xml_node n) {
    auto* nil = attribute(n, "nil");
    return nil && (!std::strcmp(nil, "true") || !std::strcmp(nil, "1"));
}
// Returns `c` if it is an element, otherwise the next element after it.
pugi::xml_node element(pugi::xml_node c) {
    for (;; c = c.next_sibling()) if (auto type = c.type(); type == pugi::node_element || type == pugi::node_null) return c;
}
pugi::xml_node firstElement(pugi::xml_node n) { return element(n.first_child()); }
pugi::xml_node nextElement(pugi::xml_node c) { return element(c.next_sibling()); }

// Finds members by their names. Files nearly always contain them in the order in which they are described, so each search continues after
// the last member that was found.
struct Finder {
    struct Part { const Type* t; char* v; };
    Part parts[8]; int count = 0; int part = 0; std::size_t next = 0;
    Finder(const Type& t, void* v) { add(t, v); }
    void add(const Type& t, void* v) {
        for (auto& r : t.rows) if (r.role == Row::Base) add(r.type(), r.function(v, nullptr));
        if (count == 8) throw std::logic_error(t.name + ": more than 8 base classes");
        parts[count++] = {&t, static_cast<char*>(v)};
    }
    const Row* find(const char* name, char*& at) {
        int p = part; std::size_t i = next;
        for (int lap = 0; lap <= count; ++lap) {
            auto rows = parts[p].t->rows;
            for (; i < rows.size(); ++i)
                if (rows[i].role == Row::Member && !std::strcmp(rows[i].name, name)) {
                    part = p; next = i + 1; at = parts[p].v + rows[i].offset;
                    return &rows[i];
                }
            i = 0; p = (p + 1) % count;
        }
        return nullptr;
    }
};

struct Reader {
    bool isByHand = false;
    pugi::xml_node current{};          // the element that is being read, for error messages
    std::vector<pugi::xml_node> repeatedKeys{};

    [[noreturn]] void fail(pugi::xml_node at, const std::string& what) {
        current = at;
        throw std::runtime_error(what);
    }

    void value(const Type& t, void* v, pugi::xml_node n) {
        current = n;
        DepthGuard depth;
        bool canBeNone = t.isNone || t.kind == Type::Maybe;
        if (!canBeNone || !isNil(n)) content(t, v, n);
    }

    void content(const Type& t, void* v, pugi::xml_node n) {
        if (t.makeNonNull) t.makeNonNull(v);
        switch (t.kind) {
        case Type::Maybe: return object(t, v, n);
        case Type::Record: return t.text ? scalar(t, v, n) : members(t, v, n);
        case Type::List: return items(t, v, n);
        case Type::Map: return entries(t, v, n);
        default: return scalar(t, v, n);
        }
    }

    // Reads the object that a smart pointer holds. Always creates a new object for the pointer, because the old one may be shared with
    // other pointers.
    void object(const Type& maybe, void* v, pugi::xml_node n) {
        auto& declared = maybe.item();
        auto* actual = &declared;
        auto* kind = declared.dynamicType ? attribute(n, "type") : nullptr;
        if (kind && declared.name != kind) {
            actual = nullptr;
            for (auto& r : declared.rows) if (r.role == Row::Derived && r.type().name == kind) actual = &r.type();
            if (!actual) fail(n, declared.name + " has no derived type '" + kind + "'");
        }
        if (!actual->make) fail(n, declared.name + " is abstract, so the element needs an xsi:type");
        void* made = actual->make();
        maybe.fill(v, toBase(*actual, made, declared));
        content(*actual, made, n);
    }

    void members(const Type& t, void* v, pugi::xml_node n) {
        Finder f(t, v);
        for (auto c = firstElement(n); c; c = nextElement(c)) {
            char* at;
            if (auto* r = f.find(c.name(), at)) value(r->type(), at, c);
            else if (isByHand) fail(c, t.name + " has no member '" + c.name() + "'");
        }
    }

    void items(const Type& t, void* v, pugi::xml_node n) {
        auto& item = t.item();
        auto name = elementName(item);
        if (t.clear) t.clear(v);
        for (auto c = firstElement(n); c; c = nextElement(c)) {
            if (name == c.name()) value(item, t.add(v, nullptr), c);
            else if (isByHand) fail(c, "there is <" + std::string(c.name()) + "> instead of <" + name + ">");
        }
    }

    void entries(const Type& t, void* v, pugi::xml_node n) {
        auto& key = t.key(); auto& item = t.item();
        auto keyName = elementName(key), itemName = elementName(item);
        std::unique_ptr<void, void (*)(void*)> held(key.make(), key.destroy);
        t.clear(v);
        for (auto c = firstElement(n); c; c = nextElement(c)) {
            auto k = firstElement(c), w = nextElement(k);
            if (std::strcmp(c.name(), "item") || std::strcmp(k.name(), "key") || std::strcmp(w.name(), "value"))
                fail(c, "a map may only contain elements like <item><key>...</key><value>...</value></item>");
            auto name = onlyElement(k, keyName);
            if (key.kind == Type::Enum && !isByHand && !isKnown(key, name)) continue;
            value(key, held.get(), name);
            auto itemNode = onlyElement(w, itemName);
            if (auto* added = t.add(v, held.get())) value(item, added, itemNode);
            else if (isByHand) repeatedKeys.push_back(k);
        }
    }
    pugi::xml_node onlyElement(pugi::xml_node outer, const std::string& name) {
        auto n = firstElement(outer);
        if (name != n.name()) {
            std::string found = n ? "<" + std::string(n.name()) + "> instead of" : "no";
            fail(n ? n : outer, "there is " + found + " <" + name + ">");
        }
        return n;
    }

    // Returns false and logs a warning if the element's text isn't a value of the enumeration, for example because another version of the
    // game wrote the file. The rest of the file is still read.
    bool isKnown(const Type& t, pugi::xml_node n) {
        int value;
        auto text = trimmed(n.child_value());
        if (enumValue(t, text, value)) return true;
        logWarning("'" + std::string(text) + "' in " + n.parent().name() + "/" + n.name() + " is no " + t.name);
        return false;
    }

    void scalar(const Type& t, void* v, pugi::xml_node n) {
        if (t.kind == Type::Enum && !isByHand && !isKnown(t, n)) {
            if (!t.names.empty()) *static_cast<int*>(v) = t.names.front().value;
            return;
        }
        auto c = n.first_child();
        if (c.type() == pugi::node_pcdata && !c.next_sibling()) return readScalar(t, v, c.value());
        std::string pieces;            // collects the text if comments or CDATA sections split it
        for (; c; c = c.next_sibling()) {
            if (c.type() == pugi::node_element) fail(c, "<" + std::string(n.name()) + "> contains an element instead of a " + t.name);
            pieces += c.value();
        }
        readScalar(t, v, pieces.c_str());
    }
};
}

void readScalar(const Type& t, void* v, const char* text) {
    if (t.kind == Type::String) { *static_cast<std::string*>(v) = text; return; }
    auto s = trimmed(text);
    switch (t.kind) {
    case Type::Bool:
        if (s != "true" && s != "false" && s != "1" && s != "0") throwBadText(t, s);
        *static_cast<bool*>(v) = s == "true" || s == "1";
        break;
    case Type::Int: number<int>(t, v, s); break;
    case Type::Long: number<std::int64_t>(t, v, s); break;
    case Type::Float: number<float>(t, v, s); break;
    case Type::Double: number<double>(t, v, s); break;
    case Type::Enum: if (!enumValue(t, s, *static_cast<int*>(v))) throwBadText(t, s); break;
    default: if (!t.text || !t.parse(v, s)) throwBadText(t, s);
    }
}

// This variable is aligned, because otherwise the linker mold 1.10 sometimes makes a program that doesn't start.
alignas(8) static thread_local int depth = 0;

DepthGuard::DepthGuard() {
    if (depth == MAX_DEPTH) throw std::runtime_error("elements are nested too deeply");
    ++depth;
}
DepthGuard::~DepthGuard() { --depth; }

void readValue(const Type& t, void* v, pugi::xml_node n) { Reader().value(t, v, n); }

std::string toXml(const Type& t, const void* v, std::string_view indent) {
    Writer w{.out = {}, .indent = indent};
    w.element(elementName(t), t, v);
    return std::move(w.out);
}

void fromXml(const Type& t, void* v, std::string& text, Written by) {
    std::string original = by == Written::ByHand ? text : "";
    auto place = [&](std::ptrdiff_t offset) { return "line " + lineAt(original, offset) + ": "; };
    pugi::xml_document d;
    auto r = d.load_buffer_inplace(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single, pugi::encoding_utf8);
    if (!r) {
        auto fault = faultIn(original, r);
        throw std::runtime_error((by == Written::ByHand ? place(fault.offset) : "") + fault.what);
    }
    auto root = d.document_element();
    if (elementName(t) != root.name())
        throw std::runtime_error("the root element is <" + std::string(root.name()) + ">, not <" + elementName(t) + ">");
    Reader reader{.isByHand = by == Written::ByHand};
    try { reader.value(t, v, root); }
    catch (const std::exception& e) {
        if (!reader.isByHand) throw;
        throw std::runtime_error(place(reader.current.offset_debug()) + e.what());
    }
    std::string repeated;
    for (auto& key : reader.repeatedKeys) repeated += (repeated.empty() ? "" : "; ") + place(key.offset_debug()) + "this key occurs twice";
    if (!repeated.empty()) throw RepeatedKeys(repeated);
}

}
