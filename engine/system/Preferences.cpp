#include "engine/system/Preferences.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/RecordXml.h"
#include "engine/core/World.h"
#include <charconv>

namespace engine {

Preferences& preferences() { return World::current().part<Preferences>(); }

Preferences::Preferences(World& world) : mFile(world.host.dataFile("Preferences.xml")) {
    if (mFile.path().empty()) return;
    takeStored();
    world.at(Phase::Destruction, [this, &world, isAlive = std::weak_ptr(mIsAlive)](float) {
        if (!isAlive.expired()) saveAfterAWhile(world.host.clock.realFrameSeconds());
    });
}

Preferences::~Preferences() { save(); }

// A slider changes its setting in each frame.
void Preferences::saveAfterAWhile(float seconds) {
    constexpr float pause = 1;
    if (!mIsChanged) return;
    mSinceChange += seconds;
    if (mSinceChange >= pause) save();
}

// What was set or removed meanwhile holds, and nothing else: another game may have written here, or the folder came late.
void Preferences::takeStored() {
    mFile.read([this](std::string& text) {
        auto stored = fromXml<Map<std::string, std::string>>(std::move(text));
        for (auto& name : mTouched) {
            if (auto* value = mValues.find(name)) stored[name] = *value;
            else stored.erase(name);
        }
        mValues = std::move(stored);
    });
}

template<class N> static N read(const std::string* value, N otherwise) {
    if (value) std::from_chars(value->data(), value->data() + value->size(), otherwise);
    return otherwise;
}
int Preferences::number(const std::string& name, int otherwise) const { return read(mValues.find(name), otherwise); }
float Preferences::real(const std::string& name, float otherwise) const { return read(mValues.find(name), otherwise); }

std::string Preferences::text(const std::string& name, const std::string& otherwise) const {
    auto* value = mValues.find(name);
    return value ? *value : otherwise;
}

void Preferences::set(const std::string& name, const std::string& value) {
    if (has(name) && mValues[name] == value) return;
    mValues[name] = value;
    mTouched.insert(name);
    mIsChanged = true;
    mSinceChange = 0;
}

void Preferences::set(const std::string& name, float value) {
    char text[32];
    set(name, std::string(text, std::to_chars(text, text + sizeof text, value).ptr));
}

void Preferences::remove(const std::string& name) {
    if (!mValues.erase(name)) return;
    mTouched.insert(name);
    mIsChanged = true;
}

void Preferences::save() {
    mSinceChange = 0;                          // a full disk is tried again after the same pause
    if (!mIsChanged || mFile.path().empty()) return;
    if (!mFile.isOurs()) takeStored();
    mIsChanged = !guarded("preferences", [this] { mFile.write(toXml(mValues)); });
}

}
