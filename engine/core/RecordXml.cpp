#include "engine/core/RecordXml.h"
#include <algorithm>
#include <charconv>
#include <cstring>
#include <pugixml.hpp>
#include <stdexcept>

namespace engine {

namespace {

constexpr auto XSI = "http://www.w3.org/2001/XMLSchema-instance";

std::string arrayOf(const Type& item) {
    auto n = item.name.empty() && item.item ? item.kind == Type::List ? arrayOf(item.item()) : item.item().name : item.name;
    if (!n.empty()) n[0] = char(std::toupper(n[0]));
    return "ArrayOf" + n;
}
const Type& bare(const Type& t) { return t.kind == Type::Maybe ? bare(t.item()) : t; }
std::string elementName(const Type& t) { auto& b = bare(t); return b.kind == Type::List ? arrayOf(bare(b.item())) : b.name; }

// ---- writing
struct Writer {
    std::string out;
    std::string_view indent;
    int depth = 0;
    bool schema = false;        // xsi is declared around here

    void line() { out += '\n'; for (int i = 0; i < depth; ++i) out += indent; }
    void escaped(std::string_view s) {
        for (;;) {
            auto n = s.find_first_of("&<>\r");
            out += s.substr(0, n);
            if (n == s.npos) return;
            out += s[n] == '&' ? "&amp;" : s[n] == '<' ? "&lt;" : s[n] == '>' ? "&gt;" : "&#xD;";
            s.remove_prefix(n + 1);
        }
    }
    template<class N> void number(N n) { char b[40]; auto r = std::to_chars(b, b + sizeof b, n); out.append(b, r.ptr); }

