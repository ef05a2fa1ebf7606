// The types of story events, how they are played, and what follows them.
#pragma once
#include "engine/core/Type.h"

ENUM(MissionEventType, General, Themed, AlterEgo, StoryBeat, SubStory, Onboarding)
ENUM(EventVariation, NAS, Theater) // NAS: the player builds sentences; Theater: the event is a comic
ENUM(EventExitResult, Success, Fail, QuitEarly)
ENUM(EventEndState, Repeat, Close, Remove, Respawn, RespawnOnFail, RespawnOnSuccess, RespawnAnotherEvent)
ENUM(EventInterludeType, None, RunAway)

// The places where events can be on the maps of the city.
ENUM(EventLocation, None, AlterEgo, Story, Universal01, Universal02, Universal03, Universal04, Universal05,
    Street = 10, Alley, Park, Sportsground, OutsideBuilding, Dockside, UnderTrain, FoodCourt, Crossroads, BuildingSite, Rooftops,
    CrashSite = 25, Aerial = 38, Skyline, External01, External02, External03, External04, External05,
    Lab = 50, Warehouse, Alley_Narrow = 60, Alley_Open, Street_Wide, Street_Narrow,
    OnBoarding01 = 71, OnBoarding02, OnBoarding03, Internal01 = 91, Internal02, Internal03, Internal04, Internal05, Test = 100)
