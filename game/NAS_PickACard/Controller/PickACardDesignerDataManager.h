// Owns all that the card game is designed of. Reads it once, when it is created. A table whose file is missing stays empty.
#pragma once
#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NASPickACard::Controller {

class PickACardDesignerDataManager : public VelmoSingleton<PickACardDesignerDataManager> {
public:
    ActionCardCollection ActionCardsCollection;
    Model::AdjectiveCardsCollection AdjectiveCardsCollection;
    AdverbMultiplierCollection AdverbMultipilerCardsCollection;
    BreakCardCollection BreakCardsCollection;
    HeroFinisherCardCollection HeroFinisherCardsCollection;
    NASCustomReactionBundleCollection CustomReactionsCollection;
    TargetCardCollection TargetsCollection;
    WildMultiplierCardCollection WildMultilierCollection;
    Model::HeroDecksCollection HeroDecksCollection;
    NASPickACardEventCollection EventCollection;
    NASPickACardRunCollection RunCollection;
    Model::CardLevelingDataCollection CardLevelingDataCollection;
    VARORAPanelCollection PanelCollection;
    VARORAHeroEffectCardCollection HeroEffectCardCollection;
    Model::NarrativeCardsCollection NarrativeCardsCollection;
    MastermindCardCollection MastermindCardsCollection;
    Model::PlayerProgressionCollection PlayerProgressionCollection;
    Model::NarrativeDialogCollection NarrativeDialogCollection;
    NASPickACardStoryCollection StoryCollection;
    PACCollectableCollection CollectableCollection;
    HeroDialogQuipCollection HeroQuipCollection;
    LoadingScreenTipCollection LoadingTipsCollection;

    void LoadDesignerData();               // again; records that were handed out keep what they were
    void Initialize();                     // again, once: for tables that came after the manager
    bool IsInitialize = false;
    static Model::CardLevelingDataCollection GenerateLevelingData();       // the table, with the levels that cards usually have

private:
    void Created() override;
    DESCRIBED(PickACardDesignerDataManager);
};

}
