#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "engine/sound/Clip.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/IAnalytics.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/Entrance.h"
#include "game/VelmoTheater/Panel/PanelDecals.h"
#include "game/VelmoTheater/Panel/PanelSounds.h"
#include "game/VelmoTheater/Panel/PanelVariety.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/Playback/TheatreCameraTransitions.h"

DESCRIBE(TheaterActiveComicPanel, MEMBER(AudioHandler_), MEMBER(PanelAudioClip_), MEMBER(MainCamera_),
    MEMBER(RootOfPanelCharacterSlots_), MEMBER(RootOfPanelPropsSlots_))

using namespace Tarnwick::MissionSystem;

namespace {

constexpr auto ComicPanelPath = "VelmoTheater/ComicPanels/", PACPanelPath = "VelmoTheater/VelmoPACTheater/";
constexpr auto ComicFallback = "ComicPanel_C_Attack_PL_Fail", PACFallback = "Panel_Throw_Fail";

// Many panels have several views: "Panel_Thief_Hit~2" shows the same as "Panel_Thief_Hit". A story may name the one that it wants,
// "ComicPanel_Talk~Near"; where there is none, any will do.
Ref<Object> templateOf(const std::string& id, bool isCardGames, unsigned picture) {
    for (auto* folder : {ComicPanelPath, PACPanelPath}) {
        if (id.empty() || (isCardGames && folder == ComicPanelPath) || !hasResource(folder + id, ".xml")) continue;
        auto view = [&](unsigned number) { return folder + id + (number > 1 ? "~" + std::to_string(number) : ""); };
        unsigned views = 1;
        while (hasResource(view(views + 1), ".xml")) ++views;
        return loadTemplate(view(picture % views + 1));
    }
    auto view = id.rfind('~');
    return view == id.npos ? nullptr : templateOf(id.substr(0, view), isCardGames, picture);
}

const TheaterCharacter* designOf(const std::string& panelId, std::size_t slot) {
    auto panels = ResourceContainer::GetPanelDesignData();
    auto* design = panels ? panels->TheaterPanels.find(panelId) : nullptr;
    return design && slot < (*design)->CharactersInPanel.size() ? &(*design)->CharactersInPanel[slot] : nullptr;
}

// The same on every device and in every version: its own, or by what is written.
unsigned numberOf(const ComicPanel& panel) {
    if (panel.Picture) return unsigned(panel.Picture);
    unsigned number = 2166136261u;
    auto add = [&](const std::string& words) { for (unsigned char letter : words) number = (number ^ letter) * 16777619u; };
    add(panel.TypeOfPanel);
    for (auto& who : panel.Characters) add(who);
    for (auto& line : panel.ComicPanelDialogCollection) add(line.Text);
    return number;
}

}

Ref<TheaterActiveComicPanel> TheaterActiveComicPanel::Load(
    const ComicPanel& panel, Ref<Object> parent, bool isCardGames, unsigned picture) {
    std::string id = panel.TypeOfPanel;
    if (picture == 0) picture = numberOf(panel);
    auto original = templateOf(id, isCardGames, picture);
    if (!original) {
        logError("We are missing a comic panel with id " + id + " \n Please contact Design Dpt. ");
        original = templateOf(isCardGames ? PACFallback : ComicFallback, isCardGames, 0);
    }
    auto made = original ? copyObject(*original) : std::make_unique<Object>(id);
    made->setActive(false);
    auto& object = parent ? World::current().adopt(*parent, std::move(made)) : World::current().adopt(std::move(made));
    auto stage = object.get<TheaterActiveComicPanel>();
    if (!stage) stage = object.add<TheaterActiveComicPanel>();                 // an empty one, which the next tap leaves
    stage->Setup(panel);
    stage->mPicture = picture;
    Chance chance(stage->mPicture);
    PanelVariety::Dress(*stage, chance);
    return stage;
}

TheaterActiveCommicPanelDialogHandler& TheaterActiveComicPanel::GetDialogHandler() {
    auto handler = object().get<TheaterActiveCommicPanelDialogHandler>();
    return handler ? *handler : *object().add<TheaterActiveCommicPanelDialogHandler>();
}

std::vector<Ref<TheaterComicCharacterSlot>> TheaterActiveComicPanel::CharacterSlots() const {
    return RootOfPanelCharacterSlots_ ? RootOfPanelCharacterSlots_->findAllBelow<TheaterComicCharacterSlot>(Find::All)
                                      : std::vector<Ref<TheaterComicCharacterSlot>>();
}
std::vector<Ref<TheaterComicPropSlot>> TheaterActiveComicPanel::PropsSlot() const {
    return RootOfPanelPropsSlots_ ? RootOfPanelPropsSlots_->findAllBelow<TheaterComicPropSlot>(Find::All)
                                  : std::vector<Ref<TheaterComicPropSlot>>();
}

