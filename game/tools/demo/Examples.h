// Small examples for who begins something of their own, and what scenes of makers carry along. F1 shows all of it.
#pragma once
#include "engine/core/Log.h"
#include "engine/screen/Material.h"
#include "engine/space/Solid.h"
#include "game/MissionsEngine/PlayerProfile.h"
#include "game/audio/VelmoAudioBase.h"

// A note for who looks at this object.
class Comment : public Component {
    std::string Message;
    DESCRIBED(Comment);
};

// Does nothing yet: a copy of it is where a component of your own begins.
class Script : public Component {
    DESCRIBED(Script);
};

// A player's save as a piece of a scene, to read in it.
class EditorSaveData : public Component {
public:
    SaveData data;
    DESCRIBED(EditorSaveData);
};

// Says who answers a call: the class itself, also to who knows only what it is derived from.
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

// Copies for itself the shape of every second solid, and every second material. The log names them.
class Example : public Component {
    void Created() override;
    bool GenerateInstances = true;
    std::vector<Body> mMeshes;
    std::vector<Material> mMaterials;
    DESCRIBED(Example);
};

// The named sounds of a game that has only two, and its music. QuenorSpecificAudio is that of ours.
class ExampleSpecificAudio : public VelmoAudioBase {
public:
    void StartMusicPlaylist();                 // from its beginning
    void PlayOnBoardingAudio(GameSFX::OnBoarding key, Action onComplete = {});

private:
    void Started() override;
    Ref<Sound> GenericButtonPress_, OB_Start_;
    List<Ref<Sound>> MenuMusic_, MusicPlaylist_, AudioWithVariation_;
    Ref<Sound> mPreviousOnboardingClip;
    DESCRIBED(ExampleSpecificAudio);
};
