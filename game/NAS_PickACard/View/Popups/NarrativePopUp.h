// The narrator: somebody leans into the picture and says something, one line after the other. A tap shows the next one. Who asks
// while somebody speaks has to wait. Every overlay view has one. What the tables hold is said from anywhere, in the view that is open:
//
//   Narrate("Onboarding_Collectable", {.location = NarratorLocation::Left_Bottom, .onHide = [this] { Close(); }});     // GamePlay/EncounterStage.h
//
// What they don't, or what nobody may tap away:
//
//   auto narrator = view->PopupLibrary().GetPopUp<NarrativePopUpView>(GlobalPopUps::NarrativePopUp);
//   narrator->Show(NarrativePopUpViewLocation::Left_Middle, {"pim", "Pim", {"Hello!"}}, true, Action(this, &State::Step02), false, true);
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/ui/UIPopupBase.h"
#include <deque>

namespace engine { class Graphic; class Label; class Puppet; }
class UITextTypeWriter;
class UITween2DPositionFromTo;
class Voice;

ENUM(NarrativePopUpViewLocation, Left_Middle, Left_Bottom)
// What a dialog may hold in brackets: "Hi, [HERO_NICK_NAME]!"
ENUM(NarrativeDialogTag, HERO_NAME, HERO_NICK_NAME, HERO_FINISHER, LAST_EVENT_MASTERMIND, CURRENT_MASTERMIND)

struct NarrativePopUpModel {
    std::string SpeakerId, SpeakerName;
    std::vector<std::string> Sentences;

    NarrativePopUpModel() = default;
    explicit NarrativePopUpModel(const Tarnwick::NASPickACard::Model::NarrativeDialogData&);       // with its [TAGS] filled in
    NarrativePopUpModel(std::string speakerId, std::string speakerName, std::vector<std::string> sentences)
        : SpeakerId(std::move(speakerId)), SpeakerName(std::move(speakerName)), Sentences(std::move(sentences)) {}
};

// Where the narrator's lines appear; one for each location.
class NarrativeDialogBox : public Component {
public:
    Event<> OnReadyToShowText;                 // a line has been typed

    void SetupBox(const std::string& speakerName);
    void SetAvatar(const std::string& speakerId);              // and their voice
    void SetUpNarrativeText(const std::string& text) { mTextToDisplay = text; }
    void ShowNarrativeText();
    void StartMovementTween();
    void TweenCompleted() { ShowNarrativeText(); }
    void TapToContinueTextState(bool isOn) { mShowsTapToContinue = isOn; }
    void SetSelectedState(bool isSelected) { mIsSelectedNarrativeContainer = isSelected; }
    void FinishLine();                         // that was being typed when the view was hidden
    void ClearAll();

private:
    void Created() override;
    void TypeWriterTweenCompleted();
    void LeaveStreet(const std::string& figure);

    Ref<Label> NarrativeTextObject_, SpeakerNameTextObject_;
    Ref<Object> AvatarRoot_, TapToContinue_, DefaultActorIconPrefab_;
    Ref<UITextTypeWriter> TextWriter_;
    Ref<UITween2DPositionFromTo> Tweener_;
    Ref<Voice> Voice_;
    std::vector<Ref<Puppet>> mBehind;          // faded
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
    void EndAside() override;                  // whatever is said without stopping the player
    void AddToOnHideAction(Action action) { mOnHideCallBacks.push_back(action); }
    void RenderNarrativeOnTop(bool onTop);
    void Say(const std::string& dialogId);     // from the game's tables, in the middle; for scenes
    EnumName GetPopupId() const override { return GlobalPopUps::NarrativePopUp; }

private:
    struct NarrativeContainer {                // a request that waits
        NarrativePopUpViewLocation Location;
        NarrativePopUpModel Data;
        bool TransparentBlocker;
        Action OnHideCallBack;
    };
    void Enabled() override;
    void LateStep(float seconds) override;
    bool IsCovered() const;                    // by a question: what is touched there isn't meant for who speaks
    void OnUserClick();
    void FinishDialog();
    void EnableNext();
    Routine AdvanceLater(int line);
    void DisableDialogModel();

    Ref<NarrativeDialogBox> MiddleDialogModel_, BottomDialogModel_;
    Ref<Graphic> Blocker_;

    NarrativePopUpModel mActiveNarativeData;
    std::size_t mActiveSentenceIndex = 0;
    Ref<NarrativeDialogBox> mSelectedDialogModel;              // none while nobody speaks
    std::vector<Action> mOnHideCallBacks;
    std::deque<NarrativeContainer> mNarrativeQueue;
    bool mCanShowNext = false, mAutoHides = false, mWasCovered = false;
    bool mIsAside = false, mStays = false;     // see NarratorOptions
    bool mWaitsForPage = false;                // that loads
    int mLinesSaid = 0;
    float mOpaque = 1;                                         // the blocker's own alpha
    Ref<Object> mOriginalParent;
    DESCRIBED(NarrativePopUpView);
};
