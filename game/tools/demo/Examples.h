// Small examples for developers who write their first component, and components for the scenes of developer tools. The developer panels
// (F1) show them with their settings.
#pragma once
#include "engine/core/Log.h"
#include "engine/screen/Material.h"
#include "engine/space/Solid.h"
#include "game/MissionsEngine/PlayerProfile.h"
#include "game/audio/VelmoAudioBase.h"

// A note about an object, to be read in the developer panels (F1).
class Comment : public Component {
    std::string Message;
    DESCRIBED(Comment);
};

// An empty component. Copy it to begin your own.
class Script : public Component {
    DESCRIBED(Script);
};

// Contains a copy of the player's saved progress, which developers can see in the inspector (F1).
class EditorSaveData : public Component {
public:
    SaveData data;
    DESCRIBED(EditorSaveData);
};

// An example of virtual functions: a call through a reference to the base class runs the function of the object's own class.
struct IA {
    virtual ~IA() = default;
    virtual void PrintA() = 0;
};
struct BaseA : IA { void PrintA() override { logInfo("From base class"); } };
struct MyChildClass : BaseA { void PrintA() override { logInfo("From child class"); } };

class TestScript : public Component {
    void Started() override;
    DESCRIBED(TestScript);
};

// Copies the shape of every second solid, and the material of every second image that has a material. Logs their names.
class Example : public Component {
    void Created() override;
    bool GenerateInstances = true;
    std::vector<Mesh> mMeshes;
    std::vector<Material> mMaterials;
    DESCRIBED(Example);
};

// Example of a game's own sounds: two sounds with names, and music. This game has QuenorSpecificAudio instead.
class ExampleSpecificAudio : public VelmoAudioBase {
public:
    void StartMusicPlaylist();                 // plays the music from the start of its playlist
    void PlayOnBoardingAudio(GameSFX::OnBoarding key, Action onComplete = {});

private:
    void Started() override;
    Ref<Sound> GenericButtonPress_, OB_Start_;
    List<Ref<Sound>> MenuMusic_, MusicPlaylist_, AudioWithVariation_;
    Ref<Sound> mPreviousOnboardingClip;
    DESCRIBED(ExampleSpecificAudio);
};
