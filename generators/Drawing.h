// Reads the SVG drawings that people write.
#pragma once
#include "generators/Writing.h"

// Throws if the drawing has a misspelt element, such as <paht>. librsvg would leave it out without a message. Elements with a prefix, such
// as <inkscape:grid>, are notes of drawing programs.
inline pugi::xml_document readDrawing(const std::filesystem::path& file) {
    static constexpr std::string_view known[] = {"svg", "g", "defs", "use", "symbol", "path", "rect", "circle", "ellipse", "line",
        "polyline", "polygon", "text", "tspan", "image", "style", "linearGradient", "radialGradient", "stop", "pattern", "clipPath", "mask",
        "filter", "feBlend", "feColorMatrix", "feComposite", "feFlood", "feGaussianBlur", "feMerge", "feMergeNode", "feMorphology",
        "feOffset", "feTurbulence", "title", "desc", "metadata"};
    auto drawing = read(file);
    for (auto& found : drawing.select_nodes("//*[not(contains(name(), ':'))]"))
        withLocation(file, found.node(), [](pugi::xml_node element) { needOneOf(known, element.name(), "SVG element"); });
    return drawing;
}
