// What the map, its heroes and its progress bar look up.
#pragma once
#include "game/NAS_PickACard/Model/Runs.h"

enum class QuenorHeroID : int;

struct FrontEndMapDataManager {
    static bool CheckHeroIsLocked(QuenorHeroID heroID);        // careful: true when the hero is unlocked
    static Ref<Object> GetHeroIcon(QuenorHeroID hero);         // a template; none, and reported, when it is missing
    static Ref<Object> GetRunIconTemplate(const std::string& runID);           // the run's own, or everybody's
    // What its own icon shows, or who waits at its end; or none
    static Ref<Object> GetRunFace(const Tarnwick::NASPickACard::Model::NASPickACardRunBase&);
    struct Chapter { int done = 0, all = 0; };
    static Chapter GetChapter(const std::string& storyRun);    // how many runs of its mission come before it; how many it has
    static Ref<Object> GetMastermindFace(Tarnwick::NASPickACard::Model::MastermindId);

    static QuenorHeroID CheckNextHeroToUnlock();               // the next one to join; tovira, when all have
    static bool ComesWithMasterminds(QuenorHeroID hero);       // the others come by a story of the tower
    static bool CheckHeroUnlock(QuenorHeroID hero);            // enough masterminds were beaten since the last one joined
    static int MissingMasterminds(QuenorHeroID hero);
};

void ShowPicture(Ref<Object> frame, Ref<Object> original);     // in place of what it shows; none: nothing
void ShowHeroIcon(Ref<Object> frame, QuenorHeroID hero, bool isGrey = false);
