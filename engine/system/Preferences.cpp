#include "engine/system/Preferences.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Lookup.h"
#include "engine/core/RecordXml.h"
#include "engine/core/World.h"
#include <charconv>

namespace engine {

Preferences& preferences() { return World::current().part<Preferences>(); }

Preferences::Preferences(World& world) : mFile(world.host.dataFile("Preferences.xml")) {
    if (mFile.path().empty()) return;
    mFile.read([this](std::string& text) { mValues = fromXml<Map<std::string, std::string>>(std::move(text)); });
    world.at(Phase::Destruction, [this, &world, isAlive = std::weak_ptr(mIsAlive)](float) {
        if (!isAlive.expired()) saveAfterAWhile(world.host.clock.realFrameSeconds());
    });
}

Preferences::~Preferences() { save(); }

// Saves the settings when none has changed for a second. Otherwise, a slider that is being dragged would save them in each frame.
void Preferences::saveAfterAWhile(float seconds) {
    if (mSecondsToSave > 0 && (mSecondsToSave -= seconds) <= 0) save();
}

template<class N> static N read(const std::string* value, N fallback) {
    if (value) std::from_chars(value->data(), value->data() + value->size(), fallback);
    return fallback;
}
int Preferences::number(const std::string& name, int fallback) const { return read(mValues.find(name), fallback); }
float Preferences::real(const std::string& name, float fallback) const { return read(mValues.find(name), fallback); }

std::string Preferences::text(const std::string& name, const std::string& fallback) const {
    return valueOr(mValues, name, fallback);
}

void Preferences::set(const std::string& name, const std::string& value) {
    if (has(name) && mValues[name] == value) return;
    mValues[name] = value;
    mIsChanged = true;
    mSecondsToSave = 1;
}

void Preferences::set(const std::string& name, float value) {
    char text[32];
    set(name, std::string(text, std::to_chars(text, text + sizeof text, value).ptr));
}

void Preferences::remove(const std::string& name) {
    if (!mValues.erase(name)) return;
    mIsChanged = true;
    mSecondsToSave = 1;
}

void Preferences::save() {
    if (!mIsChanged || mFile.path().empty()) return;
    mIsChanged = !guarded("preferences", [this] { mFile.write(toXml(mValues)); });
}

}
