// Sounds that the developers have stored with an id, and the collection of all these sounds.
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

// A sound that is stored as a resource in the folder "Data".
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

// The collection of all stored sounds, by type and id.
class AudioDataHandler {
public:
    explicit AudioDataHandler(World&) {}
    static AudioDataHandler& Get();            // returns the instance of the current World
    static std::vector<std::shared_ptr<const AudioSFXData>> LoadAllObjects();  // reads all sounds in the folder "Data"
    void LoadObjects();                        // reads all sounds in the folder "Data"; throws if two of them have the same id
    std::shared_ptr<const IAudioClip> GetObjectByID(AudioType type, const std::string& id) const;      // throws if there is no such sound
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
