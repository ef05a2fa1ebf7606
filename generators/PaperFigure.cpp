#include "generators/PaperFigure.h"
#include "engine/core/Handle.h"
#include "engine/screen/Distances.h"
#include "engine/screen/Pixels.h"
#include "generators/Drawing.h"
#include <cmath>
#include <librsvg/rsvg.h>

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr int fineness = 2;                    // supersampling: a pixel of the atlas is drawn as 2 x 2 pixels
constexpr int margin = 22;                     // empty space around each part of a figure, in units, for its outline and rim
constexpr float reach = 24;                    // largest distance to the edge that the alpha channel can store, in units
constexpr int atlasWidth = 1024;

// Settings of a character that allow only certain values, and these values.
const std::map<std::string, std::set<std::string>> choices{
    {"build", {"slim", "strong", "tall", "round", "small"}}, {"clothes", {"plain"}}, {"pattern", {"yoke", "side", "sash", "collar"}}};

// ---- colours

using Rgb = std::array<float, 3>;
Rgb parse(const std::string& text) {
    int value = 0;
    if (text.size() != 7 || std::sscanf(text.c_str(), "#%x", &value) != 1) throw std::runtime_error("'" + text + "' is no colour");
    return {float(value >> 16 & 255) / 255, float(value >> 8 & 255) / 255, float(value & 255) / 255};
}

// Returns the shaded tone of a colour. It is darker and slightly violet, so that it doesn't look grey.
std::string darker(const std::string& colour, float by = 0.84f) {
    auto c = parse(colour);
    const Rgb violet{0.42f, 0.28f, 0.62f};
    int parts[3];
    for (std::size_t i = 0; i < 3; ++i) parts[i] = int(std::lround(255 * by * (c[i] * 0.9f + violet[i] * 0.1f * (0.4f + c[i]))));
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", std::min(parts[0], 255), std::min(parts[1], 255), std::min(parts[2], 255));
    return text;
}

std::string styleOf(pugi::xml_node row) {
    auto colour = [&](const char* name, const std::string& otherwise = "#888888") { return text(row, name, otherwise); };
    bool isPlain = text(row, "clothes") == "plain";
    std::map<std::string, std::string> colours{{"suit", colour("suit")}, {"trim", colour("trim")}, {"acc", colour("accent")},
        {"boot", colour("boots")}, {"glove", isPlain ? colour("skin") : colour("boots")}, {"skin", colour("skin")},
        {"hair", colour("hair")}, {"cape", colour("cape", colour("accent"))}, {"mask", colour("maskColour", colour("accent"))},
        {"leg", isPlain ? colour("accent") : colour("suit")}, {"arm", colour("suit")},
        {"belt", isPlain ? darker(colour("accent"), 0.7f) : colour("accent")}};
    std::string css;
    for (auto& [name, value] : colours) css += "." + name + "{fill:" + value + "}." + name + "2{fill:" + darker(value) + "}";
    for (auto& pattern : choices.at("pattern")) if (pattern != text(row, "pattern")) css += ".p-" + pattern + "{display:none}";
    const std::string ink = "#241634", hairLine = darker(colour("hair"), 0.7f), skin = colour("skin"), trim = colour("trim"),
                      accent = colour("accent");
    struct Line { const char* parts; std::string colour; int width; };
    for (auto& [parts, ofLine, width] : std::initializer_list<Line>{{".ln", ink, 6}, {".lid", ink, 10}, {".lip", ink, 9},
             {".rimline", ink, 8}, {".nose,.sl", darker(skin, 0.68f), 7}, {".hl", hairLine, 7}, {".embs", accent, 6}, {".embl", trim, 5}})
        css += std::string(parts) + "{fill:none;stroke-linecap:round;stroke-linejoin:round;stroke:" + ofLine
            + ";stroke-width:" + std::to_string(width) + "}";
    for (auto& [parts, fill] : std::initializer_list<std::pair<const char*, std::string>>{{".brow", hairLine}, {".dark", ink},
             {".white,.white0,.lens", "#fff"}, {".freckle", darker(skin, 0.7f)}, {".emb", trim}, {".embf", accent}})
        css += std::string(parts) + "{fill:" + fill + "}";
    css += ".white{stroke:" + ink + ";stroke-width:6}.maw{fill:#7c2340;stroke:" + ink + ";stroke-width:7;stroke-linejoin:round}"
        + ".iris{fill:#5a3a22}.tongue{fill:#f5868a}.gold{fill:#ffcb3d}.blush{fill:#f0605a;opacity:.28}.shine{fill:#fff;opacity:.22}";
    return css;
}

// ---- parts of the figure

