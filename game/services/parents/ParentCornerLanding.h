// The page for grown-ups: a wall of cards, one for each matter. A new card is a template with a section on it, below Cards in
// Prefabs/UI/ParentsCornerViewUI.xml; one that this game can't offer switches its own object off when it is created.
#pragma once
#include "game/ui/UIScreenBase.h"
#include <vector>

ENUM(ParentsCornerScreensIds, ParentsCornerLanding)            // what its view calls it

class ParentsCornerSectionBase : public Component {
public:
    virtual void OnActive() {}                 // whenever the page comes into sight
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
