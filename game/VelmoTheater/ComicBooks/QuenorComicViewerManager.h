// The player's comic as a book to leaf through: a cover, as many pages as the story needs, and one that tells who wrote it, with some odds
// and ends. The whole comic can be watched again in the theater. As long as nobody has turned a page, the book lifts its corner now and
// then.
//
// Pictures are taken when their pages come near, and let go when they are far: a long story has a hundred.
#pragma once
#include "game/VelmoTheater/Comic.h"
#include "game/kernel/VelmoSingleton.h"

class PageTurnBook;

class QuenorComicViewerManager : public VelmoSingleton<QuenorComicViewerManager> {
public:
    void InitialiseComicViewer(const Comic& comic);            // and marks a saved one as read
    void LaunchComic();                        // once at a time
    void ExitComicViewer();                    // to the front end
    Ref<PageTurnBook> Book() const { return Book_; }

private:
    void Started() override;
    void OnPageTurned() { mPageTurned = true; }
    void SetupPages();
    Routine SetupPanelPages();                 // prints the pictures, as long as the book is open
    Routine Print(std::size_t picture);
    void SetupInfoPage();
    Routine ShowHowToTurn();
    void OnComicOver();

    struct Picture {
        Tarnwick::MissionSystem::ComicPanel panel;
        Ref<Object> place;
        int page;                              // of the book
        float fineness;                        // that it is printed with, in pixels of the screen's units; 0: it isn't
    };

    Ref<Object> CoverPage_, InfoPage_, PanelPage_;             // of the book; the last one is copied for each page of the story
    Ref<Object> EndPaper_;                     // between the cover and the story, where that has an even number of pages
    Ref<Object> PanelRoot_;                    // where panels stand while they are photographed
    Ref<Object> Canvas_;                       // all of this
    Ref<PageTurnBook> Book_;
    Vector2 TurnExampleStartPoint_{520, -380}, TurnExampleEndPoint_{330, -300};        // of the page's corner, from the middle of the book
    Comic mComic;
    std::vector<Picture> mPictures;
    bool mPageTurned = false, mIsPlaying = false;
    float mTurnTime = 0.5f;
    DESCRIBED(QuenorComicViewerManager);
};
