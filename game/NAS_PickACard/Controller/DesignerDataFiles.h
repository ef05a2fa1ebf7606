// The loaders of the card game's 22 tables.
#pragma once
#include "game/NAS_PickACard/Model/CardLeveling.h"
#include "game/NAS_PickACard/Model/Cards.h"
#include "game/NAS_PickACard/Model/Events.h"
#include "game/NAS_PickACard/Model/HeroDecks.h"
#include "game/NAS_PickACard/Model/Panels.h"
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/NAS_PickACard/Model/Unlocks.h"
#include "game/persistence/Serialization.h"

namespace Tarnwick::NASPickACard::Controller {

using namespace Model;

template<class T> struct DesignerDataFileBase {
    static std::string GetPath() { return std::string("XML/NAS_PAC/") + T::FILE_NAME; }
    static T LoadData() {                  // an empty table when there is none
        return SerializationResources::ReadFileFromXML<T>(GetPath()).value_or(T());
    }
};

using ActionCardsController = DesignerDataFileBase<ActionCardCollection>;
using AdjectiveCardsController = DesignerDataFileBase<AdjectiveCardsCollection>;
using AdverbMultipilerCardsController = DesignerDataFileBase<AdverbMultiplierCollection>;
using BreakCardsController = DesignerDataFileBase<BreakCardCollection>;
using HeroFinisherCardsController = DesignerDataFileBase<HeroFinisherCardCollection>;
using NASCustomReactionBundleController = DesignerDataFileBase<NASCustomReactionBundleCollection>;
using TargetCardsController = DesignerDataFileBase<TargetCardCollection>;
using WildMultiplierController = DesignerDataFileBase<WildMultiplierCardCollection>;
using HeroDecksController = DesignerDataFileBase<HeroDecksCollection>;
using NASPickACardEventController = DesignerDataFileBase<NASPickACardEventCollection>;
using NASPickACardRunController = DesignerDataFileBase<NASPickACardRunCollection>;
using CardLevelingController = DesignerDataFileBase<CardLevelingDataCollection>;
using VARORAPanelCollectionController = DesignerDataFileBase<VARORAPanelCollection>;
using VARORAHeroEffectCardController = DesignerDataFileBase<VARORAHeroEffectCardCollection>;
using NarrativeCardsController = DesignerDataFileBase<NarrativeCardsCollection>;
using MastermindCardController = DesignerDataFileBase<MastermindCardCollection>;
using PlayerProgressionController = DesignerDataFileBase<PlayerProgressionCollection>;
using NarrativeDialogDataController = DesignerDataFileBase<NarrativeDialogCollection>;
using NASPickACardStoryController = DesignerDataFileBase<NASPickACardStoryCollection>;
using PACCollectableDataController = DesignerDataFileBase<PACCollectableCollection>;
using HeroDialogQuipController = DesignerDataFileBase<HeroDialogQuipCollection>;
using LoadingScreenTipController = DesignerDataFileBase<LoadingScreenTipCollection>;

}