struct Part {
    std::string name;                          // the name by which poses refer to the part
    std::string file;
    int x = 0, y = 0, width = 0, height = 0;   // position and size in the atlas
    float left = 0, top = 0;                   // offset from the part's joint, in units
    Pixels picture;                            // the drawn part; `fineness` times as wide and as high as in the atlas
};

std::vector<Part> partsOf(pugi::xml_node row, const fs::path& folder) {
    auto build = text(row, "build", "slim"), hair = text(row, "hairstyle", "none"), back = text(row, "back");
    bool isPlain = text(row, "clothes") == "plain";
    std::vector<Part> parts;
    auto add = [&](const std::string& name, const std::string& file) { parts.push_back({.name = name, .file = file, .picture = {}}); };
    for (auto name :
        {"head", "neck", "thigh", "foot", "hand-fist", "hand-open", "hand-point", "eye", "pupil", "eye-shut", "eye-glad", "eye-dizzy",
            "brow", "nose", "mouth-smile", "mouth-joy", "mouth-flat", "mouth-sad", "mouth-oh", "mouth-grit", "mouth-fear", "mouth-hm"})
        add(name, name);
    add("chest", "chest-" + (build == "tall" || build == "small" ? std::string("slim") : build));
    add("hips", isPlain ? "hips-plain" : "hips");
    add("shin", isPlain ? "shin-trousers" : "shin");
    add("upperarm", isPlain ? "upperarm-sleeve" : "upperarm");
    add("forearm", isPlain ? "forearm-bare" : "forearm");
    if (hair != "none") {
        add("hair", "hair-" + hair);
        add("hair-rear", fs::exists(folder / ("hair-" + hair + "-rear.svg")) ? "hair-" + hair + "-rear" : "hair-rear");
        if (fs::exists(folder / ("hair-" + hair + "-back.svg"))) add("hair-back", "hair-" + hair + "-back");
    }
    for (std::string kind : {"mask", "emblem"}) if (auto name = text(row, kind.c_str()); !name.empty()) add(kind, kind + "-" + name);
    if (!back.empty()) add(back.starts_with("cape") ? "cape" : back.starts_with("tail") ? "tail" : "back", back);
    int number = 0;
    for (auto& extra : split(text(row, "extras"), ' ')) add("extra" + std::to_string(number++), "extra-" + extra);
    return parts;
}

void draw(Part& part, const fs::path& folder, const std::string& css) {
    auto file = (folder / (part.file + ".svg")).string();
    if (!fs::exists(file)) throw std::runtime_error("there is no drawing " + file + suggestion(part.file, filesIn(folder, ".svg")));
    readDrawing(file);                         // reports misspelt elements
    GError* error = nullptr;
    Handle<RsvgHandle, g_object_unref> svg(rsvg_handle_new_from_file(file.c_str(), &error));
    if (!svg) throw std::runtime_error(file + ": " + error->message);
    if (!rsvg_handle_set_stylesheet(svg.get(), reinterpret_cast<const guint8*>(css.data()), css.size(), &error))
        throw std::runtime_error(error->message);
    gboolean hasBox = false;
    RsvgRectangle box{};
    rsvg_handle_get_intrinsic_dimensions(svg.get(), nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
    if (!hasBox) throw std::runtime_error(file + " has no viewBox");

    part.width = int(std::ceil(box.width)) + 2 * margin;
    part.height = int(std::ceil(box.height)) + 2 * margin;
    part.left = float(box.x) - margin;
    part.top = float(box.y) - margin;
    part.picture = drawings::draw(file, svg.get(), part.width * fineness, part.height * fineness,
        {margin * fineness, margin * fineness, box.width * fineness, box.height * fineness});
}

// Cuts off the empty space around a part of the figure, except for its margin.
void trim(Part& part) {
    auto& p = part.picture;
    int left = p.width, top = p.height, right = -1, bottom = -1;
    for (int y = 0; y < p.height; ++y) for (int x = 0; x < p.width; ++x) {
        if (p.bytes[(std::size_t(y) * std::size_t(p.width) + std::size_t(x)) * 4 + 3] < 128) continue;
        left = std::min(left, x); right = std::max(right, x);
        top = std::min(top, y); bottom = std::max(bottom, y);
    }
    if (right < 0) throw std::runtime_error(part.file + " is empty");
    int x0 = std::max(left / fineness - margin, 0), y0 = std::max(top / fineness - margin, 0);
    int x1 = std::min(right / fineness + margin + 1, part.width), y1 = std::min(bottom / fineness + margin + 1, part.height);
    Pixels cut{(x1 - x0) * fineness, (y1 - y0) * fineness, {}};
    for (int y = 0; y < cut.height; ++y) {
        auto* row = &p.bytes[(std::size_t(y + y0 * fineness) * std::size_t(p.width) + std::size_t(x0 * fineness)) * 4];
        cut.bytes.insert(cut.bytes.end(), row, row + std::size_t(cut.width) * 4);
    }
    part.left += float(x0);
    part.top += float(y0);
    part.width = x1 - x0;
    part.height = y1 - y0;
    p = std::move(cut);
}

// Spreads the part's colours outwards, one ring of pixels at a time. Otherwise its edge would have a dark fringe.
void grow(Pixels& p) {
    std::vector<int> edge;
    auto alpha = [&](int i) -> std::uint8_t& { return p.bytes[std::size_t(i) * 4 + 3]; };
    for (int i = 0, n = p.width * p.height; i < n; ++i) {
        if (alpha(i) < 128) { alpha(i) = 0; continue; }
        for (std::size_t c = 0; c < 3; ++c)
            p.bytes[std::size_t(i) * 4 + c] = std::uint8_t(std::min(255, p.bytes[std::size_t(i) * 4 + c] * 255 / alpha(i)));
        alpha(i) = 255;
        edge.push_back(i);
    }
    while (!edge.empty()) {
        std::vector<int> next;
        for (int i : edge) for (int step : {-1, 1, -p.width, p.width}) {
            int j = i + step;
            if (j < 0 || j >= p.width * p.height || alpha(j) || (std::abs(step) == 1 && j / p.width != i / p.width)) continue;
            std::copy_n(&p.bytes[std::size_t(i) * 4], 4, &p.bytes[std::size_t(j) * 4]);
            next.push_back(j);
        }
        edge = std::move(next);
    }
}

void pack(std::vector<Part>& parts, int& height) {
    std::vector<Part*> order;
    for (auto& p : parts) order.push_back(&p);
    std::stable_sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->height > b->height; });
    int x = 0, y = 0, row = 0;
    for (auto* p : order) {
        if (x + p->width > atlasWidth) { x = 0; y += row; row = 0; }
        p->x = x;
        p->y = y;
        x += p->width;
        row = std::max(row, p->height);
    }
    height = y + row;
}

