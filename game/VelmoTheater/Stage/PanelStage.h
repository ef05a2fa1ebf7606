// A comic panel's little stage: puts people, things and speech bubbles into the places that its template has for them, and lets it
// come alive for a second. Then it rests as a picture.
//
// A template has a Cast and Things, whose children are the places by slot, and Bubbles, whose children are BubblePlaces. The
// second character or the first thing is who the sentence is about: most panels have a place for either, and use one.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/ComicPanelSequence.h"

namespace engine { class Camera; class Drawing; }

class BubblePlace : public Component {         // the largest that a bubble may be; it takes what it needs
public:
    int column = 0, row = 0;
    std::string speaker;                       // a slot's name
    Vector2 hugs{0, 1};                        // where in its place it stays
    float sinks = 0;                           // so far down towards a small speaker
    float gap = 0;                             // the tail ends so much earlier: for hats
    DESCRIBED(BubblePlace);
};

class PanelStage : public Component {
public:
    static Ref<Object> Find(const std::string& panelId);       // its template, of a story or of the card game; none when there is none

    void Fill(const Tarnwick::MissionSystem::ComicPanel&);
    void Play();                               // from its beginning
    void Rest();                               // as after its second; what is held, and bubbles, are there in the next frame
    void ShowBubbles(int count);               // the first so many
    int BubbleCount() const { return int(mBubbles.size()); }

    Ref<Camera> MainCamera() const { return Camera_; }
    std::shared_ptr<const Drawing> Photograph(int width, int height);      // at rest, with all bubbles

private:
    void Speak(const Tarnwick::MissionSystem::ComicPanelDialog&);

    Ref<Camera> Camera_;
    std::vector<Ref<Object>> mBubbles;         // in the order in which they are read
    DESCRIBED(PanelStage);
};