// ---- from the strip

void TheaterActiveComicPanel::Setup(const ComicPanel& panel) {
    mPanelData = panel;
    if (auto clip = GetAudioClip()) PanelAudioClip_ = clip;
    GetDialogHandler().Construct(panel.ComicPanelDialogCollection);
    SetUpCharacters();
    SetUpProps(panel.Props);
    SetUpPlace();
    PanelVariety::ShowManner(*this, panel.Background);
    LeaveEmptySlotsOut();
}

void TheaterActiveComicPanel::SetUpCharacters() {
    auto slots = CharacterSlots();
    for (std::size_t i = 0; i < std::min(slots.size(), mPanelData.Characters.size()); ++i) {
        auto& id = mPanelData.Characters[i];
        auto character = id.empty() || slots[i]->IsNeverOverriden_ ? nullptr : TheaterManager::LoadCharacterFromResource(id);
        if (!character) continue;
        slots[i]->AssignCharacter(character);
        if (auto* face = mPanelData.FacialExpressions.find(int(i))) character->SetUpBlendShapes(*face);
    }
}

// Beside somebody who speaks there is no room for what else is said in their pictures.
void TheaterActiveComicPanel::SetUpProps(const List<Text>& props) {
    bool isTalk = std::ranges::any_of(
        mPanelData.ComicPanelDialogCollection, [](auto& line) { return line.Type != QuenorSpeechBubbleType::Caption; });
    auto hush = [isTalk](Object& picture) {
        if (isTalk) for (auto& bubble : picture.findAllBelow<TheaterPanelSpeechBubble>(Find::All)) bubble->object().setActive(false);
    };
    auto slots = PropsSlot();
    for (auto i = std::min(slots.size(), props.size()); i-- > 0;) {            // the first one makes room for those behind it
        auto prop = props[i].empty() ? nullptr : TheaterManager::LoadPropFromResource(props[i]);
        if (!prop) continue;
        hush(*prop);
        slots[i]->SetProp(prop);
    }
    for (auto& slot : CharacterSlots()) if (auto somebody = slot->AssignedCharacter()) hush(somebody->object());
}

void TheaterActiveComicPanel::SetUpPlace() {
    auto backdrop = object().find("Stage/Backdrop");
    if (!backdrop) return;
    bool isFlash = BackgroundMaterial().starts_with("Flash");  // it goes off anywhere
    SetBackground(mPanelData.OverriddenBackgroundId.empty() || isFlash ? mPanelData.Background.str()
                                                                       : mPanelData.OverriddenBackgroundId.str());
    if (auto decal = ResourceContainer::GetDecal(mPanelData.Decal.str())) {
        auto& over = World::current().adopt(*backdrop, std::make_unique<Object>("Decal"));
        over.transform.setSize({1440, 1080});  // what every camera shows
        over.add<Image>()->material = std::move(decal);
        over.add<Sound>()->clip = Clip::load("Sounds/Decal" + mPanelData.Decal.str());
        over.add<TheaterPanelDecalAudioHandler>();
    }
}

std::string TheaterActiveComicPanel::BackgroundMaterial() const {
    auto backdrop = object().find("Stage/Backdrop");
    return backdrop && backdrop->childCount() > 0 ? backdrop->child(0).name : "";
}

void TheaterActiveComicPanel::SetBackground(const std::string& name) {
    auto backdrop = object().find("Stage/Backdrop");
    auto place = backdrop ? ResourceContainer::GetBackground(name) : nullptr;
    if (!place) return;
    if (backdrop->childCount() > 0) backdrop->child(0).destroyNow();           // what lies over it stays
    instantiate(place, backdrop)->setSiblingIndex(0);
}

// So that nothing speaks, holds or casts a shadow there.
void TheaterActiveComicPanel::LeaveEmptySlotsOut() {
    for (auto& slot : CharacterSlots()) slot->object().setActive(bool(slot->AssignedCharacter()));
    for (auto& slot : PropsSlot()) slot->object().setActive(slot->HasProp());
}

void TheaterActiveComicPanel::SetBlendShape(int slot, const BlendShapeSetting& setting) {
    auto slots = CharacterSlots();
    if (slot < 0 || slot >= int(slots.size())) return;
    if (auto character = slots[std::size_t(slot)]->AssignedCharacter()) character->SetUpBlendShapes(setting);
}

