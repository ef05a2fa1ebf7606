// The credits of the game. Their lines move upwards through the scene "09_Credits", one after the other. The texts are in
// Data/Credits/Lines.xml.
#pragma once
#include "game/Game.h"

namespace engine { class CanvasGroup; }
class CreditsRoll;

ENUM(CreditType, Title, SingleColumn, TwoColumns, Image, EmptySpace)

struct Credit {
    CreditType Type = CreditType::SingleColumn;
    Text Data, Data2;                          // the line's texts, one for each column; if Type is Image, Data is the path of the image
    DESCRIBED(Credit);
};
struct CreditsList { List<Credit> Lines; DESCRIBED(CreditsList); };

// A line of the credits. It fades in when all of it is on the screen, and fades out shortly before it reaches the top.
class CreditLineInstance : public Component {
public:
    void Go(Ref<CreditsRoll> roll, const Credit& credit);

private:
    void Step(float seconds) override;
    float Opacity() const;                     // from 0 (invisible) to 1

    Ref<CanvasGroup> Fade_;
    Ref<CreditsRoll> mRoll;
    float mDistance = 0;
    bool nextLine = false;                     // true: SpawnNext() was called for the next line
    DESCRIBED(CreditLineInstance);
};

class CreditsRoll : public Component {
public:
    float Speed = 110, FadeTime = 1;           // Speed is in units a second, FadeTime in seconds
    void SpawnNext();
    float Height() const;
    void LineHasGone();

private:
    void Started() override;
    Array<Ref<Object>> Templates;              // templates of the lines; the index is the CreditType
    Event<> OnEnd;
    std::shared_ptr<const CreditsList> mList;
    std::size_t mNext = 0;
    int mVisibleLines = 0;
    DESCRIBED(CreditsRoll);
};

class CreditsHandler : public Component {      // belongs in the credits' scene; while this scene is open, plays pieces of the game's music
public:
    static void Open();
    void OnClickBack();

private:
    void Started() override;
    void Destroyed() override;
    DESCRIBED(CreditsHandler);
};

class ParentsCornerCredits : public Component {                // belongs on the button that opens the credits
public:
    void OnClick();
    DESCRIBED(ParentsCornerCredits);
};
