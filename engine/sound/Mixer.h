// The levels and filters that all sounds go through, by name:
//
//   MusicVolume, SFXVolume        dB; 0 is as it was recorded, -80 silence
//   MusicLowPass, NAS_LowPass     Hz above which music is dampened; 22000 is open
#pragma once
#include "engine/core/Type.h"
#include <map>
#include <string>

namespace engine {

class World;

ENUM(SoundGroup, Effects, Music, Layers)       // Layers: music that also goes through NAS_LowPass

class Mixer {
public:
    explicit Mixer(World&) {}
    float value(const std::string& name) const;            // throws for a name that it doesn't have
    void set(const std::string& name, float value);
    float volume(SoundGroup) const;                        // 0 to 1 and beyond
    float lowPass(SoundGroup) const;                       // Hz

private:
    std::map<std::string, float> mValues{{"MusicVolume", 0.f}, {"SFXVolume", 0.f}, {"MusicLowPass", 22000.f}, {"NAS_LowPass", 22000.f}};
};

Mixer& mixer();                                // of the running world

}
