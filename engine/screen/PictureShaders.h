// What the graphics chip does with pictures and letters, in GLSL.
#pragma once
#include <string>

namespace engine {

const std::string& pictureVertexShader();
// With the text of an effect, or plainly.
std::string pictureFragmentShader(const std::string& effect);

}
