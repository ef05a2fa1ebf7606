// The words that a player brings into the sentence, with a finger that drags them there or just taps them: names of things in the room,
// and stacks of verbs and adverbs at its side. What both do the same is here once.
#pragma once
#include "game/nas/controller/EventStage.h"

namespace engine { class Draggable; class DropSlot; class Image; }
class WordStack;

namespace Tarnwick::NAS {

ENUM(NASButtonType, Action, VerbSynonym, Adverb, AdverbSynonym)                // Action: the hero's own way to do something

class NASWordButton : public Component {
public:
    Event<std::string, std::string> OnTaken;   // it lies in its gap: its id, and the word itself; things have only the id

    void SetUpDrag(Ref<DropSlot> target);      // its gap in the sentence
    Ref<Draggable> Word() const;

protected:
    virtual void OnCompleteDrag() = 0;         // it lies in its gap
    virtual const char* WordKind() const = 0;  // for reports

private:
    void Press();
    void Take();
    void Tap();
    void Drop(Ref<DropSlot>);
    void Miss();
    void Report(const char* step) const;       // in the tutorial's first event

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

    std::string mId;                           // the room key
    DESCRIBED(NASObjectButton);
};

// All words for one core word lie in one stack.
class NASActionButton : public NASWordButton {
public:
    struct Offer {
        std::string interaction;               // what it says
        std::string id, synonymId;             // of the core word
        NASButtonType type{};
        bool isAvailable = true, isNew = false;
        std::string category;                  // of the hero's skill that it would take, and how much of it
        int threshold = 0;
    };
    void SetUp(const Offer&, int buttonNumber);                // later ones appear later
    bool Takes(const Offer&) const;            // into its stack
    void Add(const Offer&);

private:
    void OnCompleteDrag() override;
    const char* WordKind() const override { return IsAdverb() ? "Adverb" : "Verb"; }
    bool IsAdverb() const { return mOffer.type == NASButtonType::Adverb || mOffer.type == NASButtonType::AdverbSynonym; }
    void ShowPicture();
    void ShowWhoCan();

    Ref<Object> NewIcon_, AttributeLock_;
    Ref<Image> Skill_;                         // what kind of skill the verb takes here: it is decided by a game
    float RevealSpeed_ = 5;                    // buttons in a second
    Offer mOffer;
    std::vector<std::string> mSynonyms;        // by their place in the stack
    DESCRIBED(NASActionButton);
};

}
