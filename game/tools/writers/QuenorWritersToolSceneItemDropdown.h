// Lists as pictures what a writer can choose for a panel: the action and the camera, a character and their face, a thing, the place, the
// style of a speech bubble. For actions, cameras and places, each picture shows the current panel with that choice. The writer can also
// choose another hero here, to see the story as that hero's player does.
#pragma once
#include "game/tools/writers/SceneItemKinds.h"

namespace engine { class Label; class TextField; }
class FacialBlendshapesSlider;

class QuenorWritersToolSceneItemDropdown : public Component {
public:
    void SetDropDownValues(SceneItemDropdownType kind, const WritersToolScenePanel& panel, int slot);
    SceneItemDropdownType Type() const { return mType; }       // the kind of choices that are in the list
    Event<std::string> ValueChanged;           // raised with the id of the chosen item
    Event<std::string> VariantChanged;         // raised with a character's face or a panel's camera; empty: the game chooses one
    Event<float> StrengthChanged;              // raised with the strength of the face's expression

private:
    void Started() override;
    void Step(float seconds) override;
    const SceneItemKind& Kind() const { return SceneItemKind::Of(mType); }
    void Fill(std::string words);              // fills the list with the items that have these words in their names
    void FillVariants();
    void ShowStrength();

    Ref<Object> ListRoot_, Person_, Picture_, SpeechBubble_;   // the list, and templates for its items
    Ref<Object> Variants_, Variant_;           // the list of faces or cameras, and the template for its items
    Ref<Label> Header_;
    Ref<TextField> TextSearch_;
    Ref<FacialBlendshapesSlider> FacialBlendshapesSlider_;     // sets how strong the face's expression is
    Ref<PanelPhotographer> Photographer_;
    Ref<Object> Kinds_;                        // tabs, which are named like the SceneItemDropdownType that they show
    SceneItemDropdownType mType{};
    WritersToolScenePanel mPanel;
    int mSlot = 0;
    std::string mItemsKey;                     // identifies the panel and the choices that the items were made for
    float mWidth = 0;                          // width of the list when its items were made
    DESCRIBED(QuenorWritersToolSceneItemDropdown);
};
