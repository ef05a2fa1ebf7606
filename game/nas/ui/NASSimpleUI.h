// What lies over a room while sentences are made in it: names on things, stacks of words at the side, the sentence, goals and turns,
// and "Let's go". NASController tells it what to offer. It lives in the view, and is there before the event begins.
//
// Who doesn't know what to do is shown: after a while a hand takes the next word into the sentence.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/ui/NASEventUIView.h"
#include "game/nas/ui/NASWordButtons.h"

namespace engine { class Animator; }
class Pointing;

namespace Tarnwick::NAS {

class NASDragAndDropManager;
class NASObjectiveUI;
class NASSentenceUI;

class NASSimpleUI : public VelmoSingleton<NASSimpleUI>, public IEventScreen {
public:
    Ref<NASSentenceUI> SentenceUI() const { return NASSentenceUI_; }
    Ref<NASObjectiveUI> ObjectiveUI() const { return ObjectiveUI_; }
    bool IsShown() const;

    Ref<ISentenceLine> SentenceLine() override;
    void ShowView() override;                  // with an empty sentence
    void HideView() override;
    void SetObjectiveText(const std::string&) override;
    void SetTurns(int turns, int maxTurns) override;
    void HideTurnsCounter() override;

    void SpawnObjectMarker(
        Ref<Object> place, Vector3 offset, const std::string& id, const std::string& name, bool isTarget, bool isAvailable) override;
    void SpawnHeroActionButton(
        const std::string& name, const std::string& id, bool isAvailable, int cost, const std::string& category, int threshold) override;
    void SpawnSynonymButton(const std::string& interaction, const std::string& id, const std::string& synonymId, SynonymType,
        bool isAvailable, const std::string& category, int threshold) override;
    void ResetButtons() override;
    void ShowActionUI() override;
    void HideActionUI() override;
    void SetSelectedObject(Ref<Object>) override;
    void ShowStartTheaterScreen() override;
    void HideStartTheaterScreen();

    void OnClickStartTheater();                // "Let's go"
    void OnClickClear();                       // the sentence
    void OnClickBack();                        // leaves the event
    void ShowAvailableCharactersForAction(const std::string& category, int threshold);

private:
    void Started() override;
    void ShowHero();                           // as this kind of event wants them
    void ExplainOwnWord(const std::string& word, const std::string& verb);     // the first time that the hero says it
    Ref<NASActionButton> AddButton(const NASActionButton::Offer&, Ref<Object> original);       // none: it lies in the last one's stack
    void ShowHow(Ref<NASWordButton>, const std::string& id = "");              // unless that is no good hint, or no word is
    void StartAnimatingHand();

    Ref<NAS::NASSentenceUI> NASSentenceUI_;
    Ref<NASObjectiveUI> ObjectiveUI_;
    Ref<Label> ObjectiveText_, TurnsText_;
    Ref<Object> VerbButton_, AdverbButton_, HeroButton_;       // templates
    Ref<NAS::NASDragAndDropManager> NASDragAndDropManager_;
    Ref<Object> View_, StartTheaterBackground_, Character_;
    Ref<Label> Remark_;                        // of the hero, beside the sentence; its parent is the bubble
    Ref<Animator> SideBar_;
    Ref<Pointing> OnboardingHand_;
    Ref<NASFinalPanelScreen> FinalPanelScreen_;
    CounterColourSet NormalCounterColourSet_, WarningCounterColourSet_, EmergencyCounterColourSet_;
    Ref<NASWordButton> mHint;                  // that the hand takes into the sentence
    DESCRIBED(NASSimpleUI);
};

}
