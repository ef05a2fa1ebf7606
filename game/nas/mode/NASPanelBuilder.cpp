#include "game/nas/mode/NASPanelBuilder.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/VelmoTheater/Assembly/PanelHandler.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/Playback/TheaterEvent.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/VelmoTheater/Rig.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/Manager.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASLightingManager.h"
#include "game/nas/ui/NASSentenceUI.h"
#include "game/nas/ui/NASSimpleUI.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(NASPanelBuilder)

namespace {

void addToTheater(const MissionSystem::ComicPanelSequence& strip) {
    if (auto theater = TheaterManager::Get()) theater->AddAdditionalPanelsInRuntime(strip);
}

// Adds the player's sentence as the hero's first speech bubble. The hero's other lines go below it.
List<ActionPanelDialogue> withPlayerSentence(List<ActionPanelDialogue> lines) {
    auto hud = NASSimpleUI::Get();
    auto sentence = hud ? hud->SentenceUI()->Sentence() : "";
    if (sentence.empty()) return lines;
    for (auto& line : lines) if (line.Column == 0) line.Row = 1;
    lines.insert(lines.begin(), ActionPanelDialogue{.RandomDialogueStrings = {sentence}});
    return lines;
}

std::vector<std::string> partsOf(const std::string& name) {
    std::vector<std::string> parts;
    for (std::size_t from = 0, to; from <= name.size(); from = to + 1) {
        to = std::min(name.find('_', from), name.size());
        parts.push_back(name.substr(from, to - from));
    }
    return parts;
}

const List<ActionPanelDialogue>& linesFor(const DefaultDialogueData& all, const ActionPanelVariables& reaction) {
    return reaction.IsInVain ? all.VainDialogueStrings : reaction.Success ? all.SuccessDialogueStrings : all.FailDialogueStrings;
}

}

// ---- comics written by designers

void NASPanelBuilder::Initialise() {
    auto controller = NASController::Get();
    mActiveEvent = controller ? controller->ActiveEvent() : nullptr;
    mActiveHero = HeroSettingsManager::Get()->GetHeroTheatreID();
    NASObjectDataHandler::LoadDefaultActionDialogue();
}

void NASPanelBuilder::AddToReplacementDictionary(const std::string& overrideId, const std::string& replacementId) {
    if (mReplacementDictionary.contains(overrideId))
        return logError(
            "Replacement Dictionary already contains ID for " + overrideId + ". Check your NAS scene for duplicate override IDs!");
    mReplacementDictionary[overrideId] = replacementId;
}

// Returns the end ":Chimney" of "Park:Chimney". Panels with the same end look the same (TheaterActiveComicPanel).
static std::string lookOf(const std::string& background) { return background.substr(std::min(background.find(':'), background.size())); }

// Returns the background of a place at the current time of day: "ParkNight" for "Park" at night. If there is no such background, returns
// the one for the day. If the story has removed something from the street, such as Houses/Bakery, the background doesn't show it either:
// "StreetWithoutBakery".
static std::string backgroundAtTimeOfDay(std::string place) {
    auto look = lookOf(place);
    place.resize(place.size() - look.size());
    auto story = manager<IMissions>();
    for (auto& [path, isThere] : story ? story->ObjectVisibility() : Map<std::string, bool>()) {
        auto gap = place + "Without" + path.substr(path.rfind('/') + 1);
        if (!isThere && ResourceContainer::CheckBackgroundExists(gap)) place = gap;
    }
    auto city = LocationHandler::Get();
    if (city->CurrentTimeofDay() == TimeOfDay::Day) return place + look;
    auto candidate = place + std::string(nameOf(city->CurrentTimeofDay()));
    return (ResourceContainer::CheckBackgroundExists(candidate) ? candidate : place) + look;
}

