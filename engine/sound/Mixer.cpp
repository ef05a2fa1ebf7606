#include "engine/sound/Mixer.h"
#include "engine/core/World.h"
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

Mixer& mixer() { return World::current().part<Mixer>(); }

float Mixer::value(const std::string& name) const {
    auto found = mValues.find(name);
    if (found == mValues.end()) throw std::out_of_range("the mixer has no " + name);
    return found->second;
}

void Mixer::set(const std::string& name, float value) {
    this->value(name);
    mValues[name] = value;
}

float Mixer::volume(SoundGroup group) const {
    float decibels = value(group == SoundGroup::Effects ? "SFXVolume" : "MusicVolume");
    return decibels <= -80 ? 0 : std::pow(10.f, decibels / 20);
}

float Mixer::lowPass(SoundGroup group) const {
    if (group == SoundGroup::Effects) return 22000;
    return group == SoundGroup::Music ? value("MusicLowPass") : std::min(value("MusicLowPass"), value("NAS_LowPass"));
}

}
