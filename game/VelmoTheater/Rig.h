// Who plays in comics has a template, their rig: "VelmoTheater/Characters/tovira_Theatre_Rig" is Tovira's.
#pragma once
#include <string>

inline constexpr auto rigSuffix = "_Theatre_Rig";
inline std::string rigOf(const std::string& id) { return id + rigSuffix; }
inline std::string rigPath(const std::string& id) { return "VelmoTheater/Characters/" + rigOf(id); }
inline std::string whoseRig(const std::string& rig) { return rig.substr(0, rig.find(rigSuffix)); }
