// Reads the SVG drawings that people write, and reports what librsvg would ignore without a message.
#pragma once
#include "engine/core/Handle.h"
#include "engine/core/Letters.h"
#include "engine/screen/Pixels.h"
#include "generators/Writing.h"
#include <librsvg/rsvg.h>

namespace drawings {

constexpr std::string_view elements[] = {"svg", "g", "defs", "use", "symbol", "switch", "a", "path", "rect", "circle", "ellipse",
    "line", "polyline", "polygon", "marker", "text", "tspan", "image", "style", "linearGradient", "radialGradient", "stop", "pattern",
    "clipPath", "mask", "title", "desc", "metadata", "filter", "feBlend", "feColorMatrix", "feComponentTransfer", "feFuncR", "feFuncG",
    "feFuncB", "feFuncA", "feComposite", "feConvolveMatrix", "feDiffuseLighting", "feDisplacementMap", "feDistantLight", "feFlood",
    "feGaussianBlur", "feImage", "feMerge", "feMergeNode", "feMorphology", "feOffset", "fePointLight", "feSpecularLighting",
    "feSpotLight", "feTile", "feTurbulence"};

// Settings that can be attributes, or properties in a `style`
constexpr std::string_view properties[] = {"alignment-baseline", "baseline-shift", "clip", "clip-path", "clip-rule", "color",
    "color-interpolation", "color-interpolation-filters", "color-profile", "color-rendering", "cursor", "direction", "display",
    "dominant-baseline", "enable-background", "fill", "fill-opacity", "fill-rule", "filter", "flood-color", "flood-opacity", "font",
    "font-family", "font-size", "font-size-adjust", "font-stretch", "font-style", "font-variant", "font-weight",
    "glyph-orientation-horizontal", "glyph-orientation-vertical", "image-rendering", "isolation", "kerning", "letter-spacing",
    "lighting-color", "line-height", "marker", "marker-end", "marker-mid", "marker-start", "mask", "mask-type", "mix-blend-mode", "opacity",
    "overflow", "paint-order", "pointer-events", "shape-rendering", "stop-color", "stop-opacity", "stroke", "stroke-dasharray",
    "stroke-dashoffset", "stroke-linecap", "stroke-linejoin", "stroke-miterlimit", "stroke-opacity", "stroke-width", "text-anchor",
    "text-decoration", "text-orientation", "text-rendering", "transform", "transform-origin", "unicode-bidi", "vector-effect",
    "visibility", "white-space", "word-spacing", "writing-mode"};

// All other attributes
constexpr std::string_view attributes[] = {"amplitude", "azimuth", "baseFrequency", "baseProfile", "bias", "class", "clipPathUnits",
    "contentScriptType", "contentStyleType", "crossorigin", "cx", "cy", "d", "diffuseConstant", "divisor", "download", "dx", "dy",
    "edgeMode", "elevation", "exponent", "filterRes", "filterUnits", "focusable", "fr", "fx", "fy", "gradientTransform", "gradientUnits",
    "height", "href", "hreflang", "id", "in", "in2", "intercept", "k1", "k2", "k3", "k4", "kernelMatrix", "kernelUnitLength", "lang",
    "lengthAdjust", "limitingConeAngle", "markerHeight", "markerUnits", "markerWidth", "maskContentUnits", "maskUnits", "media", "method",
    "mode", "numOctaves", "offset", "operator", "order", "orient", "pathLength", "patternContentUnits", "patternTransform", "patternUnits",
    "points", "pointsAtX", "pointsAtY", "pointsAtZ", "preserveAlpha", "preserveAspectRatio", "primitiveUnits", "r", "radius", "refX",
    "refY", "rel", "requiredExtensions", "requiredFeatures", "result", "role", "rotate", "rx", "ry", "scale", "seed", "slope", "spacing",
    "specularConstant", "specularExponent", "spreadMethod", "startOffset", "stdDeviation", "stitchTiles", "style", "surfaceScale",
    "systemLanguage", "tabindex", "tableValues", "target", "targetX", "targetY", "textLength", "type", "values", "version", "viewBox",
    "width", "x", "x1", "x2", "xChannelSelector", "xmlns", "y", "y1", "y2", "yChannelSelector", "z", "zoomAndPan"};

// Draws a picture. The order of its bytes is blue, green, red, alpha.
inline engine::Pixels draw(const std::string& file, RsvgHandle* svg, int width, int height, const RsvgRectangle& place) {
    engine::Pixels picture{width, height, {}};
    picture.bytes.resize(std::size_t(width) * std::size_t(height) * 4);
    engine::Handle<cairo_surface_t, cairo_surface_destroy> surface(
        cairo_image_surface_create_for_data(picture.bytes.data(), CAIRO_FORMAT_ARGB32, width, height, width * 4));
    engine::Handle<cairo_t, cairo_destroy> to(cairo_create(surface.get()));
    GError* error = nullptr;
    if (!rsvg_handle_render_document(svg, to.get(), &place, &error)) throw LocatedError(file + ": " + error->message);
    cairo_surface_flush(surface.get());
    return picture;
}

// True if librsvg knows the colour. It ignores unknown ones, so a shape then keeps the colour of the element around it.
inline bool isColour(const std::string& colour) {
    pugi::xml_document drawing;
    auto svg = add(drawing, "svg", {{"xmlns", "http://www.w3.org/2000/svg"}, {"width", "1"}, {"height", "1"}});
    add(add(svg, "g", {{"fill", "#010203"}}), "rect", {{"width", "1"}, {"height", "1"}, {"fill", colour}});
    auto bytes = textOf(drawing);
    engine::Handle<RsvgHandle, g_object_unref> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(bytes.data()), bytes.size(), nullptr));
    return draw(colour, handle.get(), 1, 1, {0, 0, 1, 1}).bytes != std::vector<std::uint8_t>{3, 2, 1, 255};
}

