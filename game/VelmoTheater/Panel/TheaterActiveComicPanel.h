// A comic panel on its little stage: puts people, things and speech bubbles into the places that its template has for them, shows
// itself through its own camera, and comes alive for a second. Then it rests as a picture.
//
// A template has a Cast and Things, whose slots a strip fills by their order, and Bubbles with their locations. The second
// character or the first thing is who the sentence is about: most panels have a place for either, and use one.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/Panel/TheaterActiveCommicPanelDialogHandler.h"

namespace engine { class Camera; class Clip; class Drawing; }
class TheaterActiveComicPanelAudioHandler;
class TheaterComicCharacterSlot;
class TheaterComicPanelCharacterBase;
class TheaterComicPropSlot;

class TheaterActiveComicPanel : public Component {
public:
    using ComicPanel = Tarnwick::MissionSystem::ComicPanel;

    // The panel that a record asks for, filled and hidden. Stories look in VelmoTheater/ComicPanels first, card games only in
    // VelmoTheater/VelmoPACTheater. One that is missing is reported, and another one takes its place.
    // The picture's number decides what differs each time (PanelVariety). 0: the record's own, or what is said, so that a saved comic stays
    // as it was.
    static Ref<TheaterActiveComicPanel> Load(const ComicPanel& panel, Ref<Object> parent, bool isCardGames = false, unsigned picture = 0);

    void Setup(const ComicPanel& panel);       // while it is hidden
    void ShowPanel(bool resetPanel);           // poses everybody, and swipes its camera in. Taps count when that is over
    void HidePanel();                          // its sound fades
    void RefreshPanel(const std::string& panelId);             // poses everybody as that panel's design says
    void RefreshPanelWritersTool() { RefreshPanel(mPanelData.TypeOfPanel); }
    void ResetPanel() { GetDialogHandler().Reset(); }

    TheaterActiveCommicPanelDialogHandler& GetDialogHandler();
    void StartAmbientAudio();
    bool HasAudioClip() const { return PanelAudioClip_ != nullptr; }
    std::shared_ptr<const Clip> GetAudioClip() const;          // the best of those that the record names; or none

    void SetBlendShape(int slot, const BlendShapeSetting&);
    void ShowGenericTalkingSign(const std::string& characterId);               // beside them, where their slot has one
    void SetBackground(const std::string& name);               // one that isn't there changes nothing
    std::string BackgroundMaterial() const;                    // the name of the place that is seen

    // ---- for photographs
    void Play();                               // from its beginning
    void Rest();                               // as after its second; what is held, and bubbles, are there in the next frame
    // At rest, with the bubbles that it shows; none without a window
    std::shared_ptr<const Drawing> Photograph(int width, int height);

    std::string ComicPanelId() const { return object().name.substr(0, object().name.find('~')); }
    Ref<Camera> MainCamera() const { return MainCamera_; }
    void SetCamera(Ref<Camera> camera) { MainCamera_ = camera; }
    const ComicPanel& PanelData() const { return mPanelData; }
    Ref<Object> RootOfPanelCharacterSlots() const { return RootOfPanelCharacterSlots_; }
    Ref<Object> RootOfPanelPropsSlots() const { return RootOfPanelPropsSlots_; }
    std::vector<Ref<TheaterComicCharacterSlot>> CharacterSlots() const;        // in their order
    std::vector<Ref<TheaterComicPropSlot>> PropsSlot() const;

private:
    void SetUpCharacters();
    void SetUpProps(const List<Text>& props);
    void SetUpPlace();                         // a strip's Background may name one of VelmoTheater/Places, or an adverb's category
    void LeaveEmptySlotsOut();

    Ref<TheaterActiveComicPanelAudioHandler> AudioHandler_;
    std::shared_ptr<const Clip> PanelAudioClip_;               // heard once when it stands there; the record may name another
    Ref<Camera> MainCamera_;
    Ref<Object> RootOfPanelCharacterSlots_, RootOfPanelPropsSlots_;
    ComicPanel mPanelData;
    unsigned mPicture = 0;
    DESCRIBED(TheaterActiveComicPanel);
};
