#include "game/VelmoTheater/Widgets/ConversationDialogs.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Tween.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoUtils.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/Manager.h"
#include "game/ui/UITextTypeWriter.h"
#include "game/ui/UITweens.h"

namespace ConversationDialogsHandler {

DESCRIBE(TheaterPanelSequenceDialogueOverrideText, MEMBER(heroID), MEMBER(overriderText))
DESCRIBE(ConversationDialog, MEMBER(DialogParty), MEMBER(ActorId), MEMBER(DialogText), MEMBER(overriderTexts))
DESCRIBE(DialogueSequence, MEMBER(DialogueId), MEMBER(Event), MEMBER(Dialogues))
DESCRIBE(ConversationDialogView, MEMBER(TextObj_), MEMBER(TextWriter_), MEMBER(AvatarRoot_), MEMBER(Tweener_))
DESCRIBE(ConversationDialogsHandler, BASE(UIWidgetBase), MEMBER(DefaultActionIconPrefab_), MEMBER(LeftDialogPrefab_),
    MEMBER(RightDialogPrefab_), MEMBER(DialogObjectsRoot_), MEMBER(AutoMover_), MEMBER(TapHint_))
DESCRIBE(ConversationDialogsScrollViewMover)

std::string ConversationDialog::WordsFor(const std::string& heroId) const {
    std::string words = DialogText;
    for (auto& own : overriderTexts) if (nameOf(own.heroID) == heroId) words = own.overriderText;
    return words;
}

// ---- a line of the conversation

// The border of a line has the colour of the disc behind its speaker.
static void copyColour(const Object& line, const Object& speaker) {
    auto disc = speaker.find("Disc");
    auto bubble = line.findBelow<TheaterPanelSpeechBubble>(Find::All);
    if (disc && bubble) bubble->ink = disc->get<Image>()->colour;
}

void ConversationDialogView::Initialize(const ConversationDialog& line, Ref<Object> icon) {
    auto story = manager<IMissions>();
    TextObj_->text = story ? line.WordsFor(story->ActiveHeroId()) : line.DialogText.str();
    ClearChildObjects(*AvatarRoot_);
    if (icon) copyColour(object(), *instantiate(icon, AvatarRoot_));
    else logError("NAS Dialogue: We can't find a prefab for actor [" + line.ActorId.str() + "]");
}

void ConversationDialogView::Show() {
    Tweener_->SetValueInSingleFrame(0);
    object().setActive(true);
    Tweener_->AnimateForwardWithInspectorValues();
    TextWriter_->AnimateForward(TextObj_);
}

// ---- the conversation

void ConversationDialogsHandler::SetViewContainer(Ref<UIViewBase> view) {
    UIWidgetBase::SetViewContainer(view);
    Hide();
}

void ConversationDialogsHandler::InitializeDialog(const List<ConversationDialog>& lines, Action onFinish) {
    CleanDialogs();
    mDialogQueue.assign(lines.begin(), lines.end());
    mOnFinishConversation = onFinish;
    mIsActive = true;
}

void ConversationDialogsHandler::CleanDialogs() { ClearChildObjects(*DialogObjectsRoot_); }

void ConversationDialogsHandler::ShowDialog() {
    Show();
    MoveToNextDialog();
}

void ConversationDialogsHandler::Step(float seconds) {
    constexpr float hintDelay = 6;             // seconds without a tap until the hint appears; enough to read a line
    mIdleSeconds = mIsActive ? mIdleSeconds + seconds : 0;
    if (TapHint_) TapHint_->setActive(mIdleSeconds > hintDelay);
    if (mIsActive && RootObject_->isActive() && input().wentDown()) MoveToNextDialog();
}

// Shows the next line. After the last line, first hides the conversation and then calls the callback, because the callback may start
// another conversation immediately.
void ConversationDialogsHandler::MoveToNextDialog() {
    mIdleSeconds = 0;
    if (mDialogQueue.empty()) {
        mIsActive = false;
        Hide();
        return std::exchange(mOnFinishConversation, {})();
    }
    auto line = std::move(mDialogQueue.front());
    mDialogQueue.pop_front();
    auto view = copyHidden(line.DialogParty == ConversationDialogParty::Right ? RightDialogPrefab_ : LeftDialogPrefab_, DialogObjectsRoot_)
                    ->get<ConversationDialogView>();
    view->Initialize(line, LoadActorIcons(line.ActorId));
    view->Show();
    AutoMover_->OnItemAdded(&view->object());
}

Ref<Object> ConversationDialogsHandler::LoadActorIcons(const std::string& actorId) const {
    auto path = "Prefabs/UI/Widgets/ConversationDialogWidget/ActorPrefabs/" + actorId;
    return hasResource(path, ".xml") ? loadTemplate(path) : DefaultActionIconPrefab_;
}

Routine ConversationDialogsScrollViewMover::SlideUp(Ref<Object> line) {
    co_await endOfFrame();
    if (!line) co_return;
    float height = line->transform.rectangle().size.y;
    auto move = [&all = transform()](float below) { all.setPosition(Vector2{all.position().x, below}); };
    move(-height);
    tween(&object(), -height, 0.f, {.seconds = 0.3f, .ease = Ease::OutCubic}, move);
}

}
