// What begins and ends each game of skill, before the curtain of the paper theatre. A touch hurries it on.
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Label; class Puppet; }

// Hides how one scene becomes the next.
class Curtain : public VelmoSingleton<Curtain> {
public:
    void Close() { Draw(1); }
    void Open() { Draw(0); }
    bool IsShut() const { return mShut >= 1; }
    bool IsOpen() const { return mShut <= 0; }

private:
    void Created() override;
    void Draw(float to);
    void Hang(float shut);

    Ref<Object> Left_, Right_;
    float Seconds_ = 0.45f;
    float mShut = 0;
    DESCRIBED(Curtain);
};

class MinigameBanner : public Component {
protected:
    void Disabled() override { if (Root_) Root_->setActive(false); }
    void Show(const char* pose, const char* face);             // the hero whose game it is, in front of their colour
    static bool WasTouched();
    static void Stamp(Ref<Object>, float fromSize, float seconds);

    Ref<Object> Root_;
    Ref<Puppet> Hero_;
    List<Ref<Object>> Dots_;                   // take the hero's colour
};

// "Ready, set, go!": the first tip is what the game wants.
class ReadySetGo : public MinigameBanner {
public:
    void SetInstruction(const std::string& instruction);       // in capitals
    void PlayIntro();
    static inline Event<> OnAnimationFinish;   // the curtain is still shut

private:
    Routine Play();

    List<std::string> Tips_;
    Ref<Object> HeaderUpRoot_, HeaderDownRoot_;
    DESCRIBED(ReadySetGo);
};

class Outro : public MinigameBanner {
public:
    void PlayOutro(bool isSuccess, bool hasCoin = false);         // that the player has won
    static inline Event<> OnAnimationFinish;   // the curtain is shut again

private:
    Routine Play(bool isSuccess, bool hasCoin);

    Ref<Object> Header_, Joy_, Coin_;          // the last two: what only winners see
    Ref<Label> Result_;
    DESCRIBED(Outro);
};
