// Shows which chains an adverb belongs to: a glow as long as it does, and a banner that says why when it joins.
#pragma once
#include "engine/screen/Drawing.h"
#include "game/Game.h"
#include "game/NAS_PickACard/Model/Enums.h"
#include <deque>

namespace engine { class Image; }

namespace Tarnwick::NASPickACard::View {

using namespace Model;

// How one combination of chains looks.
struct ChainEffectProperties {
    bool Synonym = false, Alliteration = false;
    List<Ref<Object>> ChainBonusText;
    std::shared_ptr<const Drawing> ChainBonusTexture;          // of the glow
    DESCRIBED(ChainEffectProperties);
};

class ChainBonusEffectController : public Component {
public:
    void SetUpChainBonusEffect(bool isNewCard, AdverbChainType);
    void DisableAChainBonus(AdverbChainType);
    void DisableAllChainBonuses();

private:
    const ChainEffectProperties& Look() const; // the first that has all chains of this card
    void ChangeChainType(AdverbChainType, bool isInChain);
    Routine DisplayChainText();

    Ref<Object> ChainTextParent_;              // the banner
    Ref<Image> Effect_;
    List<ChainEffectProperties> ChainEffectProperties_;
    bool mIsSynonym = false, mIsAlliteration = false;
    Ref<Run> mTelling;
    std::deque<Ref<Object>> ChainBonusesText;  // still to be shown
    DESCRIBED(ChainBonusEffectController);
};

}
