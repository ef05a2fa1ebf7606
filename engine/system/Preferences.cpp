#include "engine/system/Preferences.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/RecordXml.h"
#include "engine/core/World.h"
#include <charconv>

namespace engine {

Preferences& preferences() { return World::current().part<Preferences>(); }

Preferences::Preferences(World& world) : mFile(world.host.dataFile("Preferences.xml")) {
    if (!mFile.path().empty()) takeStored();
}

Preferences::~Preferences() { save(); }

// What was set meanwhile holds.
void Preferences::takeStored() {
    mFile.read([this](std::string& text) {
        auto stored = fromXml<Map<std::string, std::string>>(std::move(text));
        for (auto& [name, value] : mValues) stored[name] = value;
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
    mIsChanged = true;
}

void Preferences::set(const std::string& name, float value) {
    char text[32];
    set(name, std::string(text, std::to_chars(text, text + sizeof text, value).ptr));
}

void Preferences::remove(const std::string& name) { mIsChanged |= mValues.erase(name); }

void Preferences::save() {
    if (!mIsChanged || mFile.path().empty()) return;
    if (!mFile.isOurs()) takeStored();
    mIsChanged = !guarded("preferences", [this] { mFile.write(toXml(mValues)); });
}

}
