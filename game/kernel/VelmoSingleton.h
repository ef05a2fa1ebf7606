// Base class of the managers. A manager is a component that exists only once, and that any code can call:
//
//   class LoadingScreen : public VelmoSingleton<LoadingScreen> { ... };
//   if (auto cover = LoadingScreen::Get()) cover->Hide();
//
// Managers are created by the scenes that contain them. Get() returns null while there is no such scene. The managers of the scene
// 05_GlobalManagers always exist while the game runs, so don't ask about them:
//
//   LearningManager::Get()->SaveData();
//
// Only ask about them in code that also runs without this scene: in the makers' tools, in the rules of the card game (tests run them
// without any scene), in components of the scenes that are loaded before it (03_Audio and 12_UI), and in Disabled() and Destroyed(), which
// also run when the game ends.
//
// If a second instance is created, the first one is destroyed. If a manager overrides Created or Destroyed, the function must also call
// VelmoSingleton::Created() or VelmoSingleton::Destroyed().
#pragma once
#include "game/Game.h"

template<class T> class VelmoSingleton : public Component {
public:
    static Ref<T> Get() { return sInstance; }

protected:
    void Created() override {
        if (sInstance) sInstance->destroyNow();
        sInstance = static_cast<T*>(this);
    }
    void Destroyed() override { if (sInstance == static_cast<T*>(this)) sInstance = nullptr; }

private:
    static inline Ref<T> sInstance;
};
