// "Good night!" In a dark house the windows light up, one after the other, each with a tone of its own. Then the player puts the lights on
// in the same order. After a mistake all of them are shown again.
#pragma once
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesSettings.h"

namespace engine { class Label; }
class CircleSpriteTap;

class Intellect : public MinigamesBase {
public:
    void SetUp(const MinigamesSettingsBase&, int action) override;
    Ref<CircleSpriteTap> Next() const;         // the window whose turn it is; none while one looks on

private:
    void InitializeMinigame() override;
    Routine ShowSequence();
    void Light(std::size_t window, const char* how);
    void OnClickCircle(Ref<CircleSpriteTap>);
    void Miss();
    void Watch(bool isWatching);

    Ref<Object> CircleSpriteTapTemplate_, Sign_;
    Ref<Label> WatchText_;
    List<std::string> Neighbours_;             // one for each window: a face is easier to keep in mind
    IntellectData mData;
    std::vector<Ref<CircleSpriteTap>> mCircles;
    std::vector<std::size_t> mSequence;        // numbers of windows
    std::size_t mNext = 0;                     // in the sequence
    bool mIsWatching = true;
    DESCRIBED(Intellect);
};
