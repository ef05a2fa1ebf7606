// Words that the player drags or taps into the sentence: names of objects in the room, and stacks of verbs and adverbs at its side.
// NASWordButton has what both have in common.
#pragma once
#include "game/nas/controller/EventStage.h"

namespace engine { class Draggable; class DropSlot; class Image; }
class SynonymStack;

namespace Tarnwick::NAS {

ENUM(NASButtonType, Action, VerbSynonym, Adverb, AdverbSynonym)                // Action: a hero's own action

class NASWordButton : public Component {
public:
    // Called when the word was placed in its gap, with the id of its core word and the word itself. For objects: with the object's key in
    // the room ("KETTLE_1") and an empty text.
    Event<std::string, std::string> OnPlaced;

    void SetUpDrag(Ref<DropSlot> target);      // `target`: the gap for this word in the sentence
    Ref<Draggable> GetDraggable() const;

protected:
    virtual void OnCompleteDrag() = 0;         // called when the word is in its gap
    virtual const char* WordKind() const = 0;  // the kind of word, as the analytics name it

private:
    void Press();
    void Lift();
    void Tap();
    void Drop(Ref<DropSlot>);
    void Miss();
    // Reports this step of dragging the word to the analytics, but only in the tutorial's first event.
    void Report(const char* step) const;

    Ref<DropSlot> mTarget;
    int mNumberOfFailedDragAttempts = 0;
    DESCRIBED(NASWordButton);
};

class NASObjectButton : public NASWordButton {
public:
    void SetUpAsObject(const std::string& id, bool isAvailable);

private:
    void OnCompleteDrag() override;
    const char* WordKind() const override { return "Noun"; }

    std::string mId;                           // the object's key in the room: "KETTLE_1"
    DESCRIBED(NASObjectButton);
};

// A button with a verb or an adverb. Available synonyms of the same core word are in one stack.
class NASActionButton : public NASWordButton {
public:
    struct Offer {
        std::string interaction;               // text of the button; can be empty if the word isn't available
        std::string id, synonymId;             // ids of the core word and of the synonym
        NASButtonType type{};
        bool isAvailable = true, isNew = false;
        // If the word is available: `category` is its category if the word leads to a skill game, otherwise empty. If the word isn't
        // available: `category` is the skill that a hero needs for it, and `threshold` the level of this skill.
        std::string category;
        int threshold = 0;
    };
    void SetUp(const Offer&, int buttonNumber);                // buttons with higher numbers appear later
    bool CanAdd(const Offer&) const;           // true if the word can share this button, as a synonym
    void Add(const Offer&);

private:
    void OnCompleteDrag() override;
    const char* WordKind() const override { return IsAdverb() ? "Adverb" : "Verb"; }
    bool IsAdverb() const { return mOffer.type == NASButtonType::Adverb || mOffer.type == NASButtonType::AdverbSynonym; }
    void ShowWhoCan();

    Ref<Object> NewIcon_, AttributeLock_;
    Ref<Image> Skill_;                         // icon of the word's category, if it leads to a skill game; null: not displayed
    float RevealSpeed_ = 5;                    // buttons that appear per second
    Offer mOffer;
    std::vector<std::string> mSynonyms;        // ids of the words in the stack, in the same order; a hero's own action has its text instead
    DESCRIBED(NASActionButton);
};

}
