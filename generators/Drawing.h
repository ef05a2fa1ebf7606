// Reads the SVG drawings that people write.
#pragma once
#include "generators/Writing.h"

// Throws if the drawing has an element that librsvg doesn't know, such as <paht>. It would be left out without a message. Elements with a
// prefix, such as <inkscape:grid>, are notes of drawing programs, and so is a <foreignObject> in a <switch>: the next element is drawn.
inline pugi::xml_document readDrawing(const std::filesystem::path& file) {
    static constexpr std::string_view known[] = {"svg", "g", "defs", "use", "symbol", "switch", "a", "path", "rect", "circle", "ellipse",
        "line", "polyline", "polygon", "marker", "text", "tspan", "image", "style", "linearGradient", "radialGradient", "stop", "pattern",
        "clipPath", "mask", "title", "desc", "metadata", "filter", "feBlend", "feColorMatrix", "feComponentTransfer", "feFuncR", "feFuncG",
        "feFuncB", "feFuncA", "feComposite", "feConvolveMatrix", "feDiffuseLighting", "feDisplacementMap", "feDistantLight", "feFlood",
        "feGaussianBlur", "feImage", "feMerge", "feMergeNode", "feMorphology", "feOffset", "fePointLight", "feSpecularLighting",
        "feSpotLight", "feTile", "feTurbulence"};
    auto drawing = read(file);
    for (auto& found : drawing.select_nodes("//*[not(contains(name(), ':') or self::foreignObject/parent::switch)]"))
        withLocation(file, found.node(), [](pugi::xml_node element) { needOneOf(known, element.name(), "drawable SVG element"); });
    return drawing;
}
