// The loaders of the card game's 22 designer tables: cards, hero decks, encounters, runs and so on. Each table has its own file.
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
    static std::string DataFileName() { return T::FILE_NAME; }
    static std::string GetPath() { return "XML/NAS_PAC/" + DataFileName(); }
    // Returns the path of the table's file, relative to the resources folder.
    static std::string GetSavePath() { return GetPath() + ".xml"; }
    static T LoadData() {                  // returns an empty table if the file can't be read
        return SerializationResources::ReadFileFromXML<T>(GetPath()).value_or(T());
    }
    static std::string SaveData(const T& table) {    // saves the table as "New_NAME.xml", not as the game's own file; returns the full path
        auto file = "New_" + DataFileName() + ".xml";
        Serialization::WriteFileToXML(table, file);
        return Serialization::GetFullPath(file);
    }
    // Returns an empty table; only the table of action cards gets a card for each verb.
    static T CreateFirstTimeDesignerData() {
        T table;
        if constexpr (std::is_same_v<T, VARORAHeroEffectCardCollection>) return table;
        else if constexpr (requires { table.CardCollection; }) table.CardCollection = {};
        else if constexpr (requires { table.DataCollection; }) table.DataCollection = {};
        else if constexpr (requires { table.HeroUnlockOrder; }) table.HeroUnlockOrder = {};
        if constexpr (std::is_same_v<T, ActionCardCollection>)
            for (auto type : valuesOf<ActionCardType>())
                table.CardCollection[std::string(nameOf(type))] = ActionCardFactory::GetPrototype(type);
        return table;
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
