// The parents' corner: a page for adults with one card for each topic. To add a card, add a template with a ParentsCornerSectionBase to the
// object Cards in Prefabs/UI/ParentsCornerViewUI.xml. A card that this game can't offer deactivates its own object in Created().
#pragma once
#include "game/ui/UIScreenBase.h"
#include <vector>

ENUM(ParentsCornerScreensIds, ParentsCornerLanding)            // the page's id in its view

class ParentsCornerSectionBase : public Component {
public:
    virtual void OnActive() {}                 // called whenever the page appears
    virtual void OnDeActive() {}
    DESCRIBED(ParentsCornerSectionBase);
};

class ParentCornerLanding : public UIOverlayScreenBase {
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    std::vector<Ref<ParentsCornerSectionBase>> mParentsCornerSections;
    DESCRIBED(ParentCornerLanding);
};
