// All that can be chosen for a panel, as pictures: what happens, seen from where; who stands in a place, with which face; with which thing,
// where, and how it is said. They are shown with this very panel, so that the choice is between results. And who plays the story, to see it
// with another hero.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/WritersToolScene.h"

namespace engine { class Drawing; class Image; class Label; class TextField; }
class PanelPhotographer;

ENUM(SceneItemDropdownType, Character, Prop, Background, SpeechBubble, Panel, Hero)

std::string lower(std::string text);
inline bool isBlank(const std::string& text) { return text.find_first_not_of(' ') == std::string::npos; }
std::string readable(const std::string& id);                   // "WinterJar" and "WINTER_JAR" are both a "Winter jar"
std::shared_ptr<const engine::Drawing> drawingOf(const std::string& thing);     // as comics show it; none: they don't
void drawThing(const std::string& id, Ref<Image> where);

struct CastMember {                            // of a role's or somebody's id, as the story has them now; none: "Nobody"
    explicit CastMember(const std::string& id);
    std::string name, figure;
};

class QuenorWritersToolSceneItemDropdown : public Component {
public:
    // Of characters, or of bubbles: BubbleAt.
    void SetDropDownValues(SceneItemDropdownType kind, const WritersToolScenePanel& panel, int slot);
    static int BubbleAt(int column, int row) { return row * 2 + column; }
    Event<std::string> ValueChanged;           // the id that was chosen
    Event<std::string> VariantChanged;         // a character's face, a panel's camera; empty: as it comes

private:
    struct Option { std::string text, UniqueID; };
    void Started() override;
    bool ShowsPanels() const { return mType == SceneItemDropdownType::Panel || mType == SceneItemDropdownType::Background; }
    std::string Chosen() const;
    std::vector<Option> Options() const;
    void Fill(std::string words);              // with what has these words in its name
    void FillItem(Object& item, const Option&, bool isChosen);
    std::vector<Option> Variants() const;
    std::string ChosenVariant() const;
    void FillVariants();
    const WritersToolSpeechBubble* Bubble() const;

    Ref<Object> ListRoot_, Person_, Picture_, SpeechBubble_;   // the templates of an item
    Ref<Object> Variants_, Variant_;           // below them, and the template of one
    Ref<Label> Header_;
    Ref<TextField> TextSearch_;
    Ref<PanelPhotographer> Photographer_;
    Ref<Object> Kinds_;                        // the tabs, by the names of what they show
    SceneItemDropdownType mType{};
    WritersToolScenePanel mPanel;
    int mSlot = 0;
    std::string mQuestion, mOffered;           // what the items were made for
    DESCRIBED(QuenorWritersToolSceneItemDropdown);
};
