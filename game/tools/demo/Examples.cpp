#include "game/tools/demo/Examples.h"
#include "engine/core/Describe.h"
#include "engine/core/ReadOnly.h"
#include "engine/core/World.h"
#include "engine/screen/Image.h"
#include "game/audio/AudioController.h"

DESCRIBE(Comment, ReadOnlyAttribute(MEMBER(Message)))
DESCRIBE(Script)
DESCRIBE(EditorSaveData, ShowOnlyAttribute(MEMBER(data)))
DESCRIBE(TestScript)
DESCRIBE(Example, MEMBER(GenerateInstances))
DESCRIBE(ExampleSpecificAudio, BASE(VelmoAudioBase), REQUIRED(GenericButtonPress_), REQUIRED(OB_Start_), MEMBER(MenuMusic_),
    MEMBER(MusicPlaylist_), MEMBER(AudioWithVariation_), OPERATION(StartMusicPlaylist), OPERATION_WITH(PlayFX, EnumName),
    OPERATION_WITH(InterruptWithSFX, EnumName), OPERATION_WITH(PlayOnBoardingAudio, GameSFX::OnBoarding))

void TestScript::Started() {
    MyChildClass first, second;
    static_cast<IA&>(first).PrintA();
    second.PrintA();
}

void Example::Created() {
    if (!GenerateInstances) return;
    std::string meshes, materials;
    int number = 0;
    for (auto& solid : world().findAll<Solid>()) {
        if (number++ % 2) continue;
        mMeshes.push_back(solid->mesh());
        meshes += solid->object().name + " ";
    }
    number = 0;
    for (auto& image : world().findAll<Image>()) {
        if (!image->material || number++ % 2) continue;
        mMaterials.push_back(*image->material);
        materials += image->material->name + " ";
    }
    logInfo("Instantiated " + std::to_string(mMeshes.size()) + " meshes. " + meshes);
    logInfo("Instantiated " + std::to_string(mMaterials.size()) + " materials. " + materials);
}

void ExampleSpecificAudio::Started() {
    mAudioSources[GameSFX::SFX::BUTTON_CLICK] = GenericButtonPress_;
    mOnBoardingSources[GameSFX::OnBoarding::START] = OB_Start_;
}

void ExampleSpecificAudio::StartMusicPlaylist() {
    auto audio = mAudioController();
    audio->FadeOutCurrentMusicSource();
    audio->ForceQuitPlaylist();
    audio->StartMusicPlaylist({MusicPlaylist_.begin(), MusicPlaylist_.end()});
}

void ExampleSpecificAudio::PlayOnBoardingAudio(GameSFX::OnBoarding key, Action onComplete) {
    auto* source = mOnBoardingSources.find(key);
    if (!source) return logWarning("there is no voice for " + std::string(nameOf(key)));
    if (mPreviousOnboardingClip) mPreviousOnboardingClip->stop();
    (*source)->play();
    mAudioController()->WaitForOnComplete(*source, onComplete);
    mPreviousOnboardingClip = *source;
}
