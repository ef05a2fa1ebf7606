// Shows the player's comic as a book: a cover, as many pages as the story needs, and a last page with the hero, the date and some small
// pictures. The comic can also be watched again in the theater. Until the player turns a page, the page's corner lifts from time to time,
// to show how to turn the page.
//
// Pictures are created when their pages are near the open one, and released when they are far away, because a long story has a hundred
// pictures.
#pragma once
#include "game/VelmoTheater/Comic.h"
#include "game/kernel/VelmoSingleton.h"

class PageTurnBook;

class QuenorComicViewerManager : public VelmoSingleton<QuenorComicViewerManager> {
public:
    void InitialiseComicViewer(const Comic& comic);            // prepares the book for this comic; if the comic is saved, marks it as read
    void LaunchComic();                        // plays the comic in the theater; does nothing if it is already playing
    void ExitComicViewer();                    // closes the book and goes to the front end (the menus)
    Ref<PageTurnBook> Book() const { return Book_; }

private:
    void Started() override;
    void OnPageTurned() { mPageTurned = true; }
    void SetupPages();
    Routine SetupPanelPages();                 // creates the pictures on the pages; runs as long as the book is open
    Routine CreatePicture(std::size_t picture);
    void SetupInfoPage();
    Routine ShowHowToTurn();
    Routine PlayLikeAFilm();                   // while the comic plays in the theater, goes on after a few seconds without a tap
    void OnComicOver();

    struct Picture {
        Tarnwick::MissionSystem::ComicPanel panel;
        Ref<Object> slot;
        int page;                              // page number in the book
        float resolution;                      // in pixels per screen unit; 0: there is no picture
    };

    Ref<Object> CoverPage_, InfoPage_, PanelPage_;             // PanelPage_: first page of the story, which is copied for its other pages
    // Extra page between the cover and the story, if the story has an even number of pages: the last page is then on the right.
    Ref<Object> EndPaper_;
    Ref<Object> PanelRoot_;                    // parent of the panels while pictures of them are made
    Ref<Object> Canvas_;                       // contains the whole book
    Ref<PageTurnBook> Book_;
    // Start and end of the movement of the page's corner that shows how to turn the page, relative to the book's centre.
    Vector2 TurnExampleStartPoint_{520, -380}, TurnExampleEndPoint_{330, -300};
    Comic mComic;
    std::vector<Picture> mPictures;
    bool mPageTurned = false, mIsPlaying = false;
    float mTurnTime = 0.5f;
    DESCRIBED(QuenorComicViewerManager);
};
