// Owns all designer tables of the card game (see DesignerDataFiles.h). The manager loads them when it is created. A table whose file is
// missing stays empty.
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

    void LoadDesignerData();               // reloads the tables; code that still holds an old record can go on using it
    void Initialize();                     // the first call reloads the tables, in case files were added since the start
    bool IsInitialize = false;
    static Model::CardLevelingDataCollection GenerateLevelingData();       // returns the table from its file, but with the default levels

private:
    void Created() override;
    DESCRIBED(PickACardDesignerDataManager);
};

}
