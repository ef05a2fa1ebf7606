// Sounds that designers file under an id, and where they are kept.
#pragma once
#include "engine/sound/Clip.h"
#include "game/Game.h"

ENUM(AudioType, Music, SFX, Ambient)

struct IAudioClip {
    virtual ~IAudioClip() = default;
    virtual std::string Id() const = 0;
    virtual std::shared_ptr<const Clip> AudioClip() const = 0;
    virtual float Volume() const = 0;
    virtual AudioType GetAudioType() const = 0;
};

// A resource in the folder "Data".
struct AudioSFXData : IAudioClip {
    std::string Id_;
    float Volume_ = 1;
    std::shared_ptr<const Clip> AudioClip_;
    std::string Id() const override { return Id_; }
    std::shared_ptr<const Clip> AudioClip() const override { return AudioClip_; }
    float Volume() const override { return Volume_; }
    AudioType GetAudioType() const override { return AudioType::SFX; }
    DESCRIBED(AudioSFXData);
};

// All of them, by kind and id.
class AudioDataHandler {
public:
    explicit AudioDataHandler(World&) {}
    static AudioDataHandler& Get();            // the running game's
    static std::vector<std::shared_ptr<const AudioSFXData>> LoadAllObjects();  // what stands in the folder
    void LoadObjects();                        // files them; two of one id throw
    std::shared_ptr<const IAudioClip> GetObjectByID(AudioType type, const std::string& id) const;      // throws when there is none
    bool DoesObjectExist(AudioType type, const std::string& id) const;
    std::vector<std::string> GetObjectIds(AudioType type) const;
    template<class T> std::vector<std::shared_ptr<const T>> GetObjectList(AudioType type) {
        std::vector<std::shared_ptr<const T>> all;
        for (auto& [id, data] : mObjects[type]) if (auto found = std::dynamic_pointer_cast<const T>(data)) all.push_back(found);
        return all;
    }

private:
    Map<AudioType, Map<std::string, std::shared_ptr<const IAudioClip>>> mObjects;
};
