// What the graphics chip does with pictures and letters, in GLSL.
#pragma once
#include <string>

namespace engine {

// What a shader is made for; the rest costs nothing, which counts where the processor draws.
struct PictureNeeds {
    bool cuts = false;                         // pixels fainter than `least` are left out, as outlines and shadows need it; then
                                               // chips can't tell beforehand which ones are hidden
    bool hasLetters = false;
    bool hasSnow = false;                      // on all that is green
    bool isPlain = false;                      // only a colour, without a picture
};

const std::string& pictureVertexShader();
std::string pictureFragmentShader(const PictureNeeds&, const std::string& effect = {});        // with the text of an effect, or plainly

}
