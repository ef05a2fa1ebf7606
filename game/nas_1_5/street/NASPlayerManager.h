// The hero in a street event: position, animations, hearts and adverbs.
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

    // The hero walks to a place beside the thing. Until the sentence is over, touches can't send the hero anywhere else.
    void SendTo(const NASInteractableObject&);
    void SendTo(const NASInteractableObject&, Vector3 place);  // to this place beside the thing
    static void TurnTo(Vector3 place);
    void SetArrived() { mIsOnTheWay = false; }
    bool HasArrived() const { return !mIsOnTheWay; }
    static void ApplyCharacterAnimation(const std::string& trigger);
    Vector3 HandPosition(bool isLeft) const;

    // Hearts: an unsuitable adverb costs one, except with some verbs (Action::AffectsHeroHealth). If none is left, the event is lost.
    void SetUpHeroSettings(const HeroSettings&);               // gives the hero as many hearts as the settings say
    int GetMaxHP() const { return mPlayerMaxHP; }
    int GetPlayerHP() const { return mPlayerHP; }
    UpdateHealthBarEventArgs RemoveHP(int amount = 1) { return ChangeHP(-amount); }
    void RecoverHP(int amount = 1) { ChangeHP(amount); }

    static List<Text> GetHeroAdverbDeck();     // the hero's own adverbs
    static List<Text> GetAdverbDeck(NASWordClass);             // adverbs that similar heroes use with verbs of this class

private:
    void Started() override;
    UpdateHealthBarEventArgs ChangeHP(int by);
    bool mIsOnTheWay = false;
    int mPlayerMaxHP = 3, mPlayerHP = 3;
    DESCRIBED(NASPlayerManager);
};

}
