// The hero in an event of the street: where they stand, what they do, how many hearts they have left, and which words are theirs.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/Records.h"

namespace Tarnwick::NAS_1_5 {

class NASInteractableObject;

struct UpdateHealthBarEventArgs {
    int NewHealth = 0;
    bool IsDefeated = NewHealth <= 0;
};

class NASPlayerManager : public VelmoSingleton<NASPlayerManager> {
public:
    static std::string GetHeroId();

    void SendTo(const NASInteractableObject&);                 // beside it
    void Stay() { mIsOnTheWay = false; }
    bool HasArrived() const { return !mIsOnTheWay; }
    static void ApplyCharacterAnimation(const std::string& trigger);

    // Hearts: so many words may still not suit. They are the event's, so that they are the same for whoever comes back.
    int GetMaxHP() const;
    int GetPlayerHP() const;
    UpdateHealthBarEventArgs RemoveHP(int amount = 1) { return SetHP(GetPlayerHP() - amount); }
    void RecoverHP(int amount = 1) { SetHP(GetPlayerHP() + amount); }

    // One of these adverbs: the hero's own, if any is; else one that heroes of their kind say with such a verb; else any.
    std::string GetRandomAdverb(const List<Text>& from, NASWordClass) const;
    static List<Text> GetHeroAdverbDeck();
    static List<Text> GetAdverbDeck(NASWordClass);

private:
    UpdateHealthBarEventArgs SetHP(int hearts);
    bool mIsOnTheWay = false;
    DESCRIBED(NASPlayerManager);
};

}
