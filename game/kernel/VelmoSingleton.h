// The base of every manager: a component of which there is one, reached from anywhere.
//
//   class LoadingScreen : public VelmoSingleton<LoadingScreen> { ... };
//   if (auto cover = LoadingScreen::Get()) cover->Hide();
//
// Get only looks; it answers none until the manager's scene has loaded, and again once the manager is gone. The newest
// manager of a kind takes the place of an older one, which ends. A manager with a Created or Destroyed of its own calls
// VelmoSingleton::Created() or VelmoSingleton::Destroyed() first.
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
