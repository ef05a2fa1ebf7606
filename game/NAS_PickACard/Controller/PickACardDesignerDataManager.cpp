#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NASPickACard::Controller {

DESCRIBE(PickACardDesignerDataManager)

void PickACardDesignerDataManager::Created() {
    VelmoSingleton::Created();
    LoadDesignerData();
}

void PickACardDesignerDataManager::Initialize() {
    if (!std::exchange(IsInitialize, true)) LoadDesignerData();
}

Model::CardLevelingDataCollection PickACardDesignerDataManager::GenerateLevelingData() {
    auto table = CardLevelingController::LoadData();
    table.SetDefaultLevels();
    return table;
}

void PickACardDesignerDataManager::LoadDesignerData() {
    ActionCardsCollection = ActionCardsController::LoadData();
    AdjectiveCardsCollection = AdjectiveCardsController::LoadData();
    AdverbMultipilerCardsCollection = AdverbMultipilerCardsController::LoadData();
    BreakCardsCollection = BreakCardsController::LoadData();
    HeroFinisherCardsCollection = HeroFinisherCardsController::LoadData();
    CustomReactionsCollection = NASCustomReactionBundleController::LoadData();
    TargetsCollection = TargetCardsController::LoadData();
    WildMultilierCollection = WildMultiplierController::LoadData();
    HeroDecksCollection = HeroDecksController::LoadData();
    EventCollection = NASPickACardEventController::LoadData();
    RunCollection = NASPickACardRunController::LoadData();
    CardLevelingDataCollection = CardLevelingController::LoadData();
    PanelCollection = VARORAPanelCollectionController::LoadData();
    HeroEffectCardCollection = VARORAHeroEffectCardController::LoadData();
    NarrativeCardsCollection = NarrativeCardsController::LoadData();
    MastermindCardsCollection = MastermindCardController::LoadData();
    PlayerProgressionCollection = PlayerProgressionController::LoadData();
    NarrativeDialogCollection = NarrativeDialogDataController::LoadData();
    StoryCollection = NASPickACardStoryController::LoadData();
    CollectableCollection = PACCollectableDataController::LoadData();
    HeroQuipCollection = HeroDialogQuipController::LoadData();
    LoadingTipsCollection = LoadingScreenTipController::LoadData();
}

}