    void members(const Type& t, const void* v) {
        for (auto& r : t.rows) if (r.role == Row::Base) members(r.type(), r.use(const_cast<void*>(v), nullptr));
        for (auto& r : t.rows) if (r.role == Row::Member) element(r.name, r.type(), static_cast<const char*>(v) + r.offset);
    }
    void body(const Type& t, const void* v) {
        switch (t.kind) {
        case Type::Bool: out += *static_cast<const bool*>(v) ? "true" : "false"; break;
        case Type::Int: number(*static_cast<const int*>(v)); break;
        case Type::Long: number(*static_cast<const std::int64_t*>(v)); break;
        case Type::Float: number(*static_cast<const float*>(v)); break;
        case Type::Double: number(*static_cast<const double*>(v)); break;
        case Type::String: escaped(*static_cast<const std::string*>(v)); break;
        case Type::Enum: out += enumName(t, *static_cast<const int*>(v)); break;
        case Type::Record: members(t, v); break;
        case Type::List: {
            auto& item = t.item(); auto name = elementName(item);
            for (std::size_t i = 0, n = t.count(v); i < n; ++i) element(name, item, t.at(const_cast<void*>(v), i), true);
            break; }
        case Type::Map: {
            struct With { Writer& w; const Type& key; const Type& item; std::string kn, vn; } with{*this, t.key(), t.item(), elementName(t.key()), elementName(t.item())};
            t.each(const_cast<void*>(v), [](void* p, const void* k, void* item) {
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
        bool was = schema;
        schema = true;
        element(name, t, v, true, !was);
        schema = was;
        --depth; line(); out += "</"; out += outer; out += '>';
    }
    void element(std::string_view name, const Type& declared, const void* v, bool nil = false, bool declare = false) {
        const Type* t = &declared;
        std::string_view kind;
        while (t->kind == Type::Maybe) {
            v = t->get(const_cast<void*>(v));
            if (!v && !nil) return;
            t = &t->item();
            if (!v) break;
        }
        if (v && t->none && t->none(v)) { if (!nil) return; v = nullptr; }
        if (v && t->dynamic) {
            auto* a = actualType(*t, v);
            if (!a) throw std::logic_error(t->name + " doesn't list the derived type " + t->dynamic(v).name());
            if (a != t) { v = t->whole(v); kind = a->name; t = a; }
        }
        if (depth || !out.empty()) line();
        out += '<'; out += name;
        if (declare) { out += " xmlns:xsi=\""; out += XSI; out += "\" xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\""; }
        else if ((!kind.empty() || !v) && !schema) { out += " xmlns:xsi=\""; out += XSI; out += '"'; }
        if (!kind.empty()) { out += " xsi:type=\""; out += kind; out += '"'; }
        if (!v) { out += " xsi:nil=\"true\" />"; return; }
        out += '>';
        auto start = out.size();
        ++depth; body(*t, v); --depth;
        if (out.size() == start) { out.back() = ' '; out += "/>"; return; }
        if (t->kind >= Type::Record) line();
        out += "</"; out += name; out += '>';
    }
};

// ---- reading
[[noreturn]] void bad(const Type& t, std::string_view text) { throw std::runtime_error("'" + std::string(text) + "' is no " + t.name); }

template<class N> void number(const Type& t, void* v, std::string_view s) {
    while (!s.empty() && std::strchr(" \t\r\n", s.front())) s.remove_prefix(1);
    while (!s.empty() && std::strchr(" \t\r\n", s.back())) s.remove_suffix(1);
    N n{};
    auto r = std::from_chars(s.data(), s.data() + s.size(), n);
    if (r.ec != std::errc{} || r.ptr != s.data() + s.size()) bad(t, s);
    *static_cast<N*>(v) = n;
}
const char* attribute(pugi::xml_node n, std::string_view local) {
    for (auto a : n.attributes()) {
        std::string_view name = a.name();
        if (auto c = name.find(':'); c != name.npos && name.substr(c + 1) == local) return a.value();
    }
    return nullptr;
}
pugi::xml_node firstElement(pugi::xml_node n) {
    auto c = n.first_child();
    while (c && c.type() != pugi::node_element) c = c.next_sibling();
    return c;
}
pugi::xml_node nextElement(pugi::xml_node c) {
    do c = c.next_sibling(); while (c && c.type() != pugi::node_element);
    return c;
}

// Where a hand-written document is being read.
thread_local pugi::xml_node place;
thread_local bool isByHand = false;

void checkName(const Type& t, pugi::xml_node n) {
    if (!isByHand || elementName(t) == n.name()) return;
    place = n;
    throw std::runtime_error("'" + std::string(n.name()) + "' stands where " + elementName(t) + " is wanted");
}

// Members come in the written order nearly always, so the search goes on from the last one found.
struct Finder {
    struct Part { const Type* t; char* v; };
    Part parts[8]; int count = 0; int part = 0; std::size_t next = 0;
    Finder(const Type& t, void* v) { add(t, v); }
    void add(const Type& t, void* v) {
        for (auto& r : t.rows) if (r.role == Row::Base) add(r.type(), r.use(v, nullptr));
        if (count == 8) throw std::logic_error(t.name + ": too many bases");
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
}

void readScalar(const Type& t, void* v, const char* s) {
    switch (t.kind) {
    case Type::Bool: *static_cast<bool*>(v) = !std::strcmp(s, "true") || !std::strcmp(s, "1") ? true
            : !std::strcmp(s, "false") || !std::strcmp(s, "0") ? false : (bad(t, s), false); break;
    case Type::Int: number<int>(t, v, s); break;
    case Type::Long: number<std::int64_t>(t, v, s); break;
    case Type::Float: number<float>(t, v, s); break;
    case Type::Double: number<double>(t, v, s); break;
    case Type::String: *static_cast<std::string*>(v) = s; break;
    case Type::Enum: if (!enumValue(t, s, *static_cast<int*>(v))) bad(t, s); break;
    default: bad(t, s);
    }
}

static thread_local int depth = 0;

Depth::Depth() {
    constexpr int most = 250;
    if (depth == most) throw std::runtime_error("this stands too deep in other things");
    ++depth;
}
Depth::~Depth() { --depth; }

void readValue(const Type& declared, void* v, pugi::xml_node n) {
    Depth here;
    const Type* t = &declared;
    place = n;
    if (t->kind == Type::Maybe) {
        if (auto* nil = attribute(n, "nil"); nil && !std::strcmp(nil, "true")) return;
        auto& item = t->item();
        void* held = t->get(v);
        if (item.kind == Type::Record && item.dynamic) {
            auto* kind = attribute(n, "type");
            auto* a = &item;
            if (kind && item.name != kind) {
                a = nullptr;
                for (auto& r : item.rows) if (r.role == Row::Derived && r.type().name == kind) a = &r.type();
                if (!a) throw std::runtime_error(item.name + " knows no '" + kind + "'");
            }
            if (!a->make) throw std::runtime_error(item.name + " needs a type");
            void* object = a->make();
            t->fill(v, toBase(*a, object, item));
            return readValue(*a, object, n);
        }
        if (!held) held = t->fill(v, item.make ? item.make() : nullptr);
        return readValue(item, held, n);
    }
    if (t->none) {
        if (auto* nil = attribute(n, "nil"); nil && !std::strcmp(nil, "true")) return;
        t->some(v);
    }
    switch (t->kind) {
    case Type::Record: {
        Finder f(*t, v);
        for (auto c = firstElement(n); c; c = nextElement(c)) {
            char* at;
            if (auto* r = f.find(c.name(), at)) readValue(r->type(), at, c);
            else if (isByHand) { place = c; throw std::runtime_error(t->name + " has no member '" + c.name() + "'"); }
        }
        break; }
    case Type::List: {
        auto& item = t->item();
        if (t->clear) t->clear(v);
        for (auto c = firstElement(n); c; c = nextElement(c)) {
            checkName(item, c);
            readValue(item, t->add(v, nullptr), c);
        }
        break; }
    case Type::Map: {
        auto& key = t->key(); auto& item = t->item();
        for (auto c = firstElement(n); c; c = nextElement(c)) {
            auto k = firstElement(c), w = nextElement(k);
            if (std::strcmp(c.name(), "item") || std::strcmp(k.name(), "key") || std::strcmp(w.name(), "value"))
                throw std::runtime_error(std::string("a map holds items of key and value, not ") + c.name());
            std::string text; int number; void* kv = &number;       // keys are texts, numbers or enumerations
            if (key.kind == Type::String) kv = &text;
            checkName(key, firstElement(k));
            checkName(item, firstElement(w));
            readValue(key, kv, firstElement(k));
            if (auto* added = t->add(v, kv)) readValue(item, added, firstElement(w));
            else if (isByHand) { place = k; throw std::runtime_error("this key stands twice"); }
        }
        break; }
    default: {
        auto c = n.first_child();
        if (!c.next_sibling()) readScalar(*t, v, c.value());
        else { std::string s; for (; c; c = c.next_sibling()) if (c.type() != pugi::node_comment) s += c.value(); readScalar(*t, v, s.c_str()); }
    } }
}

std::string toXml(const Type& t, const void* v, std::string_view indent) {
    Writer w{.out = {}, .indent = indent};
    w.element(elementName(t), t, v);
    return std::move(w.out);
}

void fromXml(const Type& t, void* v, std::string& text, Written by) {
    std::string original = by == Written::ByHand ? text : "";
    auto lineOf = [&](std::ptrdiff_t offset) {
        return "line " + std::to_string(1 + std::count(original.begin(), original.begin() + std::clamp<std::ptrdiff_t>(offset, 0, original.size()), '\n')) + ": ";
    };
    pugi::xml_document d;
    auto r = d.load_buffer_inplace(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single, pugi::encoding_utf8);
    if (!r) throw std::runtime_error((by == Written::ByHand ? lineOf(r.offset) : "") + r.description());
    auto root = d.document_element();
    if (elementName(t) != root.name()) throw std::runtime_error("the document holds " + std::string(root.name()) + ", not " + elementName(t));
    if (by == Written::ByGame) return readValue(t, v, root);
    isByHand = true;
    try { readValue(t, v, root); isByHand = false; }
    catch (const std::exception& e) {
        isByHand = false;
        throw std::runtime_error(lineOf(place.offset_debug()) + e.what());
    }
}

}
