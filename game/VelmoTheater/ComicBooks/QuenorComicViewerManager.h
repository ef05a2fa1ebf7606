// The player's comic as a book to leaf through: a cover, its first pictures, and a page of odds and ends. The whole comic can be
// watched again in the theater. As long as nobody has turned a page, the book lifts its corner now and then.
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
    Routine SetupPanelPage(Comic comic);
    void SetupInfoPage();
    Routine ShowHowToTurn();
    void OnComicOver();

    Ref<Object> CoverPage_, InfoPage_, PanelPage_;             // of the book
    Ref<Object> PanelRoot_;                    // where panels stand while they are photographed
    Ref<Object> Canvas_;                       // all of this
    Ref<PageTurnBook> Book_;
    Vector2 TurnExampleStartPoint_{520, -380}, TurnExampleEndPoint_{330, -300};        // of the page's corner, from the middle of the book
    Comic mComic;
    bool mPageTurned = false, mIsPlaying = false;
    float mTurnTime = 0.5f;
    DESCRIBED(QuenorComicViewerManager);
};
