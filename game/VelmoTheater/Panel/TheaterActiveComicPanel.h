// A panel of a comic: a small stage with its own camera. Characters, things and speech bubbles are put into the slots of the panel's
// template. Characters and things take their final poses and places in about a second. After that, only details move, such as rain.
//
// The template contains the objects Cast and Things, whose slots are filled in the order of the strip, and Bubbles, with the locations of
// speech bubbles. The target of a sentence is either the second character or the first thing: most panels have a slot for both, but usually
// only one of these slots is used.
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

    // Loads the panel that `panel` describes, and fills it; the panel is still hidden. Stories look for the panel's template in
    // VelmoTheater/ComicPanels first, card games only in VelmoTheater/VelmoPACTheater. If there is no template, an error is logged, and
    // another panel is loaded instead. `picture` is the seed for the details that differ from picture to picture (PanelVariety). If
    // `picture` is 0, the seed depends on what the panel shows, so that a saved comic always looks the same.
    static Ref<TheaterActiveComicPanel> Load(const ComicPanel& panel, Ref<Object> parent, bool isCardGames = false, unsigned picture = 0);

    void Setup(const ComicPanel& panel);       // fills the panel; call it only while the panel is hidden
    void ShowPanel(bool resetPanel);           // poses the characters and moves the camera in; then taps are accepted
    void HidePanel();                          // only fades out the sounds; the panel stays visible
    void RefreshPanel(const std::string& panelId);             // poses the characters as in the design of the panel `panelId`
    void RefreshPanelWritersTool() { RefreshPanel(mPanelData.TypeOfPanel); }
    void ResetPanel() { GetDialogHandler().Reset(); }

    TheaterActiveCommicPanelDialogHandler& GetDialogHandler();
    void StartAmbientAudio();
    bool HasAudioClip() const { return PanelAudioClip_ != nullptr; }
    std::shared_ptr<const Clip> GetAudioClip() const;          // the first clip in the panel's data that exists, or null

    void SetBlendShape(int slot, const BlendShapeSetting&);
    void ShowGenericTalkingSign(const std::string& characterId);               // shows a sign beside the character, if the slot has one
    void SetBackground(const std::string& name);               // shows this place in the background; unknown names change nothing
    std::string BackgroundMaterial() const;                    // name of the current place

    // ---- taking pictures of the panel
    void Play();                               // starts the animation again
    void SkipToEnd();                          // shows the end of the animation; hands, held things and bubbles need up to three frames
    Routine ComeToRest();                      // skips to the end, and waits until hands, held things and bubbles are in their places
    // Returns a picture of the panel with its visible bubbles, or null if the game has no window.
    std::shared_ptr<const Drawing> Photograph(int width, int height);

    std::string ComicPanelId() const { return object().name.substr(0, object().name.find('~')); }
    Ref<Camera> MainCamera() const { return MainCamera_; }
    void SetCamera(Ref<Camera> camera) { MainCamera_ = camera; }
    const ComicPanel& PanelData() const { return mPanelData; }
    Ref<Object> RootOfPanelCharacterSlots() const { return RootOfPanelCharacterSlots_; }
    Ref<Object> RootOfPanelPropsSlots() const { return RootOfPanelPropsSlots_; }
    std::vector<Ref<TheaterComicCharacterSlot>> CharacterSlots() const;        // in the order in which a strip fills them
    std::vector<Ref<TheaterComicPropSlot>> PropsSlot() const;
    // The slots that things leave free, in the order of the strip's characters. If a slot's component is disabled, the slot is meant for a
    // thing: a character only gets it if there is no other.
    std::vector<Ref<TheaterComicCharacterSlot>> SlotsOfCharacters() const;

private:
    void SetUpProps();
    void SetUpCharacters();
    void HideBubblesInPictures();
    // Shows the place behind the characters. `Background` can also name an adverb, which changes nothing here (see ShowManner)
    void SetUpPlace();
    void HideEmptySlots();
    void ShowHeroOnce();
    void ShowTrace();
    bool HasSpeech() const;                    // false: the panel has no words except a caption

    Ref<TheaterActiveComicPanelAudioHandler> AudioHandler_;
    std::shared_ptr<const Clip> PanelAudioClip_; // played once when the panel is visible; the panel's data can name another clip
    Ref<Camera> MainCamera_;
    std::string Place_ = "Street";             // the background, unless the strip names another place
    Ref<Object> mPlace;
    Ref<Object> RootOfPanelCharacterSlots_, RootOfPanelPropsSlots_;
    ComicPanel mPanelData;
    unsigned mPicture = 0;
    bool mIsDeed = false;                      // true: the template is in VelmoTheater/Deeds
    DESCRIBED(TheaterActiveComicPanel);
};