std::string NASPanelBuilder::GetBackground(const std::string& defaultBackground) {
    auto city = LocationHandler::Get();
    if (!city) {
        logWarning("Can't access LocationHandler to swap out background.");
        return defaultBackground;
    }
    auto parts = partsOf(defaultBackground);
    bool isShot = parts.size() > 3;
    auto variant = isShot && parts[parts.size() - 2].find('0') != std::string::npos ? parts[parts.size() - 2] + "_" : "";
    auto shot = isShot ? parts.back() : "";
    auto place = city->CurrentRegionID() + "_" + city->CurrentLocationID() + "_" + city->GetCurrentSubLocation() + "_";
    bool isDay = city->CurrentTimeofDay() == TimeOfDay::Day;
    auto time = isDay ? "" : std::string(nameOf(city->CurrentTimeofDay())) + "_";
    for (auto& candidate : {place + (variant.empty() && !isDay ? "01_" : variant) + time + shot, place + time + shot})
        if (CheckIsBackground(defaultBackground, candidate)) return candidate + lookOf(defaultBackground);
    return backgroundAtTimeOfDay(defaultBackground);
}

// Logs the names that it looks for, so that artists know how to name the backgrounds of a new place.
bool NASPanelBuilder::CheckIsBackground(const std::string& defaultBackground, const std::string& newBackground) {
    bool isThere = ResourceContainer::CheckBackgroundExists(newBackground);
    logInfo(isThere ? "Changed background [" + defaultBackground + "] for [" + newBackground + "]"
                    : "Couldn't find a background for path [" + newBackground + "] to replace [" + defaultBackground + "]");
    return isThere;
}

TheaterPanelSequence NASPanelBuilder::GetSequenceWithReplacements(
    const TheaterPanelSequence& designed, const Replacements& replacements, bool isStoryEvent) {
    auto replaced = [&](List<Text> ids) {
        for (auto& id : ids) {
            auto* actual = replacements.find(id.str());
            if (!actual) continue;
            auto from = id.str().find('{'), to = id.str().find('}');
            id = from < to && to != std::string::npos ? *actual + "_" + id.str().substr(from + 1, to - from - 1) : *actual;
        }
        return ids;
    };
    TheaterPanelSequence sequence = designed;
    sequence.SequenceID.reset();
    for (auto& panel : sequence.Panels) {
        if (!isStoryEvent && !panel.Background.empty()) panel.Background = GetBackground(panel.Background);
        panel.Characters = replaced(panel.Characters);
        panel.Props = replaced(panel.Props);
    }
    return sequence;
}

// ---- playing the comics

void NASPanelBuilder::ShowTheaterInFront() {
    if (auto scenes = VelmoSceneManager::Get()) scenes->SetSceneActive(VelmoSceneManager::VelmoTheatre);
    if (auto light = NASLightingManager::Get()) light->DisableLighting();
}

TheaterPanelSequence NASPanelBuilder::InActiveEvent(const TheaterPanelSequence& designed) const {
    return GetSequenceWithReplacements(designed, mReplacementDictionary, IsStoryEvent());
}

void NASPanelBuilder::PlayOverrideSequence(const DesignedSequence& designed) {
    auto strip = designed ? SequenceCreator::GetSequence(InActiveEvent(*designed), true) : std::make_shared<ComicPanelSequence>();
    if (auto theater = TheaterManager::Get()) theater->LoadTheater(strip, false);
}

// In this comic, the hero has no costume. So the first panel says who it is.
static void addHeroName(TheaterPanelSequence& comic) {
    if (comic.Panels.empty()) return;
    TheaterPanelSequenceDialogue caption;
    caption.Row = 1;
    caption.Text = heroName(HeroSettingsManager::Get()->GetActiveHeroID()) + ", in everyday clothes";
    caption.Type = QuenorSpeechBubbleType::CaptionSmall;
    comic.Panels.front().Dialogue.push_back(caption);
}

void NASPanelBuilder::PlayIntroTheatre() {
    DesignedSequence intro;
    if (mActiveEvent) {
        if (auto before = mActiveEvent->IntroBridgingSequence) {
            auto comic = InActiveEvent(*before);
            if (mActiveEvent->MissionEventType == MissionEventType::AlterEgo) addHeroName(comic);
            SequenceCreator::AddBridgingSequence(comic);
        }
        intro = introFor(*mActiveEvent, HeroSettingsManager::Get()->GetActiveHeroID());
    }
    PlayOverrideSequence(intro);
    ShowTheaterInFront();
}

void NASPanelBuilder::StartNewSequence() {
    mComicPanelSequence = std::make_shared<ComicPanelSequence>();
    mActiveSequences.push_back({mComicPanelSequence, {}});
}

