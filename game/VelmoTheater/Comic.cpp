#include "game/VelmoTheater/Comic.h"
#include "engine/core/Describe.h"
#include "game/kernel/StringExtensions.h"

DESCRIBE(Comic, MEMBER(SeriesTitle), MEMBER(IssueTitle), MEMBER(SeriesID), MEMBER(IssueNumber), MEMBER(UniqueID), MEMBER(HeroID),
    MEMBER(Sequence), MEMBER(Opened))

Text Comic::GetSeriesResourceId() const { return StringExtensions::ToResourceName(SeriesTitle); }
