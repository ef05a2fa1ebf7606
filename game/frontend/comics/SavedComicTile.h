// One of the player's comics on a shelf: its cover, the day on which it was saved, and a button that deletes it after a confirmation.
#pragma once
#include "game/VelmoTheater/Comic.h"
#include "game/frontend/hub/NewBanners.h"

std::string completedStories(int count);      // returns, for example, "2 completed stories."

class SavedComicTile : public Component {
public:
    void SetupComic(const Comic& comic, bool hasRemoveButton); // a comic without a HeroID is never marked as new
    void SetLabel(const std::string& words);
    const Comic& ShownComic() const { return mComic; }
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

class ComicIssueSelectNewBanner : public UINewBannerBase {     // belongs on the object of a tile; marks a comic that wasn't read yet
    bool HasNew() const override { return object().get<SavedComicTile>()->IsUnread(); }
    DESCRIBED(ComicIssueSelectNewBanner);
};
