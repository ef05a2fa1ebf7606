// A comic of the collection: its cover, and as much of its wrapper as is still there.
//
//   auto comic = VARORACollectableController::Load(*save->GetCollectableInfo(id), shelf);
//   comic->OnUserClickLoadCollectableObj.add(this, &CollectableScreen::ShowLarge);
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/PickACardPlayerSaveData.h"

namespace engine { class Label; }

namespace Tarnwick::NASPickACard::View {

using Quenor_2_0::PlayerData::Model::PlayerCollectableSaveData;

// Paper that comes off in six pieces. It stands on the wrapper's image.
class WrapperAnimationTool : public Component {
public:
    void SetIdle(int pieces);                  // without so many
    void Animate(int piece);                   // this one is torn off, with the sound of it
    Action OnAnimationComplete;                // once

private:
    void Tear(int piece, float part);
    DESCRIBED(WrapperAnimationTool);
};

class VARORACollectableController : public Component {
public:
    static Ref<VARORACollectableController> Load(const PlayerCollectableSaveData&, Ref<Object> parent);

    Event<Ref<VARORACollectableController>> OnUserClickLoadCollectableObj;

    void SetPlayerCollectableData(const PlayerCollectableSaveData&);           // the cover shows them from then on
    const PlayerCollectableSaveData& GetPlayerCollectableData() const { return mPlayerCollectable; }
    void AnimateWrapper(int pieces, Action onComplete);        // tears off the last of so many
    std::string BannerText() const;            // how much of it was found
    void UpdateNewLabelState();

private:
    void ShowPieces();
    void OnClick() { OnUserClickLoadCollectableObj(this); }
    Ref<Label> Hero_, Name_, Number_, Pieces_;
    Ref<Object> Rare_, NewLabel_;
    Ref<WrapperAnimationTool> WrapperAnimationTool_;
    PlayerCollectableSaveData mPlayerCollectable;
    DESCRIBED(VARORACollectableController);
};

}
