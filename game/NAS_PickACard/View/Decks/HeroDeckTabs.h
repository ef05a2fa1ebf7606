// The tabs beside the pages of cards, and the letter buttons. A letter button scrolls to the first card that begins with this letter.
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"

namespace Tarnwick::NASPickACard::View {

class HeroDeckTab : public Component {
public:
    Event<HesoDecksScreenTab> OnUserClickAction;
    HesoDecksScreenTab GetTabType() const { return TabType_; }
    void OnClickButton() { OnUserClickAction(TabType_); }
    void CheckNewLabelState();                 // shows NewLabel if the tab's page has new cards; finishers never count as new
    void ChangeNewLabelParent(Ref<Object> parent);

private:
    Ref<Object> NewLabel;
    bool IsDictionary = false;                 // true: NewLabel is also shown for new adverbs that aren't in the hero's deck
    HesoDecksScreenTab TabType_{};
    DESCRIBED(HeroDeckTab);
};

class HeroDeckTabHandler : public Component {
public:
    void SetUp(ActionOf<HesoDecksScreenTab> action);
    void CleanUp() { for (auto& tab : AvailableTabs) tab->OnUserClickAction.clear(); }
    void ForceCheckNewLabelState(HesoDecksScreenTab selectedTab);

private:
    List<Ref<HeroDeckTab>> AvailableTabs;
    Ref<Object> NewLabelsRoot;                 // parent of the labels; in front of the open page, so that the page doesn't cover them
    DESCRIBED(HeroDeckTabHandler);
};

class HeroDeckDictionaryKeyItem : public Component {
public:
    ActionOf<std::string> ActionOnClickButton;
    void SetKeyItem(const std::string& key);
    void OnClickButton();

private:
    Ref<Label> Key_;
    DESCRIBED(HeroDeckDictionaryKeyItem);
};

class HeroDeckDictionaryKey : public Component {
public:
    void SpawnDictionary(ActionOf<std::string> snapTo, const std::vector<Ref<VARORACard>>& cardsOnScreen);

private:
    static constexpr std::string_view LetterAlphaBectical = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    Ref<Object> KeyParent_;                    // parent of the 26 letter buttons, which are in alphabetical order
    DESCRIBED(HeroDeckDictionaryKey);
};

}