// Copies a part into the atlas. The order of cairo's bytes is blue, green, red.
void copy(const Part& part, Pixels& atlas) {
    auto colours = part.picture;
    std::vector<std::uint8_t> covered(colours.bytes.size() / 4);
    for (std::size_t i = 0; i < covered.size(); ++i) covered[i] = colours.bytes[i * 4 + 3];
    auto distance = distances(colours.width, colours.height, covered);
    grow(colours);
    for (int y = 0; y < part.height; ++y) for (int x = 0; x < part.width; ++x) {
        float sum[4] = {};
        for (int j = 0; j < fineness; ++j) for (int i = 0; i < fineness; ++i) {
            auto at = std::size_t((y * fineness + j) * colours.width + x * fineness + i);
            for (std::size_t c = 0; c < 3; ++c) sum[c] += colours.bytes[at * 4 + 2 - c];
            sum[3] -= distance[at];
        }
        auto* to = &atlas.bytes[(std::size_t(part.y + y) * std::size_t(atlas.width) + std::size_t(part.x + x)) * 4];
        constexpr float count = fineness * fineness;
        for (std::size_t c = 0; c < 3; ++c) to[c] = std::uint8_t(sum[c] / count + 0.5f);
        to[3] = std::uint8_t(std::clamp(128 + sum[3] / count / fineness / reach * 127, 0.f, 255.f));
    }
}

}

std::string paperFigure(pugi::xml_node person, const fs::path& folder) {
    for (auto& [setting, known] : choices)
        if (auto chosen = text(person, setting.c_str()); !chosen.empty()) needOneOf(known, chosen, setting);
    auto css = styleOf(person);
    auto parts = partsOf(person, folder);
    for (auto& part : parts) {
        draw(part, folder, css);
        trim(part);
    }
    Pixels atlas{atlasWidth, 0, {}};
    pack(parts, atlas.height);
    atlas.bytes.resize(std::size_t(atlas.width) * std::size_t(atlas.height) * 4);
    for (auto& part : parts) copy(part, atlas);

    std::ostringstream figure;
    figure << "figure " << text(person, "build", "slim") << " " << (text(person, "clothes") == "plain") << " " << parts.size() << "\n";
    for (auto& p : parts)
        figure << p.name << " " << p.x << " " << p.y << " " << p.width << " " << p.height << " " << p.left << " " << p.top << "\n";
    auto picture = bake({float(atlas.width), float(atlas.height)}, {}, atlas);
    figure.write(reinterpret_cast<const char*>(picture.data()), std::streamsize(picture.size()));
    return figure.str();
}
