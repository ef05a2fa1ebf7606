// Runs a program of the build, for tests of the generators.
#pragma once
#include <cstdio>
#include <string>

// Runs a command, and returns everything that it prints, also its errors.
inline std::string outputOf(const std::string& command) {
    auto* program = popen((command + " 2>&1").c_str(), "r");
    std::string output;
    for (int letter; (letter = std::fgetc(program)) != EOF;) output += char(letter);
    pclose(program);
    return output;
}
