// The narrator: a character appears at the edge of the screen and says one line after the other. A tap shows the next line. If a dialog is
// already open, the next one waits in a queue. (Asides don't wait: see NarratorOptions.) Every overlay view has a narrator. Narrate() in
// GamePlay/EncounterStage.h shows a dialog from the designer tables in the view that is open:
//
//   Narrate("Onboarding_Collectable", {.location = NarratorLocation::Left_Bottom, .onHide = [this] { Close(); }});
//
// For other texts, or to set all options:
//
//   auto narrator = FindPopup<NarrativePopUpView>(GlobalPopUps::NarrativePopUp);
//   narrator->Show(NarrativePopUpViewLocation::Left_Middle, {"pim", "Pim", {"Hello!"}}, true, Action(this, &State::Step02), false, true);
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/ui/UIPopupBase.h"
#include <deque>

namespace engine { class Graphic; class Label; }
class UITextTypeWriter;
class UITween2DPositionFromTo;
class Voice;

ENUM(NarrativePopUpViewLocation, Left_Middle, Left_Bottom, Left_Top)        // only views in which something needs it have Left_Top
// Placeholders in dialogs, which are written in brackets: "Hi, [HERO_NICK_NAME]!"
ENUM(NarrativeDialogTag, HERO_NAME, HERO_NICK_NAME, HERO_FINISHER, LAST_EVENT_MASTERMIND, CURRENT_MASTERMIND)

struct NarrativePopUpModel {
    std::string SpeakerId, SpeakerName;
    std::vector<std::string> Sentences;

    NarrativePopUpModel() = default;
    explicit NarrativePopUpModel(const Tarnwick::NASPickACard::Model::NarrativeDialogData&);       // replaces the [TAGS] in the texts
    NarrativePopUpModel(std::string speakerId, std::string speakerName, std::vector<std::string> sentences)
        : SpeakerId(std::move(speakerId)), SpeakerName(std::move(speakerName)), Sentences(std::move(sentences)) {}
};

// The box in which the narrator's lines appear. There is one for each location.
class NarrativeDialogBox : public Component {
public:
    Event<> OnReadyToShowText;                 // raised when all letters of a line are visible, so that the next line can follow

    void SetupBox(const std::string& speakerName);
    void SetAvatar(const std::string& speakerId);              // also sets the speaker's voice
    void SetUpNarrativeText(const std::string& text) { mTextToDisplay = text; }
    void ShowNarrativeText();
    void StartMovementTween();
    void TweenCompleted() { ShowNarrativeText(); }
    void TapToContinueTextState(bool isOn) { mShowsTapToContinue = isOn; }
    void SetSelectedState(bool isSelected) { mIsSelectedNarrativeContainer = isSelected; }
    void FinishLine();                         // completes a line that was being typed when the view was hidden
    void ClearAll();

private:
    void Created() override;
    void TypeWriterTweenCompleted();

    Ref<Label> NarrativeTextObject_, SpeakerNameTextObject_;
    Ref<Object> AvatarRoot_, TapToContinue_, DefaultActorIconPrefab_;
    Ref<UITextTypeWriter> TextWriter_;
    Ref<UITween2DPositionFromTo> Tweener_;
    Ref<Voice> Voice_;
    std::string mTextToDisplay;
    bool mIsSelectedNarrativeContainer = false, mShowsTapToContinue = true, mIsTyping = false;
    DESCRIBED(NarrativeDialogBox);
};

class NarrativePopUpView : public UIPopupBase, public Tarnwick::NASPickACard::GamePlay::INarrativePopUpView {
public:
    using UIPopupBase::Show;
    void Show(
        NarrativePopUpViewLocation, NarrativePopUpModel, bool transparentBlocker, Action onHideCallBack, bool autoHide, bool enableBlocker);
    void Show(const Tarnwick::NASPickACard::Model::NarrativeDialogData&, const Tarnwick::NASPickACard::GamePlay::NarratorOptions&) override;
    void EndAside() override;                  // ends a dialog that doesn't stop the player
    void AddToOnHideAction(Action action) { mOnHideCallBacks.push_back(action); }
    void RenderNarrativeOnTop(bool onTop);
    void Say(const std::string& dialogId);     // templates can call this; shows a dialog from the designer tables, at Left_Middle

private:
    struct NarrativeContainer {                // a dialog that waits in the queue
        NarrativePopUpViewLocation Location;
        NarrativePopUpModel Data;
        bool TransparentBlocker;
        Action OnHideCallBack;
    };
    void Enabled() override;
    void LateStep(float seconds) override;
    bool IsCovered() const;                    // true if another popup covers the narrator, so that taps aren't meant for the narrator
    void OnUserClick();
    void FinishDialog();
    void EnableNext();
    Routine AdvanceLater(int line);
    void DisableDialogModel();

    // OverCardsDialogModel_: takes the place of BottomDialogModel_ while the cards of an encounter are shown; null: nothing does
    Ref<NarrativeDialogBox> MiddleDialogModel_, BottomDialogModel_, TopDialogModel_, OverCardsDialogModel_;
    Ref<Graphic> Blocker_;

    NarrativePopUpModel mActiveNarativeData;
    std::size_t mActiveSentenceIndex = 0;
    Ref<NarrativeDialogBox> mSelectedDialogModel;              // null while no dialog is shown
    std::vector<Action> mOnHideCallBacks;
    std::deque<NarrativeContainer> mNarrativeQueue;
    bool mCanShowNext = false, mAutoHides = false, mWasCovered = false;
    bool mIsAside = false, mLastLineStays = false;             // options of the current dialog: see NarratorOptions
    bool mWaitsForLoadingScreen = false;
    int mLinesSaid = 0;
    float mBlockerOpacity = 1;                                 // normal opacity of Blocker_, which covers the things behind the narrator
    Ref<Object> mOriginalParent;
    DESCRIBED(NarrativePopUpView);
};
