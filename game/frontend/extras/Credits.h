// Who made the game: lines that rise through the scene "09_Credits", one after the other. What they say stands in Data/Credits/Lines.xml.
#pragma once
#include "game/Game.h"

namespace engine { class CanvasGroup; }
class CreditsRoll;

ENUM(CreditType, Title, SingleColumn, TwoColumns, Image, EmptySpace)

struct Credit {
    CreditType Type = CreditType::SingleColumn;
    Text Data, Data2;                          // a picture's is its path
    DESCRIBED(Credit);
};
struct CreditsList { List<Credit> Lines; DESCRIBED(CreditsList); };

// Comes into sight once all of it is there, and fades shortly before its way is over.
class CreditLineInstance : public Component {
public:
    void Go(Ref<CreditsRoll> roll, const Credit& credit);

private:
    void Step(float seconds) override;
    float Seen() const;                        // 0 to 1

    Ref<CanvasGroup> Fade_;
    Ref<CreditsRoll> mRoll;
    float mRisen = 0;
    bool nextLine = false;                     // was asked for
    DESCRIBED(CreditLineInstance);
};

class CreditsRoll : public Component {
public:
    float Speed = 110, FadeTime = 1;           // units a second; seconds
    void SpawnNext();
    float Height() const;
    void LineHasGone();

private:
    void Started() override;
    Array<Ref<Object>> Templates;              // by type
    Event<> OnEnd;
    std::shared_ptr<const CreditsList> mList;
    std::size_t mNext = 0;
    int mAlive = 0;
    DESCRIBED(CreditsRoll);
};

class CreditsHandler : public Component {      // to all the music of the game
public:
    static void Open();
    void OnClickBack();

private:
    void Started() override;
    void Destroyed() override;
    DESCRIBED(CreditsHandler);
};

class ParentsCornerCredits : public Component {                // on their button
public:
    void OnClick();
    DESCRIBED(ParentsCornerCredits);
};
