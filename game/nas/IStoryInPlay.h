// What others ask of the story that is being played. Outside of one there is none: manager<IStoryInPlay>().
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/MissionsEngine/Series.h"
#include "game/nas/EventData.h"

struct IStoryInPlay {
    virtual ~IStoryInPlay() = default;
    virtual std::shared_ptr<const Series> ActiveSeries() const = 0;
    virtual int ActiveIssueNumber() const = 0;                 // from 0
    virtual std::string ActiveHeroId() const = 0;
    virtual std::string MacGuffinId() const = 0;               // the object that the story is after
    virtual bool IsSandboxModeOn() const = 0;                  // the player only walks about: nothing is recorded
    virtual Map<std::string, bool> ThingsOfPlace() const { return {}; }        // what the act has taken away (false), or brought
    virtual bool IsPlayingEvent() const = 0;
    virtual std::shared_ptr<const Tarnwick::NAS::EventData> ActiveEvent() const = 0;
    // What it changes in the story is saved. Its mode goes on until CompleteActiveEvent, which then only leads on.
    virtual void CountActiveEvent(EventExitResult /*result*/, int /*storyPoints*/) {}
    virtual void CompleteActiveEvent(EventExitResult result, int storyPoints) = 0;

    // Of events that are played in a mode of their own: the mode is left, what followed from the event can happen now.
    virtual void OnExitCurrentEvent() {}

    // Things that stay the same through a chain of events, by the name that its comics have for them.
    virtual std::string PersistentObject(const std::string& /*persistentId*/) const { return ""; }         // empty: not chosen yet
    virtual void RecordPersistentObject(const std::string& /*persistentId*/, const std::string& /*uniqueObjectId*/) {}

    int SkillGames = 0;                        // so many were played in rooms since one was won: each is easier than the one before
    bool ComicGeneratedForCurrentIssue = false;                // each issue makes one comic at most; starting one clears it
};
