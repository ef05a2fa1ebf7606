// Shows to which chains (of synonyms or of alliterations) an adverb card belongs. The card glows while it is in a chain. When it joins one,
// a banner shows the reason for a moment.
#pragma once
#include "engine/screen/Drawing.h"
#include "game/Game.h"
#include "game/NAS_PickACard/Model/Enums.h"
#include <deque>

namespace engine { class Image; }

namespace Tarnwick::NASPickACard::View {

using namespace Model;

// The effects for cards in a synonym chain, in an alliteration chain, or in both.
struct ChainEffectProperties {
    bool Synonym = false, Alliteration = false;
    List<Ref<Object>> ChainBonusText;
    std::shared_ptr<const Drawing> ChainBonusTexture;          // the glow around the card
    DESCRIBED(ChainEffectProperties);
};

class ChainBonusEffectController : public Component {
public:
    void SetUpChainBonusEffect(bool isNewCard, AdverbChainType);
    void DisableAChainBonus(AdverbChainType);
    void DisableAllChainBonuses();

private:
    // Returns the effects for the chains of this card: the first of ChainEffectProperties_ that includes all of these chains
    const ChainEffectProperties& ActiveEffects() const;
    void ChangeChainType(AdverbChainType, bool isInChain);
    Routine DisplayChainText();

    Ref<Object> ChainTextParent_;              // the banner that tells why the card has joined a chain
    Ref<Image> Effect_;
    List<ChainEffectProperties> ChainEffectProperties_;
    bool mIsSynonym = false, mIsAlliteration = false;
    Ref<Run> mBannerRoutine;
    std::deque<Ref<Object>> ChainBonusesText;  // texts that the banner shows now, or will show later
    DESCRIBED(ChainBonusEffectController);
};

}