void TheaterActiveComicPanel::ShowGenericTalkingSign(const std::string& characterId) {
    for (auto& slot : CharacterSlots())
        if (slot->AssignedCharacterUniqueId() == characterId) return slot->SetActiveGenericTalkingSign(true);
}

// ---- on the stage

void TheaterActiveComicPanel::ShowPanel(bool resetPanel) {
    ReportScreen(ComicPanelId(), PACScreenClass::Panel);
    ReportEvent("Panel_Started", {{"Panel_Name", ComicPanelId()}});
    if (resetPanel) ResetPanel();
    ComicPanelTransition enter;
    enter.CameraTransition = CameraTransition::NoBorder;
    enter.TransitionDirection = TransitionDirection::Center;
    if (mPanelData.EnterTransition) enter = *mPanelData.EnterTransition;

    auto transitions = TheatreCameraManager::Transitions();
    if (transitions && MainCamera_) transitions->SetCameraToStartingPosition(MainCamera_, enter.CameraTransition, CameraSwipe::SwipeIn);
    object().setActive(true);
    RefreshPanel(mPanelData.TypeOfPanel);
    auto theater = TheaterManager::Get();
    Action taps = theater ? Action(theater.get(), &TheaterManager::ActivateUserInput) : Action();
    if (transitions) transitions->SetTransition(enter.CameraTransition, CameraSwipe::SwipeIn, enter.TransitionDirection, MainCamera_, taps);
    else taps();
}

void TheaterActiveComicPanel::HidePanel() { if (AudioHandler_) AudioHandler_->StopAudioClip(); }

// In the street, and in rooms, their own place is heard already.
void TheaterActiveComicPanel::StartAmbientAudio() {
    if (!AudioHandler_) return;
    AudioHandler_->PlayAudioClip(PanelAudioClip_);
    auto place = object().findBelow<PlaceVariety>();
    auto audio = GameAudio();
    if (place && !place->ambience.empty() && audio && !audio->IsPlaceHeard())
        AudioHandler_->PlayAmbientLoop(Clip::load("NASAmbiences/SFX_Ambience_" + place->ambience));
}

std::shared_ptr<const Clip> TheaterActiveComicPanel::GetAudioClip() const {
    for (auto& path : mPanelData.AudioClip) if (auto clip = path.empty() ? nullptr : Clip::load(path.str())) return clip;
    return nullptr;
}

// Without a design somebody stands as the template has them.
void TheaterActiveComicPanel::RefreshPanel(const std::string& panelId) {
    auto slots = CharacterSlots();
    bool isOwn = panelId == mPanelData.TypeOfPanel.str();
    for (std::size_t i = 0; i < slots.size(); ++i) {
        auto character = slots[i]->AssignedCharacter();
        if (!character) continue;
        character->ShowCharacter();
        auto* design = slots[i]->TakesPose() ? designOf(isOwn ? object().name : panelId, i) : nullptr;
        if (!design) continue;
        character->SetUpPose(design->DefaultAnimationEvent, design->SubStateId);
        character->SetUpBlendShapes(design->BlendShapeSettings);
    }
    if (!isOwn) return;
    Chance chance(mPicture);
    PanelVariety::Pose(*this, chance);
    // Whoever was given one keeps it
    for (auto& [slot, face] : mPanelData.FacialExpressions) for (auto& setting : face) SetBlendShape(slot, setting);
}

// ---- for photographs

void TheaterActiveComicPanel::Play() {
    for (auto& entrance : object().findAllBelow<Entrance>()) entrance->Play();
    for (auto& acting : object().findAllBelow<Acting>()) acting->Play();
}

void TheaterActiveComicPanel::Rest() {
    for (auto& entrance : object().findAllBelow<Entrance>()) entrance->Rest();
    for (auto& acting : object().findAllBelow<Acting>()) acting->Rest();
    for (auto& puppet : object().findAllBelow<Puppet>()) puppet->settle();
    for (auto& decal : object().findAllBelow<TheaterPanelDecalAudioHandler>()) decal->setEnabled(false);
    for (auto& decal : object().findAllBelow<SucessDecal>()) decal->object().setActive(false);
}

std::shared_ptr<const Drawing> TheaterActiveComicPanel::Photograph(int width, int height) {
    if (!MainCamera_ || !gpu::isReady()) return nullptr;
    for (auto& puppet : object().findAllBelow<Puppet>()) puppet->settle();
    return MainCamera_->photograph(width, height);
}
