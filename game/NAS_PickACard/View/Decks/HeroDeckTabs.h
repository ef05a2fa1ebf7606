// The tabs beside pages of cards, and the letters that lead to the cards that begin with them.
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"

namespace Tarnwick::NASPickACard::View {

class HeroDeckTab : public Component {
public:
    Event<HesoDecksScreenTab> OnUserClickAction;
    HesoDecksScreenTab GetTabType() const { return TabType_; }
    void OnClickButton() { OnUserClickAction(TabType_); }
    void CheckNewLabelState();                 // whether its page has cards that the player hasn't looked at
    void ChangeNewLabelParent(Ref<Object> parent);

private:
    Ref<Object> NewLabel;
    bool IsDictionary = false;                 // of all cards, not only the hero's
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
    Ref<Object> NewLabelsRoot;                 // in front of the page that is open, which covers its tab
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
    Ref<Object> KeyParent_;                    // 26 keys, in this order
    DESCRIBED(HeroDeckDictionaryKey);
};

}
