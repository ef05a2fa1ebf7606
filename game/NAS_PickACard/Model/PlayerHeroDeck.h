// The player's progress with one hero deck: the level and experience of each card, and the chosen finisher.
#pragma once
#include "game/NAS_PickACard/Model/CardLeveling.h"
#include "game/NAS_PickACard/Model/HeroDecks.h"

namespace Quenor_2_0::PlayerData::Model {

using namespace Tarnwick::NASPickACard::Model;

struct PlayerHeroDeck {
    static constexpr int MAX_UPGRADABLE_CARD_LEVEL = 5;        // the highest level, counted from 0

    Text UniqueId;
    QuenorHeroID HeroId{};
    Map<std::string, int> AdverbLevels, ActionLevels;          // the keys of all maps in this class are card ids
    Map<std::string, float> ActionEXP, AdverbEXP;
    Map<std::string, int> HeroFinisherCardsLevels;
    Map<std::string, bool> HeroFinisherAvailability;
    Text SelectedHeroFinisherCard;

    PlayerHeroDeck() = default;
    PlayerHeroDeck(const HeroDeck&, const CardLevelingDataCollection&);

    // Adds cards that are new in the designed deck. Existing progress is neither removed nor changed.
    void CrossCheckWithDesignerData(const HeroDeck&, const CardLevelingDataCollection&);

    struct SpecialCardSlot { int SlotIndex = 0; bool IsUnlocked = false; Text AssignedCardId = ""; };

    bool IsHeroFinisherUnlocked(const std::string& id) const;
    void IncrementActionCardLevel(const std::string& id) { IncrementCardLevel(ActionLevels, id); }
    void IncrementAdverbCardLevel(const std::string& id) { IncrementCardLevel(AdverbLevels, id); }
    void IncrementHeroFinisherLevel(const std::string& id) { IncrementCardLevel(HeroFinisherCardsLevels, id); }
    DESCRIBED(PlayerHeroDeck);

private:
    static void IncrementCardLevel(Map<std::string, int>& levels, const std::string& id);
};

}
