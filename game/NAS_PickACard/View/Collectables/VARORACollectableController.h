// The view of a collectable comic: its cover, and the part of its paper wrapper that isn't torn off yet.
//
//   auto comic = VARORACollectableController::Load(*save->GetCollectableInfo(id), shelf);
//   comic->OnUserClickLoadCollectableObj.add(this, &MyScreen::ShowLarge);
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/PickACardPlayerSaveData.h"

namespace engine { class Label; }

namespace Tarnwick::NASPickACard::View {

using Quenor_2_0::PlayerData::Model::PlayerCollectableSaveData;

// A paper wrapper that is torn off in six pieces. This component belongs on the wrapper's image.
class WrapperAnimationTool : public Component {
public:
    void SetIdle(int pieces);                  // shows the wrapper without the first `pieces` pieces
    void Remove(int piece) { Tear(piece, 1); } // shows the wrapper without this piece; the first one is 1
    void Animate(int piece);                   // tears off this piece, with a sound
    Action OnAnimationComplete;                // called once, when the piece is torn off

private:
    void Tear(int piece, float part);
    DESCRIBED(WrapperAnimationTool);
};

class VARORACollectableController : public Component {
public:
    static Ref<VARORACollectableController> Load(const PlayerCollectableSaveData&, Ref<Object> parent);

    Event<Ref<VARORACollectableController>> OnUserClickLoadCollectableObj;

    void SetPlayerCollectableData(const PlayerCollectableSaveData&);           // sets the data that the cover shows
    const PlayerCollectableSaveData& GetPlayerCollectableData() const { return mPlayerCollectable; }
    void AnimateWrapper(int pieces, Action onComplete);        // tears off piece number `pieces`
    std::string BannerText() const;            // tells how many pieces were found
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
