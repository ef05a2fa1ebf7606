// The ways from the front end's pages to other modes, which several pages share.
#pragma once
#include "game/kernel/GameContext.h"

// What the front end asks of the news.
struct INewsFeed {
    virtual ~INewsFeed() = default;
    virtual int LayoutBlocks() const = 0;                      // of the active feed; 0 without one
    virtual int LayoutBlocksWithAllImages() const = 0;         // whose pictures are on this device
    virtual bool HaveNewNewsItems() const = 0;
};

bool CanRenderNewsUI();                        // the internet is up, and there are news with all their pictures
void OpenNews();                               // or says that there is no internet

void AskForGrownUp(Action whenPassed);         // opens the adult gate of the front end; nothing without one
void ShowParentsCorner();

void StartMainTutorial();                      // on a made-up profile: the player's own one is as before afterwards
