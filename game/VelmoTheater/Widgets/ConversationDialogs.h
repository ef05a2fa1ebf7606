// A short conversation that looks like a chat: each line appears at the bottom, on its speaker's side, and a tap anywhere shows the next
// one. After the last line, the conversation is hidden and onFinish is called.
//
//   auto talk = view->WidgetsCollection().GetWidget<ConversationDialogsHandler::ConversationDialogsHandler>(Widgets::DialogWidget);
//   talk->InitializeDialog(lines, {this, &Event::Continue});
//   talk->ShowDialog();
#pragma once
#include "game/ui/UIWidgetBase.h"
#include <deque>
#include <memory>

enum class QuenorHeroID : int;
namespace engine { class Label; }
class UITextTypeWriter;
class UITween2DCanvasGroupAlphaFromTo;

namespace ConversationDialogsHandler {

ENUM(ConversationDialogParty, Left, Right)

struct TheaterPanelSequenceDialogueOverrideText {              // one hero's own version of a line; replaces the usual words
    QuenorHeroID heroID{};
    Text overriderText = "";
    DESCRIBED(TheaterPanelSequenceDialogueOverrideText);
};

struct ConversationDialog {                    // one line of a conversation
    ConversationDialogParty DialogParty{};
    Text ActorId, DialogText;
    List<TheaterPanelSequenceDialogueOverrideText> overriderTexts;

    // Returns this hero's own text (if there are several, the last one), or else DialogText
    std::string WordsFor(const std::string& heroId) const;
    DESCRIBED(ConversationDialog);
};

struct DialogueSequence {                      // a conversation as a resource; shared, so copy it before you change a line
    Text DialogueId, Event;
    List<ConversationDialog> Dialogues;
    DESCRIBED(DialogueSequence);
};

struct IConversationDialogsHandler {
    virtual ~IConversationDialogsHandler() = default;
    virtual void ShowDialog() = 0;
    virtual bool IsDialogActive() const = 0;
    virtual void MoveToNextDialog() = 0;
    virtual void InitializeDialog(const List<ConversationDialog>& lines, Action onFinish) = 0;
};

class ConversationDialogView : public Component {              // shows one line of the conversation on the screen
public:
    void Initialize(const ConversationDialog& line, Ref<Object> icon);
    void Show();

private:
    Ref<Label> TextObj_;
    Ref<UITextTypeWriter> TextWriter_;
    Ref<Object> AvatarRoot_;
    Ref<UITween2DCanvasGroupAlphaFromTo> Tweener_;
    DESCRIBED(ConversationDialogView);
};

// Belongs to the parent of the lines. Each new line slides in from below, and moves the others up.
class ConversationDialogsScrollViewMover : public Component {
public:
    void OnItemAdded(Ref<Object> line) { start(SlideUp(line)); }

private:
    Routine SlideUp(Ref<Object> line);         // first waits until the new line is laid out
    DESCRIBED(ConversationDialogsScrollViewMover);
};

class ConversationDialogsHandler : public UIWidgetBase, public IConversationDialogsHandler {
public:
    EnumName GetUIWidgetId() const override { return Widgets::DialogWidget; }
    void SetViewContainer(Ref<UIViewBase> view) override;

    void InitializeDialog(const List<ConversationDialog>& lines, Action onFinish) override;
    void ShowDialog() override;
    void MoveToNextDialog() override;
    bool IsDialogActive() const override { return mIsActive; }
    void CleanDialogs();

private:
    void Step(float seconds) override;
    Ref<Object> LoadActorIcons(const std::string& actorId) const;

    Ref<Object> DefaultActionIconPrefab_, LeftDialogPrefab_, RightDialogPrefab_;       // templates
    Ref<Object> DialogObjectsRoot_;            // parent of the lines, which are ordered from the top down
    Ref<Object> TapHint_;                      // tells the player to tap; visible after some time without a tap; can be null
    Ref<ConversationDialogsScrollViewMover> AutoMover_;
    std::deque<ConversationDialog> mDialogQueue;
    Action mOnFinishConversation;
    bool mIsActive = false;
    float mIdleSeconds = 0;
    DESCRIBED(ConversationDialogsHandler);
};

}
