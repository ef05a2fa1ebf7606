// Put a banner on a button or a tile. It shows a mark if the button or the tile leads to something that the player hasn't seen yet.
//
//   <MyComicsNewBanner BannerTransform="Corner"/>
//
// The mark is a new child of the object BannerTransform. Each time a banner becomes active, it calls HasNew(). If something changes while
// the banner is active, call ShowBannerIfNew().
#pragma once
#include "game/Game.h"

class UINewBannerBase : public Component {
public:
    virtual bool HasNew() const = 0;
    void ShowBannerIfNew() { ShowBanner(HasNew()); }
    void ShowBanner(bool show);
    void HideBanner() { ShowBanner(false); }

protected:
    void Enabled() override { ShowBannerIfNew(); }

private:
    Ref<Object> BannerTransform;
    Ref<Object> mBanner;                       // the mark; created when it is first needed
    DESCRIBED(UINewBannerBase);
};

class StartStoryNewBanner : public UINewBannerBase {           // shown if a story or a walk is available and was never started
    bool HasNew() const override;
    DESCRIBED(StartStoryNewBanner);
};

class MyNewsNewBanner : public UINewBannerBase {               // shown if there are news that the player hasn't looked at
    bool HasNew() const override;
    DESCRIBED(MyNewsNewBanner);
};

class MyComicsNewBanner : public UINewBannerBase {             // shown if at least one of the player's own comics is unread
    bool HasNew() const override;
    DESCRIBED(MyComicsNewBanner);
};

// Shown if the player has won a word, but hasn't used it yet, and hasn't looked at it in the list of words either.
class MyWordsNewBanner : public UINewBannerBase {
    bool HasNew() const override;
    DESCRIBED(MyWordsNewBanner);
};
