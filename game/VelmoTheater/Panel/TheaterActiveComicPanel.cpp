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
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/ShadersAhead.h"
#include "engine/sound/Clip.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/IAnalytics.h"
#include "game/VelmoTheater/Panel/Deed.h"
#include "game/VelmoTheater/Panel/EncounterScenery.h"
#include "game/VelmoTheater/Panel/HeroInPicture.h"
#include "game/VelmoTheater/Panel/PanelAnimation.h"
#include "game/VelmoTheater/Panel/PanelDecals.h"
#include "game/VelmoTheater/Panel/PanelSounds.h"
#include "game/VelmoTheater/Panel/PanelSpot.h"
#include "game/VelmoTheater/Panel/PanelVariety.h"
#include "game/VelmoTheater/Panel/TheaterComicPanelCharacter.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/Playback/TheatreCameraTransitions.h"

DESCRIBE(TheaterActiveComicPanel, MEMBER(AudioHandler_), MEMBER(PanelAudioClip_), MEMBER(MainCamera_), MEMBER(Place_),
    MEMBER(RootOfPanelCharacterSlots_), MEMBER(RootOfPanelPropsSlots_))

using namespace Tarnwick::MissionSystem;

namespace {

const engine::gpu::ShadersAhead effectsOfPanels([](auto& list) { engine::gpu::addEffects(list, "VelmoTheater"); });

constexpr auto ComicPanelPath = "VelmoTheater/ComicPanels/", PACPanelPath = "VelmoTheater/VelmoPACTheater/";
constexpr auto ComicFallback = "ComicPanel_C_Attack_PL_Fail", PACFallback = "Panel_Throw_Fail";

// Returns the template of a panel. Many panels have several views, for example one from near and one from far: "Panel_Balloon_Hit~2" shows
// the same as "Panel_Balloon_Hit". The number `picture` decides which of them is used. Stories can also name a view:
// "ComicPanel_Talk~Near". If the named view doesn't exist, `picture` decides.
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

// Returns the template of a deed for the things and people in this panel.
Ref<Object> templateOf(const Deed& deed, const ComicPanel& panel, bool hasSecond) {
    auto target = std::ranges::find_if(panel.Props, [](auto& thing) { return !thing.empty(); });
    bool hasThing = target != panel.Props.end();
    auto thing = hasThing ? loadTemplate("VelmoTheater/Props/" + target->str()) : nullptr;
    bool isSecondPerson = hasThing && panel.Characters.size() > 1;
    return loadTemplate(deed.TemplateFor(!hasThing || (thing && PersonIn(*thing)), hasSecond, isSecondPerson));
}

// Makes the target smaller, so that the second thing can stand beside it.
void makeRoomForSecond(const Object& panel) {
    auto target = panel.find("Stage/Cast/Target"), second = panel.find("Stage/Cast/Second");
    if (!target || !second) return;
    constexpr float right = 700, widthOfPerson = 0.42f;        // right edge of the picture; width of a person who is 1 unit tall
    auto& slot = target->transform;
    float left = slot.position().x - slot.pivot().x * slot.size().x, width = (right - left) / 2;
    slot.setSize({std::min(width, slot.size().x), slot.size().y});
    slot.setPosition(Vector2{left + slot.pivot().x * slot.size().x, slot.position().y});
    second->transform.setSize({width, second->transform.size().y});
    second->transform.setPosition(Vector2{right - width / 2, second->transform.position().y});
    for (auto& each : {target, second}) {
        auto& height = each->get<FitsInPanel>()->personHeight;
        height = std::min(height, width / widthOfPerson);
    }
}

// Returns a hash that is the same on every device and in every version.
unsigned hashOf(const std::string& words, unsigned number = 2166136261u) {
    for (unsigned char letter : words) number = (number ^ letter) * 16777619u;
    return number;
}

// Returns a hash of what the panel shows, without its words: so a corrected word doesn't change the picture.
unsigned seedOf(const ComicPanel& panel) {
    unsigned number = hashOf("");
    auto add = [&](const std::string& words) { number = hashOf(words, number); };
    add(panel.TypeOfPanel);
    for (auto& character : panel.Characters) add(character);
    for (auto& thing : panel.Props) add(thing);
    for (auto& place : {panel.OverriddenBackgroundId, panel.Background, panel.Decal}) add(place);
    for (auto& [slot, faces] : panel.FacialExpressions)
        for (auto& face : faces) add(std::to_string(slot) + std::string(nameOf(face.CharacterBlendShape)));
    for (auto& line : panel.ComicPanelDialogCollection) add(std::to_string(line.SetId) + std::to_string(line.RowId));
    return number;
}

// The place "Park:Chimney" has the same sky, houses and trees in all panels with this name.
unsigned seedOfPlace(const ComicPanel& panel, unsigned picture) {
    std::string place = panel.OverriddenBackgroundId.empty() ? panel.Background : panel.OverriddenBackgroundId;
    return place.find(':') == place.npos ? picture : hashOf(place);
}

}

