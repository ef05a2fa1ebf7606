// The curtain that closes before and after the skill games, and the banners at the start and at the end of a game. Only the balloon game
// (TwoTapQuickTimeEvent) has neither.
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Label; class Puppet; }

// Covers the screen while a skill game appears or disappears behind it.
class Curtain : public VelmoSingleton<Curtain> {
public:
    void Close() { SlideTo(1); }
    void Open() { SlideTo(0); }
    bool IsShut() const { return mShut >= 1; }
    bool IsOpen() const { return mShut <= 0; }

private:
    void Created() override;
    void SlideTo(float to);
    void SetShut(float shut);

    Ref<Object> Left_, Right_;
    float Seconds_ = 0.45f;
    float mShut = 0;
    DESCRIBED(Curtain);
};

class MinigameBanner : public Component {
protected:
    void Disabled() override { if (Root_) Root_->setActive(false); }
    void Show(const char* pose, const char* face);             // shows the banner with the current hero, and Dots_ in the hero's colour
    static void ScaleIn(Ref<Object>, float fromSize, float seconds);

    Ref<Object> Root_;
    Ref<Puppet> Hero_;
    List<Ref<Object>> Dots_;                   // images that are tinted in the hero's colour
};

// The banner before a game, which shows the texts in Tips_ one after the other: first the game's instruction, then "Go!".
class ReadySetGo : public MinigameBanner {
public:
    void SetInstruction(const std::string& instruction);       // the banner shows this text in capitals
    void PlayIntro();
    void Stop();                               // hides the banner, without calling OnAnimationFinish
    static inline Event<> OnAnimationFinish;   // called at the end of the intro, while the curtain is still closed

private:
    Routine Play();

    List<std::string> Tips_;
    Ref<Object> HeaderUpRoot_, HeaderDownRoot_;
    DESCRIBED(ReadySetGo);
};

class Outro : public MinigameBanner {
public:
    void PlayOutro(bool isSuccess);
    static inline Event<> OnAnimationFinish;   // called at the end of the outro, when the curtain is closed again

private:
    Routine Play(bool isSuccess);

    Ref<Object> Header_, Joy_;                 // Joy_ is shown only after a win
    Ref<Label> Result_;
    DESCRIBED(Outro);
};
