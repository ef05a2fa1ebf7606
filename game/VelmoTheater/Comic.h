// One of the player's own comic books: the story of an issue (one part of a series) that was played. Each saved comic book has its own
// file.
#pragma once
#include "engine/core/Guid.h"
#include "game/VelmoTheater/ComicPanelSequence.h"

struct Comic {
    Text SeriesTitle;                      // title of the story; also used in the names of the comic's folder and file
    Text IssueTitle;
    Guid SeriesID;
    int IssueNumber = 0;                   // 0 for the first issue
    Guid UniqueID;                         // empty if the comic was never saved
    Text HeroID;
    Tarnwick::MissionSystem::ComicPanelSequence Sequence;
    bool Opened = false;                   // true: the player has opened the comic book

    Text SavedAt; // the day on which the issue was played, such as "23 December 2026"; not saved, but taken from the file's date

    Text GetSeriesResourceId() const;      // returns the id that is used in the paths of the series' pictures
    DESCRIBED(Comic);
};
