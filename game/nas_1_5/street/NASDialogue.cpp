#include "game/nas_1_5/street/NASDialogue.h"
#include "engine/core/Describe.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/StreetBubble.h"
#include "game/ui/UIViewBase.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASDialogueHandler)
DESCRIBE(DialogueEvent, MEMBER(InstanceId), MEMBER(Behaviour), MEMBER(Value), MEMBER(Sequence), MEMBER(IsComplete))
DESCRIBE(NASEventDialogueListener, MEMBER(DialogueEvents_))

using Widget = ConversationDialogsHandler::ConversationDialogsHandler;

std::shared_ptr<const DialogueSequence> NASDialogueHandler::Find(const Text& id) {
    struct RecordCache {
        explicit RecordCache(World&) : all(recordsIn<DialogueSequence>("GenericEventDialogue/")) {}
        NASDataHandler::Records<DialogueSequence> all;
    };
    for (auto& each : World::current().part<RecordCache>().all) if (each->DialogueId == id) return each;
    return nullptr;
}

NASDialogueHandler::Lines NASDialogueHandler::AddActorId(const std::string& actorId, std::string_view tag, Lines lines) {
    for (auto& line : lines) if (line.ActorId == tag) line.ActorId = actorId;
    return lines;
}

Routine NASDialogueHandler::StartDialogue(Text id) {
    auto sequence = id.empty() ? nullptr : Find(id);
    if (!id.empty() && !sequence) logError("Couldn't find dialogue for ID [" + id + "]");
    return StartDialogue(sequence);
}

Routine NASDialogueHandler::StartDialogue(std::shared_ptr<const DialogueSequence> sequence) {
    if (!sequence || sequence->Dialogues.empty()) co_return;
    auto& lines = sequence->Dialogues;
    if (lines.size() == 1) {
        auto hero = PlayerController::VelmoPlayerController::Get();
        auto event = NASManager::Get()->LiveDataHandler();
        auto words = lines[0].WordsFor(NASPlayerManager::GetHeroId());
        if (auto speaker = event ? event->GetInteractableObject(lines[0].ActorId.str()) : nullptr) speaker->Say(words);
        else if (hero) StreetBubble::Say(hero->object(), words);
        co_await seconds(1.2);                 // the speech bubble stays on the screen longer than this routine runs
        co_return;
    }
    auto view = VelmoUIManager::ActiveOverlayView();
    auto widget = view ? view->WidgetsCollection().GetWidget<Widget>(Widgets::DialogWidget) : nullptr;
    if (!widget) co_return;
    mIsTalking = true;
    widget->InitializeDialog(AddActorId(NASPlayerManager::GetHeroId(), HERO_TAG, lines), {this, [this] { mIsTalking = false; }});
    widget->ShowDialog();
    auto isRead = [this, widget] { return !mIsTalking || !widget; };
    co_await until(isRead);
    mIsTalking = false;
}

// ---- dialogues that follow a sentence

void NASEventDialogueListener::RecordDialogueEvent(std::string_view instanceId, NASBehaviour behaviour, std::string_view value) {
    for (auto& event : DialogueEvents_) {
        if (event.IsComplete || event.InstanceId != instanceId || event.Behaviour != behaviour || event.Value != value) continue;
        mUnifiedSequence.push_back(NASDialogueHandler::Find(event.Sequence));
        event.IsComplete = true;
    }
}

Routine NASEventDialogueListener::PlayDialogue() {
    auto all = std::exchange(mUnifiedSequence, {});
    for (auto& sequence : all) {
        auto talk = NASDialogueHandler::Get()->StartDialogue(sequence);
        co_await std::move(talk);
    }
}

}
