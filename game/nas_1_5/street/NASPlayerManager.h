// The hero in an event of the street: where they stand, what they do, how many hearts they have left, and which words are theirs.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/Records.h"

struct HeroSettings;

namespace Tarnwick::NAS_1_5 {

class NASInteractableObject;

struct UpdateHealthBarEventArgs {
    int NewHealth = 0;
    bool IsDefeated = NewHealth <= 0;
};

class NASPlayerManager : public VelmoSingleton<NASPlayerManager> {
public:
    static std::string GetHeroId();

    void SendTo(const NASInteractableObject&);                 // beside it. No finger leads them away until the sentence is over
    void Stay() { mIsOnTheWay = false; }
    bool HasArrived() const { return !mIsOnTheWay; }
    static void ApplyCharacterAnimation(const std::string& trigger);
    Vector3 Hand(bool isLeft) const;

    // Hearts: so many words may still not suit
    void SetUpHeroSettings(const HeroSettings&);               // all are there again
    int GetMaxHP() const { return mPlayerMaxHP; }
    int GetPlayerHP() const { return mPlayerHP; }
    UpdateHealthBarEventArgs RemoveHP(int amount = 1) { return ChangeHP(-amount); }
    void RecoverHP(int amount = 1) { ChangeHP(amount); }

    static List<Text> GetHeroAdverbDeck();     // the hero's own words
    static List<Text> GetAdverbDeck(NASWordClass);             // those that heroes of their kind say with such a verb

private:
    void Started() override;
    UpdateHealthBarEventArgs ChangeHP(int by);
    bool mIsOnTheWay = false;
    int mPlayerMaxHP = 3, mPlayerHP = 3;
    DESCRIBED(NASPlayerManager);
};

}
