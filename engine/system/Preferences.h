// Named settings of this device, which are kept between runs. They are saved a second after the last change, when save() is called, and
// when the game ends. If saving fails, the error is logged, and the next save tries again.
#pragma once
#include "engine/core/Map.h"
#include "engine/system/KeptFile.h"
#include <memory>
#include <string>

namespace engine {

class World;

class Preferences {
public:
    explicit Preferences(World&);              // reads the settings that are stored in the data folder
    ~Preferences();

    bool has(const std::string& name) const { return mValues.contains(name); }
    int number(const std::string& name, int fallback = 0) const;
    float real(const std::string& name, float fallback = 0) const;
    std::string text(const std::string& name, const std::string& fallback = {}) const;
    void set(const std::string& name, int value) { set(name, std::to_string(value)); }
    void set(const std::string& name, float value);
    void set(const std::string& name, const std::string& value);
    void remove(const std::string& name);
    void save();

private:
    void saveAfterAWhile(float seconds);

    std::shared_ptr<bool> mIsAlive = std::make_shared<bool>(true);
    float mSecondsToSave = 0;                                  // time until changes are saved; 0 or less: nothing waits to be saved
    KeptFile mFile;
    Map<std::string, std::string> mValues;
    bool mIsChanged = false;
};

Preferences& preferences();                    // the current world's instance

}
