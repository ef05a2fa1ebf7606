// The poses and faces that characters and things can have.
#pragma once
#include "generators/Writing.h"

struct Postures {
    std::set<std::string> poses, faces;

    explicit Postures(const std::filesystem::path& resources) : faces(filesIn(resources / "VelmoTheater/Props/Faces", ".svg")) {
        learn(poses, resources / "Figures/Poses.xml", "//pose/@name | //clip/@name");
        learn(faces, resources / "Figures/Poses.xml", "//face/@name");
    }
    // Throws if an element names a pose or face that doesn't exist, because the game ignores these. Changes can follow a name, as in
    // "Stand lean=8".
    void check(pugi::xml_node element) const {
        auto checkName = [](const std::string& text, const std::set<std::string>& known, const char* kind) {
            if (auto words = split(text, ' '); !words.empty()) needOneOf(known, words[0], kind);
        };
        for (auto* setting : {"firstPose", "pose"}) checkName(element.attribute(setting).value(), poses, "pose");
        for (auto* setting : {"firstFace", "face"}) checkName(element.attribute(setting).value(), faces, "face");
        std::string pairs = element.attribute("others").value();               // "Wave Joy, Give Happy"
        bool isPicture = element.name() == std::string_view("picture");
        if (isPicture || element.parent().name() == std::string_view("Panels"))                // hero="Shrug Sad"
            for (auto* setting : {"hero", "target"}) (pairs += ',') += element.attribute(setting).value();
        for (auto& pair : split(pairs, ',')) {
            checkName(pair, poses, "pose");
            checkName(pair.substr(std::min(pair.find(' '), pair.size())), faces, "face");
        }
    }
};
