// The choices that a writer has for a comic panel. Each kind of choice, such as characters or things, has a class. The class knows the
// question to ask, the options, the current choice, and how a new choice changes the panel. QuenorWritersToolSceneItemDropdown shows all
// kinds through this interface.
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

    // `slot` is the slot of a character, or for a speech bubble the result of BubbleAt.
    virtual std::string Question(const Panel&, int slot) const = 0;
    virtual std::string ChosenOption(const Panel&, int slot) const = 0;
    // Returns all options. The current choice is among them, even if somebody has typed it into the story's file. If there are `words`,
    // returns only the options with these words in their names. Then the options of More() are searched, too.
    Options OfferedOptions(const Panel&, int slot, const std::string& words = {}) const;
    virtual bool CanBeSearched() const { return Look() == Tile::Person; }
    virtual void Choose(Panel&, int, const std::string&) const {}

    enum class Tile { Person, Picture, SpeechBubble };         // Person: a head or a thing; Picture: a panel; SpeechBubble: a bubble
    virtual Tile Look() const { return Tile::Person; }
    virtual void Draw(Object& item, const Panel&, int slot, const std::string& id, PanelPhotographer&) const = 0;

    // Variants of the current choice: the faces of a character, the cameras of a panel. Most kinds of choices have no variants.
    virtual Options Variants(const Panel&, int) const { return {}; }
    virtual std::string ChosenVariant(const Panel&, int) const { return ""; }
    virtual void ChooseVariant(Panel&, int, const std::string&) const {}       // if the id is empty, the game chooses the variant
    virtual void DrawVariant(Ref<engine::Image>, const Panel&, int, const std::string&, PanelPhotographer&) const {}
    // Strength of the chosen variant, such as a smile. 1 is the usual strength. 0 means that no strength can be set.
    virtual float Strength(const Panel&, int) const { return 0; }
    virtual void SetStrength(Panel&, int, float) const {}

protected:
    ~SceneItemKind() = default;
    virtual Options All(const Panel&, int slot) const = 0;
    virtual Options More(const Panel&, const std::string& words) const; // returns further options, which the writer only finds by searching
};
