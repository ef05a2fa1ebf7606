// The row of heroes below the stories. It is high while the player chooses one, and makes room for the stories afterwards.
#pragma once
#include "engine/screen/Ease.h"
#include "game/Game.h"
#include <string>
#include <vector>

class FrontEndCharacterSelectButton_PAC;
class FrontEndIssueSelectCharacterScrollViewHandler;
class FrontEndIssueSelectScreen;

ENUM(ScrollViewStatus, Zoomed, Zooming, Minimizing, Minimized)

// As high as the row, whatever its height is just then. One without a hero stands for somebody who is still to come.
class FrontEndIssueSelectCharacterScrollViewItem : public Component {
public:
    void Initialize(Ref<FrontEndIssueSelectCharacterScrollViewHandler> strip, const std::string& heroId);
    const std::string& UniqueHeroId() const { return mHeroId; }
    void ShowSelected(bool isSelected);

private:
    void OnUserSelectItem();
    void Step(float) override;

    Ref<FrontEndCharacterSelectButton_PAC> Portrait_;
    Ref<Object> Unfinished_;                   // is seen when a story of theirs waits
    float HeightToWidthRatio = 1;
    std::string mHeroId;
    Ref<FrontEndIssueSelectCharacterScrollViewHandler> mCharactorScrollViewItemHandler;
    DESCRIBED(FrontEndIssueSelectCharacterScrollViewItem);
};

class FrontEndIssueSelectCharacterScrollViewHandler : public Component {
public:
    void ResetPanel(bool zoomed);              // with everybody, and nobody chosen
    void OnSelectHero(const std::string& heroId);
    void UnSlectAnySelectedHeros();
    Ref<Object> Portrait(const std::string& heroId) const;     // to be touched; or none
    void MinimisePanel();
    void MaximisePanel();
    const std::string& SelectedHero() const { return mSelectedHero; }
    ScrollViewStatus CurrentStatus() const { return mCurrentStatus; }
    float Height() const;

private:
    void LoadAllCharactors();
    void AddItem(Ref<Object> design, const std::string& heroId);
    void OnTweenValue(float top);
    void MoveTop(float to, ScrollViewStatus then);

    Ref<Object> CharacterRoot_, CharacterScrollableTemplate_, CharacterCommingSoonTemplate_;
    float MaximizedOffsetMaxY = 0, MinimizedOffsetMaxY = 0;    // how far its top is below the screen's
    float MinimizeLength = 0.3f;
    Ease TweenEaseType = Ease::OutCubic;
    std::string mSelectedHero;
    ScrollViewStatus mCurrentStatus{};
    std::vector<Ref<FrontEndIssueSelectCharacterScrollViewItem>> mScrollViewItems;
    DESCRIBED(FrontEndIssueSelectCharacterScrollViewHandler);
};
