// All that can be chosen for a panel, as pictures: what happens, seen from where; who stands in a place, with which face; with which thing,
// where, and how it is said. They are shown with this very panel, so that the choice is between results. And who plays the story, to see it
// with another hero.
#pragma once
#include "game/tools/writers/SceneItemKinds.h"

namespace engine { class Label; class TextField; }
class FacialBlendshapesSlider;

class QuenorWritersToolSceneItemDropdown : public Component {
public:
    void SetDropDownValues(SceneItemDropdownType kind, const WritersToolScenePanel& panel, int slot);
    Event<std::string> ValueChanged;           // the id that was chosen
    Event<std::string> VariantChanged;         // a character's face, a panel's camera; empty: as it comes
    Event<float> StrengthChanged;              // of that face

private:
    void Started() override;
    void Step(float seconds) override;
    const SceneItemKind& Kind() const { return SceneItemKind::Of(mType); }
    void Fill(std::string words);              // with what has these words in its name
    void FillVariants();
    void ShowStrength();

    Ref<Object> ListRoot_, Person_, Picture_, SpeechBubble_;   // the templates of an item
    Ref<Object> Variants_, Variant_;           // below them, and the template of one
    Ref<Label> Header_;
    Ref<TextField> TextSearch_;
    Ref<FacialBlendshapesSlider> FacialBlendshapesSlider_;     // beside it
    Ref<PanelPhotographer> Photographer_;
    Ref<Object> Kinds_;                        // the tabs, by the names of what they show
    SceneItemDropdownType mType{};
    WritersToolScenePanel mPanel;
    int mSlot = 0;
    std::string mOffered;                      // what the items were made for
    float mWidth = 0;                          // and how wide the list was
    DESCRIBED(QuenorWritersToolSceneItemDropdown);
};