Ref<TheaterActiveComicPanel> TheaterActiveComicPanel::Load(
    const ComicPanel& panel, Ref<Object> parent, bool isCardGames, unsigned picture) {
    std::string id = panel.TypeOfPanel;
    if (picture == 0) picture = seedOf(panel);
    auto deed = Deed::Of(id);
    bool isDeed = deed.Exists(), hasSecond = panel.Characters.size() + panel.Props.size() - std::ranges::count(panel.Props, Text("")) > 2;
    auto original = isDeed ? templateOf(deed, panel, hasSecond) : templateOf(id, isCardGames, picture);
    if (!original) {
        logError("We are missing a comic panel with id " + id + " \n Please contact Design Dpt. ");
        original = templateOf(isCardGames ? PACFallback : ComicFallback, isCardGames, 0);
    }
    auto made = original ? copyObject(*original) : std::make_unique<Object>(id);
    if (isDeed) made->name = id;
    made->setActive(false);
    auto& object = parent ? World::current().adopt(*parent, std::move(made)) : World::current().adopt(std::move(made));
    auto stage = object.get<TheaterActiveComicPanel>();
    // If there is no template, shows an empty panel, so that the comic goes on with the next tap
    if (!stage) stage = object.add<TheaterActiveComicPanel>();
    stage->mIsDeed = isDeed;
    if (isDeed && hasSecond && !deed.Has("Second")) makeRoomForSecond(object);
    stage->Setup(panel);
    stage->mPicture = picture;
    PanelVariety::VaryPlace(*stage, seedOfPlace(panel, picture));
    PanelVariety::ShowManner(*stage, panel.Background);        // after VaryPlace, which needs the hero's face as it is in the template
    Chance chance(stage->mPicture);
    PanelVariety::VaryStage(*stage, chance);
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

// ---- filling the panel

void TheaterActiveComicPanel::Setup(const ComicPanel& panel) {
    mPanelData = panel;
    if (auto clip = GetAudioClip()) PanelAudioClip_ = clip;
    GetDialogHandler().Construct(panel.ComicPanelDialogCollection);
    SetUpProps();
    SetUpCharacters();
    HideBubblesInPictures();
    SetUpPlace();
    HideEmptySlots();
    ShowHeroOnce();
    ShowTrace();
}

// Empty texts leave slots free. In a deed, the things come first: in "give the cake to Gus", the cake is the target.
void TheaterActiveComicPanel::SetUpProps() {
    auto slots = PropsSlot();
    auto things = mPanelData.Props;
    if (mIsDeed) std::erase(things, Text(""));
    for (std::size_t i = 0; i < std::min(slots.size(), things.size()); ++i)
        if (auto prop = things[i].empty() ? nullptr : TheaterManager::LoadPropFromResource(things[i])) slots[i]->SetProp(prop);
}

std::vector<Ref<TheaterComicCharacterSlot>> TheaterActiveComicPanel::SlotsOfCharacters() const {
    auto slots = CharacterSlots();
    std::erase_if(slots, [](auto& slot) {
        auto things = slot->object().template get<TheaterComicPropSlot>();
        return things && things->HasProp();
    });
    std::ranges::stable_partition(slots, [](auto& slot) { return slot->isEnabled(); });
    return slots;
}

void TheaterActiveComicPanel::SetUpCharacters() {
    auto slots = SlotsOfCharacters();
    for (std::size_t i = 0; i < std::min(slots.size(), mPanelData.Characters.size()); ++i) {
        auto& id = mPanelData.Characters[i];
        auto character = id.empty() || slots[i]->IsNeverOverriden_ ? nullptr : TheaterManager::LoadCharacterFromResource(id);
        if (!character) continue;
        slots[i]->AssignCharacter(character);
        if (auto* face = mPanelData.FacialExpressions.find(int(i))) character->SetUpBlendShapes(*face);
    }
}

// True if the words are on something in the picture: on a sign or on a boat. Other words, such as "zzz", are in the air. Drawings don't fill the
// corners of their rectangles, so words in a corner are in the air, too.
static bool isWrittenOnSomething(const Label& words, const Object& picture) {
    auto middle = words.transform().toWorld(Vector3(words.transform().rectangle().centre()));
    return std::ranges::any_of(picture.findAllBelow<Image>(Find::All), [&](auto& image) {
        auto room = image->transform().rectangle();
        if (image->object().name == "Shadow" || room.size.x <= 0 || room.size.y <= 0) return false;
        auto way = image->transform().toLocal(middle).xy() - room.centre();
        return Vector2{way.x * 2 / room.size.x, way.y * 2 / room.size.y}.length() < 1;
    });
}

// Pictures of characters and things can contain speech bubbles and noises, too. If somebody speaks in the panel, or does something, they are
// hidden, because there is no room for them.
void TheaterActiveComicPanel::HideBubblesInPictures() {
    if (!HasSpeech() && !mIsDeed) return;
    for (auto& slot : PropsSlot())
        for (auto& words : slot->object().findAllBelow<Label>(Find::All))
            if (!words->object().findAbove<TheaterPanelSpeechBubble>() && !isWrittenOnSomething(*words, slot->object()))
                words->object().setActive(false);
    for (auto& slot : CharacterSlots())
        for (auto& bubble : slot->object().findAllBelow<TheaterPanelSpeechBubble>(Find::All)) bubble->object().setActive(false);
}

void TheaterActiveComicPanel::SetUpPlace() {
    auto backdrop = object().find("Stage/Backdrop");
    if (!backdrop || backdrop->find("Sky")) return;            // finishers have their own sky
    auto scenery = object().get<SceneryInPanel>();
    bool keepsPlace = Place_.starts_with("Flash") || (scenery && scenery->keepsPlace);         // a flash looks the same in all places
    SetBackground(mPanelData.OverriddenBackgroundId.empty() || keepsPlace ? mPanelData.Background.str()
                                                                          : mPanelData.OverriddenBackgroundId.str());
    if (!mPlace) SetBackground(Place_);        // `Background` was empty, or names an adverb
    if (auto decal = ResourceContainer::GetDecal(mPanelData.Decal.str())) {
        auto& decalObject = World::current().adopt(*backdrop, std::make_unique<Object>("Decal"));
        decalObject.transform.setSize({1440, 1080});           // the area that every camera shows
        decalObject.add<Image>()->material = std::move(decal);
        decalObject.add<Sound>()->clip = Clip::load("Sounds/Decal" + mPanelData.Decal.str());
        decalObject.add<TheaterPanelDecalAudioHandler>();
    }
}

std::string TheaterActiveComicPanel::BackgroundMaterial() const { return mPlace ? mPlace->name : ""; }

void TheaterActiveComicPanel::SetBackground(const std::string& name) {
    auto backdrop = object().find("Stage/Backdrop");
    auto place = backdrop ? ResourceContainer::GetBackground(name) : nullptr;
    if (!place) return;
    if (mPlace) mPlace->destroyNow();
    mPlace = instantiate(place, backdrop);
    mPlace->setSiblingIndex(0);                // behind decals
}

// Hides empty slots, so that nothing speaks, holds a thing or casts a shadow there.
void TheaterActiveComicPanel::HideEmptySlots() {
    auto hasCharacter = [](const Object& slot) {
        auto characters = slot.get<TheaterComicCharacterSlot>();
        return characters && characters->AssignedCharacter();
    };
    for (auto& slot : CharacterSlots()) slot->object().setActive(hasCharacter(slot->object()));
    for (auto& slot : PropsSlot()) slot->object().setActive(slot->HasProp() || hasCharacter(slot->object()));
}

// Pictures of things can contain the hero: after "jump on the bus", the hero stands on the bus. Then the hero isn't also beside the bus. But
// a hero who speaks is always beside the thing.
void TheaterActiveComicPanel::ShowHeroOnce() {
    auto slots = CharacterSlots();
    if (slots.empty() || !slots[0]->AssignedCharacter()) return;
    bool isSpeaking = HasSpeech();
    for (auto& thing : PropsSlot()) for (auto& hero : thing->object().findAllBelow<HeroInPicture>(Find::All))
            (isSpeaking ? hero->object() : slots[0]->object()).setActive(false);
}

// After a deed, the panel's Decal is the verb. Some verbs leave a trace on the target, such as a stripe of paint.
void TheaterActiveComicPanel::ShowTrace() {
    Deed deed(mPanelData.Decal.str());
    auto front = object().find("Stage/Front");
    if (front && deed.Has("Trace")) instantiate(loadTemplate(deed.PathOf("Trace")), front);
}

bool TheaterActiveComicPanel::HasSpeech() const {
    return std::ranges::any_of(
        mPanelData.ComicPanelDialogCollection, [](auto& line) { return line.Type != QuenorSpeechBubbleType::Caption; });
}

void TheaterActiveComicPanel::SetBlendShape(int slot, const BlendShapeSetting& setting) {
    auto slots = SlotsOfCharacters();
    if (slot < 0 || slot >= int(slots.size())) return;
    if (auto character = slots[std::size_t(slot)]->AssignedCharacter()) character->SetUpBlendShapes(setting);
}

void TheaterActiveComicPanel::ShowGenericTalkingSign(const std::string& characterId) {
    for (auto& slot : CharacterSlots())
        if (slot->AssignedCharacterUniqueId() == characterId) return slot->SetActiveGenericTalkingSign(true);
}

// ---- playing the panel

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

// Plays the panel's clip. Also plays the background sound of the place, unless the street or the room around the comic already plays one.
void TheaterActiveComicPanel::StartAmbientAudio() {
    if (!AudioHandler_) return;
    AudioHandler_->PlayAudioClip(PanelAudioClip_);
    auto place = object().findBelow<PlaceVariety>();
    auto audio = GameAudio();
    if (place && !place->ambience.empty() && audio && !audio->IsAmbiencePlaying())
        AudioHandler_->PlayAmbientLoop(Clip::load("NASAmbiences/SFX_Ambience_" + place->ambience));
}

std::shared_ptr<const Clip> TheaterActiveComicPanel::GetAudioClip() const {
    for (auto& path : mPanelData.AudioClip) if (auto clip = path.empty() ? nullptr : Clip::load(path.str())) return clip;
    return nullptr;
}

// Templates contain the poses and faces, and alternatives to them. What makers have changed with the console command `panel` comes next, and
// then the faces in the strip.
void TheaterActiveComicPanel::RefreshPanel(const std::string& panelId) {
    for (auto& slot : CharacterSlots()) if (auto character = slot->AssignedCharacter()) character->ShowCharacter();
    Chance chance(mPicture);
    PanelVariety::VaryPoses(*this, chance);
    auto slots = SlotsOfCharacters();
    auto designs = ResourceContainer::GetPanelDesignData();
    auto* design = designs ? designs->TheaterPanels.find(panelId) : nullptr;
    for (std::size_t i = 0; design && i < std::min(slots.size(), (*design)->CharactersInPanel.size()); ++i) {
        auto character = slots[i]->TakesPose() ? slots[i]->AssignedCharacter() : nullptr;
        if (!character) continue;
        auto& designed = (*design)->CharactersInPanel[i];
        character->SetUpPose(designed.DefaultAnimationEvent, designed.SubStateId);
        character->SetUpBlendShapes(designed.BlendShapeSettings);
    }
    for (auto& [slot, face] : mPanelData.FacialExpressions) for (auto& setting : face) SetBlendShape(slot, setting);
}

// ---- taking pictures of the panel

void TheaterActiveComicPanel::Play() { for (auto& animation : object().findAllBelow<PanelAnimation>()) animation->Play(); }

void TheaterActiveComicPanel::SkipToEnd() {
    for (auto& animation : object().findAllBelow<PanelAnimation>()) animation->SkipToEnd();
    for (auto& puppet : object().findAllBelow<Puppet>()) puppet->settle();
    for (auto& decal : object().findAllBelow<TheaterPanelDecalAudioHandler>()) decal->setEnabled(false);
    for (auto& decal : object().findAllBelow<SucessDecal>()) decal->object().setActive(false);
}

Routine TheaterActiveComicPanel::ComeToRest() {
    for (int frame = 0; frame < 3; ++frame) {
        SkipToEnd();
        co_await nextFrame();
    }
    SkipToEnd();
}

std::shared_ptr<const Drawing> TheaterActiveComicPanel::Photograph(int width, int height) {
    if (!MainCamera_ || !gpu::isReady()) return nullptr;
    for (auto& puppet : object().findAllBelow<Puppet>()) puppet->settle();
    return MainCamera_->photograph(width, height);
}