void NASPanelBuilder::StartTheatre() {
    auto strip = mActiveSequences.empty() ? mComicPanelSequence : mActiveSequences.front().strip;
    SequenceCreator::ForceAddSequenceToStory(strip);           // also records the reactions, which are added to the strip while it plays
    if (auto theater = TheaterManager::Get()) theater->LoadTheater(strip, false);
    if (auto sounds = GameAudio()) {
        sounds->StartPanelAudio();
        sounds->PlayPanelSting(PanelStingType::Preparation);
    }
    ShowTheaterInFront();
}

// An earlier sentence may have changed the state of this sentence's object. Then the first panel is built again.
void NASPanelBuilder::AddSequenceToTheater(int index, const std::string& objectState) {
    if (index < 0 || index >= int(mActiveSequences.size())) return;
    auto& [strip, sentence] = mActiveSequences[std::size_t(index)];
    if (!sentence.ObjectStates.empty() && !objectState.empty() && sentence.ObjectStates[0] != objectState && !strip->ComicPanels.empty()) {
        auto before = "_" + sentence.ObjectStates[0].str() + rigSuffix;
        // Without UsedObjects, the sentence's object is one of the panel's characters, and its rig depends on the state. Otherwise, the
        // state belongs to none of these characters.
        if (sentence.UsedObjects.empty())
            for (auto& rig : sentence.Characters)
                if (rig.str().ends_with(before))
                    rig = EventRoom::RigIn(rig.str().substr(0, rig.str().size() - before.size()), objectState);
        sentence.ObjectStates[0] = objectState;
        strip->ComicPanels[0] = BuildPanelWithBackground(sentence);
    }
    addToTheater(*strip);
}

void NASPanelBuilder::AddMeanwhilePanel(int meanwhilePoint) {
    if (!mActiveEvent || meanwhilePoint < 0 || meanwhilePoint >= int(mActiveEvent->MeanwhilePoints.size())) return;
    auto& elsewhere = mActiveEvent->MeanwhilePoints[std::size_t(meanwhilePoint)].PanelSequence;
    if (!elsewhere) return;
    logInfo("LOADING MW PANEL: #" + std::to_string(meanwhilePoint));
    auto strip = SequenceCreator::GetSequence(*elsewhere, false);
    if (!IsStoryEvent()) for (auto& panel : strip->ComicPanels) panel.Background = backgroundAtTimeOfDay(panel.Background);
    addToTheater(*strip);
}

void NASPanelBuilder::AddOutroPanels(bool addInRuntime, DesignedSequence designed) {
    if (!designed) return;
    if (addInRuntime) return AddPanels(*designed);
    for (auto& panel : SequenceCreator::GetSequence(InActiveEvent(*designed), false)->ComicPanels)
        mComicPanelSequence->ComicPanels.push_back(panel);
}

void NASPanelBuilder::AddPanels(const TheaterPanelSequence& designed) {
    addToTheater(*SequenceCreator::GetSequence(InActiveEvent(designed), false));
}

void NASPanelBuilder::AddToComicBook(const TheaterPanelSequence& designed) {
    SequenceCreator::AddBridgingSequence(InActiveEvent(designed));
}

// ---- panels for the player's sentences

