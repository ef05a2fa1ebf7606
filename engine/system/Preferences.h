// Small settings of the device, kept between runs under a name. What changed is written a second after the last change, at once when
// save() is called, and when the game ends. A failure is logged, and the next save tries again.
#pragma once
#include "engine/core/Map.h"
#include "engine/system/KeptFile.h"
#include <memory>
#include <set>
#include <string>

namespace engine {

class World;

class Preferences {
public:
    explicit Preferences(World&);              // those of the data folder
    ~Preferences();

    bool has(const std::string& name) const { return mValues.contains(name); }
    int number(const std::string& name, int otherwise = 0) const;
    float real(const std::string& name, float otherwise = 0) const;
    std::string text(const std::string& name, const std::string& otherwise = {}) const;
    void set(const std::string& name, int value) { set(name, std::to_string(value)); }
    void set(const std::string& name, float value);
    void set(const std::string& name, const std::string& value);
    void remove(const std::string& name);
    void save();

private:
    void takeStored();
    void saveAfterAWhile(float seconds);

    std::shared_ptr<bool> mIsAlive = std::make_shared<bool>(true);
    float mSinceChange = 0;
    KeptFile mFile;
    Map<std::string, std::string> mValues;
    std::set<std::string> mTouched;                            // set or removed in this run
    bool mIsChanged = false;
};

Preferences& preferences();                    // of the running game

}
