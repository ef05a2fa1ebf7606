// Takes the small pictures of verbs from their comic panels (ButtonPicture.h), with the player's hero. It takes one picture after the
// other, each in three frames, so that the game doesn't stop when many buttons appear. The pictures that were used most recently stay in
// memory, so that they appear at once the next time.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <deque>
#include <memory>
#include <vector>

namespace engine { class Drawing; }
class CardPicture;

class VerbPictures : public VelmoSingleton<VerbPictures> {
public:
    // Fills `where` with the verb's picture as soon as it is taken. `verb` is the name of a folder in VelmoTheater/Deeds. Only the last
    // call for a CardPicture counts.
    void Show(const std::string& verb, const std::string& hero, Ref<CardPicture> where);

private:
    struct Key {
        std::string verb, hero;
        auto operator<=>(const Key&) const = default;
    };
    struct Taken { Key key; std::shared_ptr<const Drawing> picture; };         // picture: null if the verb has none
    Routine TakePictures();
    void ForgetOldest();

    std::vector<Taken> mPictures;              // the most recently used ones last
    std::deque<std::pair<Key, Ref<CardPicture>>> mWaiting;
    Ref<Run> mTaking;                          // null while no picture is being taken
    DESCRIBED(VerbPictures);
};
