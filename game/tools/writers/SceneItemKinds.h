// What can be chosen for a panel, a class for each kind: what is asked and offered, what is there now, and what a choice changes. The list
// (QuenorWritersToolSceneItemDropdown) shows any of them, and knows none.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/WritersToolScene.h"

namespace engine { class Image; }
class PanelPhotographer;

ENUM(SceneItemDropdownType, Character, Prop, Background, SpeechBubble, Panel, Hero, Comic)

struct WritersToolOptionData { std::string text, UniqueID; };

class SceneItemKind {
public:
    using Panel = WritersToolScenePanel;
    using Options = std::vector<WritersToolOptionData>;
    static const SceneItemKind& Of(SceneItemDropdownType type);
    static int BubbleAt(int column, int row) { return row * 2 + column; }

    // `slot` is who of them is meant, or which bubble: BubbleAt.
    virtual std::string Question(const Panel&, int slot) const = 0;
    virtual std::string Chosen(const Panel&, int slot) const = 0;
    // Also what is there already, whoever wrote it into the file; and all that has these words in its name, once somebody looks for it
    Options Offered(const Panel&, int slot, const std::string& words = {}) const;
    virtual bool CanBeSearched() const { return Look() == Tile::Person; }
    virtual void Choose(Panel&, int, const std::string&) const {}

    enum class Tile { Person, Picture, SpeechBubble };         // how an item looks; pictures and bubbles show this very panel
    virtual Tile Look() const { return Tile::Person; }
    virtual void Draw(Object& item, const Panel&, int slot, const std::string& id, PanelPhotographer&) const = 0;

    // In which way: a face, a camera. Most have none.
    virtual Options Variants(const Panel&, int) const { return {}; }
    virtual std::string ChosenVariant(const Panel&, int) const { return ""; }
    virtual void ChooseVariant(Panel&, int, const std::string&) const {}       // empty: as it comes
    virtual void DrawVariant(Ref<engine::Image>, const Panel&, int, const std::string&, PanelPhotographer&) const {}
    // And how much of it is seen, 1 being the usual. 0: nobody can say
    virtual float Strength(const Panel&, int) const { return 0; }
    virtual void SetStrength(Panel&, int, float) const {}

protected:
    ~SceneItemKind() = default;
    virtual Options All(const Panel&, int slot) const = 0;
    virtual Options More(const Panel&, const std::string& words) const;        // beside those
};
