// The names of rigs, which are the templates of characters in comics. For example, Tovira's rig is "tovira_Theatre_Rig", and its path is
// "VelmoTheater/Characters/tovira_Theatre_Rig".
#pragma once
#include <string>

inline constexpr auto rigSuffix = "_Theatre_Rig";
inline std::string rigOf(const std::string& id) { return id + rigSuffix; }
inline std::string rigPath(const std::string& id) { return "VelmoTheater/Characters/" + rigOf(id); }
inline std::string characterOfRig(const std::string& rig) { return rig.substr(0, rig.find(rigSuffix)); }
