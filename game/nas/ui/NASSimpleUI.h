// The screen over a room in which the player builds sentences: names beside the objects, stacks of words at the side, the sentence,
// objectives, turns, and the button "Let's go", which plays the sentence as a comic. NASController tells the screen which words to offer.
// The screen is part of the view, and exists before the event starts.
//
// If the player does nothing for a while, an animated hand drags the next word into the sentence.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/ui/NASEventUIView.h"
#include "game/nas/ui/NASWordButtons.h"
#include "game/onboarding/Guide/Pointing.h"

namespace engine { class Animator; }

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
    void ShowView() override;                  // shows the view, with an empty sentence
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

    void OnClickStartTheater();                // called by the button "Let's go"
    void OnClickClear();                       // clears the sentence
    void OnClickBack();                        // leaves the event or, if the list of objectives is open, only closes the list
    void ShowAvailableCharactersForAction(const std::string& category, int threshold);

private:
    void Started() override;
    void ShowHero();                           // shows the hero, with the pose and the face for the event's type
    // If the player uses this word for the first time, the hero explains the word.
    void ExplainOwnWord(const std::string& word, const std::string& verb);
    // Adds a button for the word. Returns null if the word was added to the last button instead, because it is a synonym.
    Ref<NASActionButton> AddButton(const NASActionButton::Offer&, Ref<Object> original);
    // Lets the animated hand drag this word into the sentence, unless the hand is busy or only other words lead to the goal. If the player
    // has already failed a turn, and only another sentence can lead to the goal, the hand taps the clear button instead.
    void ShowDragHint(Ref<NASWordButton>, const std::string& id = "");
    void StartAnimatingHand();
    void ShowHint(HintSettings);

    Ref<NAS::NASSentenceUI> NASSentenceUI_;
    Ref<NASObjectiveUI> ObjectiveUI_;
    Ref<Label> ObjectiveText_, TurnsText_;
    Ref<Object> VerbButton_, AdverbButton_, HeroButton_;       // templates of the buttons for words
    Ref<NAS::NASDragAndDropManager> NASDragAndDropManager_;
    Ref<Object> View_, StartTheaterBackground_, Character_;
    Ref<Label> Remark_;                        // the hero's remark beside the sentence; its parent is the speech bubble
    Ref<Animator> SideBar_;
    Ref<Pointing> OnboardingHand_;
    Ref<NASFinalPanelScreen> FinalPanelScreen_;
    CounterColourSet NormalCounterColourSet_, WarningCounterColourSet_, EmergencyCounterColourSet_;
    Hint mHint;
    Ref<NASWordButton> mHintWord;              // the word that the animated hand drags into the sentence
    DESCRIBED(NASSimpleUI);
};

}
