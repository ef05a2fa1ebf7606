// The picture on a card: a small scene in which a figure shows the meaning of the card's word. Each card's template has one line for it:
//
//   <CardPicture scene="Cards/Meanings/Secret" pose="Sneak" face="Sly"/>
//
// The figure is the active hero, unless `figure` names another one. Words with the same meaning have the same scene, so that players can
// see which words form a chain before they read them. Comic covers and word games use this component, too.
#pragma once
#include "game/Game.h"

namespace engine { class Drawing; class Image; class Puppet; }

class CardPicture : public Component {
public:
    std::shared_ptr<const Drawing> scene;
    std::string figure = "hero";               // "hero": the active hero; empty: no figure, so that `thing` fills the picture
    std::string pose = "Idle", face = "Happy";
    std::shared_ptr<const Drawing> thing;      // shown in front of the figure; may be null
    Vector2 thingShift;
    float height = 320;                        // height of the whole figure; the picture shows it only down to the hips
    Vector2 shift;                             // moves the figure by x to the right, and by y up
    bool isMirrored = false;

    void Show();                               // updates the picture after a setting has changed
    void CopySettingsFrom(const CardPicture&);

private:
    void Created() override { Show(); }

    Ref<Image> Scene_;
    Ref<Image> SmallThing_, LargeThing_;       // both show `thing`: SmallThing_ in front of a figure, LargeThing_ if there is no figure
    Ref<Puppet> Actor_;
    DESCRIBED(CardPicture);
};
