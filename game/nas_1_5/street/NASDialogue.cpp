#include "game/nas_1_5/street/NASDialogue.h"
#include "engine/core/Describe.h"
#include "game/nas_1_5/street/NASInteractableObject.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/StreetBubble.h"
#include "game/ui/UIViewBase.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASDialogueHandler)
DESCRIBE(NASEventDialogueListener)

using Widget = ConversationDialogsHandler::ConversationDialogsHandler;
using ConversationDialogsHandler::DialogueSequence;

namespace {

std::shared_ptr<const DialogueSequence> find(const std::string& id) {
    struct Shelf {
        explicit Shelf(World&) : all(recordsIn<DialogueSequence>("GenericEventDialogue/")) {}
        NASDataHandler::Records<DialogueSequence> all;
    };
    for (auto& each : World::current().part<Shelf>().all) if (each->DialogueId == id) return each;
    return nullptr;
}

}

std::string NASDialogueHandler::AnswerId(const NASInteractableObject& asked, bool isBest) {
    return asked.InteractableId_ + (isBest ? "_Says" : "_Mumbles");
}

std::string NASDialogueHandler::FirstWords(const std::string& id) {
    if (auto sequence = find(id)) for (auto& line : sequence->Dialogues) if (line.ActorId != HERO_TAG) return line.DialogText;
    return "";
}

NASDialogueHandler::Lines NASDialogueHandler::AddActorId(const std::string& actorId, std::string_view tag, Lines lines) {
    for (auto& line : lines) if (line.ActorId == tag) line.ActorId = actorId;
    return lines;
}

Routine NASDialogueHandler::StartDialogue(std::string id, Ref<NASInteractableObject> speaker) {
    auto sequence = find(id);
    if (!sequence) logError("Couldn't find dialogue for ID [" + id + "]");
    if (!sequence || sequence->Dialogues.empty()) co_return;
    auto& lines = sequence->Dialogues;
    if (lines.size() == 1) {
        auto hero = PlayerController::VelmoPlayerController::Get();
        auto words = lines[0].WordsFor(NASPlayerManager::GetHeroId());
        if (lines[0].ActorId != HERO_TAG && speaker) speaker->Say(words);
        else if (hero) StreetBubble::Say(hero->object(), words);
        co_await seconds(1.2);                 // it stays for longer than that
        co_return;
    }
    auto view = VelmoUIManager::Get()->ActiveOverlayView();
    auto widget = view ? view->WidgetsCollection().GetWidget<Widget>(Widgets::DialogWidget) : nullptr;
    if (!widget) co_return;
    mIsTalking = true;
    widget->InitializeDialog(AddActorId(NASPlayerManager::GetHeroId(), HERO_TAG, lines), {this, [this] { mIsTalking = false; }});
    widget->ShowDialog();
    auto isRead = [this, widget] { return !mIsTalking || !widget; };
    co_await until(isRead);
    mIsTalking = false;
}

// ---- after a sentence

void NASEventDialogueListener::RecordDialogueEvent(NASInteractableObject& changed, const std::string& state) {
    auto id = changed.InteractableId_ + "_" + state;
    bool isTold = find(id) != nullptr;         // few states are
    if (isTold && mComplete.insert(id).second) mNext.emplace_back(id, &changed);
}

Routine NASEventDialogueListener::PlayDialogue() {
    auto all = std::exchange(mNext, {});
    for (auto& [id, speaker] : all) {
        auto talk = NASDialogueHandler::Get()->StartDialogue(id, speaker);
        co_await std::move(talk);
    }
}

void NASEventDialogueListener::ResetDialogueEvents() {
    mNext.clear();
    mComplete.clear();
}

}
