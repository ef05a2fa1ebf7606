// "Good night!" The windows of a dark house light up one after the other, each with its own tone. Then the player taps them in the same
// order. After a mistake the whole sequence is shown again.
#pragma once
#include "game/minigames/skill/MinigamesBase.h"

namespace engine { class Label; }
class CircleSpriteTap;

class Intellect : public MinigameWithLevels<MinigamesSettingsIntellect> {
public:
    Ref<CircleSpriteTap> Next() const;         // the window to tap next; null while the sequence is shown, and after the game

private:
    std::string Instruction() const override { return "Repeat the sequence! Who wakes up first?"; }
    void InitializeMinigame() override;
    Routine ShowSequence();
    void Light(std::size_t window, const char* state);
    void OnClickCircle(Ref<CircleSpriteTap>);
    void Miss();
    void SetWatching(bool isWatching);         // true: the player watches the sequence; false: the player repeats it

    Ref<Object> CircleSpriteTapTemplate_, Sign_;
    Ref<Label> WatchText_;
    Ref<Object> WatchPicture_, RepeatPicture_;
    List<std::string> Neighbours_;             // a figure for each window, because players remember faces more easily than windows
    std::vector<Ref<CircleSpriteTap>> mCircles;
    std::vector<std::size_t> mSequence;        // the sequence to repeat, as indices in mCircles
    std::size_t mNext = 0;                     // index in mSequence of the window to tap next
    bool mIsWatching = true;
    DESCRIBED(Intellect);
};
