// A comic book of the player's own: the whole story of an issue that was played. One file each.
#pragma once
#include "engine/core/Guid.h"
#include "game/VelmoTheater/ComicPanelSequence.h"

struct Comic {
    Text SeriesTitle;                      // also names the folder and the file
    Text IssueTitle;
    Guid SeriesID;
    int IssueNumber = 0;                   // from 0
    Guid UniqueID;                         // none: it was never saved
    Text HeroID;
    Tarnwick::MissionSystem::ComicPanelSequence Sequence;
    bool Opened = false;                   // the player has read it

    Text SavedAt;                          // "23 December", when it was played; not in the file, whose date it is

    Text GetSeriesResourceId() const;      // names the series' pictures
    DESCRIBED(Comic);
};
