#include "game/audio/AudioData.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"

DESCRIBE(AudioSFXData, MEMBER(Id_), MEMBER(Volume_), MEMBER(AudioClip_))

AudioDataHandler& AudioDataHandler::Get() { return World::current().part<AudioDataHandler>(); }

std::vector<std::shared_ptr<const AudioSFXData>> AudioDataHandler::LoadAllObjects() {
    std::vector<std::shared_ptr<const AudioSFXData>> all;
    for (auto& path : resourcesIn("Data", ".xml")) if (auto data = sharedRecord<AudioSFXData>(path)) all.push_back(data);
    return all;
}

void AudioDataHandler::LoadObjects() {
    auto type = AudioType::Ambient;
    Map<std::string, std::shared_ptr<const IAudioClip>> found;
    for (auto& data : LoadAllObjects()) {
        if (found.contains(data->Id())) throw std::runtime_error("two sounds of Data/ are called " + data->Id());
        found[data->Id()] = data;
        type = data->GetAudioType();
    }
    mObjects[type] = std::move(found);
}

std::shared_ptr<const IAudioClip> AudioDataHandler::GetObjectByID(AudioType type, const std::string& id) const {
    auto* ofType = mObjects.find(type);
    auto* data = ofType ? ofType->find(id) : nullptr;
    if (!data) throw std::out_of_range("there is no sound data " + id);
    return *data;
}

bool AudioDataHandler::DoesObjectExist(AudioType type, const std::string& id) const {
    auto* ofType = mObjects.find(type);
    return ofType && ofType->contains(id);
}

std::vector<std::string> AudioDataHandler::GetObjectIds(AudioType type) const {
    std::vector<std::string> ids;
    if (auto* ofType = mObjects.find(type)) for (auto& [id, data] : *ofType) ids.push_back(id);
    return ids;
}
