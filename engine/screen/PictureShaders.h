// What the graphics chip does with pictures and letters, in GLSL.
#pragma once
#include <string>
#include <vector>

namespace engine {

namespace gpu { struct Part; }

// What a shader is made for; the rest costs nothing, which counts where the processor draws.
struct PictureNeeds {
    bool cuts = false;                         // pixels fainter than `least` are left out, as outlines and shadows need it; then
                                               // chips can't tell beforehand which ones are hidden
    bool hasLetters = false;
    bool hasSnow = false;                      // on all that is green
    bool isPlain = false;                      // only a colour, without a picture
};

const std::string& pictureVertexShader();
const std::vector<gpu::Part>& pictureVertexParts();
std::string pictureFragmentShader(const PictureNeeds&, const std::string& effect = {});        // with the text of an effect, or plainly

}
