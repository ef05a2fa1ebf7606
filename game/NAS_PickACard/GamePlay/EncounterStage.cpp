#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::GamePlay {

void PlayComic(const std::string& sequenceId, const std::string& heroDeckId, Action onFinish) {
    if (sequenceId.empty()) return onFinish();
    auto theater = manager<IComicTheater>();
    if (theater && theater->PlaySequence(sequenceId, heroDeckId, onFinish)) return;
    logWarning("The comic " + sequenceId + " can't be played");
    onFinish();
}

void Narrate(const NarrativeDialogData& dialog, const NarratorOptions& options) {
    if (auto narrator = manager<INarrativePopUpView>()) narrator->Show(dialog, options);
    else options.onHide();
}

void Narrate(const std::string& dialogId, const NarratorOptions& options) {
    auto data = Controller::PickACardDesignerDataManager::Get();               // null where cards are played without the game's tables
    auto dialog = data ? data->NarrativeDialogCollection.GetNarrativeDialog(dialogId) : nullptr;
    if (dialog) return Narrate(*dialog, options);
    if (data) logError("There is no narrative dialog " + dialogId);
    options.onHide();
}

void EndNarratorAside() { if (auto narrator = manager<INarrativePopUpView>()) narrator->EndAside(); }

NarrativeDialogData ReplaceHeroSpeaker(NarrativeDialogData dialog) {
    if (dialog.SpeakerId == nameOf(VARORARunManager::Get()->ActiveHeroId)) {
        dialog.SpeakerId = "pim";
        dialog.SpeakerName = "Pim";
    }
    return dialog;
}

Ref<Object> PacEventUtils::GetEventPrefab(const std::string& eventId) {
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto event = data->EventCollection.GetEventById(eventId);
    if (!event) return nullptr;
    for (auto& target : event->TargetIds) if (!lookUp(data->TargetsCollection.CardCollection, target.TargetId)) return nullptr;
    auto prefab = loadTemplate(event->ResourcePrefabPath.str());
    if (!prefab) logError("Failed to find Event prefab at " + event->ResourcePrefabPath.str() + ", for " + eventId);
    return prefab;
}

}
