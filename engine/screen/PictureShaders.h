// The GLSL shaders that draw pictures and letters.
#pragma once
#include <string>
#include <vector>

namespace engine {

namespace gpu { struct VertexAttribute; }

// Features of a shader. Those that aren't needed are left out, because they take time in software rendering.
struct PictureNeeds {
    // Leaves out pixels with an alpha below `minAlpha`, which is needed for the outlines of shapes and for shadows. While this is on,
    // graphics chips can't skip hidden pixels in advance.
    bool testsAlpha = false;
    bool hasLetters = false;
    bool hasSnow = false;                      // draws snow on green areas
    bool isPlain = false;                      // draws plain colours, without a texture
};

const std::string& pictureVertexShader();
const std::vector<gpu::VertexAttribute>& pictureVertexAttributes();
std::string pictureFragmentShader(const PictureNeeds&, const std::string& effect = {});        // `effect`: GLSL code of an effect

}
