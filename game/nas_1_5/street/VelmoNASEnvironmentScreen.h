// What lies over the street while the hero is in an event there: the names of things, the hero's sentence, the words for it, and hearts.
// The same words as over the rooms, in the same shapes; they tell NASManager what was chosen.
//
// Who doesn't know what to do is shown: after a while a hand takes the next word into the sentence, one that wasn't tried so often. So who
// only follows it gets everywhere.
#pragma once
#include "game/nas/controller/EventStage.h"
#include "game/ui/UIScreenBase.h"
#include <map>
#include <string>

namespace engine { class Animator; class Label; }
class ObjectMarkers;
class Pointing;

namespace Tarnwick::NAS { class NASDragAndDropManager; class NASSentenceUI; class NASWordButton; }

namespace Tarnwick::NAS_1_5 {

class NASInteractableObject;

class VelmoNASEnvironmentScreen : public UIOverlayScreenBase {
public:
    Ref<Object> Bubbles_;                      // what is said in the street

    static Ref<VelmoNASEnvironmentScreen> Current();           // of the view that is open, or none
    static void Open();
    static void Close();                       // back to the walk's own screen

    EnumName GetScreenId() const override;
    void Back() override;                      // out of the sentence, or out of the event
    void Cancel();                             // the sentence

    using Things = std::vector<Ref<NASInteractableObject>>;
    void ShowInteractableMarkers(Things);      // what a sentence can begin with,
    void ShowTargetingMarkers(const Things&);  // and what it can be done to
    void SetNoun(const NASInteractableObject&, bool isTarget, bool showsAdjective);        // "heap", or "wobbly heap"
    void ShowActions(const std::vector<std::string>& verbs);
    void ShowAdverbs(const std::vector<std::string>& adverbs);
    void HideActions();                        // nothing can be chosen now
    void ShowTracks();                         // a game decides; makers may do it in its place
    void OnClickPass();
    void OnClickFail();
    void ShowHP(int hearts, int most);
    void ShowQuest(const std::string& description);            // what it is all about
    std::string Sentence() const;              // that was made; empty while a word is missing

private:
    void LateStep(float seconds) override;     // names keep off the hero
    void Clear();
    void SetUpMarkers(const Things&, NAS::NASWordType gap);
    void HighlightChosen();
    void OpenSideBar(bool isOpen);
    void OfferAll(const std::vector<std::string>& coreWords, NAS::SynonymType);
    void Offer(const std::string& coreWord, NAS::SynonymType);
    void ShowHow(Ref<NAS::NASWordButton>, const std::string& id, bool isGood = true);          // only good ones are shown

    Ref<NAS::NASSentenceUI> NASSentenceUI_;
    Ref<ObjectMarkers> ObjectMarkers_;
    Ref<Object> VerbButton_, AdverbButton_;    // templates
    Ref<NAS::NASDragAndDropManager> NASDragAndDropManager_;
    Ref<Object> Hearts_;
    Ref<Label> Quest_;
    Ref<Animator> SideBar_;
    Ref<Pointing> Hand_;
    Ref<Object> PassFailTracksPopUp_;
    std::map<std::string, int> mTaken;         // how often each word was, in this event
    int mShownWasTaken = 0;                    // the one that the hand takes
    DESCRIBED(VelmoNASEnvironmentScreen);
};

}
