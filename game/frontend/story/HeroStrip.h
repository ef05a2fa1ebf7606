// The row of heroes below the stories. While the player chooses a hero, the row is tall. After the choice, it shrinks, to make room for the
// stories.
#pragma once
#include "engine/screen/Ease.h"
#include "game/Game.h"
#include <string>
#include <vector>

class FrontEndCharacterSelectButton_PAC;
class FrontEndIssueSelectCharacterScrollViewHandler;
class FrontEndIssueSelectScreen;

ENUM(ScrollViewStatus, Zoomed, Zooming, Minimizing, Minimized)

// A hero in the row. Their picture grows and shrinks with the row. Without a hero id, this is a placeholder for a hero who will come later.
class FrontEndIssueSelectCharacterScrollViewItem : public Component {
public:
    void Initialize(Ref<FrontEndIssueSelectCharacterScrollViewHandler> strip, const std::string& heroId);
    const std::string& UniqueHeroId() const { return mHeroId; }
    void ShowSelected(bool isSelected);

private:
    void OnUserSelectItem();
    void Step(float) override;

    Ref<FrontEndCharacterSelectButton_PAC> Portrait_;
    Ref<Object> Unfinished_;                   // mark that is shown if the hero has an unfinished story
    float HeightToWidthRatio = 1;
    std::string mHeroId;
    Ref<FrontEndIssueSelectCharacterScrollViewHandler> mCharactorScrollViewItemHandler;
    DESCRIBED(FrontEndIssueSelectCharacterScrollViewItem);
};

class FrontEndIssueSelectCharacterScrollViewHandler : public Component {
public:
    void ResetPanel(bool zoomed);              // loads all heroes, and selects none
    void OnSelectHero(const std::string& heroId);
    void UnSlectAnySelectedHeros();
    Ref<Object> Portrait(const std::string& heroId) const;     // the hero's button; null if the row has no button for this hero
    void MinimisePanel();
    void MaximisePanel();
    const std::string& SelectedHero() const { return mSelectedHero; }
    ScrollViewStatus CurrentStatus() const { return mCurrentStatus; }
    float Height() const;

private:
    void LoadAllCharactors();
    void AddItem(Ref<Object> design, const std::string& heroId);
    void OnTweenValue(float top);
    void MoveTop(float to, ScrollViewStatus newStatus);

    Ref<Object> CharacterRoot_, CharacterScrollableTemplate_, CharacterCommingSoonTemplate_;
    // Distance between the top of the screen and the top of the row: while the row is tall, and after it has shrunk.
    float MaximizedOffsetMaxY = 0, MinimizedOffsetMaxY = 0;
    float MinimizeLength = 0.3f;
    Ease TweenEaseType = Ease::OutCubic;
    std::string mSelectedHero;
    ScrollViewStatus mCurrentStatus{};
    std::vector<Ref<FrontEndIssueSelectCharacterScrollViewItem>> mScrollViewItems;
    DESCRIBED(FrontEndIssueSelectCharacterScrollViewHandler);
};
