// Mark a button, or a tile, behind which there is something that the player hasn't seen yet.
//
//   <MyComicsNewBanner BannerTransform="Corner"/>
//
// The mark itself hangs at BannerTransform. It holds nothing: each banner asks whoever knows, whenever it comes into sight, and when
// somebody calls ShowBannerIfNew after a change.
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
    Ref<Object> mBanner;                       // made when it is first needed
    DESCRIBED(UINewBannerBase);
};

class StartStoryNewBanner : public UINewBannerBase {           // a story that was never begun
    bool HasNew() const override;
    DESCRIBED(StartStoryNewBanner);
};

class MyNewsNewBanner : public UINewBannerBase {               // news that nobody has looked at
    bool HasNew() const override;
    DESCRIBED(MyNewsNewBanner);
};

class MyComicsNewBanner : public UINewBannerBase {             // a comic of the player's own that was never read
    bool HasNew() const override;
    DESCRIBED(MyComicsNewBanner);
};

class MyWordsNewBanner : public UINewBannerBase {              // a word that was won, and neither used nor looked at since
    bool HasNew() const override;
    DESCRIBED(MyWordsNewBanner);
};