NASPanelBuilder::ComicPanel NASPanelBuilder::BuildPanel(ActionPanelVariables sentence) {
    auto synonym = NASObjectDataHandler::GetSynonymByID(sentence.ActionSynonym.str());
    List<Text> tags{synonym && synonym->HasPanel ? sentence.ActionSynonym : sentence.Action};
    if (sentence.Success) tags.push_back("Success");
    if (sentence.Fail) tags.push_back("Fail");
    auto find = [&](const List<Text>& wanted) {
        auto footprints = sentence.Footprints;                 // these are copies, because FindPanelID changes its arguments
        auto heights = sentence.Heights;
        return PanelHandler::FindPanelID(wanted, int(sentence.UsedObjects.size()), int(sentence.Characters.size()), footprints, heights);
    };
    std::string id;
    if (!sentence.Hero.empty()) {              // heroes can have special panels for their own actions
        auto own = tags;
        own.push_back(sentence.Hero);
        id = find(own);
    }
    if (id.empty()) id = find(tags);
    if (auto panel = id.empty() ? std::nullopt : PanelHandler::BuildNewComicPanel(id, sentence)) {
        // `Background` names the adverb, which the panel shows by the hero's face and by effects behind the head.
        if (!sentence.AdverbSynonym.empty()) panel->Background = lowerCase(sentence.AdverbSynonym.str());
        if (sentence.LeavesTrace) panel->Decal = sentence.Action;
        if (sentence.IsInVain) panel->FacialExpressions[0] = {{CharacterBlendShape::Thinking, 100}};
        return *panel;
    }
    logWarning("no comic panel shows " + sentence.Action.str() + " with " + std::to_string(sentence.Characters.size()) + " characters and "
        + std::to_string(sentence.UsedObjects.size()) + " things. It needs VelmoTheater/Deeds/" + sentence.Action.str()
        + "/Thing.xml (docs/comics.md, \"Show what a sentence says\")");
    ComicPanel blank;
    blank.TypeOfPanel = BLANK_PANEL_ID;
    blank.UseReadyToCloseTrigger = sentence.UseReadyToCloseTrigger;
    return blank;
}

NASPanelBuilder::ComicPanel NASPanelBuilder::BuildPanelWithBackground(const ActionPanelVariables& sentence) const {
    auto panel = BuildPanel(sentence);
    SetEventBackground(panel);
    return panel;
}

void NASPanelBuilder::SetEventBackground(ComicPanel& panel) const {
    auto intro = mActiveEvent ? mActiveEvent->IntroComicPanelSequence : nullptr;
    if (intro && !intro->Panels.empty())
        panel.OverriddenBackgroundId = IsStoryEvent() ? intro->Panels[0].Background.str()
                                                      : GetBackground(intro->Panels[0].Background.str());
}

void NASPanelBuilder::AddActionToTheatre(const ActionPanelVariables& sentence, const DefaultDialogueData* ownLines) {
    auto panel = sentence;
    auto usual = NASObjectDataHandler::GetDefaultActionDialogueByAction(sentence.Action.str());
    if (ownLines && !ownLines->RandomDialogueStrings.empty()) panel.Dialogue = ownLines->RandomDialogueStrings;
    else if (panel.Dialogue.empty() && usual && !panel.Characters.empty()) panel.Dialogue = usual->RandomDialogueStrings;
    if (!panel.Characters.empty()) panel.Dialogue = withPlayerSentence(panel.Dialogue);
    mComicPanelSequence->ComicPanels.push_back(BuildPanelWithBackground(panel));
    if (!mActiveSequences.empty()) mActiveSequences.back().sentence = panel;
}

void NASPanelBuilder::AddPanelToActiveTheatre(const ActionPanelVariables& reaction, const DefaultDialogueData* ownLines) {
    auto panel = reaction;
    panel.UseReadyToCloseTrigger = false;      // a reaction never makes the comic wait
    auto usual = NASObjectDataHandler::GetDefaultActionDialogueByAction(reaction.Action.str());
    if (ownLines && !linesFor(*ownLines, reaction).empty()) panel.Dialogue = linesFor(*ownLines, reaction);
    else if (panel.Dialogue.empty() && usual) panel.Dialogue = linesFor(*usual, reaction);
    if (auto theater = TheaterManager::Get()) theater->AddAdditionalPanelInRuntime(BuildPanelWithBackground(panel));
}

void NASPanelBuilder::AddEnvironmentChangePanel(const std::string& dialogue, CharacterBlendShape face, const std::string& adverbCategory) {
    TheaterPanelOverride panel;
    panel.PanelID = "ComicPanel_C_MidShot";
    panel.Background = adverbCategory + "_Success";
    panel.Characters = {mActiveHero};
    TheaterPanelSequenceDialogue line;
    line.Text = dialogue;
    line.Type = QuenorSpeechBubbleType::CaptionThought;
    panel.Dialogue = {line};
    BlendShapeSetting look;
    look.CharacterBlendShape = face;
    look.Value = 60;
    panel.FacialExp[0] = {look};
    TheaterPanelSequence designed;
    designed.Panels = {panel};
    auto strip = SequenceCreator::GetSequence(designed, false);
    for (auto& each : strip->ComicPanels) SetEventBackground(each);
    addToTheater(*strip);
}

}
