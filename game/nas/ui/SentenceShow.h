// Plays a room with made-up words, so that drawings, labels and drags can be tried: ./play development Samples/Rooms
//
// The game's own controller takes its place. What it does with the screen is worth keeping: who is asked for what, and when.
#pragma once
#include "game/Game.h"

namespace engine { class DropSlot; }
class ObjectMarkers;
class RoomCamera;
class RoomRules;
class RoomThing;
class WordStack;

struct ShownVerb {
    std::string id, preposition;               // without one it needs no target
    List<std::string> words, adverbs;          // all that mean it, and the core words for how it is done
    DESCRIBED(ShownVerb);
};
struct ShownAdverb {
    std::string category;
    List<std::string> words;                   // the core word first
    DESCRIBED(ShownAdverb);
};
struct ShownWords {
    List<ShownVerb> verbs;
    List<ShownAdverb> adverbs;
    DESCRIBED(ShownWords);
};

class SentenceShow : public Component {
public:
    List<std::string> rooms;
    Ref<Object> Screen, Place;                 // the sentence screen; where rooms go
    Ref<RoomCamera> View;

    void Go() { mIsGoing = true; }             // "Let's go"
    void Clear();                              // the sentence
    void ShowObjectives();
    void HideTip();

private:
    void Started() override { start(Play()); }
    Routine Play();
    Routine PlayTurn();
    Routine Act();

    void Enter(const std::string& room);
    void OfferThings(bool isTarget);
    void OfferVerbs();
    void OfferAdverbs();
    Ref<Object> Offer(const std::string& picture, const List<std::string>& words, const char* tile, const std::string& id);
    void ClearWords();
    void TakeThing(std::string id, bool isTarget);
    void Take(std::string id, std::string word, bool isVerb);
    void Say(const char* slot, const std::string& word);
    void Ask(const char* slot);                // which gap is next
    std::string PrepositionTo(bool isContainer) const;
    void Miss();
    Ref<Object> Slot(const char* name) const;
    Ref<DropSlot> SlotFor(const char* name) const;
    Ref<RoomThing> Thing(const std::string& id) const;
    Ref<Object> Part(const char* path) const;

    struct Sentence { std::string thing, verb, verbWord, adverb, adverbWord, target; } mSentence;
    std::shared_ptr<const ShownWords> mWords;
    Ref<Object> mRoom;
    Ref<RoomRules> mRules;
    int mTurns = 6, mMisses = 0;
    bool mIsComplete = false, mIsGoing = false;
    DESCRIBED(SentenceShow);
};
