// Looks up data for the map, its heroes and its progress bar.
#pragma once
#include "game/NAS_PickACard/Model/Runs.h"

enum class QuenorHeroID : int;

struct FrontEndMapDataManager {
    static bool IsHeroUnlocked(QuenorHeroID hero);             // true if the player has this hero
    static bool CheckHeroIsLocked(QuenorHeroID heroID) { return IsHeroUnlocked(heroID); }  // older, misleading name of IsHeroUnlocked()
    static Ref<Object> GetHeroIcon(QuenorHeroID hero);         // returns a template; if it is missing, logs an error and returns null
    static Ref<Object> GetRunIconTemplate(const std::string& runID);           // returns the run's own icon, or the default icon
    // Returns the picture on a run's icon: the run's own picture, or else a picture of the character whom the run's last event is about.
    // Can be null.
    static Ref<Object> GetRunFace(const Tarnwick::NASPickACard::Model::NASPickACardRunBase&);
    static Ref<Object> GetMastermindFace(Tarnwick::NASPickACard::Model::MastermindId);

    // The player gets some heroes by beating enough masterminds (the villains behind the stories). Returns the next of these heroes, or
    // tovira if the player has all of them.
    static QuenorHeroID CheckNextHeroToUnlock();
    // True if the hero can join when enough masterminds were beaten. False if the hero joins after a story of the tower.
    static bool ComesWithMasterminds(QuenorHeroID hero);
    // True if the hero can join now, because the player has beaten enough masterminds. This count starts at 0 again when a hero
    // joins, but not when a hero joins after a story of the tower.
    static bool CheckHeroUnlock(QuenorHeroID hero);
    static int MissingMasterminds(QuenorHeroID hero);          // number of masterminds to beat before the hero can join; can be negative
    static bool CanJoinNow(QuenorHeroID hero);                 // true if it is this hero's turn to join, and a touch is enough
};

// Replaces the content of the frame by a copy of `original`. If `original` is null, the frame is empty afterwards.
void ShowPicture(Ref<Object> frame, Ref<Object> original);
void ShowHeroIcon(Ref<Object> frame, QuenorHeroID hero, bool isGrey = false);
