// The screen over the street while the hero is in an event: names of things, the sentence, the words for it, and hearts. It uses the same
// components as the screen over rooms, and tells NASManager what the player chooses.
//
// If the player does nothing for a while, an animated hand shows how to drag a word into the sentence. It prefers words that the player has
// used least, so that players who only follow the hand reach the goal, too.
#pragma once
#include "game/nas/controller/EventStage.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/UIScreenBase.h"
#include <map>
#include <string>

namespace engine { class Animator; class Label; }
class ObjectMarkers;

namespace Tarnwick::NAS { class NASDragAndDropManager; class NASSentenceUI; class NASWordButton; }

namespace Tarnwick::NAS_1_5 {

class NASInteractableObject;

class VelmoNASEnvironmentScreen : public UIOverlayScreenBase {
public:
    Ref<Object> Bubbles_;                      // parent of the speech bubbles in the street

    static Ref<VelmoNASEnvironmentScreen> Current();           // null if the open view has no such screen
    static void Open();
    static void Close();                       // returns to the usual screen of the street

    EnumName GetScreenId() const override;
    void Back() override;                      // cancels the sentence, or leaves the event if there is none
    void Cancel();                             // cancels the sentence

    using Things = std::vector<Ref<NASInteractableObject>>;
    void ShowInteractableMarkers(Things);      // shows the names of things that can start a sentence
    void ShowTargetingMarkers(const Things&);  // shows the names of possible targets
    // Writes the thing's name into the sentence: "heap" or, with its adjective, "wobbly heap".
    void SetNoun(const NASInteractableObject&, bool isTarget, bool showsAdjective);
    void ShowActions(const std::vector<std::string>& verbs);
    void ShowAdverbs(const std::vector<std::string>& adverbs);
    void HideActions();                        // hides everything that the player can choose
    void ShowTracks();                         // shows two buttons with which developers can decide the skill game
    void OnClickPass();
    void OnClickFail();
    void ShowHP(int hearts, int maxHearts);
    // Lets a heart fly from the hero to the counter, where it becomes the heart with this number, counted from 1.
    void FlyHeart(int number, float seconds);
    void ShowQuest(const std::string& description);            // shows the event's objective
    std::string Sentence() const;              // empty while a word is missing

private:
    void LateStep(float seconds) override;     // keeps the labels with names away from the hero
    void Clear();
    void SetUpMarkers(const Things&, NAS::NASWordType gap);
    void HighlightChosen();
    void OpenSideBar(bool isOpen);
    void OfferAll(const std::vector<std::string>& coreWords, NAS::SynonymType);
    void Offer(const std::string& coreWord, NAS::SynonymType);
    // Lets the animated hand point at this word, if the player has used it less often than the word at which the hand points now. `isGood`:
    // false for an unsuitable adverb, at which the hand must not point.
    void ShowDragHint(Ref<NAS::NASWordButton>, const std::string& id, bool isGood = true);

    Ref<NAS::NASSentenceUI> NASSentenceUI_;
    Ref<ObjectMarkers> ObjectMarkers_;
    Ref<Object> VerbButton_, AdverbButton_;    // templates of the buttons for words
    Ref<NAS::NASDragAndDropManager> NASDragAndDropManager_;
    Ref<Object> Hearts_, FlyingHeart_;
    Ref<Label> Quest_;
    Ref<Animator> SideBar_;
    Ref<Pointing> Hand_;
    Ref<Object> PassFailTracksPopUp_;
    std::map<std::string, int> mUseCounts;     // how often the player has used each word since the hero came to the event
    Hint mHint;
    int mHintUseCount = 0;                     // use count of the word at which the animated hand points
    DESCRIBED(VelmoNASEnvironmentScreen);
};

}
