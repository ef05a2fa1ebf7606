// Volumes and low-pass filters for groups of sounds, by name:
//
//   MusicVolume, SFXVolume        dB; 0: as recorded, -80: silent
//   MusicLowPass, NAS_LowPass     cutoff frequency in Hz, only for music; 22000: no filter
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
    float value(const std::string& name) const;            // throws if the name is unknown
    void set(const std::string& name, float value);
    float volume(SoundGroup) const;                        // factor: 0 is silent, 1 as recorded; can be above 1
    float lowPass(SoundGroup) const;                       // cutoff frequency in Hz

private:
    std::map<std::string, float> mValues{{"MusicVolume", 0.f}, {"SFXVolume", 0.f}, {"MusicLowPass", 22000.f}, {"NAS_LowPass", 22000.f}};
};

Mixer& mixer();                                // the current world's instance

}
