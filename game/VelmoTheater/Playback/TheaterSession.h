// Shows a comic from anywhere in the game: hides the user interface, loads the theater, plays the comic, and then restores everything.
// Play() calls onFinish exactly once, in a later frame, even if something is missing or fails.
//
//   TheaterSession::Get()->Play({.strip = strip, .isSkippable = true}, {this, &Story::Continue});
//
// If a comic is already playing, further comics wait until it is over.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/VelmoTheater/Assembly/PACPanelSequence.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/kernel/VelmoSingleton.h"
#include <deque>

class UIOverlayViewBase;

class TheaterSession : public VelmoSingleton<TheaterSession>, public Tarnwick::NASPickACard::GamePlay::IComicTheater {
public:
    struct Comic {
        std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence> strip;
        std::shared_ptr<const Tarnwick::MissionSystem::PACPanelSequence> round; // a round of the card game, played instead of `strip`
        bool isSkippable = false;
        bool pausesHero = false;               // true: the hero is paused while the comic plays
    };
    void Play(Comic comic, Action onFinish);
    bool IsPlaying() const { return mIsPlaying; }

    bool PlaySequence(const std::string& sequenceId, const std::string& heroDeckId, Action onFinish) override;
    bool PlayRound(const std::vector<Tarnwick::NASPickACard::GamePlay::EventRoundResultPanel>& panels, const std::string& heroDeckId,
        Action onFinish) override;
    void Stop() override { mIsOver = true; }

private:
    Routine PlayAll();
    void Show(const Comic& comic);             // starts this comic; throws if there is no TheaterManager
    void OnFinish() { mIsOver = true; }

    std::deque<std::pair<Comic, Action>> mQueue;
    bool mIsPlaying = false, mIsOver = false, mIsRunning = false;
    DESCRIBED(TheaterSession);
};
