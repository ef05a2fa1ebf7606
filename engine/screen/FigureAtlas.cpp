#include "engine/screen/FigureAtlas.h"
#include "engine/core/Log.h"
#include "engine/resources/Loaded.h"
#include "engine/resources/Resources.h"
#include "engine/screen/BakedFile.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Pixels.h"
#include "engine/screen/PuppetPaint.h"
#include <fstream>
#include <sstream>

namespace engine {

FigureAtlas::FigureAtlas() = default;
FigureAtlas::~FigureAtlas() { forgetPicturesOf(*this); }

std::shared_ptr<const FigureAtlas> FigureAtlas::load(std::string_view id) {
    if (id.empty()) return nullptr;
    auto path = "Figures/" + std::string(id);
    return loadedOnce<FigureAtlas>(path, [&] {
        std::shared_ptr<const FigureAtlas> atlas;
        std::string file = findResource(path, ".figure"), header(16 * 1024, '\0');        // `header` is long enough for the list of parts
        if (file.empty()) logError("there is no figure " + std::string(id));
        else guarded(file, [&] {
            std::ifstream(file, std::ios::binary).read(header.data(), std::streamsize(header.size()));
            auto figure = read(header);
            figure->mPicture = std::make_unique<CachedPicture>(
                "the figure " + path, [file, offset = figure->mPictureOffset](int halvings) { return readBaked(file, offset, halvings); },
                false);
            atlas = std::move(figure);
        });
        return atlas;
    });
}

std::shared_ptr<FigureAtlas> FigureAtlas::read(std::string_view file) {
    auto atlas = std::make_shared<FigureAtlas>();
    std::istringstream in{std::string(file)};
    std::string word;
    int count = 0;
    in >> word >> atlas->build >> atlas->hasPlainClothes >> count;
    if (!in || word != "figure" || count < 1 || count > 200) throw std::runtime_error("isn't a figure");
    for (int i = 0; i < count; ++i) {
        Part p{};
        in >> word >> p.x >> p.y >> p.width >> p.height >> p.left >> p.top;
        atlas->mParts[word] = p;
    }
    in.get();
    if (!in) throw std::runtime_error("ends too early");
    atlas->mPictureOffset = std::size_t(in.tellg());
    auto picture = BakedDrawing::read(bytesOf(file).subspan(atlas->mPictureOffset));
    atlas->mSize = {float(picture.width), float(picture.height)};
    return atlas;
}

const FigureAtlas::Part* FigureAtlas::find(std::string_view name) const {
    auto found = mParts.find(name);
    return found == mParts.end() ? nullptr : &found->second;
}

const gpu::Texture& FigureAtlas::texture(float screenPixels) const { return *mPicture->at(screenPixels).texture; }
bool FigureAtlas::isReady() const { return mPicture->isReady(); }
bool FigureAtlas::isSharp(float screenPixels) const { return mPicture->isSharp(screenPixels); }

}