// Throws if the value of a setting is an unknown colour, such as fill="sun": only the game's own files can use the names in Palette.txt.
// Also throws if it is a gradient that the drawing doesn't have: fill="url(#sky)".
inline void checkColour(pugi::xml_node element, std::string_view setting, const std::string& value) {
    constexpr std::string_view colours[] = {"fill", "stroke", "stop-color", "flood-color", "lighting-color"};
    if (std::ranges::find(colours, setting) == std::end(colours)) return;
    auto fail = [&](const std::string& why) { throw std::runtime_error("'" + std::string(setting) + "' is '" + value + "', " + why); };
    bool isCode = value.size() == 7 && value[0] == '#' && value.find_first_not_of("0123456789abcdefABCDEF", 1) == value.npos;
    if (constexpr std::string_view link = "url(#"; value.starts_with(link) && value.ends_with(')')) {
        auto id = value.substr(link.size(), value.size() - link.size() - 1);
        if (!element.root().find_node([&](auto node) { return node.attribute("id").value() == id; }))
            fail("but nothing in this drawing has the id '" + id + "'");
    } else if (!isCode && !value.empty() && value != "inherit" && !value.starts_with("url(") && !isColour(value))
        fail("which is no colour. Write a code such as #ffd24a");
}

// Checks the properties in a `style`: "fill:#ffd24a; stroke:none". Drawing programs add properties of their own. So an unknown one only
// counts as a mistake if it differs from a known one by two letters at most.
inline void checkStyle(pugi::xml_node element, const std::string& style) {
    std::set<std::string> given;
    for (auto& property : split(style, ';')) {
        auto colon = std::min(property.find(':'), property.size() - 1);
        std::string name(engine::trimmed(property.substr(0, colon))), value(engine::trimmed(property.substr(colon + 1)));
        // Some programs write a colour twice: "fill:#ff0000; fill:color(display-p3 1 0 0)". librsvg ignores the second one.
        if (given.insert(name).second) checkColour(element, name, std::string(engine::trimmed(value.substr(0, value.find("!important")))));
        if (std::ranges::find(properties, name) != std::end(properties)) continue;
        for (auto known : properties)
            if (engine::editDistance(name, known) <= 2)
                throw std::runtime_error("its style has an unknown property '" + name + "'. Is it " + std::string(known) + "?");
    }
}

// Checks the properties in a <style>: .ink{stroke:#241634} .sky{fill:url(#blue)}
inline void checkRules(pugi::xml_node style) {
    std::string rules = style.text().get();
    for (std::size_t from; (from = rules.find("/*")) != rules.npos;) rules.erase(from, rules.find("*/", from) - from + 2);
    for (auto& rule : split(rules, '}')) if (auto open = rule.rfind('{'); open != rule.npos) checkStyle(style, rule.substr(open + 1));
}

// Attributes with a prefix, such as inkscape:label or data-borders, are notes for other programs, or for the game.
inline void checkAttribute(pugi::xml_node element, pugi::xml_attribute attribute) {
    std::string name = attribute.name();
    if (name.find(':') != name.npos || name.starts_with("data-") || name.starts_with("aria-") || name.starts_with("on")) return;
    if (name == "style") checkStyle(element, attribute.value());
    checkColour(element, name, attribute.value());
    std::vector<std::string_view> known(std::begin(properties), std::end(properties));
    known.insert(known.end(), std::begin(attributes), std::end(attributes));
    if (std::ranges::find(known, name) != known.end()) return;
    auto hint = name == "colour" ? ". Is it fill or stroke?" : suggestion(name, known);
    throw std::runtime_error("drawings have no setting '" + name + "'" + (hint.empty() ? ". Correct or remove it" : hint));
}

}

// Reads a drawing. Throws if it has an element or attribute that librsvg doesn't know, such as <paht> or fil="#ffd24a": it would be left
// out without a message. Elements with a prefix, such as <inkscape:grid>, are notes of drawing programs, and so is a <foreignObject> in a
// <switch>: the next element is drawn.
inline pugi::xml_document readDrawing(const std::filesystem::path& file) {
    auto drawing = read(file);
    for (auto& found : drawing.select_nodes("//*[not(contains(name(), ':') or self::foreignObject/parent::switch)]"))
        withLocation(file, found.node(), [](pugi::xml_node element) {
            needOneOf(drawings::elements, element.name(), "drawable SVG element");
            for (auto attribute : element.attributes()) drawings::checkAttribute(element, attribute);
            if (element.name() == std::string_view("style")) drawings::checkRules(element);
        });
    return drawing;
}
