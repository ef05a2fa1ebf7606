// One of the player's comics on a shelf: its cover, who played, and a button that throws it away, once that was confirmed.
#pragma once
#include "game/VelmoTheater/Comic.h"
#include "game/frontend/hub/NewBanners.h"

std::string completedStories(int count);      // "2 completed stories."

class SavedComicTile : public Component {
public:
    void SetupComic(const Comic& comic, bool hasRemoveButton); // an empty hero: no more than a cover with a label
    void SetLabel(const std::string& words);
    bool IsUnread() const { return !mComic.Opened && !mComic.HeroID.empty(); }

    ActionOf<const Comic&> OnClick;
    Action OnRemoved;

    void OnClickCover() { OnClick(mComic); }
    void OnClickRemove();

private:
    void Remove();
    Comic mComic;
    DESCRIBED(SavedComicTile);
};

class ComicIssueSelectNewBanner : public UINewBannerBase {     // beside it: nobody has read it yet
    bool HasNew() const override { return object().get<SavedComicTile>()->IsUnread(); }
    DESCRIBED(ComicIssueSelectNewBanner);
};
